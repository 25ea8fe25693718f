#include "ui/listbox.h"

#include "core/numbers.h"
#include "ui/rowmodel.h"
#include "ui/textfield.h"
#include "ui/window.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QStyledItemDelegate>

class CellDelegate : public QStyledItemDelegate {
public:
    explicit CellDelegate(bListbox &list) : m_list(list) {}

    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &,
                          const QModelIndex &index) const override
    {
        const int row = index.row(), column = m_list.m_model->column(index.column());
        auto *editor = new CellField;
        editor->row = {row, m_list.m_rows.id(row)};
        editor->column = column;
        editor->isNumber = m_list.m_columns[column].alignment >= Align::Right;
        if (editor->isNumber)
            editor->setAlignment(Qt::AlignRight);
        editor->NewGotFocus = [this, row, column] { m_list.NewCellGotFocus(row, column); };
        editor->NewTextChange = [this, editor, row, column] {
            if (editor->isModified())
                m_list.NewCellTextChange(row, column, editor->text());
        };
        editor->setParent(parent);
        editor->setFrame(false);
        m_list.m_editor = editor;
        return editor;
    }
    void setEditorData(QWidget *editor, const QModelIndex &index) const override
    {
        static_cast<bTextField *>(editor)->setText(index.data().toString());
    }
    void setModelData(QWidget *editor, QAbstractItemModel *, const QModelIndex &) const override
    {
        auto &field = *static_cast<CellField *>(editor);
        const int row = field.isModified() ? m_list.rowOf(field.row) : -1;
        field.setModified(false);
        if (row >= 0 && m_list.m_rows.cell(row, field.column).text != field.text())
            m_list.store(row, field.column, field.text());
    }

    bool eventFilter(QObject *object, QEvent *event) override
    {
        if (event->type() != QEvent::KeyPress)
            return QStyledItemDelegate::eventFilter(object, event);
        const Key key(static_cast<const QKeyEvent &>(*event));
        const int row = m_list.currentRow(), column = m_list.currentColumn();
        if (m_list.NewCellKeyDown(row, column, key))
            return true;
        const auto *window = dynamic_cast<const cWindow *>(m_list.window());
        const bool isTab = window && window->isTab(key);
        const int step = key == Qt::Key_Down ? 1 : key == Qt::Key_Up ? -1 : 0;
        if (step == 0 && !isTab && !key.isReturn() && !key.isEnter())
            return QStyledItemDelegate::eventFilter(object, event);
        if (step != 0 && !m_list.takesText(row + step, column))
            return true;
        auto *editor = static_cast<QWidget *>(object);
        Q_EMIT commitData(editor);
        Q_EMIT closeEditor(editor, !isTab ? NoHint : key.shift() ? EditPreviousItem : EditNextItem);
        if (step != 0)
            m_list.EditCell(row + step, column);
        return true;
    }

private:
    struct CellField : bTextField {
        QString separator() const override
        {
            return isNumber ? mGlobalFunctions::DecimalSeparator() : QString();
        }
        bListbox::Kept row; // the list may be read again while it is edited
        int column = 0;
        bool isNumber = false;
    };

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

// Editing

bool bListbox::takesText(int row, int column) const
{
    return row >= 0 && row < ListCount() && m_rows.isEditable(row, column) && !m_rows.cell(row, column).check;
}

void bListbox::EditCell(int row, int column)
{
    if (!takesText(row, column) || !m_columns.IsColumnSichtbar(column))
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
        if (!checked || !m_rows.isEditable(first, column))
            continue;
        for (const Kept &kept : std::vector(m_kept)) {
            const int row = rowOf(kept);
            if (row >= 0 && m_rows.isEditable(row, column) && m_rows.cell(row, column).check == checked)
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
    if (mouse.button != Qt::LeftButton)
        return false;
    if (pressAndHold)
        m_holding.start(500, this);
    if (row < 0 || !foldRect(row).contains(mouse.place))
        return false;
    setOpen(row, m_rows.fold(row) == ListRows::Closed);
    m_pressed = {};
    return true;
}

void bListbox::timerEvent(QTimerEvent *event)
{
    if (event->timerId() == m_scrolling.timerId())
        return scrollOn();
    if (event->timerId() != m_holding.timerId())
        return ControlledView::timerEvent(event);
    m_holding.stop();
    m_pressed = {};
    const QPoint place = viewport()->mapFromGlobal(QCursor::pos());
    QContextMenuEvent menu(QContextMenuEvent::Mouse, place, QCursor::pos());
    QCoreApplication::sendEvent(viewport(), &menu);
}

void bListbox::mouseUp(const Mouse &mouse)
{
    m_holding.stop();
    const Place place = placeAt(mouse.place);
    if (mouse.button != Qt::LeftButton || place != m_pressed || place.row < 0 || place.column < 0)
        return;
    const int column = m_model->column(place.column);
    const Cell cell = m_rows.cell(place.row, column);
    const Kept clicked{place.row, m_rows.id(place.row)};
    if (cell.check && m_rows.isEditable(place.row, column) && checkRect(place, cell).contains(mouse.place))
        store(place.row, column, !*cell.check);
    const int row = rowOf(clicked); // the owner may have loaded others
    const QPointer<QWidget> alive(viewport());
    if (row >= 0 && m_rows.click(row, column)) {
        if (alive)
            alive->update();
    } else if (row >= 0)
        NewCellClick(row, column, mouse.place - cellRect(place).topLeft());
}

void bListbox::mouseMove(const Mouse &mouse)
{
    setHover(placeAt(mouse.place));
}

void bListbox::setHover(Place place)
{
    if (place == m_hover)
        return;
    const Place before = std::exchange(m_hover, place);
    const auto tell = [this](const Event<void(int, int)> &event, Place cell) {
        viewport()->update(cellRect(cell));
        // There may be fewer rows and columns since.
        if (cell.row >= 0 && cell.row < ListCount() && cell.column >= 0 &&
            cell.column < m_model->columnCount())
            event(cell.row, m_model->column(cell.column));
    };
    tell(NewCellExit, before);
    tell(NewCellEnter, place);
}

void bListbox::doubleClick(const Mouse &mouse)
{
    const int row = rowAt(mouse.place.y());
    if (row >= 0 && m_rows.fold(row) != ListRows::Leaf && state() != EditingState)
        setOpen(row, m_rows.fold(row) == ListRows::Closed);
}
