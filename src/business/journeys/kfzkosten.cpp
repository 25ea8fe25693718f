#include "business/journeys/kfzkosten.h"

#include "business/journeys/fahrt.h"
#include "business/masterdata/konto.h"
#include "business/vehicles/fahrzeug.h"

static Selection ofJourneys(Dictionary values)
{
    values.remove(u"p1Von"_s);
    const Selection journeys = matching(cFahrt::conditions(), values);
    return {.where = u"f._rowid IN (SELECT _rowid FROM FAHRT WHERE %1)"_s.arg(journeys.where),
            .values = journeys.values};
}

static void readReceipt(Saldenzeile &entry, const Statement &row)
{
    entry.herkunft = row.integer(3);
    entry.fahrt_id = row.integer(4);
    entry.art = int(row.integer(5));
    entry.fahrtVon = row.moment(6);
    entry.fahrtBis = row.moment(7);
    entry.startort = row.text(8);
    entry.zielort = row.text(9);
    entry.grundDerFahrt = row.text(10);
    entry.belegNr = row.text(11);
    entry.tankMenge = int(row.integer(12));
    entry.tankEinheit = row.text(13);
    entry.zahlungsart = row.text(14);
}

std::unique_ptr<Saldenbaum> cKfzKosten::GetListAuswertung(const iQueryContext &context, ErrorList &errors,
                                                          const Auswertungsfilter &filter)
{
    auto tree = std::make_unique<Saldenbaum>(context, filter, u"Fahrzeug_id FROM FAHRZEUG"_s);
    const RowId only = filter.fahrten.value(u"fahrzeugID"_s).toLongLong();
    for (const cFahrzeug &vehicle : cFahrzeug::GetList(context, errors)) {
        if (only == 0 || vehicle.GetRowID() == only)
            tree->addTarget(vehicle.GetRowID(), QString::number(vehicle.fahrzeug_id),
                            vehicle.GetBezeichnung());
    }
    const auto accounts = ofFirm<Konten>(context, errors);
    const auto typeOf = [=](const Statement &row) -> std::optional<QString> {
        const QString type = row.text(4);
        if (!accounts || accounts->GetGruppeViaName(type) != cKonto::Kfz)
            return {};
        return type;
    };
    tree->addUp({.tables = fahrtbelege,
                 .first = u"f.Fahrzeug_id"_s,
                 .firma = u"f.Firma_id"_s,
                 .only = ofJourneys(filter.fahrten),
                 .groups = {u"b.Text"_s},
                 .group = typeOf,
                 .groupOrder = u"b.Text"_s,
                 .columns = u"f._rowid, f.Fahrt_id, f.Art, f.DatumVon, f.DatumBis, f.FahrstrStartOrt, "
                            "f.FahrstrZielOrt, f.GrundDerFahrt, b.BelegNr, b.TankMenge, b.TankEinheit, "
                            "b.Zahlungsart"_s,
                 .read = readReceipt},
                errors);
    return tree;
}
