#include "ui/listbox.h"

#include "ui/listsort.h"
#include "ui/textfield.h"

#include <QApplication>
#include <QClipboard>
#include <QHeaderView>
#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>

// The rows as the toolkit wants them: for the keyboard search, the editor and screen readers.
class RowModel : public QAbstractTableModel {
public:
    explicit RowModel(bListbox &list) : m_list(list) {}

    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : m_rows; }
    int columnCount(const QModelIndex &parent = {}) const override
    {
        return parent.isValid() ? 0 : m_columns;
    }

    int column(int shown) const { return m_list.m_columns.shown()[shown]; }
    QModelIndex at(int row, int column) const { return index(row, m_list.m_columns.position(column)); }

    QVariant data(const QModelIndex &index, int role) const override
    {
        if (index.row() >= m_list.ListCount())
            return {};
        const auto cell = [&] { return m_list.m_rows.cell(index.row(), column(index.column())); };
        switch (role) {
        case Qt::DisplayRole:
        case Qt::EditRole:
            return cell().text;
        case Qt::ToolTipRole:
            return cell().toolTip;
        default:
            return {};
        }
    }
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override
    {
        if (orientation == Qt::Vertical || role != Qt::DisplayRole)
            return {};
        return m_list.m_columns[column(section)].name;
    }
    Qt::ItemFlags flags(const QModelIndex &index) const override
    {
        const Qt::ItemFlags usual = Qt::ItemIsEnabled | Qt::ItemIsSelectable;
        const bool editable =
            index.row() < m_list.ListCount() && m_list.m_rows.isEditable(index.row(), column(index.column()));
        return editable ? usual | Qt::ItemIsEditable : usual;
    }

    void reset()
    {
        beginResetModel();
        m_rows = m_list.ListCount();
        m_columns = int(m_list.m_columns.shown().size());
        endResetModel();
    }

private:
    bListbox &m_list;
    int m_rows = 0;
    int m_columns = 0;
};

class CellDelegate : public QStyledItemDelegate {
public:
    explicit CellDelegate(bListbox &list) : m_list(list) {}

    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &) const override
    {
        auto *editor = new bTextField;
        editor->setParent(parent);
        editor->setFrame(false);
        return editor;
    }
    void setEditorData(QWidget *editor, const QModelIndex &index) const override
    {
        static_cast<bTextField *>(editor)->setText(index.data().toString());
    }
    void setModelData(QWidget *editor, QAbstractItemModel *, const QModelIndex &index) const override
    {
        const QString text = static_cast<bTextField *>(editor)->text();
        if (text != index.data().toString())
            m_list.store(index.row(), m_list.m_model->column(index.column()), text);
    }

    bool eventFilter(QObject *object, QEvent *event) override
    {
        if (event->type() != QEvent::KeyPress)
            return QStyledItemDelegate::eventFilter(object, event);
        const Key key(static_cast<const QKeyEvent &>(*event));
        auto *editor = static_cast<QWidget *>(object);
        if (m_list.NewCellKeyDown(m_list.currentRow(), m_list.currentColumn(), key))
            return true;
        const int step = key == Qt::Key_Down ? 1 : key == Qt::Key_Up ? -1 : 0;
        if (!step && !key.isReturn() && !key.isEnter())
            return QStyledItemDelegate::eventFilter(object, event);
        const int row = m_list.currentRow() + step, column = m_list.currentColumn();
        if (step && !(row >= 0 && row < m_list.ListCount() && m_list.m_rows.isEditable(row, column)))
            return true;
        Q_EMIT commitData(editor);
        Q_EMIT closeEditor(editor);
        if (step)
            m_list.EditCell(row, column);
        return true;
    }

private:
    bListbox &m_list;
};

bListbox::bListbox(ListRows &rows)
    : m_rows(rows),
      m_model(std::make_unique<RowModel>(*this)),
      m_delegate(std::make_unique<CellDelegate>(*this))
{
    m_columns.setColumns(rows.columns());
    setModel(m_model.get());
    setItemDelegate(m_delegate.get());
    setSelectionBehavior(SelectRows);
    setEditTriggers(DoubleClicked | EditKeyPressed);
    setTabKeyNavigation(false);
    setHorizontalScrollMode(ScrollPerPixel);
    setMouseTracking(true);
    viewport()->setMouseTracking(true);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    verticalHeader()->hide();
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setMinimumSectionSize(1);
    fitRowHeight();

    QHeaderView &head = *horizontalHeader();
    head.setSectionsClickable(true);
    head.setHighlightSections(false);
    head.setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    head.setMinimumSectionSize(16);
    connect(&head, &QHeaderView::sectionClicked, this, &bListbox::headingClicked);
    connect(&head, &QHeaderView::sectionResized, this, [this](int shown, int, int width) {
        if (m_busy)
            return;
        m_columns.drag(m_model->column(shown), width, viewport()->width());
        layoutColumns();
        savePrefs();
    });
    head.setContextMenuPolicy(Qt::CustomContextMenu);
    connect(&head, &QWidget::customContextMenuRequested, this, &bListbox::headingMenu);
    connect(selectionModel(), &QItemSelectionModel::selectionChanged, this, &bListbox::selectionChange);
    reload();
}

bListbox::~bListbox() = default;

void bListbox::reload()
{
    const QSet<RowId> wanted(m_selected.begin(), m_selected.end());
    m_busy = true;
    m_model->reset();
    std::vector<int> rows;
    for (int row = 0; !wanted.isEmpty() && row < ListCount(); ++row) {
        if (wanted.contains(m_rows.id(row)))
            rows.push_back(row);
    }
    select(rows);
    m_busy = false;
    layoutColumns();
    selectionChange();
}

void bListbox::reloadColumns()
{
    m_columns.setColumns(m_rows.columns());
    m_sortedColumn = -1;
    if (m_prefs && m_widthsKey.isEmpty())
        m_columns.load(*m_prefs, m_postfix);
    reload();
}

void bListbox::setMultiple(bool multiple)
{
    setSelectionMode(multiple ? ExtendedSelection : SingleSelection);
}

void bListbox::selectionChange()
{
    if (m_busy)
        return;
    m_selected = selectedIDs();
    NewChange();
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
        return SelectNone();
    const QModelIndex index = m_model->index(row, 0);
    selectionModel()->setCurrentIndex(index, QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows);
    scrollTo(index);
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

void bListbox::select(const std::vector<int> &rows)
{
    QItemSelection selection;
    const int lastColumn = m_model->columnCount() - 1;
    for (size_t i = 0; i < rows.size();) {
        size_t end = i + 1;
        while (end < rows.size() && rows[end] == rows[end - 1] + 1)
            ++end;
        selection.append({m_model->index(rows[i], 0), m_model->index(rows[end - 1], lastColumn)});
        i = end;
    }
    if (!rows.empty())
        selectionModel()->setCurrentIndex(m_model->index(rows[0], 0), QItemSelectionModel::NoUpdate);
    selectionModel()->select(selection, QItemSelectionModel::ClearAndSelect);
}

void bListbox::SelectAll()
{
    if (selectionMode() == ExtendedSelection)
        selectAll();
}

void bListbox::SelectNone()
{
    if (!requiresSelection)
        clearSelection();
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

std::vector<RowId> bListbox::selectedIDs() const
{
    std::vector<RowId> ids;
    for (const int row : selectedRows())
        ids.push_back(GetRowID(row));
    return ids;
}

bool bListbox::SelectViaRowID(RowId id)
{
    for (int row = 0; row < ListCount(); ++row) {
        if (m_rows.id(row) == id) {
            setListIndex(row);
            return true;
        }
    }
    return false;
}

// Sorting

void bListbox::sortBy(int column, int direction)
{
    m_sortedColumn = column;
    m_sortedDirection = direction;
    showSorting();
    if (NewSortColumn(column) || column < 0)
        return;
    m_rows.reorder(sortedOrder(m_rows, column, direction));
    reload();
}

void bListbox::headingClicked(int shown)
{
    const int column = m_model->column(shown);
    const int direction = m_columns[column].sortDirection;
    if (!sortable || direction == 0)
        return showSorting();
    sortBy(column, column == m_sortedColumn ? -m_sortedDirection : direction);
}

void bListbox::showSorting()
{
    const int shown = m_columns.position(m_sortedColumn);
    horizontalHeader()->setSortIndicatorShown(shown >= 0);
    horizontalHeader()->setSortIndicator(shown,
                                         m_sortedDirection < 0 ? Qt::DescendingOrder : Qt::AscendingOrder);
}

// Columns

void bListbox::layoutColumns()
{
    m_columns.fitInto(viewport()->width());
    QHeaderView &head = *horizontalHeader();
    m_busy = true;
    for (int i = 0; i < m_model->columnCount(); ++i) {
        const int column = m_model->column(i), width = m_columns.width(column);
        head.setSectionHidden(i, width == 0);
        if (width > 0)
            head.resizeSection(i, width);
        head.setSectionResizeMode(i, m_columns[column].userResizable ? QHeaderView::Interactive
                                                                     : QHeaderView::Fixed);
    }
    m_busy = false;
    showSorting();
}

void bListbox::columnsChanged()
{
    reload();
    savePrefs();
}

void bListbox::savePrefs()
{
    if (!m_prefs)
        return;
    if (m_widthsKey.isEmpty())
        m_columns.save(*m_prefs, m_postfix);
    else
        m_prefs->SetString(m_widthsKey, m_columns.widths());
}

void bListbox::PrefLoad(std::shared_ptr<cPropertyList> list, const QString &postfix)
{
    m_prefs = std::move(list);
    m_postfix = postfix;
    reloadColumns();
}

void bListbox::keepWidths(std::shared_ptr<cPropertyList> list, const QString &key)
{
    m_prefs = std::move(list);
    m_widthsKey = key;
    if (m_prefs)
        m_columns.setWidths(m_prefs->GetString(key));
    layoutColumns();
}

void bListbox::SetColumnsShowAll()
{
    m_columns.showAll();
    columnsChanged();
}

void bListbox::SetColumnsShowStandard()
{
    m_columns.showStandard();
    columnsChanged();
}

void bListbox::SetColumnsShowSet(const std::vector<int> &columns)
{
    m_columns.show(columns);
    columnsChanged();
}

bool bListbox::RemoveShowColumn(int column)
{
    const bool hidden = m_columns.hide(column);
    if (hidden)
        columnsChanged();
    return hidden;
}

void bListbox::SetRealHeading(int column, const QString &name)
{
    m_columns.rename(column, name);
    horizontalHeader()->viewport()->update();
}

void bListbox::headingMenu(QPoint place)
{
    if (!m_prefs || !m_widthsKey.isEmpty())
        return;
    QMenu menu;
    const int shown = horizontalHeader()->logicalIndexAt(place);
    const int column = shown < 0 ? -1 : m_model->column(shown);
    if (column >= 0 && !m_columns[column].positionFixed() && m_columns.visibleCount() > 1) {
        menu.addAction(u"Spalte '"_s + m_columns[column].name + u"' ausblenden"_s, this,
                       [this, column] { RemoveShowColumn(column); });
        menu.addSeparator();
    }
    menu.addAction(u"Standard-Spalten einblenden"_s, this, &bListbox::SetColumnsShowStandard);
    menu.addAction(u"Alle Spalten einblenden"_s, this, &bListbox::SetColumnsShowAll);
    menu.exec(horizontalHeader()->mapToGlobal(place));
}

void bListbox::resizeEvent(QResizeEvent *event)
{
    ControlledView::resizeEvent(event);
    layoutColumns();
}

void bListbox::changeEvent(QEvent *event)
{
    ControlledView::changeEvent(event);
    if (event->type() == QEvent::FontChange || event->type() == QEvent::StyleChange)
        fitRowHeight();
}

void bListbox::fitRowHeight()
{
    verticalHeader()->setDefaultSectionSize(std::max(21, fontMetrics().height() + 5));
}

// Editing and copying

void bListbox::store(int row, int column, const QVariant &value)
{
    m_rows.edit(row, column, value);
    redraw();
    NewCellAction(row, column);
    markHolder();
}

void bListbox::EditCell(int row, int column)
{
    const QModelIndex index = m_model->at(row, column);
    if (!index.isValid() || !m_rows.isEditable(row, column))
        return;
    setListIndex(row);
    setCurrentIndex(index);
    QTableView::edit(index);
}

int bListbox::currentColumn() const
{
    return currentIndex().isValid() ? m_model->column(currentIndex().column()) : -1;
}

void bListbox::closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint)
{
    NewCellLostFocus(currentRow(), currentColumn());
    ControlledView::closeEditor(editor, hint);
}

QString bListbox::GetStatusText() const
{
    const int count = ListCount(), selected = SelCount();
    if (selected > 0)
        return u"%1 von %2 ausgewählt"_s.arg(selected).arg(count);
    return QString::number(count) + (count == 1 ? u" Objekt"_s : u" Objekte"_s);
}

QString bListbox::selectedText() const
{
    QStringList lines;
    const auto line = [this](auto textOf) {
        QStringList cells;
        for (const int column : m_columns.shown())
            cells << textOf(column);
        return cells.join(u'\t');
    };
    for (const int row : selectedRows())
        lines << line([&](int column) { return m_rows.cell(row, column).text; });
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
    if (command == EditCommand::SelectAll)
        SelectAll();
    if (command == EditCommand::SelectNone)
        SelectNone();
    if (command == EditCommand::Copy && SelCount() > 0)
        QApplication::clipboard()->setText(selectedText());
}

// Keys and mouse

bool bListbox::keyDown(const Key &key)
{
    if (key == Qt::Key_Escape && key.shift()) {
        SetColumnsShowAll();
        return true;
    }
    for (const auto &[letter, command] :
         {std::pair(Qt::Key_C, EditCommand::Copy), {Qt::Key_A, EditCommand::SelectAll}}) {
        if (key == letter && key.control()) {
            edit(command);
            return true;
        }
    }
    return movesOn(key);
}

bool bListbox::mouseDown(const Mouse &mouse)
{
    m_pressed = placeAt(mouse.place);
    return false;
}

void bListbox::mouseUp(const Mouse &mouse)
{
    const Place place = placeAt(mouse.place);
    if (mouse.button != Qt::LeftButton || place != m_pressed || place.row < 0 || place.column < 0)
        return;
    const int column = m_model->column(place.column);
    const Cell cell = m_rows.cell(place.row, column);
    if (cell.check && m_rows.isEditable(place.row, column) && checkRect(place, cell).contains(mouse.place))
        store(place.row, column, !*cell.check);
    NewCellClick(place.row, column, mouse.place - cellRect(place).topLeft());
}

void bListbox::mouseMove(const Mouse &mouse)
{
    const Place place = placeAt(mouse.place);
    if (place == m_hover)
        return;
    viewport()->update(cellRect(m_hover));
    m_hover = place;
    viewport()->update(cellRect(m_hover));
}

QModelIndex bListbox::nextEditable(int step) const
{
    const int columns = m_model->columnCount(), count = columns * ListCount();
    int cell = currentRow() * columns + currentIndex().column() + step;
    for (; cell >= 0 && cell < count; cell += step) {
        const int row = cell / columns, shown = cell % columns;
        if (!isColumnHidden(shown) && m_rows.isEditable(row, m_model->column(shown)))
            return m_model->index(row, shown);
    }
    return {};
}

QModelIndex bListbox::moveCursor(CursorAction action, Qt::KeyboardModifiers modifiers)
{
    const int last = ListCount() - 1,
              page = std::max(1, viewport()->height() / verticalHeader()->defaultSectionSize() - 1);
    const QModelIndex current = currentIndex();
    int row = current.row();
    switch (action) {
    case MoveNext:
        return nextEditable(1);
    case MovePrevious:
        return nextEditable(-1);
    case MoveLeft:
    case MoveRight:
        horizontalScrollBar()->triggerAction(action == MoveLeft ? QScrollBar::SliderSingleStepSub
                                                                : QScrollBar::SliderSingleStepAdd);
        return current;
    case MoveUp:
        row = row > 0 ? row - 1 : modifiers ? 0 : last;
        break;
    case MoveDown:
        row = row < last ? row + 1 : modifiers ? last : 0;
        break;
    case MovePageUp:
        row = std::max(0, row - page);
        break;
    case MovePageDown:
        row = std::min(last, row + page);
        break;
    case MoveHome:
        row = 0;
        break;
    case MoveEnd:
        row = last;
        break;
    }
    return m_model->index(row, std::max(0, current.column()));
}

// Painting

QRect bListbox::cellRect(Place place) const
{
    if (place.row < 0 || place.column < 0)
        return {};
    return {columnViewportPosition(place.column), rowViewportPosition(place.row), columnWidth(place.column),
            rowHeight(place.row)};
}

static QColor between(const QPalette &colours, double share)
{
    const QColor text = colours.color(QPalette::Text), base = colours.color(QPalette::Base);
    const auto mix = [&](int a, int b) { return int(a * share + b * (1 - share)); };
    return {mix(text.red(), base.red()), mix(text.green(), base.green()), mix(text.blue(), base.blue())};
}

int bListbox::indent(Place place) const
{
    return place.column == m_columns.position(0) ? m_rows.depth(place.row) * 16 : 0;
}

QRect bListbox::checkRect(Place place, const Cell &cell) const
{
    const QRect rect = cellRect(place);
    const int size = style()->pixelMetric(QStyle::PM_IndicatorWidth, nullptr, this);
    const int left =
        cell.text.isEmpty() && cell.icon.isNull() ? (rect.width() - size) / 2 : 4 + indent(place);
    return {rect.left() + left, rect.top() + (rect.height() - size) / 2, size, size};
}

void bListbox::paintEvent(QPaintEvent *event)
{
    QPainter painter(viewport());
    const QRect area = event->rect();
    const int height = verticalHeader()->defaultSectionSize(), offset = verticalHeader()->offset();
    const QColor grid = between(palette(), .17);
    const int columns = m_model->columnCount();
    for (int row = (area.top() + offset) / height; row * height - offset <= area.bottom(); ++row) {
        const QRect line(0, row * height - offset, viewport()->width(), height);
        const bool exists = row < ListCount(), selected = exists && Selected(row);
        painter.fillRect(
            line, selected  ? (hasFocus() ? palette().color(QPalette::Highlight) : between(palette(), .25))
                  : row % 2 ? palette().base()
                            : palette().alternateBase());
        for (int column = 0; exists && column < columns; ++column) {
            const QRect rect(columnViewportPosition(column), line.top(), columnWidth(column), height);
            if (isColumnHidden(column) || !rect.intersects(area))
                continue;
            paintCell(painter, rect, {row, column}, selected);
            painter.setPen(grid);
            painter.drawLine(rect.topRight(), rect.bottomRight());
        }
    }
}

void bListbox::paintCell(QPainter &painter, QRect rect, Place place, bool selected)
{
    const int column = m_model->column(place.column);
    const Cell cell = m_rows.cell(place.row, column);
    if (cell.background.isValid() && !selected)
        painter.fillRect(rect, cell.background);
    const bool marked = selected && hasFocus();
    painter.setPen(marked                  ? palette().color(QPalette::HighlightedText)
                   : cell.colour.isValid() ? cell.colour
                                           : palette().color(QPalette::Text));
    if (NewCellTextPaint(painter, rect, place.row, column))
        return;

    QRect inside = rect.adjusted(4 + indent(place), 0, -5, 0);
    if (cell.check) {
        QStyleOptionViewItem option;
        option.initFrom(this);
        option.rect = checkRect(place, cell);
        option.state |= *cell.check ? QStyle::State_On : QStyle::State_Off;
        style()->drawPrimitive(QStyle::PE_IndicatorItemViewItemCheck, &option, &painter, this);
        inside.setLeft(option.rect.right() + 5);
    }
    const QIcon &icon = place == m_hover && !cell.hoverIcon.isNull() ? cell.hoverIcon : cell.icon;
    const Align align = m_columns[column].alignment;
    if (!icon.isNull()) {
        const auto where = cell.text.isEmpty() && align == Align::Center ? Qt::AlignCenter
                                                                         : Qt::AlignLeft | Qt::AlignVCenter;
        const QRect place =
            cell.text.isEmpty() && align == Align::Center ? rect : inside.adjusted(0, 0, 5, 0);
        icon.paint(&painter,
                   QRect(place.left(), place.top() + (place.height() - 16) / 2,
                         cell.text.isEmpty() ? place.width() : 16, 16),
                   where, marked ? QIcon::Selected : QIcon::Normal);
        inside.setLeft(inside.left() + 20);
    }
    if (cell.text.isEmpty() || inside.width() <= 0)
        return;
    QFont font = this->font();
    font.setBold(cell.bold);
    font.setItalic(cell.italic);
    painter.setFont(font);
    const int where = align == Align::Center ? Qt::AlignHCenter
                      : align == Align::Left ? Qt::AlignLeft
                                             : Qt::AlignRight;
    painter.drawText(inside, where | Qt::AlignVCenter | Qt::TextSingleLine,
                     painter.fontMetrics().elidedText(cell.text, Qt::ElideRight, inside.width()));
}
