// A page that lists the records of one kind: everything that such pages have in common. A page describes its
// columns and what it calls its records:
//
//     wKostenstellenVerwaltung::wKostenstellenVerwaltung(const iQueryContext &context)
//         : ListPage(context, {.area = Access::Kostenstellen,
//                              .noun = {Noun::Die, u"Kostenstelle"_s, u"Kostenstellen"_s},
//                              .columns = {{u"Name"_s, u"2*"_s, &cKostenstelle::name},
//                                          {u"Beschreibung"_s, u"5*"_s, &cKostenstelle::beschreibung}}})
//
// Its editor is the one that the program registered for the same kind of content; see content/editors.h. A
// column may be a member that is a text or a day, or a function. Of numerous records the menu also deletes
// several at once. In its constructor a page may add commands, and a pane below the list:
//
//     commands.add({.caption = u"Mehrere Ändern..."_s, .rows = ListCommand::Some,
//                   .action = [this] { BatchChange(); }, .right = Right::Aendern, .group = 3});
//     setDetails(LBDetail); // a member, often a DetailList, that showDetails() fills
#pragma once

#include "content/listcolumns.h"
#include "content/listcommands.h"
#include "content/runoverrows.h"
#include "persistence/lookup.h"
#include "ui/splitter.h"

class BatchEditor;

class ListPageBase : public cContentViewContainer {
public:
    void ContentInit() override;
    QString GetStatusText() const override { return LBBrowser.GetStatusText(); }
    void actionMenu(QMenu &menu) override { commands.fill(menu); }

protected:
    ListPageBase(const iQueryContext &context, Access area, const Noun &noun, std::unique_ptr<ListRows> rows);

    bool selectsOnFocus = false; // the first row, when none is selected
    bool selectsCopy = true;     // when it was saved

    void load(); // what was selected stays selected
    void openRecord(RowId id);
    void showRecord(RowId id); // also one that the search text hides
    void deleteSelected();

    virtual Question deleteQuestion(int count) const { return ::deleteQuestion(m_noun, count); }
    virtual void beforeDelete(std::vector<RowId> &) {} // the user has agreed; takes out what has to stay
    std::vector<Content> deletedWith;                  // other kinds of records that may go with them

    // A pane below the list for the selected record. The user may hide it.
    void setDetails(QWidget &pane, const QString &positionSetting = u"SP1_Position"_s);
    virtual void showDetails() {}

    ListRows &rows() { return *m_rows; }
    virtual void readRows(ErrorList &errors) = 0;
    virtual void deleteRows(const std::vector<RowId> &ids) = 0;
    void changeSelected(BatchEditor &editor, const std::function<void()> &change);
    const Noun &noun() const { return m_noun; }

    bool offers(ControlEigenschaft command) const override;
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
    void updateContent() override { load(); }
    void showEvent(QShowEvent *event) override;

private:
    void showFound();
    void showDetailPane(bool visible);
    void placeDetails();

    const Noun m_noun;
    const std::unique_ptr<ListRows> m_rows;
    QString m_searched; // the text of the rows that are shown
    QWidget *m_details = nullptr;
    QString m_positionSetting;
    bool m_wasShown = false;

public:
    bListBrowser LBBrowser{*m_rows};
    cSplitter SP1{Qt::Vertical};

protected:
    ListCommands commands; // a page may add its own and change these
};

template <class T>
struct ListDescription {
    Access area;
    Noun noun;
    std::vector<ListColumn<T>> columns;
    std::function<void(const T &, Cell &)> style = {}; // of whole rows: bold, a colour
};

template <class T>
class ListPage : public ListPageBase {
public:
    ListPage(const iQueryContext &context, const ListDescription<T> &list)
        : ListPageBase(context, list.area, list.noun, describedRows(list.columns, list.style))
    {
    }

protected:
    // Those with the text, in a cell unless the page looks elsewhere; by name, until the user sorts them.
    virtual std::vector<T> records(const QString &text, ErrorList &errors)
    {
        const iQueryContext &context = CreateQueryContext();
        std::vector<T> found = ::list<T>(context, errors, {.order = tableOf<T>(context).key});
        if (!text.isEmpty())
            std::erase_if(found, [&](const T &record) { return !rows().hasText(record, text); });
        return found;
    }

    const T *selected() // the first one; nothing when none is selected
    {
        const int row = LBBrowser.ListIndex();
        return row < 0 ? nullptr : &rows()[row];
    }

    // Gives all selected records what the user chose: work(record, errors) changes and saves one.
    template <class Work>
    void changeSelected(BatchEditor &editor, Work work)
    {
        ListPageBase::changeSelected(editor, [&] {
            runOverRecords<T>(CreateQueryContext(), LBBrowser.selectedIds(), changeJob(noun()), work);
        });
    }

private:
    RecordRows<T> &rows() { return static_cast<RecordRows<T> &>(ListPageBase::rows()); }
    void readRows(ErrorList &errors) override { rows().assign(records(allgSuchText, errors)); }
    void deleteRows(const std::vector<RowId> &ids) override
    {
        runOverRecords<T>(CreateQueryContext(), ids, deleteJob(noun()),
                          [](T &record, ErrorList &errors) { return record.Delete(errors); });
    }
};
