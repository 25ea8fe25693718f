// The small window in which a record is searched for and chosen. A picker describes its columns and where its
// search looks; only the records that are seen are read.
//
//     wAssistFahrer::wAssistFahrer(const PickerCall &call)
//         : PickerWindow(call, {.settings = u"wAssistFahrer"_s,
//                               .title = u"Auswahl Fahrer(in)"_s,
//                               .columns = {{u"Pers-Nr"_s, 60, &cFahrer::personalNr},
//                                           {u"Matchcode"_s, 150, &cFahrer::matchcode}},
//                               .searched = {u"PersNr_id"_s, u"Matchcode"_s, u"Name"_s}})
#pragma once

#include "content/listcolumns.h"
#include "content/pickers.h"
#include "persistence/idcache.h"
#include "ui/assistwindow.h"
#include "ui/blockrows.h"
#include "ui/controls.h"
#include "ui/listbox.h"
#include "ui/messages.h"
#include "ui/searchfield.h"

class PickerWindowBase : public cAssistWindow {
public:
    RowId choose(); // returns when it is closed; 0: nothing was chosen

    cSearchControl SFSuche;

protected:
    PickerWindowBase(const PickerCall &call, const QString &settings, const QString &title,
                     std::unique_ptr<ListRows> rows);

    const PickerCall call;
    void placeControls(const Item &beforeSearch = u"Suchbegriff:"_s); // unless choose() finds them in place
    void load();
    bool accepted = false;      // by the user, maybe without a row
    bool opensAtField = false;  // and not where it was last
    int sortedColumn = -1;      // whose heading shows the order at first
    bool keepsSorting = true;   // false: each search brings the first order back
    bool proposesFirst = false; // no text names a row
    bool choosesRow = true;     // false: the selected row is not the answer

    // Answers the row that the text names exactly; it is selected at once, as is the only one.
    virtual RowId readRows(const QString &text, ErrorList &errors) = 0;
    ListRows &rows() { return *m_rows; }

private:
    void acceptTyped();
    void accept();

    const QString m_settings;
    const std::unique_ptr<ListRows> m_rows;
    RowId m_chosen = 0;
    bool m_isFound = false; // what was typed names one, or only one has it

public:
    bListbox LBBrowser{*m_rows};
    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};
};

template <class T>
struct PickerDescription {
    QString settings; // under which name it keeps its place
    QString title;
    std::vector<ListColumn<T>> columns;
    QStringList searched = {}; // columns of the table
    QString order = {};        // one or more of them; else by name
    QStringList named = {};    // who types the whole of one of them means that row; else its name
    QStringList begun = {};    // and who types the beginning of one, when no other row begins so
};

template <class T>
class PickerWindow : public PickerWindowBase {
public:
    PickerWindow(const PickerCall &call, const PickerDescription<T> &picker)
        : PickerWindowBase(call, picker.settings, picker.title,
                           std::make_unique<BlockRows<T>>(describedColumns(picker.columns),
                                                          [context = call.context](const auto &ids) {
                                                              ErrorList errors;
                                                              auto seen = recordsOf<T>(context, errors, ids);
                                                              showErrorsSoon(errors);
                                                              return seen;
                                                          })),
          m_searched(picker.searched),
          m_named(picker.named.isEmpty() ? QStringList(tableOf<T>(call.context).key) : picker.named),
          m_begun(picker.begun),
          m_order(picker.order.isEmpty() ? tableOf<T>(call.context).key : picker.order)
    {
        int width = 50; // around the list
        for (const ListColumn<T> &column : picker.columns)
            width += column.width.unit == ColumnWidth::Pixels ? int(column.width.value) : 200;
        resize(std::max(width, 478), 400);
    }

protected:
    BlockRows<T> &rows() { return static_cast<BlockRows<T> &>(PickerWindowBase::rows()); }

    virtual Selection selection(const QString &text)
    {
        Selection selection{.order = m_order};
        selection.search(m_searched, text);
        return selection;
    }

    RowId readRows(const QString &text, ErrorList &errors) override
    {
        const FieldTable &table = tableOf<T>(call.context);
        Selection found = selection(text);
        rows().assign(rowIds(call.context, errors, table, found));
        if (text.isEmpty() || proposesFirst)
            return 0;
        const auto those = [&](const QStringList &columns, const QString &fit, const QString &value) {
            Selection some = found;
            some.narrow(columns.join(fit + u" OR "_s) + fit, QVariantList(columns.size(), value));
            return rowIds(call.context, errors, table, some);
        };
        const auto named = those(m_named, u" = ? COLLATE GERMAN"_s, text);
        if (!named.empty() || m_begun.isEmpty())
            return named.value(0);
        const auto begun = those(m_begun, u" LIKE ?"_s, text + u'%');
        return begun.size() == 1 ? begun.front() : 0;
    }

private:
    const QStringList m_searched, m_named, m_begun;
    const QString m_order;
};
