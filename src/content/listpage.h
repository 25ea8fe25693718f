// A page that lists the records of one kind: everything that such pages have in common. A page describes its
// columns and what it calls its records:
//
//     wKostenstellenVerwaltung::wKostenstellenVerwaltung(const iQueryContext &context)
//         : ListPage(context, {.area = Access::Kostenstellen,
//                              .noun = {Noun::Die, u"Kostenstelle"_s, u"Kostenstellen"_s},
//                              .columns = {{u"Name"_s, u"2*"_s, &cKostenstelle::name},
//                                          {u"Beschreibung"_s, u"5*"_s, &cKostenstelle::beschreibung}}})
//
// Its editor is the one that the program registered for the same kind of content; see content/editors.h.
#pragma once

#include "content/listcolumns.h"
#include "content/listcommands.h"
#include "content/noun.h"
#include "content/runoverrows.h"
#include "persistence/lookup.h"

class ListPageBase : public cContentViewContainer {
public:
    void ContentInit() override;
    QString GetStatusText() const override { return LBBrowser.GetStatusText(); }
    void actionMenu(QMenu &menu) override { commands.fill(menu); }

protected:
    ListPageBase(const iQueryContext &context, Access area, const Noun &noun, std::unique_ptr<ListRows> rows);

    QString deleteNote;          // below the question before records are deleted
    bool selectsOnFocus = false; // the first row, when none is selected

    void load(); // what was selected stays selected
    void openRecord(RowId id);
    void deleteSelected();

    ListRows &rows() { return *m_rows; }
    virtual void readRows(ErrorList &errors) = 0;
    virtual void beforeDelete(std::vector<RowId> &) {} // the user has agreed; takes out what has to stay
    virtual bool deleteRows(const std::vector<RowId> &ids, const RowsJob &job) = 0;

    bool offers(ControlEigenschaft command) const override;
    bool SelectCommand(ControlEigenschaft command, const QVariant &) override
    {
        return commands.run(command);
    }
    void updateContent() override { load(); }

private:
    void search();

    const Noun m_noun;
    const std::unique_ptr<ListRows> m_rows;

public:
    bListBrowser LBBrowser{*m_rows};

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
    virtual std::vector<T> records(ErrorList &errors) // by name, until the user sorts them
    {
        const iQueryContext &context = CreateQueryContext();
        return ::list<T>(context, errors, {.order = tableOf<T>(context).key});
    }

private:
    void readRows(ErrorList &errors) override
    {
        static_cast<RecordRows<T> &>(rows()).assign(records(errors));
    }
    bool deleteRows(const std::vector<RowId> &ids, const RowsJob &job) override
    {
        return runOverRecords<T>(CreateQueryContext(), ids, job,
                                 [](T &record, ErrorList &errors) { return record.Delete(errors); });
    }
};
