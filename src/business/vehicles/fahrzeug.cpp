#include "business/vehicles/fahrzeug.h"

#include "business/firm/currentfirm.h"
#include "core/progress.h"
#include "core/session.h"
#include "persistence/cascades.h"
#include "rules/rules.h"

const FieldTable &cFahrzeug::fields() const
{
    using F = cFahrzeug;
    static const FieldTable table("FAHRZEUG", "FahrgstNr_id",
                                  {field<&F::fahrzeug_id>("Fahrzeug_id"),
                                   field<&F::kennzeichen>("Kennzeichen"),
                                   field<&F::art>("Art"),
                                   field<&F::status>("Status"),
                                   field<&F::anfangkmstand>("AnfangKmStand"),
                                   field<&F::typ>("Typ"),
                                   field<&F::typengenehmigung>("Typengenehmigung"),
                                   field<&F::fahrgestell>("FahrgstNr_id"),
                                   field<&F::leistung>("Leistung"),
                                   field<&F::kraftstoff>("Kraftstoff"),
                                   field<&F::brief>("Brief"),
                                   field<&F::hubraum>("Hubraum"),
                                   field<&F::reifendruck>("Reifendruck"),
                                   field<&F::gesamtgewicht>("Gesamtgewicht"),
                                   field<&F::nutzlast>("Nutzlast"),
                                   field<&F::tuev>("Tuev"),
                                   field<&F::letzterTuev>("LetzterTuev"),
                                   field<&F::erstzulassung>("Erstzulassung"),
                                   field<&F::historisch>("Historisch"),
                                   field<&F::uebernahmeFirma>("UebernahmeFirma"),
                                   field<&F::abgangFirma>("AbgangFirma"),
                                   field<&F::notizen>("Notizen")});
    return table;
}

static const QString noPlate = u"Das Kennzeichen ist nicht vorhanden!"_s;

bool cFahrzeug::NewBeforeCheckSave(ErrorList &errors, bool withChecks)
{
    if (isNew()) {
        const std::optional<int> next =
            nextNumber(CreateQuery(), fields(), u"Fahrzeug_id"_s, {.ofAllFirms = true});
        if (!next)
            return GetDB().addError(errors);
        fahrzeug_id = *next;
    }
    if (!withChecks)
        return true;
    Check c(*this, errors);
    c.require(!kennzeichen.isEmpty(), noPlate);
    if (rules(CreateQuery()).fahrzeuggewichte) {
        c.require(gesamtgewicht != 0, u"Das Gesamtgewicht ist nicht vorhanden!"_s);
        c.require(nutzlast != 0, u"Der Wert für Nutz-/Sattellast ist nicht vorhanden!"_s);
    }
    return c.passed();
}

// A chassis number is unique; where there is none, the plate is, among the vehicles in use.
void cFahrzeug::check(Check &c)
{
    const auto isFree = [&](const QString &condition, const QVariantList &values) {
        const auto found =
            count(context().withFirma(firma_id), fields(),
                  {.where = condition + u" AND _rowid <> ?"_s, .values = values + QVariantList{GetRowID()}});
        return found == 0;
    };
    if (!fahrgestell.isEmpty()) {
        c.unique("FahrgstNr_id", fahrgestell,
                 u"Die Fahrgestellnummer ist nicht eindeutig (wird bereits verwendet)!"_s);
        c.require(
            isFree(u"Kennzeichen = ? AND FahrgstNr_id = ?"_s, {kennzeichen, fahrgestell}),
            u"Das Kennzeichen und die Fahrgestellnummer sind nicht eindeutig (werden bereits verwendet)!"_s);
    } else if (!historisch) {
        c.require(
            isFree(u"Kennzeichen = ? AND NOT Historisch"_s, {kennzeichen}),
            u"Das Kennzeichen ist nicht eindeutig (wird bereits in ein oder mehreren nicht historischen "
            "Fahrzeugen verwendet)!"_s);
    }
    c.firm();
}

bool cFahrzeug::NewConfirmSave(ErrorList &errors)
{
    if (!isNew() || historisch)
        return true;
    const auto elsewhere =
        count(context(), fields(),
              {.where = u"Firma_id <> ? AND Kennzeichen = ? AND FahrgstNr_id = ? AND NOT Historisch"_s,
               .values = {firma_id, kennzeichen, fahrgestell},
               .ofAllFirms = true});
    if (elsewhere == 0)
        return true;
    ErrorList others;
    Check c(*this, others);
    if (NewBeforeCheckSave(others, true))
        check(c);
    if (!c.passed())
        return true; // saving it will say so
    const Question question{.message =
                                u"Das Fahrzeug (%1) existiert bereits in einer anderen Firma. Möchten Sie "
                                "dieses Fahrzeug trotzdem speichern?"_s.arg(kennzeichen),
                            .ok = u"Speichern"_s,
                            .icon = Question::Caution};
    return Check(*this, errors)
        .require(Session::current().ask(question) != Answer::Cancel,
                 u"Das Fahrzeug wird bereits in einer anderen Firma verwendet!"_s);
}

// What belongs to a vehicle, some rows at a time, as it may have thousands. False also when the user wants it
// to stay.
template <typename Remove>
static bool deleteInSteps(Database &database, ErrorList &errors, const QList<RowId> &rows,
                          const QString &ofVehicle, const QVariantList &values, Progress &progress,
                          Remove remove)
{
    constexpr qsizetype atOnce = 100;
    for (qsizetype first = 0; first < rows.size(); first += atOnce) {
        const QList<RowId> some = rows.mid(first, atOnce);
        if (!remove(database, errors, ofVehicle + u" AND _rowid <= ?3"_s,
                    values + QVariantList{some.last()}) ||
            !progress.step(some.size()))
            return false;
    }
    return true;
}

// Everything that names the vehicle's number goes with it. Trip templates are kept without it: the next
// vehicle may get the number.
bool cFahrzeug::NewDeleteCascade(ErrorList &errors)
{
    const QString ofVehicle = u"Fahrzeug_id = ?1 AND Firma_id = ?2"_s;
    const QVariantList values{fahrzeug_id, firma_id};
    const auto sameNumber =
        count(context(), fields(), {.where = ofVehicle, .values = values, .ofAllFirms = true});
    if (!sameNumber)
        return GetDB().addError(errors);
    if (fahrzeug_id == 0 || *sameNumber > 1)
        return true; // in older files: what belongs to no vehicle, or to another one, stays
    QList<RowId> rows[2];
    for (const auto &[table, place] : {std::pair{u"FAHRT"_s, 0}, {u"REISE"_s, 1}}) {
        const Rows found =
            GetDB().select(u"SELECT _rowid FROM %1 WHERE %2 ORDER BY _rowid"_s.arg(table, ofVehicle), values);
        if (!found.ok())
            return GetDB().addError(errors);
        for (const Rows::Row row : found)
            rows[place] << row.value(0).toLongLong();
    }
    const auto &[journeys, trips] = rows;
    const Job job{.title = u"Fahrzeug löschen..."_s,
                  .statistic = u"Noch zu löschende Fahrten und Reisen: "_s,
                  .maximum = journeys.size() + trips.size(),
                  .showFrom = 500};
    const bool deleted = runWithProgress(job, [&](Progress &progress) {
        return deleteInSteps(GetDB(), errors, journeys, ofVehicle, values, progress, deleteFahrten) &&
               deleteInSteps(GetDB(), errors, trips, ofVehicle, values, progress, deleteReisen);
    });
    if (!deleted)
        return false;
    for (const QString &statement :
         {u"DELETE FROM FAHRTPROTOKOLL WHERE "_s, u"DELETE FROM FAHRTVORLAGE WHERE "_s,
          u"UPDATE REISEVORLAGE SET Fahrzeug_id = 0, _version = _version + 1 WHERE "_s}) {
        if (!GetDB().execute(statement + ofVehicle, values))
            return GetDB().addError(errors);
    }
    return true;
}

bool cFahrzeug::isNamed(const QString &table, const QString &condition) const
{
    if (fahrzeug_id == 0)
        return false;
    const Rows rows = GetDB().select(
        u"SELECT 1 FROM %1 WHERE Fahrzeug_id = ? AND Firma_id = ? AND %2 LIMIT 1"_s.arg(table, condition),
        {fahrzeug_id, firma_id});
    return !rows.ok() || !rows.isEmpty();
}

bool cFahrzeug::HasFahrten() const
{
    return isNamed(u"FAHRT"_s, u"Status IN (0, 2)"_s); // as entered or corrected, not removed
}

bool cFahrzeug::IsFahrzeugInUse(ErrorList &errors, QStringList &uses) const
{
    struct {
        QString table, name, among;
    } const tables[] = {{u"FAHRT"_s, u"Fahrten"_s, u"Fahrten"_s},
                        {u"FAHRTPROTOKOLL"_s, u"Fahrtprotokolle"_s, u"Fahrtprotokollen"_s},
                        {u"FAHRTVORLAGE"_s, u"Fahrtvorlagen"_s, u"Fahrtvorlagen"_s},
                        {u"REISE"_s, u"Reisen"_s, u"Reisen"_s}};
    Check c(*this, errors);
    for (const auto &use : tables) {
        if (!c.require(!isNamed(use.table), u"Das Fahrzeug kann nicht gelöscht werden, da es bereits in %1 "
                                            "verwendet wird!"_s.arg(use.among)))
            uses << use.name;
    }
    return !c.passed();
}

bool cFahrzeug::BatchChange(ErrorList &errors, const cFahrzeugStapelBearbeiten &change)
{
    const bool returns = historisch && !change.historisch.value_or(true);
    art = change.art.value_or(art);
    status = change.status.value_or(status);
    historisch = change.historisch.value_or(historisch);
    uebernahmeFirma = change.uebernahmeFirma.value_or(uebernahmeFirma);
    abgangFirma = change.abgangFirma.value_or(abgangFirma);
    letzterTuev = change.letzterTuev.value_or(letzterTuev);
    tuev = change.tuev.value_or(tuev);
    Check c(*this, errors);
    if (returns)
        check(c); // its plate may belong to another vehicle by now
    return c.passed() && Save(errors, false);
}

bool cFahrzeug::SetKmAnfang(int kmStand, ErrorList &errors)
{
    anfangkmstand = kmStand;
    return Save(errors, false);
}

// Its weights, which Swiss vehicles must have, are entered later.
bool cFahrzeug::CreateNew(const iQueryContext &context, cFahrzeug &vehicle, ErrorList &errors)
{
    vehicle.firma_id = context.GetFirmaID();
    vehicle.notizen = u"Neues Fahrzeug (automatisch erzeugt!)"_s;
    Check c(vehicle, errors);
    c.require(!vehicle.kennzeichen.isEmpty(), noPlate);
    vehicle.check(c);
    return (c.passed() && vehicle.Save(errors, false)) ||
           fail(errors, u"Das Fahrzeug '%1' konnte nicht angelegt werden!"_s.arg(vehicle.kennzeichen));
}
