// What every file uses: texts written as u"..."_s, and the identifier of a stored row.
#pragma once

#include <QString>

using namespace Qt::Literals::StringLiterals;

// A row's _rowid. 0 is a record that is not stored; a list asks for a copy of a row with its negative.
using RowId = qint64;
