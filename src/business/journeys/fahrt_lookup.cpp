#include "business/journeys/fahrt.h"

const Conditions &cFahrt::conditions()
{
    static const Conditions table{
        [](Selection &selection, const Dictionary &values) {
            if (!values.value(u"protokoll"_s).toBool()) // the log shows removed ones, too
                selection.where = inLogbook();
            selection.among(u"Fahrzeug_id"_s, values.value(u"fahrzeuge"_s).value<QList<RowId>>());
            if (!values.value(u"historischAnzeigen"_s, true).toBool())
                selection.narrow(u"Fahrzeug_id NOT IN (SELECT Fahrzeug_id FROM FAHRZEUG WHERE Historisch)"_s);
        },
        withinPeriod(u"DatumVon"_s),
        oneOf(u"statusDruck"_s, {u"Gedruckt = 0"_s, u"Gedruckt = 1"_s}),
        oneOf(u"art"_s,
              {u"Art = 2"_s, u"Art = 1"_s, u"Art = 3"_s}), // stored filters number them in this order
        contains(u"fahrer"_s, {u"PersName"_s}),
        contains(u"startort"_s, {u"FahrstrStartOrt"_s}),
        contains(u"zielort"_s, {u"FahrstrZielOrt"_s}),
        contains(u"grund"_s, {u"GrundDerFahrt"_s}),
        contains(u"kostenstelle"_s, {u"Kostenstelle"_s}),
        contains(u"notiz"_s, {u"Notizen"_s}),
        contains(u"subSearch"_s, {u"PersName"_s, u"GrundDerFahrt"_s, u"FahrstrStartOrt"_s,
                                  u"FahrstrZielOrt"_s, u"Notizen"_s}),
        contains(u"auswahltext"_s, // of pickers, and among earlier versions
                 {u"PersName"_s, u"DatumVon"_s, u"DatumBis"_s, u"GrundDerFahrt"_s, u"FahrstrStartOrt"_s,
                  u"FahrstrZielOrt"_s},
                 {u"KmStandAbfahrt"_s, u"KmStandAnkunft"_s})};
    return table;
}

std::vector<cFahrt> cFahrt::GetList(const iQueryContext &context, ErrorList &errors, const Dictionary &search)
{
    return list<cFahrt>(context, errors, matching(conditions(), search, u"Fahrzeug_id Fahrt_id"_s));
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

QStringList reisenVon(const std::vector<FahrtZeile> &journeys)
{
    QStringList trips;
    for (const FahrtZeile &journey : journeys) {
        const bool hasNumber = !journey.reiseNr.isEmpty() && journey.reiseNr != u"-";
        if (journey.reise_id != 0)
            trips << (hasNumber ? journey.reiseNr : u"ohne Nummer"_s);
    }
    return sortedTexts(trips);
}

const FieldTable &FahrtZeile::fields() const
{
    using Z = FahrtZeile;
    static const FieldTable table = with(
        {computed<&Z::kilometer>("Kilometer", "KmStandAnkunft - KmStandAbfahrt"),
         computed<&Z::luecke>(
             "Luecke", "FAHRT.Status IN (0, 2) AND NOT EXISTS (SELECT 1 FROM FAHRT v WHERE v.Fahrzeug_id = "
                       "FAHRT.Fahrzeug_id AND v.KmStandAnkunft = FAHRT.KmStandAbfahrt AND v.Firma_id = "
                       "FAHRT.Firma_id AND v.Status IN (0, 2)) AND EXISTS (SELECT 1 FROM FAHRT v WHERE "
                       "v.Fahrzeug_id = FAHRT.Fahrzeug_id AND v.KmStandAnkunft < FAHRT.KmStandAbfahrt AND "
                       "v.Firma_id = FAHRT.Firma_id AND v.Status IN (0, 2))"),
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
