#include "ui/listbox.h"

#include "core/numbers.h"
#include "core/settings.h"
#include "ui/longtext.h"
#include "ui/rowmodel.h"

#include <QHeaderView>
#include <QPaintEvent>
#include <QPainter>
#include <QStyleOption>
#include <algorithm>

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

// A menu that is asked for by the keyboard opens at the row.
QVariant bListbox::inputMethodQuery(Qt::InputMethodQuery query) const
{
    if (query != Qt::ImCursorRectangle || state() == EditingState)
        return ControlledView::inputMethodQuery(query);
    return visualRect(currentIndex()).translated(viewport()->pos()) & viewport()->geometry();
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

static QFont fontOf(const Cell &cell, QFont font)
{
    font.setBold(cell.bold);
    font.setItalic(cell.italic);
    font.setUnderline(cell.underline);
    return font;
}

int bListbox::widthOf(const Cell &cell, Place place) const
{
    const int pictures = int(!cell.icon.isNull()) + int(cell.check.has_value());
    return indent(place) + pictures * (cellIcon + cellMargin) +
           QFontMetrics(fontOf(cell, font())).horizontalAdvance(beginningOf(cell.text, widestText)) +
           cell.room + 2 * cellMargin + 1;
}

QString bListbox::toolTipOf(int row, int column) const
{
    const Cell cell = m_rows.cell(row, column);
    const Place place{row, m_columns.GetShowColumnIdx(column)};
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

void bListbox::paintEvent(QPaintEvent *event)
{
    QPainter painter(viewport());
    const int height = verticalHeader()->defaultSectionSize();
    const int offset = std::max(0, verticalHeader()->offset()); // below 0 for a moment when few rows scroll
    const auto top = [&](int row) { return row * height - offset; };
    Qt::Orientations grid;
    grid.setFlag(Qt::Vertical, gridLines && Settings::GridlinesVertical());
    grid.setFlag(Qt::Horizontal, gridLines && Settings::GridlinesHorizontal());
    const int seen = std::min(ListCount(), (event->rect().bottom() + offset) / height + 1);
    for (int row = (event->rect().top() + offset) / height; row < seen; ++row)
        paintRow(painter, QRect(0, top(row), viewport()->width(), height), row, grid);
    if (ListCount() == 0) {
        painter.setPen(palette().color(QPalette::PlaceholderText));
        painter.drawText(viewport()->rect().adjusted(cellMargin, 0, -cellMargin, 0),
                         int(Qt::AlignCenter) | Qt::TextWordWrap, missing);
    }
    if (m_dropRow >= 0) {
        painter.setPen(QPen(palette().color(QPalette::Highlight), 2));
        painter.drawLine(0, top(m_dropRow), viewport()->width(), top(m_dropRow));
    }
}

// The toolkit would repaint single cells, and a part of the frame around the row would remain.
void bListbox::currentChanged(const QModelIndex &now, const QModelIndex &before)
{
    ControlledView::currentChanged(now, before);
    redraw();
}

void bListbox::paintRow(QPainter &painter, QRect line, int row, Qt::Orientations grid)
{
    // Asked once a row: among thousands of selected rows each answer takes its time.
    const bool selected = Selected(row);
    painter.fillRect(line, !selected ? palette().color(row % 2 ? QPalette::Base : QPalette::AlternateBase)
                           : QTableView::hasFocus() ? palette().color(QPalette::Highlight)
                                                    : rowShade(palette(), .25));
    const int last = columnAt(horizontalHeader()->length() - horizontalHeader()->offset() - 1);
    for (int column = 0; column < m_model->columnCount(); ++column) {
        const QRect rect(columnViewportPosition(column), line.top(), columnWidth(column), line.height());
        if (isColumnHidden(column) || !rect.intersects(viewport()->rect()))
            continue;
        const Cell cell = m_rows.cell(row, m_model->column(column));
        paintCell(painter, rect, {row, column}, cell, selected && !cell.inert);
        painter.setPen(rowShade(palette(), .17));
        if (grid & Qt::Vertical && column != last)
            painter.drawLine(rect.topRight(), rect.bottomRight());
        if (grid & Qt::Horizontal)
            painter.drawLine(rect.bottomLeft(), rect.bottomRight());
    }
    if (!selected && QTableView::hasFocus() && row == currentRow()) {
        painter.setPen(palette().color(QPalette::Highlight));
        painter.drawRect(line.adjusted(0, 0, -1, -1));
    }
}

void bListbox::paintCell(QPainter &painter, QRect rect, Place place, const Cell &cell, bool selected)
{
    const bool marked = selected && QTableView::hasFocus();
    const int column = m_model->column(place.column);
    QColor text = palette().color(marked ? QPalette::HighlightedText : QPalette::Text);
    if (!NewCellBackgroundPaint(painter, rect, place.row, column) && cell.background.isValid() && !selected) {
        painter.fillRect(rect, cell.background);
        text = cell.background.lightness() > 127 ? Qt::black : Qt::white; // in any colour scheme
    }
    painter.setPen(cell.colour.isValid() && !selected ? cell.colour : text); // on a mark no other is legible
    painter.setFont(fontOf(cell, font()));
    if (NewCellTextPaint(painter, rect, place.row, column))
        return;
    const Align alignment = m_columns[column].alignment;
    int left = paintPictures(painter, rect, place, cell, marked);
    if (alignment == Align::Decimal) {
        const QString whole = cell.text.section(mGlobalFunctions::DecimalSeparator(), 0, 0);
        left = std::max(left, rect.right() - m_columns[column].alignmentOffset -
                                  painter.fontMetrics().horizontalAdvance(whole));
    }
    const QRect room(QPoint(left, rect.top()), QPoint(rect.right() - cellMargin, rect.bottom()));
    if (cell.text.isEmpty() || room.width() <= 0)
        return;
    constexpr Qt::Alignment sides[] = {Qt::AlignLeft, Qt::AlignHCenter, Qt::AlignRight, Qt::AlignLeft};
    const auto fitted = cell.keepsEnd ? withoutMiddle : elidedText;
    painter.drawText(room, int(sides[int(alignment)] | Qt::AlignVCenter) | Qt::TextSingleLine,
                     fitted(painter.fontMetrics(), cell.text, room.width()));
}

// The arrow of a folder, the check box and the icon. The text begins at the place that is returned.
int bListbox::paintPictures(QPainter &painter, QRect rect, Place place, const Cell &cell, bool marked)
{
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
    int left = rect.left() + cellMargin + indent(place);
    if (place.column == 0 && m_rows.fold(place.row) != ListRows::Leaf) {
        option.rect = QRect(0, 0, 9, 9);
        option.rect.moveCenter(foldRect(place.row).center());
        const bool open = m_rows.fold(place.row) == ListRows::Open;
        style()->drawPrimitive(open ? QStyle::PE_IndicatorArrowDown : QStyle::PE_IndicatorArrowRight, &option,
                               &painter, this);
    }
    if (cell.check) {
        option.rect = checkRect(place, cell);
        option.state |= *cell.check ? QStyle::State_On : QStyle::State_Off;
        style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &option, &painter, this);
        left = option.rect.right() + cellMargin;
    }
    const QIcon &icon = place == m_hover && !cell.hoverIcon.isNull() ? cell.hoverIcon : cell.icon;
    if (icon.isNull())
        return left;
    QRect room(left, rect.top() + (rect.height() - cellIcon) / 2, cellIcon, cellIcon);
    if (cell.text.isEmpty() && m_columns[m_model->column(place.column)].alignment == Align::Center)
        room.moveCenter(rect.center());
    icon.paint(&painter, room, Qt::AlignCenter, marked ? QIcon::Selected : QIcon::Normal);
    return left + cellIcon + cellMargin;
}
