// Cells of lists with amounts, rates and moments, which sort by their values.
#pragma once

#include "core/amounts.h"
#include "core/numbers.h"
#include "ui/listrows.h"

const QColor rotstift(252, 32, 37); // for what was removed, is missing or is wrong

inline Cell betragCell(double hundredths)
{
    return {mLookupAndFormat::FormatBetrag(hundredths / 100, mLookupAndFormat::ZeichenVorn), hundredths};
}

inline const QString kursFormat = u"0.000000;0.000000;"_s;
inline Cell kursCell(double kurs)
{
    return {formatNumber(kurs, kursFormat), kurs};
}

inline Cell zeitpunktCell(const QDateTime &moment, bool withTime)
{
    const QString day = mDateTime::MidDate(moment.date());
    return {withTime ? day + u' ' + mDateTime::TimeText(moment.time()) : day, moment};
}
