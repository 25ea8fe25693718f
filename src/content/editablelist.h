// A short list whose rows are edited in their cells: "+" adds one, Delete or "-" takes one away, Tab and
// Return lead on. What is known of a column is completed while it is typed and offered by the arrow of its
// cells.
//
//     cMitfahrerListe::cMitfahrerListe() : EditableList({{{.name = u"Name"_s, …}, &cMitfahrer::name, …}}) …
#pragma once

#include "content/knowntexts.h"
#include "ui/buttons.h"
#include "ui/container.h"

class EditableListBase : public cContainerControl {
public:
    std::function<QStringList(int column)> known;

    void setEditable(bool editable);
    Event<void()> NewChange; // by the user

    bListbox LBRows;
    cPSCanvasButton CVBAdd{cPSCanvasButton::Add}, CVBDelete{cPSCanvasButton::Delete};

protected:
    explicit EditableListBase(ListRows &rows);

    int offered = 0; // so many columns, from the first one on, have an arrow
    virtual void appendRow() = 0;
    virtual void takeRow(int row) = 0;
    virtual void entered(int /*row*/, int /*column*/) {} // before the holder learns of it
    void showRows();

private:
    void addRow(int column = 0);
    void removeRow();
    bool keyDownInList(const Key &key);
    bool keyDownInCell(int column, const Key &key);

    ListRows &m_rows;
    const KnownTexts m_known;
};

// Stands before the list that shows them.
template <class Row>
struct EditableRows {
    RecordRows<Row> rows;
};

template <class Row>
class EditableList : public EditableRows<Row>, public EditableListBase {
public:
    using EditableRows<Row>::rows;

    void setRows(const QList<Row> &records)
    {
        rows.assign({records.begin(), records.end()});
        showRows();
    }
    QList<Row> records() const
    {
        const auto entered = rows.records();
        return {entered.begin(), entered.end()};
    }

protected:
    explicit EditableList(typename TableRows<Row>::Columns columns)
        : EditableRows<Row>{RecordRows<Row>(std::move(columns))},
          EditableListBase(rows)
    {
    }
    virtual Row newRow() const { return {}; }
    void appendRow() override { rows.append(newRow()); }
    void takeRow(int row) override { rows.take(row); }
};

// "\" parts the texts where such rows are stored.
template <auto Member, class Row>
void enterText(Row &row, const QVariant &text)
{
    row.*Member = text.toString().replace(u'\\', u'/');
}
