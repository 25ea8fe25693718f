#include "business/exchange/takeover.h"

#include "business/exchange/export.h"
#include "business/exchange/import.h"
#include "business/firm/firma.h"
#include "business/firm/vorgaben.h"
#include "business/firm/waehrung.h"
#include "business/journeys/fahrtvorlage.h"
#include "business/masterdata/formularnt.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/kostenstelle.h"
#include "business/masterdata/land.h"
#include "business/masterdata/media.h"
#include "business/masterdata/pauschale.h"
#include "business/masterdata/steuersatz.h"
#include "business/trips/neubuchung.h"
#include "business/trips/reisevorlage.h"
#include "business/users/currentuser.h"
#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "core/progress.h"
#include "core/session.h"

#include <algorithm>

namespace {

struct Takeover {
    const iQueryContext &source, &firm;
    ErrorList &errors;
    QStringList &protocol;
    const qsizetype before = errors.size();
    Existing existing = Existing::Keep; // in the area that is taken over
    qsizetype told = before;

    void tellErrors() // those that the protocol lacks
    {
        for (; told < errors.size(); ++told)
            protocol << errors[told].msg;
    }

    // A record that is refused is left out; when the database fails, nothing is kept.
    bool databaseFailed() const
    {
        return std::any_of(errors.begin() + before, errors.end(),
                           [](const cErrorLog &error) { return !error.id.isEmpty(); });
    }
    bool withinDatabase() const { return source.database() == firm.database(); }
    bool hasOnlyLogbook() const // its trips are settled by the other edition
    {
        const Country country = countryOf(cFirma::GetLand(firm));
        return country != Country::None && rules(edition(), country).land == Country::None;
    }
};

using Record = cDatabaseTable;

template <typename T>
std::unique_ptr<Record> newRecord(const iQueryContext &context)
{
    return std::make_unique<T>(context);
}

RowId findRow(const Takeover &run, const Record &original, const QString &condition,
              const QVariantList &values)
{
    return rowIds(run.firm, run.errors, original.fields(), {.where = condition, .values = values, .most = 1})
        .value(0);
}

RowId sameKey(const Takeover &run, const Record &original)
{
    const QString key = original.fields().key;
    return key.isEmpty() ? findRow(run, original, {}, {})
                         : findRow(run, original, key + u" = ?"_s, {original.value(key)});
}

// Of two rates for the same purpose none would be found any more. Abroad names say nothing: "ÜPA_CL", the
// night in Chile, was that in Sri Lanka when names had the signs of cars.
RowId sameRate(const Takeover &run, const Record &original)
{
    const auto &rate = static_cast<const cPauschale &>(original);
    const RowId named = rate.pauschaleArt == cPauschale::Ausland ? 0 : sameKey(run, rate);
    return named ? named
                 : findRow(run, rate, u"ILand_id = ? AND Art = ? AND Typ = ? AND IFNULL(ALandName, '') = ?"_s,
                           {int(rate.inland_id), rate.pauschaleArt, rate.pauschaleTyp, rate.auslandName});
}

RowId sameDriver(const Takeover &run, const Record &original)
{
    return cFahrer::GetValueRowID(run.firm, run.errors, static_cast<const cFahrer &>(original).personalNr);
}

RowId sameVehicle(const Takeover &run, const Record &original)
{
    const auto &vehicle = static_cast<const cFahrzeug &>(original);
    const RowId sameChassis = vehicle.fahrgestell.isEmpty() ? 0 : sameKey(run, vehicle);
    if (sameChassis)
        return sameChassis;
    if (!vehicle.historisch)
        return cFahrzeug::GetValueRowIDViaKennzeichen(run.firm, run.errors, vehicle.kennzeichen);
    return findRow(run, vehicle, u"Historisch AND Kennzeichen = ? AND AnfangKmStand = ?"_s,
                   {vehicle.kennzeichen, vehicle.anfangkmstand});
}

bool isVehicleInUse(const Takeover &run, const Record &, const Record &own)
{
    ErrorList reasons;
    QStringList uses;
    if (own.isNew() || !static_cast<const cFahrzeug &>(own).IsFahrzeugInUse(reasons, uses))
        return false;
    for (const cErrorLog &reason : reasons)
        run.protocol << reason.msg;
    return true;
}

bool isAccountOfTrips(const Takeover &run, const Record &original, const Record &)
{
    const auto &account = static_cast<const cKonto &>(original);
    const bool ofTraveller = account.art == cKonto::Arbeitnehmer || account.art == cKonto::Unternehmer;
    return (account.typ > cKonto::Zahlungsart || ofTraveller) && run.hasOnlyLogbook();
}

// Rates are given in the standard currency of their own firm.
void convertRate(const Takeover &run, const Record &, Record &copy)
{
    auto &currency = static_cast<cWaehrung &>(copy);
    cFirma firm(run.firm);
    if (!firm.Load(run.firm.GetFirmaID(), run.errors))
        return;
    const auto standard = byKey<cWaehrung>(run.source, run.errors, firm.waehrung);
    currency.kurs = standard && standard->kurs > 0 ? currency.kurs * standard->faktor / standard->kurs : 0;
}

void copyScript(const Takeover &, const Record &original, Record &copy)
{
    auto &form = static_cast<cFormularNT &>(copy);
    form.source = static_cast<const cFormularNT &>(original).source;
    form.asSystem = true;
}

// Each firm has numbers of its own for vehicles and countries.
void findVehicle(const Takeover &run, const Record &original, Record &copy)
{
    const auto vehicle = static_cast<const cVorlage &>(original).fahrzeug.find(run.source);
    const RowId own = vehicle ? sameVehicle(run, *vehicle) : 0;
    const auto found = own ? byId<cFahrzeug>(run.firm, run.errors, own) : nullptr;
    static_cast<cVorlage &>(copy).fahrzeug = found ? found->fahrzeug_id : 0;
}

void findVehicleAndCountry(const Takeover &run, const Record &original, Record &copy)
{
    findVehicle(run, original, copy);
    RowId &country = static_cast<cReiseVorlage &>(copy).ziellandID;
    if (country != 0)
        country =
            cLand::GetLandID(run.firm, run.errors, cLand::GetNameViaLandID(run.source, run.errors, country));
}

void keepStatus(const Takeover &run, const Record &, Record &copy)
{
    cLand own(run.firm);
    if (run.existing == Existing::Renew && !copy.isNew() && own.Load(copy.GetRowID(), run.errors))
        static_cast<cLand &>(copy).status = own.status;
}

bool isRateOfUser(const Takeover &run, const Record &, const Record &own)
{
    return run.existing == Existing::Renew && !own.isNew() &&
           !static_cast<const cPauschale &>(own).onlySystem;
}

// Trips of earlier years need the rates that the source no longer has.
void keepOlderRates(const Takeover &run, const cPauschale &own, cPauschalSaetze &rates)
{
    const cPauschalSaetze delivered = rates;
    for (const cPauschalSatz &rate : own.pauschaleSatz) {
        if (run.existing == Existing::Renew ? !delivered.HasPSatz(rate.abDatum)
                                            : rate.abDatum < delivered.begin()->abDatum)
            rates.add(rate.abDatum, rate.satz);
    }
}

// Another rate that has its name keeps it.
void keepOwnRates(const Takeover &run, const Record &original, Record &copy)
{
    auto &rate = static_cast<cPauschale &>(copy);
    cPauschale own(run.firm);
    if (!copy.isNew() && !own.Load(copy.GetRowID(), run.errors))
        return;
    if (!rate.pauschaleSatz.isEmpty())
        keepOlderRates(run, own, rate.pauschaleSatz);
    if (findRow(run, original, u"Name = ? AND _rowid <> ?"_s, {rate.name, copy.GetRowID()}) != 0)
        rate.name = copy.isNew() ? rate.name + u"_NEU"_s : own.name;
}

struct Area {
    QString name;
    std::unique_ptr<Record> (*create)(const iQueryContext &);
    QString label = {};        // in the protocol, where the name is too long
    QString order = u"Name"_s; // new numbers are given in it

    // The firm's record that is the same, else 0. It is changed in place, so that all that names it stays.
    RowId (*find)(const Takeover &, const Record &original) = sameKey;
    const char *keeps = ""; // the column in which it stays as it is

    bool (*leaveOut)(const Takeover &, const Record &original, const Record &own) = nullptr;
    void (*adapt)(const Takeover &, const Record &original, Record &copy) = nullptr;
    bool checked = false; // it may be wrong for the firm although it was right for the other one
    bool ofTrips = false;
};

const Area areas[] = {
    {.name = u"Kostenstellen"_s, .create = newRecord<cKostenstelle>},
    {.name = u"Steuersätze"_s, .create = newRecord<cSteuerSatz>},
    {.name = u"Konten"_s,
     .create = newRecord<cKonto>,
     .order = u"Typ Nummer"_s,
     .leaveOut = isAccountOfTrips,
     .checked = true},
    {.name = u"Währungen"_s, .create = newRecord<cWaehrung>, .order = u"ISOCode"_s, .adapt = convertRate},
    {.name = u"Formulare"_s, .create = newRecord<cFormularNT>, .keeps = "Aktiviert", .adapt = copyScript},
    {.name = u"Importdefinitionen"_s, .create = newRecord<cImport>, .label = u"Importdef."_s},
    {.name = u"Exportdefinitionen"_s, .create = newRecord<cExport>, .label = u"Exportdef."_s},
    {.name = u"Fahrer"_s, .create = newRecord<cFahrer>, .find = sameDriver, .checked = true},
    {.name = u"Fahrzeuge"_s,
     .create = newRecord<cFahrzeug>,
     .order = u"Fahrzeug_id"_s,
     .find = sameVehicle,
     .keeps = "Fahrzeug_id",
     .leaveOut = isVehicleInUse},
    {.name = u"Fahrtvorlagen"_s,
     .create = newRecord<cFahrtVorlage>,
     .order = u"Vorlagetext"_s,
     .adapt = findVehicle},
    {.name = u"Länder"_s,
     .create = newRecord<cLand>,
     .order = u"Land_id"_s,
     .keeps = "Land_id",
     .adapt = keepStatus,
     .ofTrips = true},
    {.name = u"Reisevorlagen"_s,
     .create = newRecord<cReiseVorlage>,
     .order = u"Vorlagetext"_s,
     .adapt = findVehicleAndCountry,
     .ofTrips = true},
    {.name = u"Vorgaben"_s, .create = newRecord<cVorgaben>, .order = u"_rowid"_s},
    {.name = u"Pauschalen"_s,
     .create = newRecord<cPauschale>,
     .order = u"Art"_s,
     .find = sameRate,
     .leaveOut = isRateOfUser,
     .adapt = keepOwnRates,
     .ofTrips = true},
    {.name = u"Bilder"_s, .create = newRecord<cMedia>},
};
static_assert(std::size(areas) == int(Stammdaten::Bilder) + 1);

// All but the countries in which one of the two firms is at home.
Selection sourceRows(const iQueryContext &source, const iQueryContext &firm, Stammdaten area)
{
    Selection rows{.order = areas[int(area)].order + u" _rowid"_s};
    if (area == Stammdaten::Laender) {
        for (const QString &home : {cFirma::GetLand(source), cFirma::GetLand(firm)}) {
            if (!home.isEmpty())
                rows.narrow(u"Name NOT LIKE ?"_s, {u'%' + home + u'%'});
        }
    }
    return rows;
}

enum Result { Inserted, Updated, Skipped, Failed };

Result takeOverRecord(const Takeover &run, const Area &area, RowId id)
{
    const qsizetype before = run.errors.size();
    Transaction transaction(run.firm.GetDB(), run.errors); // it fails alone
    const auto original = area.create(run.source);
    if (!original->Load(id, run.errors))
        return Failed;
    const auto copy = area.create(run.firm);
    const RowId own = area.find(run, *original);
    if (own != 0) {
        if (run.existing == Existing::Keep)
            return Skipped;
        if (!copy->Load(own, run.errors))
            return Failed;
        if (copy->firma_id == 0 && run.withinDatabase()) // belongs to both firms
            return Skipped;
    }
    if (area.leaveOut && area.leaveOut(run, *original, *copy))
        return Skipped;
    for (const Field &field : copy->fields().fields) {
        if (own == 0 || qstrcmp(field.column, area.keeps) != 0)
            field.set(*copy, field.get(*original));
    }
    copy->firma_id = original->firma_id ? run.firm.GetFirmaID() : 0;
    if (area.adapt)
        area.adapt(run, *original, *copy);
    if (run.errors.size() > before || !copy->Save(run.errors, area.checked) || !transaction.commit())
        return Failed;
    return own ? Updated : Inserted;
}

// The reasons don't say which record they are about.
void nameFailed(const Takeover &run, const Area &area, RowId id, qsizetype before)
{
    ErrorList unreadable;
    const auto original = area.create(run.source);
    original->Load(id, unreadable);
    const QString name = original->value(original->fields().key).toString();
    run.errors.insert(before, cErrorLog(u"%1 (%2) wurde nicht übernommen:"_s.arg(
                                  name.isEmpty() ? u"Ein Datensatz"_s : u'\'' + name + u'\'', area.name)));
}

// Booking exports and the page of the accounts go by it.
void takeOverChart(const Takeover &run)
{
    cFirma source(run.source), firm(run.firm);
    if (source.Load(run.source.GetFirmaID(), run.errors) && firm.Load(run.firm.GetFirmaID(), run.errors))
        firm.SetKontenplan(source.kontenplan, source.kontenplanID, run.errors);
}

void report(const Takeover &run, const Area &area, const int *counts)
{
    for (const auto &[result, what] :
         {std::pair{Inserted, u"eingefügt"_s}, {Updated, u"aktualisiert"_s}, {Skipped, u"übersprungen"_s}}) {
        const QString label = (area.label.isEmpty() ? area.name : area.label) + u' ' + what;
        run.protocol << label.leftJustified(35) + u": "_s + QString::number(counts[result]);
    }
}

// Answers whether to go on with the next area.
bool takeOverArea(Takeover &run, Stammdaten which, Progress &progress)
{
    const Area &area = areas[int(which)];
    const QList<RowId> rows = rowIds(run.source, run.errors, area.create(run.source)->fields(),
                                     sourceRows(run.source, run.firm, which));
    int counts[] = {0, 0, 0, 0};
    if (area.ofTrips && run.hasOnlyLogbook()) {
        run.protocol << u"Import der %1 ist nicht möglich! Die %1 sind nur für die Reisekostenabrechnung "
                        "relevant."_s.arg(area.name)
                     << u"Diese Funktion ist bei Auswahl von '%1' in den Firmenstammdaten jedoch nicht "
                        "enthalten!"_s.arg(cFirma::GetLand(run.firm));
        counts[Skipped] = int(rows.size());
        report(run, area, counts);
        return true;
    }
    for (const RowId id : rows) {
        const qsizetype before = run.errors.size();
        const Result result = takeOverRecord(run, area, id);
        ++counts[result];
        if (result == Failed)
            nameFailed(run, area, id, before);
        if (!progress.step() || run.databaseFailed())
            break;
    }
    const bool goOn = !progress.cancelled() && !run.databaseFailed();
    if (which == Stammdaten::Konten && goOn)
        takeOverChart(run);
    run.tellErrors();
    report(run, area, counts);
    return goOn;
}

} // namespace

std::optional<qint64> countRecords(const iQueryContext &source, const iQueryContext &firm, Stammdaten area)
{
    return count(source, areas[int(area)].create(source)->fields(), sourceRows(source, firm, area));
}

QString nameOf(Stammdaten area)
{
    return areas[int(area)].name;
}

// Whoever is logged in may be shut out from one of two firms in the same database.
static bool mayRead(const iQueryContext &source, const iQueryContext &firm, ErrorList &errors)
{
    return source.database() != firm.database() || !Session::current().isLoggedIn() ||
           currentUser().GrantAccess(errors, Access::FirmaOeffnen, source.GetFirmaID());
}

// The rates by which trips are paid, unless who renews them leaves the bookings as they are.
static bool changesRates(const Areas &chosen)
{
    const auto changes = [&](Stammdaten area) {
        return chosen.value(area, Existing::Renew) != Existing::Renew;
    };
    return changes(Stammdaten::Laender) || changes(Stammdaten::Pauschalen);
}

bool takeOver(const iQueryContext &source, const iQueryContext &firm, const Areas &chosen, ErrorList &errors,
              QStringList &protocol, WhenStopped whenStopped, Progress *shown)
{
    protocol << u"Vorlagen importieren"_s << u"-"_s.repeated(20) << QString();
    Takeover run{source, firm, errors, protocol};
    if (!mayRead(source, firm, errors)) {
        run.tellErrors();
        return false;
    }
    const Question foreign{.message =
                               u"Die gewählte Vorlage entspricht nicht dem Land der aktuellen Firma, dies "
                               "kann zu erheblichen Problemen führen. Möchten Sie den Import trotzdem "
                               "durchführen?"_s,
                           .ok = u"Importieren"_s,
                           .icon = Question::Caution};
    if (!sameText(cFirma::GetLand(source), cFirma::GetLand(firm)) &&
        Session::current().ask(foreign) != Answer::Ok)
        return false;
    Job job{.title = u"Vorlagen importieren..."_s};
    for (auto area = chosen.keyBegin(); area != chosen.keyEnd(); ++area)
        job.maximum += countRecords(source, firm, *area).value_or(0);
    const auto work = [&](Progress &progress) {
        const auto ratesBefore = changesRates(chosen) ? ofFirm<Pauschalen>(firm, errors) : nullptr;
        Transaction transaction(firm.GetDB(), errors); // one for all is much faster
        for (auto area = chosen.begin(); transaction.isOpen() && area != chosen.end(); ++area) {
            run.existing = area.value();
            if (!takeOverArea(run, area.key(), progress))
                break;
        }
        const bool takeBack = progress.cancelled() && whenStopped == WhenStopped::TakeBack;
        const bool kept = !run.databaseFailed() && !takeBack &&
                          (!changesRates(chosen) || bookTripsAnew(firm, ratesBefore, progress, errors)) &&
                          transaction.commit();
        if (kept && errors.size() == run.before)
            return !progress.cancelled();
        run.tellErrors();
        protocol << (kept ? u"Nicht alle Stammdaten konnten übernommen werden!"_s
                          : u"Es wurde nichts übernommen!"_s);
        return fail(errors, protocol.last());
    };
    if (!shown)
        return runWithProgress(job, work);
    shown->start(job);
    return work(*shown);
}
