#include "business/journeys/kmstand.h"

#include "business/journeys/fahrtprotokoll.h"
#include "core/datetime.h"

static bool changeFirstFollowing(const cFahrt &journey, int kmStandAnkunft, ErrorList &errors)
{
    const auto next =
        cFahrt::GetNextFahrt(journey.CreateQuery(), errors, journey.fahrzeug.key(), journey.kmstandankunft);
    if (!next)
        return fail(errors, u"Die nachfolgende Fahrt konnte nicht geladen werden!"_s);
    if (next->IsFahrtInUse())
        return fail(errors, u"Die Fahrt ist bereits einer Reise zugeordnet."_s);
    if (next->gedruckt)
        return fail(errors,
                    u"Die nachfolgende Fahrt ist als gedruckt markiert und kann nicht geändert werden!"_s);
    if (next->kmstandankunft <= kmStandAnkunft)
        return fail(errors,
                    u"Der neue Ankunft-km-Stand (%1) ist größer oder gleich dem Ankunft-km-Stand (%2) der "
                    "nachfolgenden Fahrt!"_s.arg(kmStandAnkunft)
                        .arg(next->kmstandankunft));
    next->kmstandabfahrt = kmStandAnkunft;
    return next->Save(errors, false);
}

// What follows a journey in the logbook, with its values.
static const QString later = u"Fahrzeug_id = ?1 AND Firma_id = ?2 AND KmStandAbfahrt >= ?3 AND "
                             "_rowid <> ?4 AND "_s +
                             cFahrt::inLogbook();

static bool canShift(Database &database, int kmStand, const QVariantList &values, ErrorList &errors)
{
    Statement rows = database.prepare(
        u"SELECT KmStandAbfahrt, KmStandAnkunft, Gedruckt, EXISTS (SELECT 1 FROM REISEFAHRT l WHERE "
        "l.Fahrt_id = f.Fahrt_id AND l.Fahrzeug_id = f.Fahrzeug_id AND l.Firma_id = f.Firma_id) "
        "FROM FAHRT f WHERE "_s +
        later + u" ORDER BY KmStandAbfahrt, KmStandAnkunft"_s);
    if (rows.ok())
        rows.bindAll(values);
    while (rows.next()) {
        if (rows.integer(0) != kmStand)
            return fail(errors, u"Die nachfolgende Fahrt konnte nicht geladen werden!"_s);
        if (rows.flag(3))
            return fail(errors, u"Eine oder mehrere Fahrten sind bereits einer Reise zugeordnet und können "
                                "nicht mehr geändert werden!"_s);
        if (rows.flag(2))
            return fail(errors, u"Eine oder mehrere Fahrten sind als gedruckt markiert und können nicht "
                                "geändert werden!"_s);
        kmStand = int(rows.integer(1));
    }
    return rows.ok() || database.addError(errors);
}

static bool changeAllFollowing(const cFahrt &journey, int kmStandAnkunft, ErrorList &errors)
{
    Database &database = journey.GetDB();
    const QVariantList values{journey.fahrzeug.key(), journey.firma_id, journey.kmstandankunft,
                              journey.GetRowID()};
    const QVariantList shift{kmStandAnkunft - journey.kmstandankunft, mDateTime::GetCurrentDateTime()};
    return canShift(database, journey.kmstandankunft, values, errors) &&
           cFahrtProtokoll::SaveProtokoll(database, errors, later, values) &&
           (database.execute(
                u"UPDATE FAHRT SET KmStandAbfahrt = KmStandAbfahrt + ?5, KmStandAnkunft = "
                "KmStandAnkunft + ?5, Status = 2, _timestamp = ?6, _version = _version + 1 WHERE "_s +
                    later,
                values + shift) ||
            database.addError(errors));
}

bool ChangeKmStand(const iQueryContext &context, RowId fahrt, int kmStandAnkunft, Folgefahrten folgefahrten,
                   ErrorList &errors)
{
    Transaction transaction(context.GetDB(), errors);
    if (!transaction.isOpen())
        return false;
    const auto journey = only<cFahrt>(context, errors, {.where = u"_rowid = ?"_s, .values = {fahrt}});
    if (!journey)
        return fail(errors, u"Die Fahrt konnte nicht geladen werden!"_s);
    if (journey->IsFahrtInUse())
        return fail(errors, u"Die Fahrt ist bereits einer Reise zugeordnet."_s);
    if (kmStandAnkunft <= journey->kmstandabfahrt)
        return fail(errors, u"Der neue Ankunft-km-Stand (%1) ist kleiner als der Abfahrt-km-Stand (%2)!"_s
                                .arg(kmStandAnkunft)
                                .arg(journey->kmstandabfahrt));
    if (kmStandAnkunft == journey->kmstandankunft)
        return true;
    if (kmStandAnkunft > hoechsterKmStand)
        return fail(errors, u"Der Ankunft-km-Stand ist zu hoch!"_s);
    const auto changeFollowing =
        folgefahrten == Folgefahrten::Alle ? changeAllFollowing : changeFirstFollowing;
    if (!journey->IsLetzteFahrt() && !changeFollowing(*journey, kmStandAnkunft, errors))
        return fail(errors, u"Die KM-Stände konnten nicht geändert werden!"_s);
    journey->kmstandankunft = kmStandAnkunft;
    return journey->Save(errors, false) && transaction.commit();
}
