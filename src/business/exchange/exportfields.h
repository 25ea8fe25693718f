// The fields of each kind of records that a text export can write, and those that a definition chooses.
#pragma once

#include "business/exchange/export.h"

QStringList exportAreas();                        // as definitions name them in "bereich"
QStringList exportFields(const QString &bereich); // in the order in which they are offered

// The columns of the file from left to right.
QStringList exportedFields(const cExport &definition);
bool hasAllColumns(const cExport &definition); // else the later ones would stand in other places
void setExportedFields(cExport &definition, const QStringList &fields);
