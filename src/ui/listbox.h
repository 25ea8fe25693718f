// The list of records, on which list pages, pickers and trees stand. See ui/listrows.h for what it shows.
#pragma once

#include "ui/control.h"
#include "ui/listrows.h"

#include <QTableView>

class RowModel;

class bListbox : public ControlledView<QTableView> {
public:
    explicit bListbox(ListRows &rows); // which outlives the list
    ~bListbox() override;

    void reload();        // the rows are others now; what was selected stays selected
    void reloadColumns(); // the rows have other columns
    void redraw() { viewport()->update(); }

    void setMultiple(bool multiple); // several rows may be selected; so it is without this call
    bool requiresSelection = false;  // the user can't clear the selection
    bool sortable = true;            // by a click on a heading

    // Rows are numbered as they are shown, columns as they are described.
    Event<void()> NewChange; // of the selection, and after each reload
    Event<void(int row, int column, QPoint place)> NewCellClick;
    Event<void(int row, int column)> NewCellAction;               // the user changed a text or a check box
    Event<bool(int row, int column, const Key &)> NewCellKeyDown; // while the cell is edited
    Event<void(int row, int column)> NewCellLostFocus;            // the end of editing, changed or not
    Event<bool(int column)> NewSortColumn; // true: the owner has loaded the rows in the new order
    Event<bool(QPainter &, QRect place, int row, int column)> NewCellTextPaint; // true: it is painted

    int ListCount() const { return m_rows.size(); }
    int ListIndex() const; // the first selected row, or -1
    void setListIndex(int row);
    int SelCount() const;
    bool Selected(int row) const;
    std::vector<int> selectedRows() const;
    void select(const std::vector<int> &rows);
    void SelectAll();
    void SelectNone();
    void SelectNext();
    void SelectPrevious();

    RowId GetRowID(int row = -1) const; // without a row: of the first selected one
    std::vector<RowId> selectedIDs() const;
    bool SelectViaRowID(RowId id);

    int sortedColumn() const { return m_sortedColumn; } // or -1
    int sortedDirection() const { return m_sortedDirection; }
    void sortBy(int column, int direction = 1);

    void EditCell(int row, int column);
    int currentRow() const { return currentIndex().row(); } // where the user last was
    int currentColumn() const;

    QString GetStatusText() const; // "3 von 12 ausgewählt"
    QString selectedText() const;  // as it is copied
    bool canEdit(EditCommand command) const override;
    void edit(EditCommand command) override;

    // The user's choice of columns and their widths: kept in the list from now on. Headings get a menu for
    // it.
    void PrefLoad(std::shared_ptr<cPropertyList> list, const QString &postfix = {});
    // Only the widths, under a key of the owner.
    void keepWidths(std::shared_ptr<cPropertyList> list, const QString &key);

    const ColumnSet &columnSet() const { return m_columns; }
    void SetColumnsShowAll();
    void SetColumnsShowStandard();
    void SetColumnsShowSet(const std::vector<int> &columns);
    bool RemoveShowColumn(int column);
    void SetRealHeading(int column, const QString &name);

protected:
    virtual void toggleFold(int) {}

    bool keyDown(const Key &key) override;
    bool mouseDown(const Mouse &mouse) override;
    void mouseUp(const Mouse &mouse) override;
    void mouseMove(const Mouse &mouse) override;
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void changeEvent(QEvent *event) override;
    void closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint) override;
    QModelIndex moveCursor(CursorAction action, Qt::KeyboardModifiers modifiers) override;

private:
    friend class RowModel;
    friend class CellDelegate;
    struct Place {
        int row = -1, column = -1; // as shown
        bool operator==(const Place &) const = default;
    };

    void selectionChange();
    void columnsChanged();
    void layoutColumns();
    void fitRowHeight();
    void savePrefs();
    void headingClicked(int shown);
    void headingMenu(QPoint place);
    void showSorting();
    void store(int row, int column, const QVariant &value);
    Place placeAt(QPoint point) const { return {rowAt(point.y()), columnAt(point.x())}; }
    QRect cellRect(Place place) const;
    QRect checkRect(Place place, const Cell &cell) const;
    int indent(Place place) const;
    QModelIndex nextEditable(int step) const;
    void paintCell(QPainter &painter, QRect rect, Place place, bool selected);

    ListRows &m_rows;
    ColumnSet m_columns;
    std::unique_ptr<RowModel> m_model;
    std::unique_ptr<QAbstractItemDelegate> m_delegate;
    std::vector<RowId> m_selected; // as it was when the rows were last known
    bool m_busy = false;
    int m_sortedColumn = -1;
    int m_sortedDirection = 1;
    Place m_pressed, m_hover;
    std::shared_ptr<cPropertyList> m_prefs;
    QString m_postfix, m_widthsKey;
};

using bListBrowser = bListbox;
