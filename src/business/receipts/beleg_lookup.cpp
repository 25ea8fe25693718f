#include "business/receipts/beleg.h"

#include "core/badge.h"
#include "core/numbers.h"

#include <QColor>

// Those of the own receipts and tickets that are listed by the name of such a kind.
static QString ofKind(const QString &name)
{
    QStringList own, tickets;
    for (int art = 1; art <= 14; ++art) {
        if (mLookupAndFormat::PauschaleCHGetNameEigenbeleg(art).contains(name, Qt::CaseInsensitive))
            own << QString::number(art);
        if ((u"ÖV-Verkehr "_s + OEVGetName(art)).contains(name, Qt::CaseInsensitive))
            tickets << QString::number(art);
    }
    return u" OR Text = 'Eigenbeleg' AND Beleg_Art IN (%1) OR Text LIKE 'ÖV-Verkehr%' AND Beleg_Art IN (%2)"_s
        .arg(own.join(u','), tickets.join(u','));
}

// A type is searched by the name that is shown: in the stored one may stand the traveller.
static QString shownText()
{
    QString text = u"Text"_s;
    for (const QStringView traveller : {u"Arbeitnehmer/in", u"Dienstnehmer/in", u"Unternehmer/in"})
        text = u"REPLACE(%1, ' %2', '')"_s.arg(text, traveller);
    return text;
}

static Condition withBelegart(const QString &value, const QStringList &others)
{
    return [=](Selection &selection, const Dictionary &values) {
        const QString text = values.text(value);
        if (text.isEmpty())
            return;
        Selection found{.where = shownText() + u" LIKE ?"_s, .values = {u'%' + text + u'%'}};
        found.where += ofKind(text);
        for (const QString &column : QStringList{u"Text"_s} + others) {
            found.where += u" OR "_s + column + u" LIKE ?"_s;
            found.values << u'%' + text + u'%';
        }
        selection.narrow(found.where, found.values);
    };
}

const Conditions &cBeleg::conditions()
{
    static const Conditions table{
        withinPeriod(u"Datum"_s),
        // A journey's receipt that a trip has taken over counts as the trip's.
        oneOf(u"art"_s, {u"Source NOT IN (11, 12)"_s, u"Source = 11 AND Reise_id = 0"_s,
                         u"Source = 12 OR Reise_id > 0"_s}),
        contains(u"belegNr"_s, {u"BelegNr"_s}), withBelegart(u"belegart"_s, {}),
        contains(u"zahlungsart"_s, {u"Zahlungsart"_s}), contains(u"steuerSatz"_s, {u"Steuersatz"_s}),
        equals(u"waehrung"_s, u"Waehrung"_s), contains(u"koSt"_s, {u"Kostenstelle"_s}),
        contains(u"bemerkung"_s, {u"Notizen"_s}),
        withBelegart(u"subSearch"_s, {u"BelegNr"_s, u"Steuersatz"_s, u"Notizen"_s}),
        [](Selection &selection, const Dictionary &values) { // without the second amount exactly the first
            const auto amount = [&](const QString &value) {
                return roundHalfUp(values.value(value).toDouble() * 100, 0);
            };
            const double von = amount(u"betragVon"_s), bis = amount(u"betragBis"_s);
            if (von != 0 || bis != 0)
                selection.narrow(u"Betrag BETWEEN ? AND ?"_s, {von, bis != 0 ? bis : von});
        }};
    return table;
}

std::vector<cBeleg> cBeleg::GetList(const iQueryContext &context, ErrorList &errors, const Dictionary &search)
{
    return list<cBeleg>(context, errors, matching(conditions(), search, u"Datum BelegNr"_s));
}

QDate cBeleg::GetLastDate(const iQueryContext &context)
{
    ErrorList errors;
    const auto latest = list<cBeleg>(context, errors, {.order = u"-Datum"_s, .most = 1});
    return latest.empty() ? QDate() : latest.front().datum;
}

bool cBeleg::BelegNrExist(const iQueryContext &context, const QString &belegNr, RowId id)
{
    const auto others = count(context, tableOf<cBeleg>(context),
                              {.where = u"BelegNr = ? AND _rowid <> ?"_s, .values = {belegNr, id}});
    return others.value_or(0) > 0;
}

bool cBeleg::BelegNrExist(const Belege &receipts, const QString &belegNr, RowId id)
{
    return std::ranges::any_of(receipts, [&](const auto &receipt) {
        return sameText(receipt->belegNr, belegNr) && receipt->GetRowID() != id;
    });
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

cMenuList cBeleg::GetArtAuswahl()
{
    return {{u"Alle"_s, u"0"_s},
            {u"Kostenbelege"_s, u"1"_s},
            {u"Fahrtenbelege"_s, u"2"_s},
            {u"Reisebelege"_s, u"3"_s}};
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
