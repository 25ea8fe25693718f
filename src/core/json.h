// JSON texts. An object is a Dictionary and an array a list of values. Whole numbers come as int, or as
// qint64 where they are too large, and decimal numbers as double: they are always written with a decimal
// point or an exponent, so that every value keeps its kind.
#pragma once

#include "core/dictionary.h"

#include <optional>

QString toJson(const QVariant &value); // compact
std::optional<QVariant> fromJson(QStringView text);

// Nothing unless the text is an object.
std::optional<Dictionary> objectFromJson(QStringView text);
