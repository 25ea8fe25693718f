#include "ui/celldelegate.h"

#include "core/numbers.h"
#include "ui/rowmodel.h"
#include "ui/textfield.h"
#include "ui/window.h"

#include <QApplication>

struct CellDelegate::Field : bTextField {
    QString separator() const override { return isNumber ? mGlobalFunctions::DecimalSeparator() : QString(); }

    bListbox::Kept row; // the list may be read again while it is edited
    int column = 0;
    bool isNumber = false;
    QString before; // a completer's text doesn't count as modified
};

QWidget *CellDelegate::createEditor(QWidget *parent, const QStyleOptionViewItem &,
                                    const QModelIndex &index) const
{
    const int row = index.row(), column = m_list.m_model->column(index.column());
    auto *field = new Field;
    field->row = {row, m_list.m_rows.id(row)};
    field->column = column;
    field->isNumber = m_list.m_columns[column].alignment >= Align::Right;
    if (field->isNumber)
        field->setAlignment(Qt::AlignRight);
    else if (m_list.m_columns[column].alignment == Align::Center)
        field->setAlignment(Qt::AlignCenter);
    field->NewGotFocus = [this, row, column] { m_list.NewCellGotFocus(row, column); };
    field->NewTextChange = [this, field, row, column] {
        if (field->isModified())
            m_list.NewCellTextChange(row, column, field->text());
    };
    field->setParent(parent);
    field->setFrame(false);
    m_list.m_editor = field;
    return field;
}

// In a tree the text stays where it was read.
void CellDelegate::updateEditorGeometry(QWidget *editor, const QStyleOptionViewItem &option,
                                        const QModelIndex &index) const
{
    QStyledItemDelegate::updateEditorGeometry(editor, option, index);
    editor->setGeometry(editor->geometry().adjusted(m_list.indent({index.row(), index.column()}), 0, 0, 0));
}

void CellDelegate::setEditorData(QWidget *editor, const QModelIndex &index) const
{
    auto &field = *static_cast<Field *>(editor);
    field.setText(index.data().toString());
    field.before = field.text(); // lines have become one
}

void CellDelegate::setModelData(QWidget *editor, QAbstractItemModel *, const QModelIndex &) const
{
    auto &field = *static_cast<Field *>(editor);
    const QString before = std::exchange(field.before, field.text());
    const int row = field.text() != before ? m_list.rowOf(field.row) : -1;
    if (row >= 0 && m_list.m_rows.cell(row, field.column).text != field.text())
        m_list.store(row, field.column, field.text());
}

// Who looks something up in another window comes back to his entry. What counts as Tab in this window leads
// to the next cell and the arrows to the next row; otherwise Return ends the entry.
bool CellDelegate::eventFilter(QObject *object, QEvent *event)
{
    if (event->type() == QEvent::FocusOut &&
        static_cast<const QFocusEvent &>(*event).reason() == Qt::ActiveWindowFocusReason)
        return false;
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
    else if (key.isReturn() && key.control()) // it pushes the default button, from wherever it comes
        QApplication::sendEvent(m_list.window(), event);
    return true;
}
