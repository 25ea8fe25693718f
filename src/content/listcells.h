// What lists have in common: cells with amounts, numbers, rates and moments, which sort by their values, with
// a lock, or with what another record is called, and the count of their rows.
#pragma once

#include "core/amounts.h"
#include "core/numbers.h"
#include "persistence/convertnummer.h"
#include "ui/listbox.h"
#include "ui/style.h"

inline Cell betragCell(double hundredths)
{
    return {mLookupAndFormat::FormatBetrag(hundredths / 100, mLookupAndFormat::ZeichenVorn), hundredths};
}

// By its group, and in there by the number.
inline Cell nummerCell(const QString &number)
{
    const cConvertNummer parts = cConvertNummer::Split(number);
    return {number, parts.gruppe + formatNumber(parts.gruppeNr, u"0000000000"_s)};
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

// Of the record that a row names, if there is one: namedCell(&cFahrt::fahrzeug, &cFahrzeug::kennzeichen)
template <class Row, class Named, class Text>
auto namedCell(Named Row::*reference, Text text)
{
    return [=](const Row &row) {
        const auto found = (row.*reference).find(row.CreateQuery());
        return found ? Cell(std::invoke(text, *found)) : Cell();
    };
}

inline Cell lockCell(bool isLocked, const QString &meaning)
{
    return isLocked ? Cell(icon(u"lock"_s), meaning) : Cell();
}

inline QString countText(const bListbox &list)
{
    const int rows = list.ListCount(), selected = list.SelCount();
    if (rows == 0)
        return u"0 Zeilen"_s;
    return QString::number(rows) + (rows == 1 ? u" Zeile,"_s : u" Zeilen,"_s) +
           (selected == rows ? u" alle ausgewählt"_s : u" davon %1 ausgewählt"_s.arg(selected));
}
