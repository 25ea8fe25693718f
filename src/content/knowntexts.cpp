#include "content/knowntexts.h"

#include "ui/controls.h"
#include "ui/knownwords.h"
#include "ui/textfield.h"

#include <QApplication>
#include <QPainter>
#include <QStyleOption>

KnownTexts::KnownTexts(bListbox &list, ListRows &rows, Source source)
    : m_list(list),
      m_rows(rows),
      m_source(std::move(source))
{
    list.NewCellGotFocus = [this](int row, int column) { complete(row, column); };
    list.NewCellTextPaint = [this](QPainter &painter, QRect place, int row, int column) {
        if (m_source.offers(row, column)) {
            QStyleOption arrow;
            arrow.rect = QRect(place.right() - 11, place.center().y() - 3, 8, 8);
            arrow.palette = m_list.palette();
            arrow.state = QStyle::State_Enabled;
            m_list.style()->drawPrimitive(QStyle::PE_IndicatorArrowDown, &arrow, &painter);
        }
        return false;
    };
    list.NewCellClick = [this](int row, int column, QPoint place) {
        if (place.x() > m_list.columnSet().width(column) - arrowWidth && m_source.offers(row, column))
            offer(row, column);
    };
}

void KnownTexts::complete(int row, int column) const
{
    if (auto *field = dynamic_cast<bTextField *>(QApplication::focusWidget());
        field && m_source.offers(row, column))
        field->completion = [known = m_source.known(column)](const QString &typed) {
            return completed(typed, known);
        };
}

void KnownTexts::fill(QMenu &menu, int row, int column) const
{
    for (const QString &text : m_source.known(column)) {
        menu.addAction(plainCaption(text), &m_list, [=, this] {
            if (m_source.chosen)
                return m_source.chosen(row, column, text);
            m_rows.edit(row, column, text);
            m_list.NewCellAction(row, column);
        });
    }
}

void KnownTexts::offer(int row, int column) const
{
    if (m_source.opens)
        m_source.opens(row);
    QMenu menu;
    fill(menu, row, column);
    if (!menu.isEmpty())
        runMenu(menu, m_list, QCursor::pos());
}
