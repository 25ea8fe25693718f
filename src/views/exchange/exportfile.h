// The file of a text export: as its definition says, unless the user has to choose it.
#pragma once

#include "business/exchange/export.h"

QString chooseExportFile(const cExport &definition); // empty: he has given up
