// Cells of lists with amounts and moments, which sort by their values.
#pragma once

#include "core/amounts.h"
#include "ui/listrows.h"

inline Cell betragCell(double hundredths)
{
    return {mLookupAndFormat::FormatBetrag(hundredths / 100, mLookupAndFormat::ZeichenVorn), hundredths};
}

inline Cell zeitpunktCell(const QDateTime &moment, bool withTime)
{
    const QString day = mDateTime::MidDate(moment.date());
    return {withTime ? day + u' ' + mDateTime::TimeText(moment.time()) : day, moment};
}
