// How people search and sort, where SQLite's own LIKE and NOCASE know only A to Z.
#pragma once

#include "core/types.h"

struct sqlite3;

// LIKE: "ägypten" finds Ägypten.
// COLLATE GERMAN: Zürich stands between Zug and Zuzwil. No index or table may use it, so that other programs
// can open the file.
int installSearching(sqlite3 *database);

// The same for a server that knows neither: letters count without their accents and without their case.
QString withPlainLetters(QString sql);
