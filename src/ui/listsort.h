// The order in which rows stand when they are sorted by one column.
#pragma once

#include "ui/listrows.h"

// direction -1 is descending. Equal rows keep their order.
std::vector<int> sortedOrder(const ListRows &rows, int column, int direction);
