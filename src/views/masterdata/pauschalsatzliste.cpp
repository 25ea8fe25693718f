/*
 * Turns rates with their days into rows of text that can be typed over, and back again. Rates come
 * in through pauschalsatzZeilen; day() and amount() read the text anew each time they are asked,
 * so a row keeps no second copy of its values. What they can't read colours the cell and makes
 * unvollstaendig() report the row. saetze() builds the rates from the rows.
 */
#include "views/masterdata/pauschalsatzliste.h"

#include "content/listcells.h"
#include "ui/typedday.h"

using P = Pauschalsatzzeile;

static const QString keiner = u"-"_s;

QDate P::day() const
{
    return typedDay(abDatum);
}

std::optional<double> P::amount() const
{
    // Comes before the number is read, as "-" is none. The -1 stands for the end of a rate and
    // becomes "-" again in amountText.
    if (satz == keiner)
        return -1;
    const auto typed = readNumber(satz);
    // A typed negative counts as unreadable, since values below 0 are kept for "-". 0 is a valid
    // rate, and 7.5 gives 750.
    return typed && *typed >= 0 ? std::optional(roundHalfUp(*typed * 100)) : std::nullopt;
}

static QString amountText(double hundredths)
{
    return hundredths < 0 ? keiner : formatNumber(hundredths / 100, u"###,##0.00");
}

QList<P> pauschalsatzZeilen(const cPauschalSaetze &rates, const QString &einheit)
{
    QList<P> rows;
    for (const cPauschalSatz &rate : rates)
        rows.append({mDateTime::MidDate(rate.abDatum), amountText(rate.satz), einheit});
    return rows;
}

static Cell typedCell(const QString &text, bool isRead)
{
    Cell cell(text);
    if (!isRead)
        cell.colour = warningColour();
    return cell;
}

TableRows<P>::Columns pauschalsatzSpalten(bool editable)
{
    TableRows<P>::Columns columns{
        {{.name = u"gültig ab"_s, .width = 100, .alignment = Align::Right, .defaultColumn = true},
         [](const P &rate) { return typedCell(rate.abDatum, rate.day().isValid()); }},
        {{.name = u"Pauschalsatz"_s, .width = 100, .alignment = Align::Right, .defaultColumn = true},
         [](const P &rate) { return typedCell(rate.satz, rate.amount().has_value()); }},
        {{.name = u"Einheit"_s, .width = u"1*"_s, .defaultColumn = true}, &P::einheit}};
    if (editable) {
        // The unit gets no editor: it comes from the list's einheit.
        columns[0].edit = into(&P::abDatum);
        columns[1].edit = into(&P::satz);
    }
    return columns;
}

cPauschalsatzListe::cPauschalsatzListe() : EditableList(pauschalsatzSpalten(true))
{
    CVBAdd.setToolTip(u"Neuer Pauschalsatz"_s);
    CVBDelete.setToolTip(u"Pauschalsatz löschen"_s);
}

P cPauschalsatzListe::newRow() const
{
    return {mDateTime::MidDate(mDateTime::GetCurrentDate()), {}, einheit};
}

void cPauschalsatzListe::entered(int row, int)
{
    // Both cells are put into their standard form, whichever was edited. Text that can't be read
    // is left alone, so that it can be corrected.
    P &rate = rows[row];
    if (const QDate day = rate.day(); day.isValid())
        rate.abDatum = mDateTime::MidDate(day);
    if (const auto amount = rate.amount())
        rate.satz = amountText(*amount);
}

cPauschalSaetze cPauschalsatzListe::saetze() const
{
    cPauschalSaetze rates;
    for (const P &rate : rows.records()) {
        if (const auto amount = rate.amount())
            rates.add(rate.day(), *amount);
    }
    return rates;
}

int cPauschalsatzListe::unvollstaendig() const
{
    for (int row = 0; row < rows.size(); ++row) {
        const P &rate = rows[row];
        // A row still equal to a fresh one, with today's date and no amount, is passed over. Once
        // its date is changed it counts as incomplete until an amount follows.
        if ((!rate.day().isValid() || !rate.amount()) && rate != newRow())
            return row;
    }
    return -1;
}
