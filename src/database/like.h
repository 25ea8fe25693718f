// LIKE as people search: "ägypten" finds Ägypten, where SQLite's own knows the case of A to Z only.
#pragma once

struct sqlite3;

int installLike(sqlite3 *database);
