#include "ui/listrows.h"

#include "core/datetime.h"

Cell::Cell(QDate day) : text(mDateTime::MidDate(day)), value(day) {}
