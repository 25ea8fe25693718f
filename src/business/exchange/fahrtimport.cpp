#include "business/exchange/fahrtimport.h"

#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"

#include <algorithm>

static const QString konten = u"Konten"_s;

FahrtImport::FahrtImport(const iQueryContext &context, const cImport &definition,
                         const std::vector<TextFieldName> &fields, Decimals decimals)
    : RecordImport(context, definition, fields, decimals),
      m_fahrzeug(place(u"Fahrzeug_id")),
      m_kennzeichen(place(u"Kennzeichen")),
      m_matchcode(place(u"FahrerMatchcode")),
      m_vorname(place(u"FahrerVorname")),
      m_name(place(u"FahrerName")),
      m_datumVon(place(u"DatumVon")),
      m_uhrzeitVon(place(u"UhrzeitVon")),
      m_datumBis(place(u"DatumBis")),
      m_uhrzeitBis(place(u"UhrzeitBis")),
      m_letzteAenderung(place(u"LetzteAenderung")),
      m_abfahrt(place(u"KmStandAbfahrt")),
      m_ankunft(place(u"KmStandAnkunft")),
      m_gefahren(place(u"KmGefahren")),
      m_zwPlz(place(u"ZwZielPlz")),
      m_zwOrt(place(u"ZwZielOrt")),
      m_zwStrasse(place(u"ZwZielStrasse"))
{
}

// The plate decides. Where several vehicles have it, the number or the definition tells which one is meant;
// without a plate they decide alone.
std::shared_ptr<cFahrzeug> FahrtImport::findVehicle(RowId number, const QString &plate,
                                                    ErrorList &errors) const
{
    if (!plate.isEmpty())
        if (const auto only = cFahrzeug::GetObjectViaKennzeichen(context(), errors, plate))
            return only;
    auto vehicle = cFahrzeug::GetObject(context(), errors, number);
    if (const RowId fixed = mString::iCDbl(definition().fbFahrzeug); !vehicle && number == 0 && fixed > 0)
        vehicle = only<cFahrzeug>(context(), errors, {.where = u"_rowid = ?"_s, .values = {fixed}});
    if (plate.isEmpty() || (vehicle && !vehicle->historisch && sameText(vehicle->kennzeichen, plate)))
        return vehicle;
    const auto made = std::make_shared<cFahrzeug>(context());
    made->firma_id = context().GetFirmaID();
    made->kennzeichen = plate;
    return made;
}

std::shared_ptr<cFahrzeug> FahrtImport::vehicle(const cImportRow &row, ErrorList &errors)
{
    const QString number = text(row, m_fahrzeug), plate = text(row, m_kennzeichen).trimmed();
    const QString key = number + u'\n' + plate;
    const auto known = m_vehicles.constFind(key);
    return known != m_vehicles.constEnd()
               ? *known
               : *m_vehicles.insert(key, findVehicle(mString::iCDbl(number), plate, errors));
}

// "Muster, Hans", as lists show drivers, says more than the match code that stood beside it before.
std::shared_ptr<cFahrer> FahrtImport::findDriver(const QString &matchcode, QString vorname, QString name,
                                                 ErrorList &errors) const
{
    const QString whole = name.isEmpty() ? vorname : name;
    const bool isListed = whole.contains(u',');
    if (isListed) {
        name = whole.section(u',', 0, 0).trimmed();
        vorname = whole.section(u',', 1).trimmed();
    } else if (name.isEmpty() || vorname.isEmpty()) {
        name = cFahrer::GetNachname(whole.simplified());
        vorname = cFahrer::GetVorname(whole.simplified());
    }
    const bool isNamed = !name.isEmpty() || !vorname.isEmpty();
    const auto byName =
        isNamed ? cFahrer::GetObjectViaFullName(context(), errors, vorname + u' ' + name) : nullptr;
    const auto byCode = matchcode.isEmpty() || (isListed && byName)
                            ? nullptr
                            : cFahrer::GetObjectViaMatchcode(context(), errors, matchcode);
    if (byCode || byName)
        return byCode ? byCode : byName;
    if (!isNamed)
        return matchcode.isEmpty() ? only<cFahrer>(context(), errors, {}) : nullptr;
    const auto made = std::make_shared<cFahrer>(context());
    made->vorname = vorname;
    made->name = name;
    return made;
}

std::shared_ptr<cFahrer> FahrtImport::driver(const cImportRow &row, ErrorList &errors)
{
    const QString matchcode = text(row, m_matchcode), vorname = text(row, m_vorname),
                  name = text(row, m_name);
    const QString key = matchcode + u'\n' + vorname + u'\n' + name;
    const auto known = m_drivers.constFind(key);
    return known != m_drivers.constEnd()
               ? *known
               : *m_drivers.insert(
                     key, findDriver(matchcode.trimmed(), vorname.trimmed(), name.trimmed(), errors));
}

static bool isReadable(const QString &text, bool isRead, TextKind kind, ErrorList &errors)
{
    return isRead || text.isEmpty() || fail(errors, unreadable(text, kind));
}

// To the minute. The time may stand behind the day, or for itself.
std::optional<QDateTime> FahrtImport::moment(const cImportRow &row, int day, int time, QDate withoutDay,
                                             ErrorList &errors) const
{
    const QString date = text(row, day).trimmed(), clock = text(row, time).trimmed();
    const QDateTime moment =
        date.isEmpty() ? mDateTime::moment(withoutDay) : mDateTime::ConvertStringToDateTime(date);
    const QTime read =
        clock.isEmpty() ? moment.time() : mDateTime::ParseTimeSystem(QString(clock).replace(u'.', u':'));
    if (!isReadable(date, moment.isValid(), TextKind::Day, errors) ||
        !isReadable(clock, read.isValid(), TextKind::Time, errors))
        return {};
    return mDateTime::moment(moment.date(), QTime(read.hour(), read.minute()));
}

std::optional<QDateTime> FahrtImport::start(const cImportRow &row, ErrorList &errors) const
{
    return moment(row, m_datumVon, m_uhrzeitVon, {}, errors);
}

// A journey ends on the day on which it starts, unless the file says more. It has two times or none.
bool FahrtImport::setTimes(cFahrt &journey, const cImportRow &row, ErrorList &errors) const
{
    const auto from = start(row, errors);
    const auto to = from ? moment(row, m_datumBis, m_uhrzeitBis, from->date(), errors) : std::nullopt;
    const QString changed = text(row, m_letzteAenderung).trimmed();
    const QDateTime changedAt = mDateTime::ConvertStringToDateTime(changed);
    if (!to || !isReadable(changed, changedAt.isValid(), TextKind::Moment, errors))
        return false;
    const bool hasEndTime = to->time() != QTime(0, 0) || !text(row, m_uhrzeitBis).isEmpty();
    journey.datumvon = hasEndTime || to->date() != from->date() ? *from : *to;
    journey.datumbis = *to;
    journey.logDatum = changedAt.isValid() ? changedAt : *to;
    return true;
}

std::optional<FahrtImport::Readings> FahrtImport::readings(const cImportRow &row, ErrorList &errors) const
{
    Readings readings;
    for (const auto &[place, reading] : {std::pair(m_abfahrt, &readings.departure),
                                         {m_ankunft, &readings.arrival},
                                         {m_gefahren, &readings.distance}}) {
        if (text(row, place).trimmed().isEmpty())
            continue;
        if (!(*reading = value<Fraction>(row, place, errors)))
            return {};
    }
    return readings;
}

// What the file lacks follows from the vehicle's last journey.
bool FahrtImport::setReadings(cFahrt &journey, const cFahrzeug *vehicle, const cImportRow &row,
                              ErrorList &errors) const
{
    const auto read = readings(row, errors);
    if (!read)
        return false;
    const auto departure = [&]() -> double {
        if (read->departure)
            return *read->departure;
        const auto last = vehicle && !vehicle->isNew()
                              ? cFahrt::GetLetzteFahrt(context(), errors, vehicle->fahrzeug_id)
                              : nullptr;
        if (last)
            return last->kmstandankunft;
        if (read->arrival && read->distance)
            return *read->arrival - *read->distance;
        return vehicle ? std::max(1, vehicle->anfangkmstand) : 0;
    };
    const double from = departure();
    journey.kmstandabfahrt = mDouble::DblToInt(from);
    journey.kmstandankunft = mDouble::DblToInt(read->arrival    ? *read->arrival
                                               : read->distance ? from + *read->distance
                                                                : 0);
    return true;
}

// One of its own stands in three fields.
void FahrtImport::addStop(cFahrt &journey, const cImportRow &row) const
{
    const cZwischenziel stop{text(row, m_zwPlz), text(row, m_zwOrt), text(row, m_zwStrasse), {}};
    if (stop != cZwischenziel())
        journey.strecke.zwischenziel << stop;
}

bool FahrtImport::requireBelegarten(const cFahrt &journey, ImportNotes &notes, ErrorList &errors) const
{
    return std::ranges::all_of(journey.belege, [&](const std::shared_ptr<cBeleg> &receipt) {
        const qsizetype before = notes[konten].size();
        const bool done = requireKonto(context(), receipt->belegtext, cKonto::Belegart, cKonto::Kfz,
                                       u"Das Konto '%1' wurde automatisch angelegt!"_s, notes, errors);
        receipt->createBelegart = notes[konten].size() > before;
        return done;
    });
}

bool FahrtImport::confirm(const cImportRow &row, ErrorList &errors)
{
    const auto named = vehicle(row, errors);
    if (!named || !named->isNew())
        return true;
    if (!m_refused.contains(named.get()))
        named->NewConfirmSave(m_refused[named.get()]);
    errors << m_refused[named.get()];
    return m_refused[named.get()].isEmpty();
}

bool FahrtImport::save(const cImportRow &row, ErrorList &errors)
{
    const std::shared_ptr<cFahrzeug> car = vehicle(row, errors);
    const std::shared_ptr<cFahrer> person = driver(row, errors);
    const bool newCar = car && car->isNew(), newPerson = person && person->isNew();
    cFahrt journey(context());
    journey.firma_id = context().GetFirmaID();
    journey.art = cFahrt::Dienstlich;
    if (!read(journey, row, errors) || !setTimes(journey, row, errors) ||
        !setReadings(journey, car.get(), row, errors))
        return false;
    addStop(journey, row);
    journey.kennzeichen = text(row, m_kennzeichen).trimmed();
    if (newCar)
        journey.createFahrzeug = car;
    else
        journey.fahrzeug = std::shared_ptr<const cFahrzeug>(car);
    if (newPerson)
        journey.createFahrer = person;
    else
        journey.fahrer = std::shared_ptr<const cFahrer>(person);
    if (person)
        journey.fahrerName = person->GetFahrerName(cFahrer::NameVorname);
    journey.belege = row.belege;

    ImportNotes notes;
    if (journey.belege.empty()) {
        if (!journey.Save(errors))
            return false;
    } else {
        Transaction withAccounts(context().GetDB(), errors);
        if (!withAccounts.isOpen() || !requireBelegarten(journey, notes, errors) || !journey.Save(errors) ||
            !withAccounts.commit())
            return false;
    }
    if (newPerson && !person->isNew())
        notes[u"Fahrer"_s] << u"Fahrer/in '%1' wurde automatisch angelegt!"_s.arg(journey.fahrerName);
    if (newCar && !car->isNew())
        notes[u"Fahrzeuge"_s] << u"Das Fahrzeug '%1' wurde automatisch angelegt!"_s.arg(car->kennzeichen);
    if (journey.updateKmStandFahrzeug)
        notes[{}] << u"Der Anfangskilometerstand des Fahrzeugs '%1' wurde automatisch angepasst!\r"_s.arg(
            journey.kennzeichen);
    add(notes);
    return true;
}
