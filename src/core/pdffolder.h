// Where the logged-in user keeps the PDF files that the program makes.
#pragma once

#include "core/types.h"

QString GetPDFExportFolder(); // the desktop, until he has chosen another
void SetPDFExportFolder(const QString &folder);
