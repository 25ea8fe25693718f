#include "views/pickers/assistfahrten.h"

#include "content/listcells.h"

static std::vector<ListColumn<cFahrt>> chainColumns()
{
    const auto moment = [](QDateTime cFahrt::*member) {
        return [=](const cFahrt &f) { return zeitpunktCell(f.*member, f.HasUhrzeiten()); };
    };
    return {{u"Fahrer"_s, 120, &cFahrt::fahrerName},
            {u"Fahrtbeginn"_s, 120, moment(&cFahrt::datumvon)},
            {u"Fahrtende"_s, 120, moment(&cFahrt::datumbis)},
            {u"Ziel Ort"_s, 120, [](const cFahrt &f) { return Cell(f.strecke.ziel.ort); }},
            {u"Kilometer"_s,
             80,
             [](const cFahrt &f) { return Cell(QString::number(f.GetKmGefahren())); },
             {},
             Align::Right},
            {u"Grund der Fahrt"_s, u"1*"_s, &cFahrt::grundderfahrt}};
}

wAssistFahrten::wAssistFahrten(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistFahrten"_s,
                          .title = u"Fahrten auswählen"_s,
                          .columns = chainColumns(),
                          .searched = {},
                          .order = u"Fahrt_id"_s}),
      m_choice(call.params.value(fahrtenwahlKey).value<std::shared_ptr<Fahrtenwahl>>())
{
    resize(720, 400);
    PBOK.setCaption(u"Übernehmen"_s);
    LBBrowser.setMultiple(m_choice != nullptr);
    LBBrowser.sortable = false;
    LBBrowser.NewChange = [this] { updateState(); };
    LBBrowser.NewDoubleClick = [this](const Mouse &) { PBOK.click(); };
    listed().style = [this](const cFahrt &journey, Cell &cell) {
        if (m_taken.contains(journey.fahrt_id) || (m_choice && m_choice->has(journey)))
            cell.colour = QColor(128, 128, 128);
    };
}

std::vector<cFahrt> wAssistFahrten::records(const QString &text, ErrorList &errors)
{
    if (m_choice) {
        m_taken = GetVergebeneFahrten(call.context, errors, *m_choice);
        return GetFahrtenZurWahl(call.context, errors, *m_choice, text);
    }
    Selection unprinted =
        matching(cFahrt::conditions(),
                 {{u"historischAnzeigen"_s, false}, {u"statusDruck"_s, 1}, {u"auswahltext"_s, text}},
                 u"Fahrzeug_id Fahrt_id"_s);
    if (const QDate day = call.params.value(u"DatumBis"_s).toDate(); day.isValid())
        unprinted.narrow(u"DatumBis >= ?"_s, {day});
    std::vector<cFahrt> journeys = list<cFahrt>(call.context, errors, unprinted);
    std::erase_if(journeys, [](const cFahrt &journey) { return journey.IsFahrtInUse(); });
    return journeys;
}

// Those of the trip, whether they are listed now or not, and the selected ones. Nothing, unless each departs
// at the reading at which the one before arrived.
std::vector<cFahrt> wAssistFahrten::chain()
{
    std::map<RowId, cFahrt> journeys;
    for (const cFahrt &journey : m_choice->fahrten)
        journeys.emplace(journey.fahrt_id, journey);
    for (const int row : LBBrowser.selectedRows()) {
        const cFahrt &journey = listed()[row];
        if (m_taken.contains(journey.fahrt_id))
            return {};
        journeys.emplace(journey.fahrt_id, journey);
    }
    std::vector<cFahrt> chain;
    for (const auto &[number, journey] : journeys) {
        if (!chain.empty() && chain.back().kmstandankunft != journey.kmstandabfahrt)
            return {};
        chain.push_back(journey);
    }
    return chain;
}

void wAssistFahrten::updateState()
{
    PBOK.setEnabled(m_choice ? chain().size() > m_choice->fahrten.size() : LBBrowser.SelCount() == 1);
}

RowId wAssistFahrten::choose()
{
    const RowId first = PickerWindow::choose();
    if (first && m_choice)
        m_choice->fahrten = chain();
    return first;
}
