#include "content/filter.h"
#include "content/fsegment.h"
#include "content/zeitraum.h"
#include "gallery/gallery.h"

#include <QVBoxLayout>

namespace {

std::vector<FilterName> paymentTypes()
{
    return {{u"Bar"_s, {}, 5, true}, {u"EC-Karte Firma"_s, {}, 4}, {u"Kreditkarte Privat"_s, {}, 5}};
}

class SampleFilter : public cFilterBase {
public:
    SampleFilter() : cFilterBase(iQueryContext())
    {
        add({
            {u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Always, editPeriod()},
            {u"FILTER_ZEITRAUM_2"_s, u"Vergleich"_s, OnRequest, editPeriod(u"p2"_s)},
            {u"TITEL"_s, u"Titel"_s, OnRequest, editText(u"titel"_s)},
            {u"STATUS"_s, u"Exportstatus"_s, Always,
             editChoice(u"status"_s, 0, cFilterUtils::GetExportstatusAuswahl)},
            {u"WAEHRUNG"_s, u"Währung"_s, OnRequest,
             editSuggested(u"waehrung"_s,
                           [] {
                               return cMenuList{{u"CHF"_s}, {u"EUR"_s}};
                           })},
            {u"ANZEIGE"_s, u"Anzeigeoptionen"_s, Always,
             editSwitches({{u"historisch"_s, u"Historische anzeigen"_s},
                           {u"protokoll"_s, u"Protokoll anzeigen"_s},
                           {u"chronologisch"_s, u"Chronologisch sortiert"_s, true}})},
            {u"BETRAG"_s, u"Betrag (brutto)"_s, OnRequest, editAmounts(u"betragVon"_s, u"betragBis"_s)},
            {u"AUSWAHL"_s, u"Auswahl"_s, Always,
             editNames(u"auswahl"_s, paymentTypes, {{u"Firma"_s, 4}, {u"Privat"_s, 5}})},
            {u"LIMIT"_s, u"Anzahl"_s, OnRequest, editLimit()},
        });
        ResetFilter();
        SetValue4Tag(u"titel"_s, u"Messe"_s);
        SetPeriod(Period::ofMonth({2024, 2, 1}), u"p2"_s);
    }
    cWirtschaftsJahre GetWirtschaftsJahre() const override { return cWirtschaftsJahre({2020, 7, 1}); }
};

class SampleHost : public cContainerControl, public iFilterHost {
public:
    explicit SampleHost(Criterion::Place place)
    {
        auto *stack = new QVBoxLayout(this);
        for (const Criterion &criterion : filter.criteria()) {
            if (place == Criterion::InHead) {
                heads.push_back(CreateSegEditor(criterion, place));
                add(*stack, heads.back().get());
            } else {
                segments.push_back(std::make_unique<cFSegment>(criterion));
                add(*stack, segments.back().get());
            }
        }
        stack->addStretch();
        for (const auto &segment : segments)
            segment->editor->LoadEditor();
        for (const auto &head : heads)
            if (head)
                head->LoadEditor();
    }

    cFilterBase *GetFilter() override { return &filter; }
    void FireFilter() override {}
    bool IsFilterKopplung() const override { return true; }
    void SetFilterKopplung(bool) override {}

private:
    static void add(QVBoxLayout &stack, QWidget *widget)
    {
        if (!widget)
            return;
        placeMember(*widget);
        stack.addWidget(widget);
    }

    SampleFilter filter;
    std::vector<std::unique_ptr<cFSegment>> segments;
    std::vector<std::unique_ptr<cFSegEditor>> heads;
};

const GalleryPage palettePage(u"filterpalette"_s,
                              [] { return std::make_unique<SampleHost>(Criterion::InPalette); });
const GalleryPage headPage(u"filterhead"_s, [] { return std::make_unique<SampleHost>(Criterion::InHead); });
const GalleryPage exportPage(u"exportperiod"_s, [] {
    auto selector = std::make_unique<cZeitraum>();
    selector->InitZeitraum(iQueryContext());
    return selector;
});

} // namespace
