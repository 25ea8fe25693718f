#include "business/journeys/fahrt.h"
#include "core/datetime.h"
#include "core/numbers.h"

Selection Fahrtensuche::selection() const
{
    Selection selection{.order = u"Fahrzeug_id "_s + order};
    if (ohneHistorische)
        selection.narrow(u"Fahrzeug_id NOT IN (SELECT Fahrzeug_id FROM FAHRZEUG WHERE Historisch)"_s);
    selection.among(u"Fahrzeug_id"_s, fahrzeuge);
    selection.among(u"Fahrt_id"_s, nummern);
    selection.among(u"Fahrt_id NOT"_s, ohneNummern);
    selection.among(u"Status"_s, status);
    selection.among(u"Art"_s, arten);
    if (!kennzeichen.isEmpty())
        selection.narrow(u"Kennzeichen = ?"_s, {kennzeichen});
    if (von.isValid() && bis.isValid())
        selection.narrow(u"DatumVon >= ? AND DatumVon < ?"_s, {von, bis.addDays(1)});
    if (reiseVon.isValid() && reiseBis.isValid()) // or without times on these days
        selection.narrow(
            u"(DatumVon >= ? AND DatumBis <= ?) OR (DatumVon = ? AND DatumBis <= ?)"_s,
            {reiseVon, reiseBis, mDateTime::moment(reiseVon.date()), mDateTime::moment(reiseBis.date())});
    else if (reiseBis.isValid())
        selection.narrow(u"DatumBis >= ?"_s, {reiseBis.date()});
    if (gedruckt)
        selection.narrow(u"Gedruckt = ?"_s, {*gedruckt});
    selection.search({u"PersName"_s}, fahrer);
    selection.search({u"FahrstrStartOrt"_s}, startort);
    selection.search({u"FahrstrZielOrt"_s}, zielort);
    selection.search({u"GrundDerFahrt"_s}, grund);
    selection.search({u"Kostenstelle"_s}, kostenstelle);
    selection.search({u"Notizen"_s}, notizen);
    selection.search(
        {u"PersName"_s, u"GrundDerFahrt"_s, u"FahrstrStartOrt"_s, u"FahrstrZielOrt"_s, u"Notizen"_s}, text);
    if (mString::IsStringNumeric(auswahltext))
        selection.search({u"KmStandAbfahrt"_s, u"KmStandAnkunft"_s},
                         formatNumber(mString::Val(auswahltext), u"#"));
    else
        selection.search({u"PersName"_s, u"DatumVon"_s, u"DatumBis"_s, u"GrundDerFahrt"_s,
                          u"FahrstrStartOrt"_s, u"FahrstrZielOrt"_s},
                         auswahltext);
    return selection;
}

std::vector<cFahrt> cFahrt::GetList(const iQueryContext &context, ErrorList &errors,
                                    const Fahrtensuche &search)
{
    return list<cFahrt>(context, errors, search.selection());
}

bool cFahrt::IsFahrtInUse() const
{
    const Rows links = GetDB().select(
        u"SELECT 1 FROM REISEFAHRT WHERE Fahrt_id = ? AND Fahrzeug_id = ? AND Firma_id = ? LIMIT 1"_s,
        {fahrt_id, fahrzeug.key(), firma_id});
    return !links.ok() || !links.isEmpty();
}

QString cFahrt::GetReiseNummer() const
{
    return GetDB()
        .select(
            u"SELECT IFNULL(NULLIF(ReiseNr, ''), '-') FROM REISE JOIN REISEFAHRT USING (Firma_id, Reise_id) "
            "WHERE Fahrt_id = ? AND REISEFAHRT.Fahrzeug_id = ? AND Firma_id = ?"_s,
            {fahrt_id, fahrzeug.key(), firma_id})
        .texts()
        .value(0);
}

const FieldTable &FahrtZeile::fields() const
{
    using Z = FahrtZeile;
    static const FieldTable table =
        with({computed<&Z::kilometer>("Kilometer", "KmStandAnkunft - KmStandAbfahrt"),
              computed<&Z::matchcode>("Matchcode",
                                      "SELECT Matchcode FROM FAHRER WHERE PersNr_id = FAHRT.PersNr_id "
                                      "AND Firma_id = FAHRT.Firma_id"),
              computed<&Z::historisch>("Historisch", "SELECT Historisch FROM FAHRZEUG WHERE Fahrzeug_id = "
                                                     "FAHRT.Fahrzeug_id AND Firma_id = FAHRT.Firma_id"),
              computed<&Z::reise_id>("Reise_id",
                                     "SELECT Reise_id FROM REISEFAHRT l WHERE l.Fahrzeug_id = "
                                     "FAHRT.Fahrzeug_id AND l.Fahrt_id = FAHRT.Fahrt_id AND l.Firma_id = "
                                     "FAHRT.Firma_id"),
              computed<&Z::reiseNr>("ReiseNr",
                                    "SELECT IFNULL(NULLIF(ReiseNr, ''), '-') FROM REISEFAHRT l JOIN REISE r "
                                    "ON r.Reise_id = l.Reise_id AND r.Firma_id = l.Firma_id WHERE "
                                    "l.Fahrzeug_id = FAHRT.Fahrzeug_id AND l.Fahrt_id = FAHRT.Fahrt_id AND "
                                    "l.Firma_id = FAHRT.Firma_id"),
              computed<&Z::belegsumme>("Belegsumme",
                                       "SELECT SUM(SummeSW) FROM BELEG WHERE Source = 11 AND Source_id = "
                                       "FAHRT._rowid AND NOT IFNULL(KeinBeleg, 0)")});
    return table;
}
