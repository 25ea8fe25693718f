// The file of a text export: as its definition says, unless the user has to choose it.
#pragma once

#include "business/exchange/export.h"

inline const QStringList exportFileKinds{u"Textdatei (*.txt)"_s, u"CSV-Datei (*.csv)"_s};

QString chooseExportFile(const cExport &definition); // empty: he has given up
