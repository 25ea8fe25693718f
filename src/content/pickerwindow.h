// The small window in which a record is searched for and chosen. A picker describes its columns and where its
// search looks:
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
#include "ui/assistwindow.h"
#include "ui/controls.h"
#include "ui/listbox.h"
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
    bool accepted = false;     // by the user, maybe without a row
    bool opensAtField = false; // and not where it was last
    int sortedColumn = -1;     // whose heading shows the order at first
    bool keepsSorting = true;  // false: each search brings the first order back
    bool proposesFirst = false;
    bool choosesRow = true; // false: the selected row is not the answer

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
    QStringList searched; // columns of the table
    QString order = {};   // one or more of them; else by name
};

template <class T>
class PickerWindow : public PickerWindowBase {
public:
    PickerWindow(const PickerCall &call, const PickerDescription<T> &picker)
        : PickerWindowBase(call, picker.settings, picker.title,
                           std::make_unique<RecordRows<T>>(describedColumns(picker.columns))),
          m_searched(picker.searched),
          m_order(picker.order.isEmpty() ? tableOf<T>(call.context).key : picker.order)
    {
        int width = 50; // around the list
        for (const ListColumn<T> &column : picker.columns)
            width += column.width.unit == ColumnWidth::Pixels ? int(column.width.value) : 200;
        resize(std::max(width, 478), 400);
    }

protected:
    virtual std::vector<T> records(const QString &text, ErrorList &errors)
    {
        Selection selection{.order = m_order};
        selection.search(m_searched, text);
        return ::list<T>(call.context, errors, selection);
    }
    virtual bool isNamed(const T &record, const QString &text) const
    {
        return sameText(record.value(record.fields().key).toString(), text);
    }

private:
    RowId readRows(const QString &text, ErrorList &errors) override
    {
        auto &found = static_cast<RecordRows<T> &>(rows());
        found.assign(records(text, errors));
        for (int row = 0; row < found.size(); ++row)
            if (isNamed(found[row], text))
                return found.id(row);
        return 0;
    }

    const QStringList m_searched;
    const QString m_order;
};
