/*
 * Offers journeys, either to pick one that isn't billed yet or to add several to a trip. The
 * second way applies when the caller passes a Fahrtenwahl, an object shared with it. readRows()
 * then notes which journeys are taken and which are on offer, areNeighbours() checks each change
 * of the selection against them, and choose() writes the result of chain() back into the shared
 * object. Without a Fahrtenwahl these steps are skipped.
 */
#include "views/pickers/assistfahrten.h"

#include "ui/style.h"
#include "views/pickers/spalten.h"

static std::vector<ListColumn<cFahrt>> journeyChoiceColumns()
{
    // std::invoke takes a pointer to a field as well as one to a method, so the readings and the
    // computed distance share this helper.
    const auto number = [](const QString &name, int width, auto function) {
        return ListColumn<cFahrt>{
            .name = name,
            .width = width,
            .cell = [=](const cFahrt &f) { return Cell(QString::number(std::invoke(function, f))); },
            .alignment = Align::Right};
    };
    return {driverColumn<cFahrt>(u"Fahrer"_s),
            momentColumn(u"Fahrtbeginn"_s, &cFahrt::datumvon),
            momentColumn(u"Fahrtende"_s, &cFahrt::datumbis),
            {u"Ziel Ort"_s, 120, [](const cFahrt &f) { return Cell(f.strecke.ziel.ort); }},
            number(u"Km Stand Abfahrt"_s, 0, &cFahrt::kmstandabfahrt),
            number(u"Km Stand Ankunft"_s, 0, &cFahrt::kmstandankunft),
            number(u"Kilometer"_s, 80, &cFahrt::GetKmGefahren),
            {u"Grund der Fahrt"_s, u"1*"_s, &cFahrt::grundderfahrt}};
}

wAssistFahrten::wAssistFahrten(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistFahrten"_s,
                          .title = u"Fahrten auswählen"_s,
                          .columns = journeyChoiceColumns()}),
      m_choice(call.params.value(fahrtenwahlKey).value<std::shared_ptr<Fahrtenwahl>>())
{
    PBOK.setCaption(u"Übernehmen"_s);
    // Sorting by a column would tear apart journeys that follow each other.
    LBBrowser.sortable = false;
    proposesFirst = true;
    // value() gives a null pointer if the caller passed no choice. What follows relies on
    // m_choice, so the plain picker ends here.
    if (!m_choice)
        return;
    LBBrowser.setMultiple(true);
    LBBrowser.NewChange = [this] { PBOK.setEnabled(areNeighbours()); };
    rows().style = [this](const cFahrt &journey, Cell &cell) {
        // Journeys of this trip and those taken elsewhere stay visible but faint and inert, which
        // shows why there is a gap between the free ones.
        if (!m_choice->has(journey.GetRowID()) && !m_taken.contains(journey.GetRowID()))
            return;
        cell.colour = faintColour();
        cell.background = palette().color(QPalette::AlternateBase);
        cell.inert = true;
    };
}

RowId wAssistFahrten::readRows(const QString &text, ErrorList &errors)
{
    // Done before the rows are read, since their style asks for m_taken. offered() is called
    // without the search text: a journey that the search hides must still count as a gap between
    // two others.
    if (m_choice) {
        m_taken = GetVergebeneFahrten(call.context, errors, *m_choice);
        m_offered = rowIds(call.context, errors, tableOf<cFahrt>(call.context), m_choice->offered());
    }
    return PickerWindow::readRows(text, errors);
}

Selection wAssistFahrten::selection(const QString &text)
{
    if (m_choice)
        return m_choice->offered(text);
    Selection unprinted =
        matching(cFahrt::conditions(),
                 {{u"historischAnzeigen"_s, false}, {u"statusDruck"_s, 1}, {u"auswahltext"_s, text}},
                 u"Fahrzeug_id Fahrt_id"_s);
    // Leaves out journeys that already belong to a trip, matched by firm, vehicle and number
    // together.
    unprinted.narrow(u"NOT EXISTS (SELECT 1 FROM REISEFAHRT l WHERE l.Fahrt_id = FAHRT.Fahrt_id AND "
                     "l.Fahrzeug_id = FAHRT.Fahrzeug_id AND l.Firma_id = FAHRT.Firma_id)"_s);
    // Fuel may be billed at the end of the month: who searches finds earlier journeys, too.
    if (const QDate day = call.params.value(u"DatumBis"_s).toDate(); day.isValid() && text.isEmpty())
        unprinted.narrow(u"DatumBis >= ?"_s, {day});
    return unprinted;
}

// The selected journeys and those that the trip has follow each other, and one of them is new to it.
bool wAssistFahrten::areNeighbours() const
{
    const std::vector<RowId> ids = LBBrowser.selectedIds();
    const QSet<RowId> selected(ids.begin(), ids.end());
    bool hasNew = false, begun = false, ended = false;
    // Walks through the offered journeys in order and looks for one unbroken run. If the trip has
    // 2 and 3 is selected, 2 and 3 form the run and the answer is true; with 4 selected instead, 3
    // sets ended and 4 fails.
    for (const RowId journey : m_offered) {
        const bool isOwn = m_choice->has(journey);
        if (!isOwn && !selected.contains(journey)) {
            // A gap before the run begins does no harm; one after it ends the run.
            ended = begun;
            continue;
        }
        if (ended || (!isOwn && m_taken.contains(journey)))
            return false;
        begun = true;
        hasNew = hasNew || !isOwn;
    }
    return hasNew;
}

// What the trip has stays, whether it is listed now or not. Of the others it gets those whose readings go on
// from there.
std::vector<cFahrt> wAssistFahrten::chain()
{
    std::map<RowId, cFahrt> journeys; // by their numbers
    // The trip's own journeys go in first. emplace() doesn't replace an entry, so they win over a
    // listed row with the same number.
    for (const cFahrt &journey : m_choice->fahrten)
        journeys.emplace(journey.fahrt_id, journey);
    for (const int row : LBBrowser.selectedRows()) {
        const cFahrt &journey = rows().at(row);
        if (journey.GetRowID()) // it may be deleted meanwhile
            journeys.emplace(journey.fahrt_id, journey);
    }
    std::vector<cFahrt> chain;
    for (const auto &[number, journey] : journeys) {
        const auto goesOn = [&] {
            return chain.empty() || chain.back().kmstandankunft == journey.kmstandabfahrt;
        };
        const bool isOwn = m_choice->has(journey.GetRowID());
        // An own journey must stay, so new ones before it give way until the readings meet or
        // another own one is reached. With own 100 to 150, new 150 to 180 and own 150 to 200, the
        // new one is dropped. goesOn() is true for an empty chain, which keeps back() from being
        // called on it.
        while (isOwn && !goesOn() && !m_choice->has(chain.back().GetRowID()))
            chain.pop_back();
        // An own journey is added even if a gap in the readings remains; a new one has to start at
        // the reading where the last one ended.
        if (isOwn || goesOn())
            chain.push_back(journey);
    }
    // Fewer in the chain than gathered means that some were left out. The user is told, and the
    // rest is taken over all the same.
    if (chain.size() < journeys.size())
        Session::current().showError(u"Ein oder mehrere Fahrten konnten nicht übernommen werden!"_s);
    return chain;
}

RowId wAssistFahrten::choose()
{
    const RowId first = PickerWindow::choose();
    // If nothing was chosen, the trip keeps its journeys. chain() reads the old ones and is
    // finished before they are replaced.
    if (first && m_choice)
        m_choice->fahrten = chain();
    return first;
}
