#include "core/numbers.h"
#include "gallery/gallery.h"
#include "ui/container.h"
#include "ui/spaltenverwaltung.h"
#include "ui/style.h"
#include "ui/treerows.h"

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
         [](const Trip &t) { return t.done ? Cell(icon(u"emblem-checked"_s), u"Entwurf"_s) : Cell(); }},
        {{.name = u"Reisetitel"_s, .width = u"2*"_s, .defaultColumn = true},
         &Trip::title,
         into(&Trip::title)},
        {{.name = u"Reisende(r)"_s, .width = u"1*"_s, .defaultColumn = true}, &Trip::traveller},
        {{.name = u"Ziel Ort"_s, .width = 120, .defaultColumn = true}, &Trip::place},
        {{.name = u"Reisebeginn"_s, .width = 100, .defaultColumn = true}, &Trip::begin},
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
        LBBrowser.PrefLoad(std::make_shared<cPropertyList>());
        LBBrowser.setListIndex(1);
        LBBrowser.setMinimumSize(760, 300);
        setLayout(column({fill(LBBrowser)}));
    }

    RecordRows<Trip> rows{tripColumns()};
    bListBrowser LBBrowser{rows};
};

std::unique_ptr<QWidget> sorted()
{
    auto page = std::make_unique<Trips>(200);
    page->LBBrowser.sortBy(3);
    page->LBBrowser.select({2, 3, 5});
    return page;
}

std::unique_ptr<QWidget> allColumns()
{
    auto page = std::make_unique<Trips>(30);
    auto columns = tripColumns();
    for (int i = 0; i < 12; ++i)
        columns.push_back({{.name = u"Zusatz %1"_s.arg(i), .width = 110}, &Trip::place});
    page->rows.setColumns(columns);
    page->LBBrowser.reloadColumns();
    page->LBBrowser.SetColumnsShowAll();
    return page;
}

struct Stop {
    QString plz, place, street, note;
    bool night = false;
};

class Stops : public cContainerControl {
public:
    Stops()
    {
        rows.assign({{u"8004"_s, u"Zürich"_s, u"Langstrasse 12"_s, u"Abholung"_s, true},
                     {u"80331"_s, u"München"_s, u"Marienplatz 1"_s, u""_s, false},
                     {u"-"_s, u"-"_s, u"-"_s, u""_s, false}});
        LBZwischenziel.reload();
        LBZwischenziel.setMinimumSize(600, 160);
        setLayout(column({fill(LBZwischenziel)}));
    }
    void showEvent(QShowEvent *) override
    {
        LBZwischenziel.setFocus();
        LBZwischenziel.EditCell(1, 1);
    }

    RecordRows<Stop> rows{{
        {{.name = u"Plz"_s, .width = u"1*"_s}, &Stop::plz, into(&Stop::plz)},
        {{.name = u"Ort"_s, .width = u"2*"_s}, &Stop::place, into(&Stop::place)},
        {{.name = u"Straße"_s, .width = u"2*"_s}, &Stop::street, into(&Stop::street)},
        {{.name = u"Nacht"_s, .width = 50},
         [](const Stop &stop) { return Cell::checkBox(stop.night); },
         into(&Stop::night)},
    }};
    bListbox LBZwischenziel{rows};
};

class Evaluation : public cContainerControl {
public:
    Evaluation()
    {
        for (const QString &name : {u"Verwaltung"_s, u"Verkauf"_s, u"Entwicklung"_s}) {
            cTreeList &centre = root.AppendChild(name);
            centre.itemBold = true;
            for (const QString &kind : {u"Verpflegung"_s, u"Übernachtung"_s}) {
                cTreeList &account = centre.AppendChild(kind);
                for (int i = 1; i < 4; ++i)
                    account.AppendChild(u"Beleg %1"_s.arg(i)).itemPicture = icon(u"document-edit"_s);
            }
        }
        root.ExpandEbene(2);
        root.GetChildAt(0).GetChildAt(1).isExpanded = true;
        rows.setRoot(&root);
        TVBrowser.reload();
        TVBrowser.setListIndex(3);
        TVBrowser.setMinimumSize(520, 320);
        setLayout(column({fill(TVBrowser)}));
    }

    cTreeList root;
    TreeRows<cTreeList> rows{{
        {{.name = u"Kostenstelle / Konto / Text"_s, .width = u"3*"_s}, treeNode},
        {{.name = u"Saldo"_s, .width = 120, .alignment = Align::Right},
         [](const cTreeList &node) { return Cell(formatNumber(node.count() * 12.5, u"#,##0.00")); }},
    }};
    cTreeView TVBrowser{rows};
};

const GalleryPage empty(u"list-empty"_s, [] { return std::make_unique<Trips>(0); });
const GalleryPage few(u"list-few"_s, [] { return std::make_unique<Trips>(3); });
const GalleryPage many(u"list-many"_s, [] { return std::make_unique<Trips>(10000); });
const GalleryPage sortedPage(u"list-sorted"_s, sorted);
const GalleryPage columnsPage(u"list-columns"_s, allColumns);
const GalleryPage editing(u"list-editing"_s, [] { return std::make_unique<Stops>(); });
const GalleryPage tree(u"tree"_s, [] { return std::make_unique<Evaluation>(); });
const GalleryPage manager(u"column-manager"_s, [] {
    Trips trips(3);
    trips.LBBrowser.RemoveShowColumn(4);
    return std::make_unique<wLBSpaltenverwaltung>(trips.LBBrowser);
});

} // namespace
