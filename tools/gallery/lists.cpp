#include "core/datetime.h"
#include "core/numbers.h"
#include "gallery/gallery.h"
#include "ui/container.h"
#include "ui/listbox.h"
#include "ui/style.h"

namespace {

struct Trip {
    RowId id;
    QString title, traveller, place;
    QDate begin;
    double amount;
    bool done;
    RowId GetRowID() const { return id; }
};

RecordRows<Trip>::Columns tripColumns()
{
    return {
        {{u"ID"_s}},
        {{.name = u"E"_s, .width = 24, .alignment = Align::Center, .defaultColumn = true},
         [](const Trip &t) { return t.done ? Cell(icon(u"emblem-checked"_s), true) : Cell(); }},
        {{.name = u"Reisetitel"_s, .width = u"2*"_s, .defaultColumn = true},
         &Trip::title,
         into(&Trip::title)},
        {{.name = u"Reisende(r)"_s, .width = u"1*"_s, .defaultColumn = true}, &Trip::traveller},
        {{.name = u"Ziel Ort"_s, .width = 120, .defaultColumn = true}, &Trip::place},
        {{.name = u"Reisebeginn"_s, .width = 100, .defaultColumn = true},
         [](const Trip &t) { return Cell(mDateTime::MidDate(t.begin), t.begin); }},
        {{.name = u"Betrag"_s, .width = 90, .alignment = Align::Right, .defaultColumn = true},
         [](const Trip &t) { return Cell(formatNumber(t.amount / 100, u"#,##0.00"), t.amount); }},
    };
}

std::vector<Trip> trips(int count)
{
    const QStringList titles{u"Kundenbesuch"_s, u"Messe & Ausstellung"_s,
                             u"Schulung der neuen Mitarbeitenden"_s};
    const QStringList names{u"Müller Anna"_s, u"Ötiker Jürg"_s, u"Zbinden Rosa"_s, u"Amman Peter"_s};
    const QStringList places{u"Zürich"_s, u"München"_s, u"Wien"_s, u"St. Gallen"_s, u"Genève"_s};
    std::vector<Trip> result;
    for (int i = 0; i < count; ++i)
        result.push_back({i + 1, titles[i % 3], names[i % 4], places[i % 5],
                          QDate(2024, 1, 1).addDays(i % 700), i * 1234.0 + 50, i % 3 == 0});
    return result;
}

class Trips : public cContainerControl {
public:
    explicit Trips(int count)
    {
        rows.assign(trips(count));
        LBBrowser.reload();
        LBBrowser.setListIndex(1);
        LBBrowser.setMinimumSize(760, 300);
        setLayout(column({fill(LBBrowser)}));
    }

    RecordRows<Trip> rows{tripColumns()};
    bListBrowser LBBrowser{rows};
};

const GalleryPage empty(u"list-empty"_s, [] { return std::make_unique<Trips>(0); });
const GalleryPage few(u"list-few"_s, [] { return std::make_unique<Trips>(3); });
const GalleryPage many(u"list-many"_s, [] { return std::make_unique<Trips>(10000); });

} // namespace
