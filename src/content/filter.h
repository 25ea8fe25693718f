// The filter of a page: a table of what its users can filter by. The editors in the palette and in the head
// of the window, the stored values and their resetting follow from it:
//
//     cFilterReise::cFilterReise(const iQueryContext &context)
//         : cFilter(context, {{u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Always, editPeriod()}},
//                   {{u"MREISE_TITEL"_s, u"Titel"_s, u"titel"_s, OnRequest, u"Reisetitel"_s}})
//
// Criteria that are shown Always can't be removed; those OnRequest the user adds himself. The headers below
// and this one declare the editors: edit…(). The page answers with its filter in GetFilter(), and
// its list has the conditions of its records; see persistence/conditions.h.
#pragma once

#include "content/fseglist.h"
#include "content/fsegvalues.h"
#include "content/fsegzeitraum.h"
#include "core/errors.h"

// A text that records must contain.
struct Textkriterium {
    QString tag, caption, wert;
    Criterion::Shown shown;
    QString beschreibung; // of what is filtered
    cMenuList (*suggested)(const iQueryContext &context, ErrorList &errors) = nullptr;
    QString relation = u"enthält"_s;
};
using Textkriterien = QList<Textkriterium>;

class cFilter : public cFilterBase {
public:
    // The texts follow the other criteria.
    cFilter(const iQueryContext &context, const QList<Criterion> &criteria, const Textkriterien &texts = {});

    cWirtschaftsJahre GetWirtschaftsJahre() const override; // of the firm
    QString GetFilterText() const override;                 // its period, for pages to go on from

protected:
    QStringList enteredTexts() const; // each as the user reads it

private:
    const Textkriterien m_texts;
};

// Those of trips as well as of journeys, which describe the traveller and the reason by these names.
Textkriterien unterwegsTexte(const QString &name, const QString &grund);

// With what the firm has when the editor is made.
Criterion::Editor editKostenstellen(const QString &value, const iQueryContext &context);
Criterion::Editor editZahlungsarten(const QString &value, const iQueryContext &context); // the available ones
Criterion::Editor editAusland(const QString &value, const iQueryContext &context);       // "Alle" or a number

namespace cFilterUtils {
cMenuList GetFahrtartAuswahl();
cMenuList GetDruckstatusAuswahl();
cMenuList GetExportstatusAuswahl();
} // namespace cFilterUtils
