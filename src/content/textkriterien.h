// The texts that records must contain, as criteria of their filter. All that is done with them follows from
// one table:
//
//     static const Textkriterien<Reisensuche> texts{{
//         {u"FILTER_GRUND"_s, u"Grund"_s, u"grund"_s, Criterion::Always, &Reisensuche::grund,
//          u"Grund der Reise"_s},
//     }};
#pragma once

#include "content/filter.h"

template <class Suche>
struct Textkriterium {
    QString tag, caption, wert;
    Criterion::Shown shown;
    QString Suche::*member;
    QString beschreibung;
    cMenuList (*suggested)(const iQueryContext &context, ErrorList &errors) = nullptr;
    QString relation = u"enthält"_s;
};

template <class Suche>
struct Textkriterien {
    std::vector<Textkriterium<Suche>> texts;

    // The context is that of the suggestions.
    void addTo(QList<Criterion> &criteria, const iQueryContext &context = iQueryContext()) const
    {
        for (const auto &one : texts) {
            const auto rows = [context, suggested = one.suggested] {
                ErrorList errors; // the page tells of them when it loads its list
                return suggested(context, errors);
            };
            criteria << Criterion{one.tag, one.caption, one.shown,
                                  one.suggested ? editSuggested(one.wert, rows) : editText(one.wert)};
        }
    }
    void read(const cFilterBase &filter, Suche &search) const
    {
        for (const auto &one : texts)
            search.*one.member = filter.text(one.wert);
    }
    void describe(const cFilterBase &filter, QStringList &parts) const
    {
        for (const auto &one : texts)
            if (const QString value = filter.text(one.wert); !value.isEmpty())
                parts << u"%1 %2: '%3'"_s.arg(one.beschreibung, one.relation, value);
    }
};
