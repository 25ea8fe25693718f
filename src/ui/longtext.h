// Texts of records may have any length, and the toolkit measures all of it wherever they are shown.
#pragma once

#include "core/types.h"

#include <QFontMetrics>

// What there is room for at most, as a letter takes a dot or more.
inline QString beginningOf(const QString &text, int width)
{
    return text.left(std::max(width, 0) + 1);
}

inline QString elidedText(const QFontMetrics &metrics, const QString &text, int width)
{
    return metrics.elidedText(beginningOf(text, width), Qt::ElideRight, width);
}

// What stands at the end is what tells it from others, as a number plate does.
inline QString withoutMiddle(const QFontMetrics &metrics, const QString &text, int width)
{
    const QString both = text.size() > 2 * width ? text.left(width) + text.right(width) : text;
    return metrics.elidedText(both, Qt::ElideMiddle, width);
}

constexpr int widestText = 10'000; // no screen is wider
