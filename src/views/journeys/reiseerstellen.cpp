/*
 * Collects the destinations and stops of several journeys without duplicates, lets the user pick
 * among them and writes the result into the caller's route. The constructor fills both lists
 * through the two offer() methods. Only accept() changes m_strecke, so a cancelled window leaves
 * the route as it was.
 */
#include "views/journeys/reiseerstellen.h"

#include "core/joinparts.h"
#include "ui/layout.h"

wReiseErstellen::wReiseErstellen(const std::vector<std::shared_ptr<cFahrt>> &journeys, Strecke &way)
    : EditWindow(u"Reise erstellen"_s),
      halte({{{.name = u" "_s, .width = 24},
              [](const Halt &halt) { return Cell::checkBox(halt.taken); },
              into(&Halt::taken)},
             {{.name = u"Zwischenziel"_s, .width = u"1*"_s, .maxWidth = u"100%"_s}, &Halt::text}}),
      m_strecke(way)
{
    for (const auto &journey : journeys) {
        offer(journey->strecke.ziel);
        for (const cZwischenziel &stop : journey->strecke.zwischenziel)
            offer(stop);
    }
    PMReiseziel.SelectItemViaRowTag(m_ziele.indexOf(way.ziel), 0);
    LBZwischenziel.reload();
    LBZwischenziel.sortable = false;
    PBOK.setCaption(u"Weiter"_s);
    setFields(column({u"Reiseziel"_s, fill(atLeast(PMReiseziel, 45)), u"Zwischenziele übernehmen"_s,
                      fill(LBZwischenziel)}));
    PMReiseziel.setFocus();
}

void wReiseErstellen::offer(const cAdresse &destination)
{
    if (m_ziele.contains(destination))
        return;
    // The tag is the index that the destination gets in the next line: the third one has tag 2 and
    // becomes m_ziele[2]. accept() relies on menu rows and m_ziele running in step.
    PMReiseziel.AddRow(joinParts({destination.plz, destination.ort, destination.strasse}), m_ziele.size());
    m_ziele << destination;
}

void wReiseErstellen::offer(const cZwischenziel &stop)
{
    // Stops count as equal when their texts are. The note is part of the text, so one address with
    // two different notes is offered twice.
    const QString text = joinParts({stop.plz, stop.ort, stop.strasse, stop.notiz});
    if (std::ranges::none_of(halte.records(), [&](const Halt &other) { return other.text == text; }))
        halte.append({stop, text});
}

void wReiseErstellen::accept()
{
    if (const int row = PMReiseziel.ListIndex(); row >= 0)
        m_strecke.ziel = m_ziele[row];
    // The route may already have stops; only the ticked ones remain, in the order of the list.
    m_strecke.zwischenziel.clear();
    for (const Halt &halt : halte.records())
        if (halt.taken)
            m_strecke.zwischenziel << halt.ziel;
    EditWindow::accept();
}
