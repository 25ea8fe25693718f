#include "ui/listbox.h"
#include "ui/rowmodel.h"
#include "ui/textfield.h"

#include <QHeaderView>
#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>

// The field in which a cell is edited.
class CellDelegate : public QStyledItemDelegate {
public:
    explicit CellDelegate(bListbox &list) : m_list(list) {}

    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &,
                          const QModelIndex &index) const override
    {
        auto *editor = new bTextField;
        const int row = index.row(), column = m_list.m_model->column(index.column());
        if (m_list.m_columns[column].alignment == Align::Right)
            editor->setAlignment(Qt::AlignRight);
        editor->NewTextChange = [this, editor, row, column] {
            if (editor->isModified())
                m_list.NewCellTextChange(row, column, editor->text());
        };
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
        const int row = m_list.currentRow(), column = m_list.currentColumn();
        if (m_list.NewCellKeyDown(row, column, key))
            return true;
        const int step = key == Qt::Key_Down ? 1 : key == Qt::Key_Up ? -1 : 0;
        if (step == 0 && !key.isReturn() && !key.isEnter())
            return QStyledItemDelegate::eventFilter(object, event);
        if (step != 0 && !m_list.takesText(row + step, column))
            return true;
        auto *editor = static_cast<QWidget *>(object);
        Q_EMIT commitData(editor);
        Q_EMIT closeEditor(editor);
        if (step != 0)
            m_list.EditCell(row + step, column);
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
    setModel(m_model.get());
    setItemDelegate(m_delegate.get());
    setSelectionBehavior(SelectRows);
    setEditTriggers(DoubleClicked | EditKeyPressed);
    setTabKeyNavigation(false);
    setShowGrid(false); // rows paint their own, and are painted anew as a whole
    setHorizontalScrollMode(ScrollPerPixel);
    setShowGrid(false); // the toolkit would leave its lines out when it repaints single rows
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

// Editing

bool bListbox::takesText(int row, int column) const
{
    return row >= 0 && row < ListCount() && m_rows.isEditable(row, column) && !m_rows.cell(row, column).check;
}

void bListbox::EditCell(int row, int column)
{
    if (!takesText(row, column) || !m_columns.isShown(column))
        return;
    setListIndex(row);
    setCurrentIndex(m_model->at(row, column));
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

// All selected rows become what the first one wasn't.
bool bListbox::toggleChecks()
{
    for (const int column : m_columns.shown()) {
        const int first = ListIndex();
        const auto checked = first < 0 ? std::nullopt : m_rows.cell(first, column).check;
        if (!checked || !m_rows.isEditable(first, column))
            continue;
        for (const int row : selectedRows()) {
            if (m_rows.isEditable(row, column) && m_rows.cell(row, column).check == checked)
                store(row, column, !*checked);
        }
        return true;
    }
    return false;
}

// Mouse

bool bListbox::mouseDown(const Mouse &mouse)
{
    m_pressed = placeAt(mouse.place);
    const int row = m_pressed.row;
    if (mouse.button != Qt::LeftButton || row < 0 || !foldRect(row).contains(mouse.place))
        return false;
    setOpen(row, m_rows.fold(row) == ListRows::Closed);
    m_pressed = {};
    return true;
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

void bListbox::doubleClick(const Mouse &mouse)
{
    const int row = rowAt(mouse.place.y());
    if (row >= 0 && m_rows.fold(row) != ListRows::Leaf && state() != EditingState)
        setOpen(row, m_rows.fold(row) == ListRows::Closed);
}

// Where things are

void bListbox::setRowHeight(int pixels)
{
    m_rowHeight = pixels;
    fitRowHeight();
}

void bListbox::fitRowHeight()
{
    const int height = std::max(m_rowHeight, fontMetrics().height() + 5);
    verticalHeader()->setMinimumSectionSize(height);
    verticalHeader()->setDefaultSectionSize(height);
}

void bListbox::changeEvent(QEvent *event)
{
    ControlledView::changeEvent(event);
    if (event->type() == QEvent::FontChange || event->type() == QEvent::StyleChange)
        fitRowHeight();
}

QRect bListbox::cellRect(Place place) const
{
    if (place.row < 0 || place.column < 0)
        return {};
    return {columnViewportPosition(place.column), rowViewportPosition(place.row), columnWidth(place.column),
            rowHeight(place.row)};
}

constexpr int foldStep = 16;
constexpr int cellIcon = 16;
constexpr int cellMargin = 4;

int bListbox::indent(Place place) const
{
    return m_rows.isTree() && place.column == 0 ? (m_rows.depth(place.row) + 1) * foldStep : 0;
}

QRect bListbox::foldRect(int row) const
{
    if (m_rows.fold(row) == ListRows::Leaf)
        return {};
    const QRect cell = cellRect({row, 0});
    return {cell.left() + indent({row, 0}) - foldStep + cellMargin / 2, cell.top(), foldStep, cell.height()};
}

QRect bListbox::checkRect(Place place, const Cell &cell) const
{
    const QRect rect = cellRect(place);
    const int size = style()->pixelMetric(QStyle::PM_IndicatorWidth, nullptr, this);
    const int left =
        cell.text.isEmpty() && cell.icon.isNull() ? (rect.width() - size) / 2 : cellMargin + indent(place);
    return {rect.left() + left, rect.top() + (rect.height() - size) / 2, size, size};
}

int bListbox::widthOf(const Cell &cell, Place place) const
{
    const int pictures = int(!cell.icon.isNull()) + int(cell.check.has_value());
    return indent(place) + pictures * (cellIcon + cellMargin) + fontMetrics().horizontalAdvance(cell.text) +
           2 * cellMargin + 1;
}

QString bListbox::toolTipOf(int row, int column) const
{
    const Cell cell = m_rows.cell(row, column);
    const Place place{row, m_columns.position(column)};
    return cell.toolTip.isEmpty() && widthOf(cell, place) > cellRect(place).width() ? cell.text
                                                                                    : cell.toolTip;
}

// Painting

static QColor rowShade(const QPalette &colours, double share)
{
    const QColor text = colours.color(QPalette::Text), base = colours.color(QPalette::Base);
    const auto mix = [&](int a, int b) { return int(a * share + b * (1 - share)); };
    return {mix(text.red(), base.red()), mix(text.green(), base.green()), mix(text.blue(), base.blue())};
}

// The stripes go on below the last row.
void bListbox::paintEvent(QPaintEvent *event)
{
    QPainter painter(viewport());
    const int height = verticalHeader()->defaultSectionSize(), offset = verticalHeader()->offset();
    const auto top = [&](int row) { return row * height - offset; };
    const auto settings = pListUser();
    Qt::Orientations grid;
    grid.setFlag(Qt::Vertical, gridLines && settings->GetBoolean(u"DataGrid1.GridlinesVertical"_s, true));
    grid.setFlag(Qt::Horizontal, gridLines && settings->GetBoolean(u"DataGrid1.GridlinesHorizontal"_s));
    for (int row = (event->rect().top() + offset) / height; top(row) <= event->rect().bottom(); ++row)
        paintRow(painter, QRect(0, top(row), viewport()->width(), height), row, grid);
    if (m_dropRow >= 0) {
        painter.setPen(QPen(palette().color(QPalette::Highlight), 2));
        painter.drawLine(0, top(m_dropRow), viewport()->width(), top(m_dropRow));
    }
}

void bListbox::paintRow(QPainter &painter, QRect line, int row, Qt::Orientations grid)
{
    const bool exists = row < ListCount(), selected = exists && Selected(row);
    painter.fillRect(line, !selected ? palette().color(row % 2 ? QPalette::Base : QPalette::AlternateBase)
                           : isMarked(row) ? palette().color(QPalette::Highlight)
                                           : rowShade(palette(), .25));
    const int last = columnAt(horizontalHeader()->length() - horizontalHeader()->offset() - 1);
    for (int column = 0; exists && column < m_model->columnCount(); ++column) {
        const QRect rect(columnViewportPosition(column), line.top(), columnWidth(column), line.height());
        if (isColumnHidden(column) || !rect.intersects(viewport()->rect()))
            continue;
        paintCell(painter, rect, {row, column}, m_rows.cell(row, m_model->column(column)), selected);
        painter.setPen(rowShade(palette(), .17));
        if (grid & Qt::Vertical && column != last)
            painter.drawLine(rect.topRight(), rect.bottomRight());
        if (grid & Qt::Horizontal)
            painter.drawLine(rect.bottomLeft(), rect.bottomRight());
    }
    if (exists && !selected && QTableView::hasFocus() && row == currentRow()) {
        painter.setPen(palette().color(QPalette::Highlight));
        painter.drawRect(line.adjusted(0, 0, -1, -1));
    }
}

void bListbox::paintCell(QPainter &painter, QRect rect, Place place, const Cell &cell, bool selected)
{
    const cListboxColumn &column = m_columns[m_model->column(place.column)];
    const bool marked = isMarked(place.row);
    if (cell.background.isValid() && !selected)
        painter.fillRect(rect, cell.background);
    painter.setPen(marked                  ? palette().color(QPalette::HighlightedText)
                   : cell.colour.isValid() ? cell.colour
                                           : palette().color(QPalette::Text));
    if (NewCellTextPaint(painter, rect, place.row, m_model->column(place.column)))
        return;

    QStyleOption option;
    option.initFrom(this);
    option.state &= ~QStyle::State_HasFocus; // of the list
    if (marked) {
        const QColor text = palette().color(QPalette::HighlightedText),
                     face = palette().color(QPalette::Highlight);
        option.palette.setColor(QPalette::WindowText, text);
        option.palette.setColor(QPalette::Highlight, text);
        option.palette.setColor(QPalette::HighlightedText, face);
    }
    QRect inside = rect.adjusted(cellMargin + indent(place), 0, -cellMargin, 0);
    if (place.column == 0 && m_rows.fold(place.row) != ListRows::Leaf) {
        const QRect fold = foldRect(place.row);
        option.rect = QRect(0, 0, 9, 9);
        option.rect.moveCenter(fold.center());
        const bool open = m_rows.fold(place.row) == ListRows::Open;
        style()->drawPrimitive(open ? QStyle::PE_IndicatorArrowDown : QStyle::PE_IndicatorArrowRight, &option,
                               &painter, this);
    }
    if (cell.check) {
        option.rect = checkRect(place, cell);
        option.state |= *cell.check ? QStyle::State_On : QStyle::State_Off;
        style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &option, &painter, this);
        inside.setLeft(option.rect.right() + cellMargin);
    }
    const QIcon &icon = place == m_hover && !cell.hoverIcon.isNull() ? cell.hoverIcon : cell.icon;
    if (!icon.isNull()) {
        QRect room(inside.left(), rect.top() + (rect.height() - cellIcon) / 2, cellIcon, cellIcon);
        if (cell.text.isEmpty() && column.alignment == Align::Center)
            room.moveCenter(rect.center());
        icon.paint(&painter, room, Qt::AlignCenter, marked ? QIcon::Selected : QIcon::Normal);
        inside.setLeft(inside.left() + cellIcon + cellMargin);
    }
    if (cell.text.isEmpty() || inside.width() <= 0)
        return;
    QFont font = this->font();
    font.setBold(cell.bold);
    font.setItalic(cell.italic);
    painter.setFont(font);
    constexpr Qt::Alignment sides[] = {Qt::AlignLeft, Qt::AlignHCenter, Qt::AlignRight};
    painter.drawText(inside, int(sides[int(column.alignment)] | Qt::AlignVCenter) | Qt::TextSingleLine,
                     painter.fontMetrics().elidedText(cell.text, Qt::ElideRight, inside.width()));
}
