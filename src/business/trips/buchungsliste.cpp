#include "business/trips/triprules.h"

#include <tuple>

const ChildTable<cBuchungsliste> &cBuchungsliste::table()
{
    using B = cBuchungsliste;
    static const ChildTable<B> table("BUCHUNGSLISTE", {u"Firma_id"_s, u"Reise_id"_s},
                                     {child<&B::konto_id>("Konto_id"),
                                      child<&B::kostenArt>("KostenArt"),
                                      child<&B::zeilenArt>("ZeilenArt"),
                                      child<&B::art>("Art"),
                                      child<&B::buchungID>("BuchungID"),
                                      child<&B::buchungExport>("BuchungExport"),
                                      child<&B::datum>("Datum"),
                                      child<&B::gruppe>("Gruppe"),
                                      child<&B::gruppeNr>("GruppeNr"),
                                      child<&B::belegNr>("BelegNr"),
                                      child<&B::referenz>("Referenz"),
                                      child<&B::buchungstext>("Text"),
                                      child<&B::konto>("Konto"),
                                      child<&B::steuerSatz>("Steuersatz"),
                                      child<&B::summeSW>("SummeSW"),
                                      child<&B::summeFW>("SummeFW"),
                                      child<&B::waehrung>("Waehrung"),
                                      child<&B::kurs>("Kurs"),
                                      child<&B::faktor>("Faktor"),
                                      child<&B::kostenstelle1>("Kostenstelle1"),
                                      child<&B::kostenstelle2>("Kostenstelle2"),
                                      child<&B::bemerkung>("Notizen")});
    return table;
}

RowId cBuchungsliste::GetValueReiseID(const iQueryContext &context, RowId line)
{
    return context.GetDB()
        .select(u"SELECT Reise_id FROM BUCHUNGSLISTE WHERE _rowid = ? AND Firma_id = ?"_s,
                {line, context.GetFirmaID()})
        .texts()
        .value(0)
        .toLongLong();
}

bool cBuchungsliste::SetStatusExportiert(const iQueryContext &context, const QList<RowId> &lines,
                                         bool exported, ErrorList &errors)
{
    QStringList numbers;
    for (const RowId line : lines)
        numbers << QString::number(line);
    const QString these = u"_rowid IN (%1)"_s.arg(numbers.join(u','));
    Database &database = context.GetDB();
    Transaction transaction(database, errors);
    if (!transaction.isOpen())
        return false;
    if (!database.execute(u"UPDATE BUCHUNGSLISTE SET _version = _version + 1, BuchungExport = ? WHERE "_s +
                              these,
                          {exported}))
        return database.addError(errors);
    if (!exported &&
        !database.execute(u"UPDATE REISE SET _version = _version + 1, Status = 0 WHERE Status <> 0 AND "
                          "(Firma_id, Reise_id) IN (SELECT Firma_id, Reise_id FROM BUCHUNGSLISTE "
                          "WHERE %1)"_s.arg(these)))
        return database.addError(errors);
    return transaction.commit();
}

// Receipts that were added or removed move the others to another place, which their identifiers name.
void cBuchungsliste::BuchungSetExportKz(std::vector<cBuchungsliste> &lines,
                                        std::vector<cBuchungsliste> stored)
{
    const auto content = [](const cBuchungsliste &line) {
        return std::tie(line.belegNr, line.konto, line.steuerSatz, line.summeSW, line.summeFW, line.kurs,
                        line.faktor, line.waehrung, line.kostenstelle1, line.kostenstelle2, line.bemerkung);
    };
    const auto code = [](const cBuchungsliste &line) { return QStringView(line.buchungID).left(3); };
    std::erase_if(stored, [](const cBuchungsliste &line) { return !line.buchungExport; });
    for (const bool inPlace : {true, false}) {
        for (cBuchungsliste &line : lines) {
            const auto same = std::ranges::find_if(stored, [&](const cBuchungsliste &other) {
                return (inPlace ? other.buchungID == line.buchungID : code(other) == code(line)) &&
                       content(other) == content(line);
            });
            if (line.buchungExport || same == stored.end())
                continue;
            line.buchungExport = true;
            stored.erase(same);
        }
    }
}

QString cBuchungsliste::GetStornohinweis(const std::vector<cBuchungsliste> &lines,
                                         const std::vector<cBuchungsliste> &stored)
{
    const auto others = std::ranges::count_if(stored, &cBuchungsliste::buchungExport) -
                        std::ranges::count_if(lines, &cBuchungsliste::buchungExport);
    return others == 0 ? QString()
                       : u"Schon exportierte Buchungen ändern sich (%1): Bitte in der Buchhaltung "
                         "stornieren, sonst stehen sie dort doppelt."_s.arg(others);
}

namespace {

struct Buchungscode {
    QString code;
    cBuchungsliste::ZeilenArt zeilenArt = cBuchungsliste::Kosten;
};

// What is booked in several ways shares what stands before the "_".
std::vector<Buchungscode> bookingCodes(const TripRules &rules)
{
    using B = cBuchungsliste;
    std::vector<Buchungscode> codes{{rules.hotelCode.toString()}, {u"BEL"_s}, {u"KUR"_s}};
    for (const TripRules::Leistung &paid : rules.leistungen)
        codes.push_back({paid.code.toString().section(u'_', 0, 0)});
    codes.insert(
        codes.end(),
        {{u"VOR"_s, B::Vorschuss}, {u"SAB"_s, B::Abzug}, {u"ABZ"_s, B::Abzug}, {u"AUS"_s, B::Auszahlung}});
    return codes;
}

} // namespace

// The number of a receipt may end an identifier, so that only its beginning counts.
Dictionary cBuchungsliste::GetSumBetraege(const std::vector<cBuchungsliste> &lines, const TripRules &rules)
{
    Dictionary sums;
    const std::vector<Buchungscode> codes = bookingCodes(rules);
    for (const Buchungscode &code : codes)
        sums.set(code.code, 0.0);
    for (const cBuchungsliste &line : lines) {
        const auto found = std::ranges::find_if(codes, [&](const Buchungscode &code) {
            return code.zeilenArt == line.zeilenArt &&
                   line.buchungID.startsWith(code.code, Qt::CaseInsensitive);
        });
        if (found != codes.end())
            sums.set(found->code, sums.value(found->code).toDouble() + line.summeSW);
    }
    return sums;
}
