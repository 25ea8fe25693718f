// A record as a line of a text export: the texts of its firm and its fields by the names of their columns.
#pragma once

#include "core/dictionary.h"

class cDatabaseTable;

Dictionary exportLine(const cDatabaseTable &record);
