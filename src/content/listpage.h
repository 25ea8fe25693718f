// A page that lists the records of one kind: everything that such pages have in common. What its records are
// called, and which right it needs, stands in the row of its kind; see content/kinds.h. The page describes
// its columns:
//
//     wKostenstellenVerwaltung::wKostenstellenVerwaltung(const PageCall &call)
//         : ListPage(call, {.columns = {{u"Name"_s, u"2*"_s, &cKostenstelle::name},
//                                       {u"Beschreibung"_s, u"5*"_s, &cKostenstelle::beschreibung}}})
//
// A ListPage holds all its records. Of journeys, receipts and the like there are too many for that: a
// LongListPage asks the database for their identifiers, in order, and reads the records that are seen. Its
// rows may hold more than the record; see persistence/listrow.h.
//
//     wFahrtenVerwaltung::wFahrtenVerwaltung(const PageCall &call)
//         : LongListPage<FahrtZeile>(
//               call, {.columns = {{u"Fahrtbeginn"_s, 120, startOf, u"DatumVon"_s},
//                                  {u"Fahrer/-in (Name)"_s, 140, &cFahrt::fahrerName, u"PersName"_s},
//                                  {u"Reise-Nr"_s, 60, &FahrtZeile::reiseNr, u"ReiseNr"_s}},
//                      .conditions = cFahrt::conditions(),
//                      .order = u"Fahrzeug_id Fahrt_id"_s,
//                      .groupedBy = u"Fahrzeug_id"_s})
//     {
//         setDetails(FH1); // a pane below the list, filled by showDetails()
//         setCompanion(LBAuswahlFahrzeug, u"SPFahrzeugListe_Position"_s); // and one at its left
//         commands.add({.caption = u"Mehrere Ändern..."_s, .rows = ListCommand::Some,
//                       .action = [this] { BatchChange(); }, .right = Right::Aendern, .group = 3});
//         LBBrowser.NewChange.also([this] { … }); // "=" would cut off the commands
//     }
//
// A page with a filter names the conditions of its records; see persistence/conditions.h.
#pragma once

#include "content/listcolumns.h"
#include "content/listcommands.h"
#include "content/runoverrows.h"
#include "filters/filterbase.h"
#include "persistence/conditions.h"
#include "persistence/idcache.h"
#include "persistence/listrow.h"
#include "ui/blockrows.h"
#include "ui/messages.h"
#include "ui/splitter.h"

#include <QTimer>

class BatchEditor;

const QString searchValue = u"subSearch"_s; // of a filter: what is searched for in the window's head

// Totals of the selected records, for the info palette. They are added up while the user goes on working,
// some records at a time; who selects others begins anew.
class SelectionSum {
public:
    virtual ~SelectionSum() = default;
    virtual void add(const QList<RowId> &keys, ErrorList &errors) = 0; // see ListRows::key()
    virtual Totals totals() const = 0;
};

class ListPageBase : public cContentViewContainer {
public:
    void ContentInit() override;
    QString GetStatusText() const override { return LBBrowser.GetStatusText(); }
    void actionMenu(QMenu &menu) override { commands.fill(menu); }
    void catchUp() override;

protected:
    ListPageBase(const PageCall &call, std::unique_ptr<ListRows> rows);

    // The first row, when none is selected: as soon as the list has the focus, or is loaded.
    bool selectsOnFocus = false, selectsFirst = false;
    bool selectsCopy = true; // when it was saved
    QString columnPostfix;   // of the settings that keep the user's columns

    void load();        // what was selected stays selected
    bool loadToPrint(); // so that the list shows what is printed; false: there is nothing, and the user knows
    void openRecord(RowId id, const Dictionary &params = {}); // see openEditor()
    void showRecord(RowId id);                                // also one that search text or filter hide
    void deleteSelected();

    virtual Question deleteQuestion(int count) const { return ::deleteQuestion(kind().noun, count); }
    virtual void beforeDelete(std::vector<RowId> &) {} // the user has agreed; takes out what has to stay
    std::vector<Content> deletedWith;                  // other kinds of records that may go with them

    // A pane below the list for the selected record, often a DetailList. The user may hide it.
    void setDetails(QWidget &pane, const QString &positionSetting = u"SP1_Position"_s);
    virtual void showDetails() {}
    virtual Item framed(QWidget &list) { return column({fill(list)}); } // with what the page has around it
    // A pane at the left.
    void setCompanion(QWidget &pane, const QString &positionSetting, int usualWidth = 184);

    virtual std::unique_ptr<SelectionSum> newSum() { return {}; } // for the selection

    ListRows &rows() const { return *m_rows; }
    QString userOrder() const; // by the column that the user sorted, as in Selection::order
    virtual void readRows(ErrorList &errors) = 0;
    virtual void filterFor(RowId /*id*/, ErrorList &) {}    // so that the record is listed
    virtual bool showYearOf(RowId /*id*/) { return false; } // true: the period is another one, which shows it
    virtual bool finds(const Dictionary &values) const = 0; // any record, with these values of the filter
    Dictionary filterValues() const;                        // with the search text
    virtual void takeSaved(RowId id, bool isNew) = 0;       // a new one is listed whatever the filter says
    virtual void deleteRows(const std::vector<RowId> &ids) = 0;
    virtual RowId concernedFirma() const = 0;     // whose pages list them; 0: those of all firms
    virtual void editAttachments(RowId /*id*/) {} // by a click on their mark
    virtual bool isClosed(RowId /*id*/) const { return false; } // its attachments can only be looked at
    virtual QString attachmentsTitle(RowId /*id*/) const { return {}; }
    void editAttachments(const std::shared_ptr<cDatabaseTable> &record, ErrorList &errors);
    void changeSelected(BatchEditor &editor, const std::function<void()> &change);

    bool offers(ControlEigenschaft command) const override;
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
    void updateContent() override { load(); }
    void updateList(const std::vector<SavedRecord> &saved) override;
    void showSaved(const SavedRecord &saved) override;
    virtual void selectSaved(const SavedRecord &saved);
    void showEvent(QShowEvent *event) override;

private:
    struct Pane {
        QWidget *widget = nullptr;
        QString position; // its setting
        int usualSize = 0;
    };

    void arrange();
    void selectFirst();
    void explainEmpty();
    void selectionChanged();
    bool confirmDelete(int count) const;
    void reloadRows();
    void showFound();
    void showDetailPane(bool visible);
    void placeDetails();
    void addUp();

    const std::unique_ptr<ListRows> m_rows;
    QStringList m_shownBy; // the search text and the order of the rows
    Pane m_details, m_companion;
    bool m_wasShown = false;

    std::unique_ptr<SelectionSum> m_sum;
    QList<RowId> m_toAdd;
    QTimer m_adding;

public:
    bListBrowser LBBrowser{*m_rows};
    cSplitter SP1{Qt::Vertical}, SPCompanion{Qt::Horizontal};

protected:
    ListCommands commands; // a page may add its own and change these
};

template <class T>
struct ListDescription {
    std::vector<ListColumn<T>> columns;
    std::function<void(const T &, Cell &)> style = {}; // of whole rows: bold, a colour
    QStringList searched = {};  // fields in which the search text is looked for; a short list has its cells
    Conditions conditions = {}; // of the page's filter, which has the search text as "subSearch"
    QString order = {};         // as in Selection::order, until the user sorts; else by name
    QString groupedBy = {};     // what a long list is sorted by before anything else
    bool keepsPlaces = false;   // of a short list: what was saved stays where it was, a new one comes last
};

// What both kinds of pages do with their records.
template <class T, class Rows>
class RecordListPage : public ListPageBase {
protected:
    using Record = RecordOf<T>;

    RecordListPage(const PageCall &call, const ListDescription<T> &list, std::unique_ptr<Rows> rows)
        : ListPageBase(call, std::move(rows)),
          m_searched(list.searched),
          m_conditions(list.conditions),
          m_order(list.order.isEmpty() ? tableOf<T>(call.context).key : list.order)
    {
        this->rows().style = list.style;
    }

    Rows &rows() const { return static_cast<Rows &>(ListPageBase::rows()); }

    const T *selected() const // the first one; nothing when none is selected
    {
        const int row = LBBrowser.ListIndex();
        return row < 0 ? nullptr : &rows().at(row);
    }

    // Gives all selected records what the user chose: work(record, errors) changes and saves one.
    template <class Work>
    void changeSelected(BatchEditor &editor, Work work)
    {
        ListPageBase::changeSelected(editor, [&] {
            runOverRecords<Record>(CreateQueryContext(), LBBrowser.selectedIds(), changeJob(kind().noun),
                                   work);
        });
    }

    void editAttachments(RowId id) override
    {
        ErrorList errors;
        const auto record = byId<Record>(CreateQueryContext(), errors, id);
        ListPageBase::editAttachments(record, errors);
    }

    // Others than those that the page began with. The user's choice among them is kept under the postfix.
    void showColumns(const std::vector<ListColumn<T>> &columns, const QString &postfix)
    {
        rows().setColumns(describedColumns(columns));
        LBBrowser.PrefLoad(GetPrefList(), postfix);
    }

    Selection selection() const { return selectionFor(filterValues()); }
    virtual Selection selectionFor(const Dictionary &values) const
    {
        Selection selection = matching(m_conditions, values, m_order);
        selection.search(m_searched, values.text(searchValue));
        selection.most = values.value(u"limit"_s).toInt();
        return selection;
    }

private:
    bool finds(const Dictionary &values) const override
    {
        Selection some = selectionFor(values);
        some.order.clear();
        some.most = 1;
        ErrorList errors; // the list has shown them
        return !rowIds(CreateQueryContext(), errors, tableOf<T>(CreateQueryContext()), some).isEmpty();
    }

    void deleteRows(const std::vector<RowId> &ids) override
    {
        runOverRecords<Record>(CreateQueryContext(), ids, deleteJob(kind().noun),
                               [](Record &record, ErrorList &errors) { return record.Delete(errors); });
    }

    RowId concernedFirma() const override
    {
        return tableOf<Record>(CreateQueryContext()).hasFirm() ? GetFirmaID() : 0;
    }

    const QStringList m_searched;
    const Conditions m_conditions;
    const QString m_order;
};

template <class T>
class ListPage : public RecordListPage<T, RecordRows<T>> {
    using Base = RecordListPage<T, RecordRows<T>>;

public:
    ListPage(const PageCall &call, const ListDescription<T> &list)
        : Base(call, list, std::make_unique<RecordRows<T>>(describedColumns(list.columns))),
          m_searchesCells(list.searched.isEmpty()),
          m_keepsPlaces(list.keepsPlaces)
    {
    }

protected:
    virtual std::vector<T> records(ErrorList &errors)
    {
        std::vector<T> found = ::list<T>(this->CreateQueryContext(), errors, this->selection());
        if (m_searchesCells && !this->allgSuchText.isEmpty())
            std::erase_if(found,
                          [&](const T &record) { return !this->rows().hasText(record, this->allgSuchText); });
        return found;
    }

    // What was saved stands where it belongs.
    void updateList(const std::vector<SavedRecord> &saved) override
    {
        if (!m_keepsPlaces)
            this->load();
        Base::updateList(saved);
    }

private:
    void readRows(ErrorList &errors) override { this->rows().assign(records(errors)); }
    void takeSaved(RowId id, bool isNew) override
    {
        const int row = this->rows().rowOf(id);
        if (row < 0 && !isNew)
            return;
        ErrorList errors;
        for (T &record : list<T>(this->CreateQueryContext(), errors, withIds({id}))) {
            if (row < 0)
                this->rows().append(std::move(record));
            else
                this->rows()[row] = std::move(record);
        }
    }

    const bool m_searchesCells, m_keepsPlaces;
};

template <class T>
class LongListPage : public RecordListPage<T, BlockRows<T>> {
    using Base = RecordListPage<T, BlockRows<T>>;

public:
    LongListPage(const PageCall &call, const ListDescription<T> &list)
        : Base(call, list,
               std::make_unique<BlockRows<T>>(describedColumns(list.columns),
                                              [this](const QList<RowId> &keys) {
                                                  ErrorList errors;
                                                  std::vector<T> records = this->records(keys, errors);
                                                  showErrorsSoon(errors); // the list is just being painted
                                                  return records;
                                              })),
          m_groupedBy(list.groupedBy)
    {
        this->LBBrowser.NewSortColumn = [this](int) {
            this->load();
            return true;
        };
        this->rows().beginning = [this](int column, const QString &text) { return beginning(column, text); };
    }

protected:
    Selection selectionFor(const Dictionary &values) const override
    {
        Selection selection = Base::selectionFor(values);
        const QString userOrder = this->userOrder();
        selection.scans |= !userOrder.isEmpty(); // no index has this order
        selection.order = m_groupedBy + u' ' + userOrder + u' ' + selection.order;
        return selection;
    }

    // Rows of several tables override both: some of them have negative keys then; see ui/blockrows.h.
    virtual QList<RowId> keys(ErrorList &errors)
    {
        const iQueryContext &context = this->CreateQueryContext();
        return rowIds(context, errors, tableOf<T>(context), this->selection());
    }
    virtual std::vector<T> records(const QList<RowId> &keys, ErrorList &errors) // one for each key
    {
        return recordsOf<T>(this->CreateQueryContext(), errors, keys);
    }

    // By the filter, which hides the record.
    virtual QDate dayOf(const T &) const { return {}; }
    virtual void showMonthOf(const T &record)
    {
        if (const QDate day = dayOf(record); day.isValid())
            this->GetFilter()->SetP1ToMonth(day);
    }

private:
    void filterFor(RowId id, ErrorList &errors) override
    {
        for (const T &record : list<T>(this->CreateQueryContext(), errors, withIds({id})))
            showMonthOf(record);
        this->FireInfo(InfoTyp::Filter);
    }
    bool showYearOf(RowId id) override
    {
        ErrorList errors;
        cFilterBase *const filter = this->GetFilter();
        const std::vector<T> saved = list<T>(this->CreateQueryContext(), errors, withIds({id}));
        return filter && !saved.empty() && filter->ShowYearOf(dayOf(saved.front()));
    }
    QList<RowId> beginning(int column, const QString &text)
    {
        const iQueryContext &context = this->CreateQueryContext();
        const FieldTable &table = tableOf<T>(context);
        const QString field = this->LBBrowser.columnSet()[column].order.section(u' ', 0, 0);
        ErrorList errors;
        return field.isEmpty()
                   ? QList<RowId>()
                   : rowIds(context, errors, table,
                            {.where = table.sorting(field) + u" LIKE ?"_s, .values = {text + u'%'}});
    }
    void readRows(ErrorList &errors) override { this->rows().assign(keys(errors)); }
    void takeSaved(RowId id, bool isNew) override
    {
        if (this->rows().renew(id) || !isNew)
            return;
        ErrorList errors;
        const iQueryContext &context = this->CreateQueryContext();
        for (const RowId stored : rowIds(context, errors, tableOf<T>(context), withIds({id})))
            this->rows().append(stored);
    }

    const QString m_groupedBy;
};
