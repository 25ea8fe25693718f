#include "business/receipts/beleg.h"

#include "core/badge.h"

#include <QColor>

Selection Belegsuche::selection() const
{
    Selection selection{.order = order};
    if (von.isValid() && bis.isValid())
        selection.narrow(u"Datum BETWEEN ? AND ?"_s, {von, bis});
    if (art == Kostenbelege)
        selection.narrow(u"Source NOT IN (11, 12)"_s);
    else if (art == Fahrtenbelege)
        selection.narrow(u"Source = 11 AND Reise_id = 0"_s);
    else if (art == Reisebelege)
        selection.narrow(u"Source = 12 OR Reise_id > 0"_s);
    selection.search({u"BelegNr"_s}, belegNr);
    selection.search({u"Text"_s}, belegart);
    selection.search({u"Zahlungsart"_s}, zahlungsart);
    selection.search({u"Steuersatz"_s}, steuerSatz);
    selection.search({u"Kostenstelle"_s}, koSt);
    selection.search({u"Notizen"_s}, bemerkung);
    selection.search({u"BelegNr"_s, u"Text"_s, u"Steuersatz"_s, u"Notizen"_s}, text);
    if (!waehrung.isEmpty())
        selection.narrow(u"Waehrung = ?"_s, {waehrung});
    if (betragBis != 0)
        selection.narrow(u"Betrag BETWEEN ? AND ?"_s, {betragVon, betragBis});
    else if (betragVon != 0)
        selection.narrow(u"Betrag = ?"_s, {betragVon});
    return selection;
}

std::vector<cBeleg> cBeleg::GetList(const iQueryContext &context, ErrorList &errors, const Belegsuche &search)
{
    return list<cBeleg>(context, errors, search.selection());
}

QDate cBeleg::GetLastDate(const iQueryContext &context)
{
    ErrorList errors;
    const auto latest = list<cBeleg>(context, errors, {.order = u"-Datum"_s, .most = 1});
    return latest.empty() ? QDate() : latest.front().datum;
}

cMenuList cBeleg::BelegNrGruppeGetMenuList(const iQueryContext &context, ErrorList &errors)
{
    return enteredTexts(context, errors, tableOf<cBeleg>(context), u"Gruppe"_s);
}

cMenuList cBeleg::TankbelegEinheitGetMenuList(const iQueryContext &context, ErrorList &errors)
{
    const QString usual = u"Liter"_s;
    cMenuList rows = enteredTexts(context, errors, tableOf<cBeleg>(context), u"TankEinheit"_s);
    rows.removeIf([&](const MenuRow &row) { return sameText(row.name, usual); });
    rows.prepend({usual, {}});
    return rows;
}

QIcon cBeleg::GetIconBelegSource(int art)
{
    switch (art) {
    case 0:
        return badge(u"M"_s, QColor(93, 131, 192));
    case 1:
        return badge(u"F"_s, QColor(112, 190, 93));
    case 2:
        return badge(u"R"_s, QColor(131, 126, 187));
    default:
        return {};
    }
}
