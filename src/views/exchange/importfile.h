// The file of a text import: as its definition says, unless the user has to choose it.
#pragma once

#include "business/exchange/import.h"
#include "ui/filechoice.h"

inline const FileQuestion whichImportFile{.title = u"Bitte wählen Sie eine Importdatei aus ..."_s};

QString storedImportFile(const cImport &definition); // empty: there is none
QString chooseImportFile(const cImport &definition); // empty: he has given up
