#include "ui/listbox.h"

#include "ui/rowmodel.h"

void bListbox::lock()
{
    m_locked = true;
    NewKeyDown = nullptr; // adds rows and takes them away
}

bool bListbox::takesText(int row, int column) const
{
    return row >= 0 && row < ListCount() && isEditable(row, column) && !m_rows.cell(row, column).check;
}

void bListbox::EditCell(int row, int column)
{
    if (!takesText(row, column) || !m_columns.IsColumnSichtbar(column))
        return;
    setListIndex(row);
    // The toolkit would deselect the row while Ctrl is held, as for Ctrl+N.
    selectionModel()->setCurrentIndex(m_model->at(row, column), QItemSelectionModel::NoUpdate);
    QTableView::edit(currentIndex());
}

void bListbox::store(int row, int column, const QVariant &value)
{
    m_rows.edit(row, column, value);
    redraw();
    NewCellAction(row, column);
    markHolder();
}

void bListbox::closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint)
{
    m_editor = nullptr; // an entry that was given up isn't taken over later
    NewCellLostFocus(currentRow(), currentColumn());
    ControlledView::closeEditor(editor, hint);
}

int bListbox::currentColumn() const
{
    return currentIndex().isValid() ? m_model->column(currentIndex().column()) : -1;
}

QModelIndex bListbox::nextEditable(int step) const
{
    const int columns = m_model->columnCount(), count = columns * ListCount();
    if (!currentIndex().isValid())
        return {};
    for (int cell = currentRow() * columns + currentIndex().column() + step; cell >= 0 && cell < count;
         cell += step) {
        const int row = cell / columns, shown = cell % columns;
        if (!isColumnHidden(shown) && takesText(row, m_model->column(shown)))
            return m_model->index(row, shown);
    }
    return {};
}

// All selected rows become what the first one wasn't. The owner may load others as soon as one has changed.
bool bListbox::toggleChecks()
{
    for (const int column : m_columns.shown()) {
        const int first = ListIndex();
        const auto checked = first < 0 ? std::nullopt : m_rows.cell(first, column).check;
        if (!checked || !isEditable(first, column))
            continue;
        for (const Kept &kept : std::vector(m_kept)) {
            const int row = rowOf(kept);
            if (row >= 0 && isEditable(row, column) && m_rows.cell(row, column).check == checked)
                store(row, column, !*checked);
        }
        return true;
    }
    return false;
}
