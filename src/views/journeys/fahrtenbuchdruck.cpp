#include "views/journeys/fahrtenbuchdruck.h"

#include "business/firm/currentfirm.h"
#include "business/firm/vorgaben.h"
#include "business/journeys/fahrtprotokoll.h"
#include "business/trips/reisetexte.h"
#include "content/editors.h"
#include "core/edition.h"
#include "core/joinparts.h"
#include "core/progress.h"
#include "core/session.h"
#include "database/onemoment.h"
#include "forms/printdialog.h"

void addKilometer(Kilometer &sums, const cFahrt &journey)
{
    if (journey.art == cFahrt::Dienstlich)
        sums.dienstlich += journey.GetKmGefahren();
    else if (journey.art == cFahrt::Privat)
        sums.privat += journey.GetKmGefahren();
    else if (journey.art == cFahrt::Arbeit)
        sums.arbeit += journey.GetKmGefahren();
}

namespace {

FormFields<cFahrt> fahrtFelder()
{
    using F = cFahrt;
    const auto address = [](cAdresse Strecke::*end, QString cAdresse::*part) {
        return [=](const F &journey) { return FormValue(journey.strecke.*end.*part); };
    };
    constexpr auto start = &Strecke::start, ziel = &Strecke::ziel;
    const auto ofVehicle = [](const F &journey, QString cFahrzeug::*text) {
        const auto vehicle = journey.fahrzeug.find(journey.CreateQuery());
        return vehicle ? (*vehicle).*text : QString();
    };
    return {
        {u"FB_RowID"_s, [](const F &journey) { return double(journey.GetRowID()); }},
        {u"FB_FahrtID"_s, [](const F &journey) { return double(journey.fahrt_id); }},
        {u"FB_Status"_s, &F::status},
        {u"FB_KfzKennzeichenAlt"_s,
         [=](const F &journey) {
             const bool isSame = journey.kennzeichen == ofVehicle(journey, &cFahrzeug::kennzeichen);
             return isSame ? QString() : journey.kennzeichen;
         }},
        {u"FB_KfzKennzeichen"_s,
         [=](const F &journey) { return ofVehicle(journey, &cFahrzeug::kennzeichen); }},
        {u"FB_KfzTyp"_s, [=](const F &journey) { return ofVehicle(journey, &cFahrzeug::typ); }},
        {u"FB_Kostenstelle"_s, &F::kostenstelle},
        {u"FB_Fahrer"_s, &F::fahrerName},
        {u"FB_FahrtArt"_s, &F::art},
        {u"FB_Ankunftzeit"_s, &F::datumbis},
        {u"FB_UhrzeitAnkunft"_s,
         [](const F &journey) { return mDateTime::timeOnly(journey.datumbis.time()); }},
        {u"FB_Abfahrtzeit"_s, &F::datumvon},
        {u"FB_UhrzeitAbfahrt"_s,
         [](const F &journey) { return mDateTime::timeOnly(journey.datumvon.time()); }},
        {u"FB_kmStandAbfahrt"_s, &F::kmstandabfahrt},
        {u"FB_kmStandAnkunft"_s, &F::kmstandankunft},
        {u"FB_kmGefahren"_s, &F::GetKmGefahren},
        {u"FB_StartOrt"_s, address(start, &cAdresse::ort)},
        {u"FB_StartPLZ"_s, address(start, &cAdresse::plz)},
        {u"FB_StartStrasse"_s, address(start, &cAdresse::strasse)},
        {u"FB_ZielOrt"_s, address(ziel, &cAdresse::ort)},
        {u"FB_ZielPLZ"_s, address(ziel, &cAdresse::plz)},
        {u"FB_ZielStrasse"_s, address(ziel, &cAdresse::strasse)},
        {u"FB_Zwischenziele"_s,
         [](const F &journey) { return GetZwischenzieleText(journey.strecke.zwischenziel); }},
        {u"FB_GrundDerFahrt"_s, &F::grundderfahrt},
        {u"FB_Notizen"_s, &F::notizen},
    };
}

void setSummen(cFormData &data, const std::vector<FahrtZeile> &journeys)
{
    Kilometer sums;
    double total = 0;
    int first = journeys.empty() ? 0 : journeys.front().kmstandabfahrt, last = 0;
    for (const cFahrt &journey : journeys) {
        addKilometer(sums, journey);
        total += journey.GetKmGefahren();
        first = std::min(first, journey.kmstandabfahrt);
        last = std::max(last, journey.kmstandankunft);
    }
    const Kilometer share = mLookupAndFormat::KilometerGetAnteil(total, sums);
    data.SetDocumentValue(u"FB_DienstGesamtKm"_s, sums.dienstlich);
    data.SetDocumentValue(u"FB_DienstGesamtProzent"_s, share.dienstlich / 100);
    data.SetDocumentValue(u"FB_PrivatGesamtKm"_s, sums.privat);
    data.SetDocumentValue(u"FB_PrivatGesamtProzent"_s, share.privat / 100);
    data.SetDocumentValue(u"FB_ArbeitGesamtKm"_s, sums.arbeit);
    data.SetDocumentValue(u"FB_ArbeitGesamtProzent"_s, share.arbeit / 100);
    data.SetDocumentValue(u"FB_GesamtKmGefahren"_s, total);
    data.SetDocumentValue(u"FB_GesamtKmBeginn"_s, first);
    data.SetDocumentValue(u"FB_GesamtKmEnde"_s, last);
}

// Without removed ones, which the log shows.
std::vector<FahrtZeile> fahrten(const Fahrtenauswahl &chosen, ErrorList &errors)
{
    Selection listed = matching(cFahrt::conditions(), chosen.filter.current(), chosen.order);
    listed.narrow(cFahrt::inLogbook());
    return list<FahrtZeile>(chosen.filter.CreateQueryContext(), errors, listed);
}

using Fassungen = std::vector<std::shared_ptr<cFahrt>>;

Fassungen fassungen(const Fahrtenauswahl &chosen, ErrorList &errors)
{
    return cFahrtProtokoll::GetListFahrtProtokoll(chosen.filter.CreateQueryContext(), errors,
                                                  chosen.filter.current());
}

auto recordsOf(const Fassungen &versions)
{
    return versions | std::views::transform([](const auto &version) -> const cFahrt & { return *version; });
}

// What all rows of a document have in common, so that they needn't repeat it: their drivers, which a letter
// stands for, or a number where two names begin alike, and their year, if it is only one.
class Gemeinsames {
public:
    Gemeinsames(cFormData &data, const std::vector<FahrtZeile> &journeys, const Fassungen &versions)
    {
        std::ranges::for_each(journeys, [this](const cFahrt &journey) { add(journey); });
        std::ranges::for_each(recordsOf(versions), [this](const cFahrt &journey) { add(journey); });
        QSet<QChar> letters;
        for (const QString &driver : m_drivers)
            letters << driver[0].toUpper();
        m_hasLetters = letters.size() == m_drivers.size();
        QStringList explained;
        for (const QString &driver : m_drivers)
            explained << kuerzel(driver) + u" = "_s + driver;
        data.SetDocumentValue(u"FB_Fahrerliste"_s, explained.join(u" · "_s));
        data.SetDocumentValue(u"FB_Jahr"_s, m_years.size() == 1 ? *m_years.begin() : 0);
    }

    FormField<cFahrt> feld() const
    {
        return {u"FB_FahrerKuerzel"_s, [this](const cFahrt &journey) { return kuerzel(journey.fahrerName); }};
    }

private:
    void add(const cFahrt &journey)
    {
        if (!journey.fahrerName.isEmpty() && !m_drivers.contains(journey.fahrerName))
            m_drivers << journey.fahrerName;
        m_years << journey.datumvon.date().year() << journey.datumbis.date().year();
    }
    QString kuerzel(const QString &driver) const
    {
        if (driver.isEmpty())
            return {};
        return m_hasLetters ? QString(driver[0].toUpper()) : QString::number(m_drivers.indexOf(driver) + 1);
    }

    QStringList m_drivers;
    QSet<int> m_years;
    bool m_hasLetters = true;
};

// Nothing but vehicle, period and print status limits the list.
bool isWholeLogbook(const cFilterFahrt &filter)
{
    const Dictionary values = filter.current();
    Dictionary allowed;
    for (const QString &name :
         {u"fahrzeuge"_s, u"historischAnzeigen"_s, u"protokoll"_s, u"p1Von"_s, u"p1Bis"_s, u"statusDruck"_s})
        allowed.set(name, values.value(name));
    const Selection listed = matching(cFahrt::conditions(), values),
                    whole = matching(cFahrt::conditions(), allowed);
    return listed.where == whole.where && listed.values == whole.values;
}

// The years of the journeys, or the months of a period that isn't made of calendar years: no file is to
// replace that of other journeys.
QString umfang(const Fahrtenauswahl &chosen)
{
    ErrorList errors; // the journeys themselves are read next
    const auto departure = [&](const QString &order) {
        Selection journey = matching(cFahrt::conditions(), chosen.filter.current(), order);
        journey.most = 1;
        const auto found = list<cFahrt>(chosen.filter.CreateQueryContext(), errors, journey);
        return found.empty() ? QDate() : found.front().datumvon.date();
    };
    DaySpan time = chosen.filter.GetPeriod().tage;
    const bool isPart =
        time.bis.isValid() && (time.von.month() > 1 || time.bis.addDays(1) < time.von.addYears(1));
    if (!isPart)
        time = {departure(u"DatumVon"_s), departure(u"-DatumVon"_s)};
    const QString month = u"yyyy-MM"_s;
    const bool inMonths = isPart || time.von.toString(month) == time.bis.toString(month);
    const QString unit = inMonths ? month : u"yyyy"_s;
    QStringList ends{time.von.toString(unit), time.bis.toString(unit)};
    ends.removeDuplicates();
    return joinParts(
        {ends.join(inMonths ? u" bis "_s : u"-"_s), isWholeLogbook(chosen.filter) ? QString() : u"Auszug"_s});
}

struct Titel {
    QString datei, text;
};

// "Fahrtenbuch (ZH 1)", or what it is called for several vehicles.
cFormData newDocument(const Fahrtenauswahl &chosen, const QString &name, const Titel &ofSeveral)
{
    const bool isOne = chosen.fahrzeuge.size() == 1;
    const QString plate = isOne ? chosen.fahrzeuge.front().kennzeichen : QString();
    const Titel title =
        plate.isEmpty() ? ofSeveral : Titel{name + u", "_s + plate, u"%1 (%2)"_s.arg(name, plate)};
    cFormData data(chosen.filter.CreateQueryContext(), cQJMetaData(joinParts({title.datei, umfang(chosen)}),
                                                                   title.text + u" drucken"_s, title.text));
    data.SetDocumentValue(u"FB_Filter"_s, chosen.filter.GetFilterText());
    data.SetDocumentValue(u"FB_AusgabeMultiple"_s, !isOne);
    data.SetDocumentValue(u"FB_Kennzeichen"_s, plate);
    data.SetDocumentValue(u"FB_Fahrzeugtyp"_s, isOne ? chosen.fahrzeuge.front().typ : QString());
    if (isOne)
        data.SetDocumentValue(u"FB_Fahrzeugart"_s, chosen.fahrzeuge.front().art);
    return data;
}

cFormData newFahrtenbuch(const Fahrtenauswahl &chosen)
{
    const QString several = u"Fahrtenbuch (diverse Fahrzeuge)"_s;
    return newDocument(chosen, u"Fahrtenbuch"_s, {several, several});
}

void setFahrten(cFormData &data, const std::vector<FahrtZeile> &journeys, const Gemeinsames &shared,
                Progress &progress)
{
    FormFields<FahrtZeile> fields = fieldsFor<FahrtZeile>(fahrtFelder());
    fields.push_back({u"FB_FahrerKuerzel"_s, shared.feld().value});
    fields.push_back({u"FB_Luecke"_s, &FahrtZeile::luecke});
    fields.push_back({u"FB_Gedruckt"_s, &FahrtZeile::gedruckt});
    fields.push_back({u"FB_Version"_s, &FahrtZeile::GetVersion});
    const auto counted = [&progress](const FahrtZeile &journey) -> const FahrtZeile & {
        progress.step();
        return journey;
    };
    data.SetTableData(u"Fahrt"_s, fields, journeys | std::views::transform(counted));
    setSummen(data, journeys);
}

void setProtokoll(cFormData &data, const Fassungen &versions, const Gemeinsames &shared)
{
    FormFields<cFahrt> fields = fahrtFelder();
    fields.push_back(shared.feld());
    fields.push_back(
        {u"FB_LogDatum"_s, [](const cFahrt &version) { return MomentText(version.GetTimestamp()); }});
    data.SetTableData(u"FahrtProtokoll"_s, fields, recordsOf(versions));
}

// Without a copy of all its rows.
std::vector<cFormData> only(cFormData &&data)
{
    std::vector<cFormData> documents;
    documents.push_back(std::move(data));
    return documents;
}

std::vector<cFormData> getFahrtenbuch(const Fahrtenauswahl &chosen, ErrorList &errors, Progress &progress)
{
    cFormData data = newFahrtenbuch(chosen);
    const std::vector<FahrtZeile> journeys = fahrten(chosen, errors);
    setFahrten(data, journeys, Gemeinsames(data, journeys, {}), progress);
    setBelege(data, chosen.filter.CreateQueryContext(), journeys, errors);
    return only(std::move(data));
}

std::vector<cFormData> getProtokoll(const Fahrtenauswahl &chosen, ErrorList &errors, Progress &progress)
{
    cFormData data = newFahrtenbuch(chosen);
    const Fassungen versions = fassungen(chosen, errors);
    setProtokoll(data, versions, Gemeinsames(data, {}, versions));
    const std::vector<FahrtZeile> journeys = fahrten(chosen, errors);
    progress.step(qsizetype(journeys.size()));
    setBelege(data, chosen.filter.CreateQueryContext(), journeys, errors);
    return only(std::move(data));
}

// The tax office would take those of some journeys for those of the vehicle. Forms leave out what is 0.
void removeAnteile(cFormData &data)
{
    for (const QString &name : {u"FB_DienstGesamtProzent"_s, u"FB_PrivatGesamtProzent"_s,
                                u"FB_ArbeitGesamtProzent"_s, u"FB_GesamtKmBeginn"_s, u"FB_GesamtKmEnde"_s})
        data.SetDocumentValue(name, 0);
}

// For each vehicle a document, with its journeys by their numbers however the list is sorted.
std::vector<cFormData> getFinanzamt(const Fahrtenauswahl &chosen, ErrorList &errors, Progress &progress)
{
    std::vector<cFormData> documents;
    documents.reserve(chosen.fahrzeuge.size()); // so that no rows are copied
    const QList<RowId> listed = chosen.filter.fahrzeuge;
    for (const cFahrzeug &vehicle : chosen.fahrzeuge) {
        chosen.filter.fahrzeuge = {vehicle.fahrzeug_id};
        const Fahrtenauswahl ofVehicle{chosen.filter, {vehicle}, u"Fahrt_id"_s};
        cFormData &data = documents.emplace_back(newFahrtenbuch(ofVehicle));
        const std::vector<FahrtZeile> journeys = fahrten(ofVehicle, errors);
        const Fassungen versions = fassungen(ofVehicle, errors);
        const Gemeinsames shared(data, journeys, versions);
        setFahrten(data, journeys, shared, progress);
        if (!isWholeLogbook(chosen.filter))
            removeAnteile(data);
        setBelege(data, chosen.filter.CreateQueryContext(), journeys, errors);
        setProtokoll(data, versions, shared);
        data.SetDocumentValue(u"FB_AusgabeMultiple"_s, chosen.fahrzeuge.size() != 1);
        data.SetDocumentValue(u"MAIL_CLASSIFICATION"_s, u"Finanzamt"_s); // one mail has them all
        for (const QString &part : {u"Mit_DeckBlatt"_s, u"Mit_Fahrtenbuch"_s, u"Mit_Protokoll"_s})
            data.SetDocumentValue(part, true);
    }
    chosen.filter.fahrzeuge = listed;
    return documents;
}

std::vector<cFormData> getBelegliste(const Fahrtenauswahl &chosen, ErrorList &errors, Progress &progress)
{
    cFormData data =
        newDocument(chosen, u"Belege Fahrtenbuch"_s,
                    {u"Belege Fahrtenbuch (diverse Fahrzeuge)"_s, u"Belege Fahrtenbuch <div>"_s});
    data.SetDocumentValue(u"FB_Auswahl"_s, chosen.filter.GetFilterText());
    if (chosen.fahrzeuge.size() != 1)
        data.SetDocumentValue(u"FB_Filter"_s, QString());
    const std::vector<FahrtZeile> journeys = fahrten(chosen, errors);
    progress.step(qsizetype(journeys.size()));
    setBelegliste(data, chosen.filter.CreateQueryContext(), journeys, errors);
    return only(std::move(data));
}

struct Fahrtendruck {
    cFormularNT::Gruppe formulare;
    QString titel; // of the dialog, before " drucken"
    std::vector<cFormData> (*documents)(const Fahrtenauswahl &chosen, ErrorList &errors, Progress &progress);
};
const Fahrtendruck fahrtendrucke[] = {
    {cFormularNT::Fahrt, u"Fahrtenbuch"_s, getFahrtenbuch},
    {cFormularNT::FahrtFinanzamt, u"Fahrtenbuch Finanzamt"_s, getFinanzamt},
    {cFormularNT::FahrtProtokoll, u"Fahrtenbuch-Protokoll"_s, getProtokoll},
    {cFormularNT::FahrtBelegliste, u"Fahrtenbuch-Belege"_s, getBelegliste},
};

// The journeys that the tax office sees, or none when all of them were closed before. The user may have left
// out all but the cover.
std::vector<GedruckteFahrt> gedruckteFahrten(const std::vector<cFormData> &documents)
{
    std::vector<GedruckteFahrt> printed;
    bool isOpen = false;
    for (const cFormData &data : documents) {
        const cFormDataTable *journeys = data.Table(u"Fahrt"_s);
        if (!journeys || !data.LookUpDocumentValue(u"Mit_Fahrtenbuch"_s, false).boolean())
            continue;
        const auto place = [journeys](const QString &column) {
            return journeys->columns.value(column).toInt();
        };
        const int id = place(u"FB_RowID"_s), version = place(u"FB_Version"_s),
                  day = place(u"FB_Abfahrtzeit"_s), plate = place(u"FB_KfzKennzeichen"_s),
                  closed = place(u"FB_Gedruckt"_s);
        for (const cFormDataTable::Row &row : journeys->rows) {
            printed.push_back(
                {RowId(row[id].number()), row[version].whole(), row[plate].text(), row[day].date().date()});
            isOpen |= !row[closed].boolean();
        }
    }
    return isOpen ? printed : std::vector<GedruckteFahrt>();
}

// What others have changed while the preview or the question was open isn't what the tax office gets.
void close(const iQueryContext &context, const std::vector<GedruckteFahrt> &printed)
{
    ErrorList errors;
    const auto others = cFahrt::CloseGedruckte(context, printed, errors);
    changed(context.GetFirmaID(), Content::Fahrten);
    Session::current().showErrors(errors);
    QStringList names;
    for (const GedruckteFahrt &journey : others.value_or(std::vector<GedruckteFahrt>()))
        names << u"%1 am %2"_s.arg(journey.kennzeichen, mDateTime::MidDate(journey.tag));
    names.removeDuplicates();
    if (!names.isEmpty())
        Session::current().showAlert(
            u"Fahrten wurden seit dem Druck geändert oder gelöscht. Bitte drucken Sie das Fahrtenbuch neu!"_s,
            u"Nicht als gedruckt markiert: "_s + joinSome(names));
}

// At once, after a question or not at all, as the firm's defaults say. Who prints odd and even pages one
// after the other does it himself.
void closePrinted(const iQueryContext &context, const std::vector<cFormData> &documents, Done done)
{
    const Question question{
        .message = u"Möchten Sie die Fahrten des soeben gedruckten Fahrtenbuchs als gedruckt markieren?"_s,
        .explanation = u"Im Status 'Gedruckt' sind Fahrten nicht mehr änderbar."_s,
        .ok = u"Markieren"_s};
    const cVorgabenBericht report = iCurrentFirm(context).GetVorgaben()->fahrtenbuchBericht;
    const std::vector<GedruckteFahrt> printed = gedruckteFahrten(documents);
    if (printed.empty() || !(report.druckMark || report.frageDruckMark))
        return;
    if (done == Done::SomePages)
        Session::current().showAlert(
            u"Nur ein Teil der Seiten wurde gedruckt. Die Fahrten bleiben änderbar."_s,
            u"Haben Sie alle Seiten, wählen Sie die Fahrten aus und dann 'Als gedruckt markieren...'."_s);
    else if (report.druckMark || Session::current().ask(question) == Answer::Ok)
        close(context, printed);
}

QString jobTitle(const Fahrtenauswahl &chosen)
{
    if (chosen.fahrzeuge.size() != 1) // names one PDF file for all
        return joinParts({u"Mehrere Fahrtenbücher drucken"_s, umfang(chosen)});
    const cFahrzeug &vehicle = chosen.fahrzeuge.front();
    return joinParts({u"Fahrtenbuch"_s, vehicle.typ, vehicle.kennzeichen});
}

} // namespace

void printFahrten(cFormularNT::Gruppe forms, const Fahrtenauswahl &chosen)
{
    const Fahrtendruck &print = *std::ranges::find(fahrtendrucke, forms, &Fahrtendruck::formulare);
    ErrorList errors;
    const iQueryContext context = chosen.filter.CreateQueryContext();
    std::optional<OneMoment> reading(context.GetDB());
    const Job shown{.title = u"Fahrten lesen..."_s,
                    .statistic = u"Noch zu lesende Fahrten: "_s,
                    .maximum = std::max<qsizetype>(chosen.listed, 1),
                    .canStop = false,
                    .showFrom = 10'000};
    std::vector<cFormData> documents =
        runWithProgress(shown, [&](Progress &progress) { return print.documents(chosen, errors, progress); });
    reading.reset();
    if (!errors.isEmpty())
        return Session::current().showErrors(errors);
    const Done done = mPrint::ShowPrintDialog_ArrayData(
        context, print.titel + u" drucken"_s, documents, forms,
        forms == cFormularNT::FahrtBelegliste ? QString() : jobTitle(chosen)); // that is no logbook
    if (done != Done::Nothing && forms == cFormularNT::FahrtFinanzamt && edition() == Edition::Zephon)
        closePrinted(context, documents, done);
}
