// As many trips as fill some years, with what belongs to them.
#pragma once

#include "database/context.h"

inline void storeTrips(const iQueryContext &context, int count)
{
    const QString rows = u"WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ?) "_s;
    const QString inserts[] = {
        u"REISE (_version, Firma_id, Reise_id, ReiseNr, DatumVon, DatumBis, Art, Fahrzeug_id, PersNr_id) %1 "
        "SELECT 1, 1, i, i, '2024-05-01 08:00:00', '2024-05-03 18:00:00', 1, i % 20, 'P-' || (i % 100) FROM n"_s,
        u"TAGESPAUSCHALE (Firma_id, Reise_id, Datum, VLand, UELand) %1 SELECT 1, 1 + i / 3, "
        "date('2024-05-01', (i % 3) || ' days'), 'Schweiz', 'Schweiz' FROM n"_s,
        u"BELEG (Firma_id, Source, Source_id, Datum, Text, SummeSW, Zahlungsart) %1 SELECT 1, 12, 1 + i / 5, "
        "'2024-05-02', 'Spesen 7 Arbeitnehmer/in', 1000 + i, 'Bar' FROM n"_s,
        u"BUCHUNGSLISTE (Firma_id, Reise_id, Datum, BuchungID, Text, SummeSW) %1 SELECT 1, 1 + i / 8, "
        "'2024-05-03', 'VPI', 'Verpflegung', 3000 FROM n"_s,
        u"VORSCHUSS (Firma_id, Reise_id, BetragErhaltenSW) %1 SELECT 1, i, 5000 FROM n"_s,
    };
    const int perTrip[] = {1, 3, 5, 8, 1};
    Database &database = context.GetDB();
    for (size_t i = 0; i < std::size(inserts); ++i)
        database.execute(u"INSERT INTO "_s + inserts[i].arg(rows), {count * perTrip[i]});
}
