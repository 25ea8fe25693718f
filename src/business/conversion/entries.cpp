#include "business/conversion/migrations.h"
#include "business/conversion/olddatabase.h"

// Journeys begin and end on the minute. A moment that can't be read stays as it is.
void mConvertDatabase::UpdateFahrten(OldDatabase &database)
{
    for (const QString &table : {u"FAHRT"_s, u"FAHRTPROTOKOLL"_s}) {
        for (const QString &column : {u"DatumVon"_s, u"DatumBis"_s})
            database.run(u"UPDATE %1 SET %2 = IFNULL(strftime('%Y-%m-%d %H:%M:00', %2), %2) WHERE %2 GLOB "
                         "'[0-9][0-9][0-9][0-9]-*'"_s.arg(table, column));
    }
}

// Each stop gets a fourth field, for a note.
void mConvertDatabase::UpdateZwischenziele(OldDatabase &database)
{
    const auto withNotes = [](const QString &text) {
        const QStringList fields = text.split(u'\\');
        QStringList stops;
        for (qsizetype i = 0; i < fields.size(); i += 3)
            stops << fields[i] << fields.value(i + 1) << fields.value(i + 2) << QString();
        return stops.join(u'\\');
    };
    for (const QString &table :
         {u"REISE"_s, u"REISEVORLAGE"_s, u"FAHRT"_s, u"FAHRTVORLAGE"_s, u"FAHRTPROTOKOLL"_s})
        database.rewrite(table, u"Zwischenziel"_s, withNotes, u"Zwischenziel <> ''"_s);
}

// The type of a booking is its text without the traveller's status, and for costs by receipts also without
// what follows the first comma.
void mConvertDatabase::UpdateBuchungsliste_13to14(OldDatabase &database)
{
    const auto typeOf = [](QString text) {
        return text.remove(u" Unternehmer/in"_s, Qt::CaseInsensitive)
            .remove(u" Arbeitnehmer/in"_s, Qt::CaseInsensitive);
    };
    const auto typeOfReceipt = [&](const QString &text) { return typeOf(text).section(u',', 0, 0); };
    database.rewrite(u"BUCHUNGSLISTE"_s, u"Art"_s, typeOf, u"IFNULL(KostenArt, 0) <> 3"_s, u"Text"_s);
    database.rewrite(u"BUCHUNGSLISTE"_s, u"Art"_s, typeOfReceipt, u"KostenArt = 3"_s, u"Text"_s);
}

// Who has exported a booking finds its trip.
void mConvertDatabase::UpdateBuchungsliste_26to27(OldDatabase &database)
{
    database.run(u"CREATE INDEX Umbau ON REISE (Reise_id)"_s);
    database.run(
        u"UPDATE BUCHUNGSLISTE SET Referenz = 'ReiseNr. ' || IFNULL((SELECT ReiseNr FROM REISE WHERE "
        "Reise_id = BUCHUNGSLISTE.Reise_id AND Firma_id = BUCHUNGSLISTE.Firma_id ORDER BY _rowid DESC LIMIT "
        "1), '') WHERE BuchungExport = 1"_s);
    database.run(u"DROP INDEX Umbau"_s);
}

// The meals on the bill of a hotel were those of the days after its nights.
void mConvertDatabase::UpdateKuerzungMahlzeiten(OldDatabase &database)
{
    const QString stays = u"SELECT Firma_id, %1 AS Reise_id, HotelAnkunft AS Ankunft, date(HotelAnkunft, "
                          "HotelTage || ' days') AS Abreise, HotelKuerzungFrueh AS F, HotelKuerzungMittag AS "
                          "M, HotelKuerzungAbend AS A FROM BELEG WHERE HotelTage > 0 AND HotelAnkunft = "
                          "date(HotelAnkunft) AND %2"_s;
    const QString meal = u"CASE WHEN MAX(%1) OR Verpflegung LIKE '%%1%' THEN '%1' ELSE '' END"_s;
    const QString meals =
        u"SELECT Tag._rowid, %1 || %2 || %3 FROM (%4 UNION ALL %5) AS Aufenthalt JOIN TAGESPAUSCHALE AS Tag "
        "ON Tag.Firma_id = Aufenthalt.Firma_id AND Tag.Reise_id = Aufenthalt.Reise_id AND Tag.Datum > "
        "Ankunft AND Tag.Datum <= Abreise WHERE length(IFNULL(Verpflegung, '')) < 3 GROUP BY "
        "Tag._rowid"_s.arg(meal.arg(u"F"_s), meal.arg(u"M"_s), meal.arg(u"A"_s),
                           stays.arg(u"Source_id"_s, u"Source = 12"_s),
                           stays.arg(u"Reise_id"_s, u"Reise_id <> 0"_s));
    for (const Rows::Row day : database.read(meals))
        database.run(u"UPDATE TAGESPAUSCHALE SET KuerzungPauschal = 1, Verpflegung = ? WHERE _rowid = ?"_s,
                     {day.value(1), day.value(0)});
}
