// The program's own folders; empty where one is missing.
#pragma once

#include "core/types.h"

// They come with the program.
QString templateFolder(); // "Vorlagen"
QString pictureFolder();  // "Bilder"
QString helpFolder();     // "Hilfe"
QString manualFolder();   // "Dokumentation"

QString UserDocSupportFolder(); // "Verdanix" in the user's documents, made where it is missing

QString documentsFolder(); // the user's own
QString desktopFolder();
