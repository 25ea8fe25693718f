#include "ui/listbox.h"

#include "core/text.h"
#include "ui/celldelegate.h"
#include "ui/listsort.h"
#include "ui/rowmodel.h"

#include <QApplication>
#include <QClipboard>
#include <QHeaderView>
#include <QScrollBar>
#include <algorithm>

void nameLists(const QWidget &pane, const QString &name)
{
    for (QTableView *list : pane.findChildren<QTableView *>())
        if (dynamic_cast<bListbox *>(list) && list->accessibleName().isEmpty())
            list->setAccessibleName(name);
}

bListbox::bListbox(ListRows &rows)
    : m_rows(rows),
      m_model(std::make_unique<RowModel>(*this)),
      m_delegate(std::make_unique<CellDelegate>(*this))
{
    setModel(m_model.get());
    setItemDelegate(m_delegate.get());
    setSelectionBehavior(SelectRows);
    setEditTriggers(DoubleClicked | EditKeyPressed);
    setTabKeyNavigation(false);
    setHorizontalScrollMode(ScrollPerPixel);
    setShowGrid(false); // rows paint their own; the toolkit would leave its lines out of what it repaints
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    viewport()->setMouseTracking(true);
    verticalHeader()->hide();
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    fitRowHeight();
    connectHeadings();
    connect(selectionModel(), &QItemSelectionModel::selectionChanged, this, &bListbox::selectionChange);
    reloadColumns();
}

bListbox::~bListbox() = default;

void bListbox::reload()
{
    if (m_editor)
        commitData(m_editor);
    m_rows.refresh();
    if (m_sortedColumn >= 0 && !NewSortColumn)
        m_rows.reorder(sortedOrder(m_rows, m_sortedColumn, m_sortedDirection));
    const std::vector<int> rows = keptRows();
    const int cursor = currentRow();
    m_busy = true;
    if (m_model->rowCount() != ListCount() || m_model->columnCount() != int(m_columns.shown().size()))
        m_model->reset();
    prepareHeadings();
    select(rows);
    if (rows.empty())
        setCursor(std::min(cursor, ListCount() - 1));
    m_busy = false;
    redraw();
    if (requiresSelection && rows.empty() && ListCount() > 0)
        setListIndex(0);
    else
        selectionChange();
}

void bListbox::setMultiple(bool multiple)
{
    setSelectionMode(multiple ? ExtendedSelection : SingleSelection);
}

// Selection

void bListbox::selectionChange()
{
    if (m_busy)
        return;
    keepSelection();
    NewChange();
    const Kept first = firstKept();
    if (std::exchange(m_told, first) != first)
        NewChangeReal();
}

void bListbox::keepSelection()
{
    m_kept.clear();
    for (const int row : selectedRows())
        m_kept.push_back(kept(row));
}

// Where the selected rows are now: by their keys, else at the same place.
std::vector<int> bListbox::keptRows() const
{
    std::vector<int> rows;
    QSet<RowId> keys;
    for (const Kept &kept : m_kept) {
        if (kept.key != 0)
            keys.insert(kept.key);
        else if (kept.row < ListCount())
            rows.push_back(kept.row);
    }
    for (int row = 0; !keys.isEmpty() && row < ListCount(); ++row) {
        if (keys.contains(m_rows.key(row)))
            rows.push_back(row);
    }
    std::sort(rows.begin(), rows.end());
    return rows;
}

// Where that row is now, or -1.
int bListbox::rowOf(const Kept &kept) const
{
    if (kept.row < ListCount() && m_rows.key(kept.row) == kept.key)
        return kept.row;
    for (int row = 0; kept.key != 0 && row < ListCount(); ++row) {
        if (m_rows.key(row) == kept.key)
            return row;
    }
    return -1;
}

void bListbox::scrollToKey(RowId key)
{
    if (const int row = rowOf({0, key}); row >= 0)
        verticalScrollBar()->setValue(row);
}

int bListbox::ListIndex() const
{
    int first = -1;
    for (const QItemSelectionRange &range : selectionModel()->selection())
        first = first < 0 ? range.top() : std::min(first, range.top());
    return first;
}

void bListbox::setListIndex(int row)
{
    if (row < 0 || row >= ListCount())
        return clearSelection();
    const QModelIndex index = cursorAt(row);
    selectionModel()->setCurrentIndex(index, QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows);
    scrollTo(index);
}

void bListbox::setCursor(int row)
{
    const QModelIndex cursor = row < 0 ? QModelIndex() : cursorAt(row);
    selectionModel()->setCurrentIndex(cursor, QItemSelectionModel::NoUpdate);
}

// The toolkit's cursor always stands in a column that is seen; typed letters search there.
QModelIndex bListbox::cursorAt(int row) const
{
    int shown = currentIndex().column();
    if (shown < 0 || isColumnHidden(shown)) {
        for (shown = std::max(0, m_columns.GetShowColumnIdx(m_sortedColumn));
             shown < m_model->columnCount() - 1; ++shown) {
            if (!isColumnHidden(shown) && columnWidth(shown) >= 40)
                break;
        }
    }
    return m_model->index(row, shown);
}

int bListbox::SelCount() const
{
    int count = 0;
    for (const QItemSelectionRange &range : selectionModel()->selection())
        count += range.height();
    return count;
}

bool bListbox::Selected(int row) const
{
    return selectionModel()->isSelected(m_model->index(row, 0));
}

std::vector<int> bListbox::selectedRows() const
{
    std::vector<int> rows;
    for (const QItemSelectionRange &range : selectionModel()->selection()) {
        for (int row = range.top(); row <= range.bottom(); ++row)
            rows.push_back(row);
    }
    std::sort(rows.begin(), rows.end());
    return rows;
}

std::vector<RowId> bListbox::selectedIds() const
{
    std::vector<RowId> ids;
    for (const int row : selectedRows())
        ids.push_back(m_rows.id(row));
    return ids;
}

void bListbox::select(const std::vector<int> &rows)
{
    QItemSelection selection;
    const int lastColumn = m_model->columnCount() - 1;
    for (size_t i = 0, end; i < rows.size(); i = end) {
        for (end = i + 1; end < rows.size() && rows[end] == rows[end - 1] + 1;)
            ++end;
        selection.append({m_model->index(rows[i], 0), m_model->index(rows[end - 1], lastColumn)});
    }
    // From nothing: the toolkit would compare every old range with every new one.
    const bool stays = std::find(rows.begin(), rows.end(), currentRow()) != rows.end();
    const QModelIndex cursor = stays || rows.empty() ? currentIndex() : cursorAt(rows[0]);
    const bool wasBusy = std::exchange(m_busy, true);
    selectionModel()->reset();
    selectionModel()->setCurrentIndex(cursor, QItemSelectionModel::NoUpdate);
    selectionModel()->select(selection, QItemSelectionModel::Select);
    m_busy = wasBusy;
    redraw();
    selectionChange();
}

QItemSelectionModel::SelectionFlags bListbox::selectionCommand(const QModelIndex &index,
                                                               const QEvent *event) const
{
    const auto command = ControlledView::selectionCommand(index, event);
    const bool clears =
        command.testFlag(QItemSelectionModel::Clear) && !command.testFlag(QItemSelectionModel::Select);
    const bool deselects = command & (QItemSelectionModel::Toggle | QItemSelectionModel::Deselect) &&
                           SelCount() == 1 && Selected(index.row());
    const bool isBelowTheRows = !index.isValid();
    return requiresSelection && (clears || deselects || isBelowTheRows) ? QItemSelectionModel::NoUpdate
                                                                        : command;
}

void bListbox::SelectAll()
{
    if (selectionMode() != ExtendedSelection)
        return;
    std::vector<int> rows(ListCount());
    std::iota(rows.begin(), rows.end(), 0);
    select(rows);
}

void bListbox::SelectNone()
{
    requiresSelection ? setListIndex(ListIndex()) : clearSelection();
}

void bListbox::SelectNext()
{
    if (ListCount() > 0)
        setListIndex((ListIndex() + 1) % ListCount());
}

void bListbox::SelectPrevious()
{
    const int row = ListIndex();
    if (row >= 0)
        setListIndex((row + ListCount() - 1) % ListCount());
}

RowId bListbox::GetRowID(int row) const
{
    if (row == -1)
        row = ListIndex();
    return row >= 0 && row < ListCount() ? m_rows.id(row) : 0;
}

bool bListbox::SelectViaRowID(RowId id)
{
    const int row = m_rows.rowOf(id);
    if (row >= 0)
        setListIndex(row);
    return row >= 0;
}

bool bListbox::SelectItem(const QString &text)
{
    for (int row = 0; row < ListCount(); ++row) {
        if (sameText(m_rows.cell(row, 0).text, text)) {
            setListIndex(row);
            return true;
        }
    }
    return false;
}

QString bListbox::GetStatusText() const
{
    const int count = ListCount(), selected = SelCount();
    if (selected > 0)
        return u"%1 von %2 ausgewählt"_s.arg(selected).arg(count);
    return QString::number(count) + (count == 1 ? u" Objekt"_s : u" Objekte"_s);
}

// Order

void bListbox::sortBy(int column, int direction)
{
    m_sortedColumn = column;
    m_sortedDirection = direction;
    showSorting();
    if (column >= 0 && !NewSortColumn(column))
        reorder(sortedOrder(m_rows, column, direction));
}

void bListbox::reorder(const std::vector<int> &order)
{
    std::vector<bool> wasSelected(order.size());
    for (const int row : selectedRows())
        wasSelected[row] = true;
    std::vector<int> selected;
    for (int row = 0; row < int(order.size()); ++row) {
        if (wasSelected[order[row]])
            selected.push_back(row);
    }
    m_rows.reorder(order);
    m_busy = true;
    select(selected);
    m_busy = false;
    keepSelection();
    m_told = firstKept();
    redraw();
}

// The Edit menu

// What would part the cells or rows of a table program is a blank there.
static QString inOneCell(QString text)
{
    for (QChar &c : text) {
        if (c < u' ' || c == QChar::LineSeparator || c == QChar::ParagraphSeparator)
            c = u' ';
    }
    return text;
}

QString bListbox::selectedText() const
{
    QStringList lines;
    const auto line = [this](auto textOf) {
        QStringList cells;
        for (const int column : m_columns.shown())
            cells << inOneCell(textOf(column));
        return cells.join(u'\t');
    };
    for (const int row : selectedRows())
        lines << line([&](int column) { return m_rows.cell(row, column).plainText(); });
    const QString headings = line([&](int column) { return m_columns[column].name; });
    if (!lines.isEmpty() && !horizontalHeader()->isHidden() && !headings.isEmpty())
        lines.prepend(headings);
    return lines.join(u'\n');
}

bool bListbox::canEdit(EditCommand command) const
{
    switch (command) {
    case EditCommand::Copy:
    case EditCommand::SelectNone:
        return SelCount() > 0;
    case EditCommand::SelectAll:
        return selectionMode() == ExtendedSelection && SelCount() < ListCount();
    default:
        return false;
    }
}

void bListbox::edit(EditCommand command)
{
    if (!canEdit(command))
        return;
    if (command == EditCommand::SelectAll)
        SelectAll();
    else if (command == EditCommand::SelectNone)
        SelectNone();
    else if (!NewEditCopyHandler())
        QApplication::clipboard()->setText(selectedText());
}

// A tree

void bListbox::setOpen(int row, bool open)
{
    if (m_rows.fold(row) == (open ? ListRows::Open : ListRows::Closed))
        return;
    if (open ? NewExpandRow(row) : NewCollapseRow(row))
        return;
    const int before = ListCount(), current = currentRow();
    // Who stood in what is being closed stands on the folder then.
    int below = row + 1;
    while (!open && below < before && m_rows.depth(below) > m_rows.depth(row))
        ++below;
    if (current > row && current < below)
        setListIndex(row);
    m_rows.setOpen(row, open);
    m_model->resize(row);
    keepSelection();
}

void bListbox::RedrawAll(RowId id)
{
    reload();
    int selected = -1;
    for (int row = 0; row < ListCount(); ++row) {
        const bool wanted = id != 0 && m_rows.id(row) == id;
        if (wanted)
            id = 0;
        if (wanted || m_rows.startsSelected(row))
            selected = row;
    }
    if (selected >= 0)
        setListIndex(selected);
}
