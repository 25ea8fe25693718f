/*
 * Gives a tree of one column the look of a sidebar by painting its cells itself. The constructor
 * routes the painting of each cell to paintRow, which works from back to front: ground, selection,
 * strip, arrow or icon, badge, text. The text comes last because the badge first takes its width
 * from the room that both share. Rows are only read here; their counts and strips are set by the
 * owner of the tree.
 */
#include "mainwindow/sourcelist.h"

#include "ui/longtext.h"
#include "ui/style.h"

#include <QHeaderView>
#include <QPainter>

namespace {

// Adds up the whole branch: children with 2 and 3 under a heading with 0 give 5. Each row below
// must be a SourceRow for the cast to hold.
int badgeOf(const SourceRow &row)
{
    int count = row.badge;
    for (const auto &child : row.children())
        count += badgeOf(static_cast<const SourceRow &>(*child));
    return count;
}

void paintArrow(QPainter &painter, QPointF centre, bool open)
{
    // The points lie around zero, so moving them by the centre is enough. The pen is that of the
    // caller.
    const QPolygonF down{{-3.5, -1.75}, {0, 1.75}, {3.5, -1.75}},
        right{{-1.75, -3.5}, {1.75, 0}, {-1.75, 3.5}};
    painter.setBrush(Qt::NoBrush);
    painter.drawPolyline((open ? down : right).translated(centre));
}

// At the right end of the room, which it takes away.
void paintBadge(QPainter &painter, QRect &room, int count, const QColor &colour, const QColor &text)
{
    const QString number = QString::number(count);
    // At least 20 wide, so that a single digit sits in a pill and not in a narrow slip; a number
    // 14 wide gets 26.
    const int width = std::max(20, painter.fontMetrics().horizontalAdvance(number) + 12);
    const QRect bubble(room.right() - width, room.center().y() - 7, width, 16);
    painter.setPen(Qt::NoPen);
    painter.setBrush(colour);
    painter.drawRoundedRect(bubble, 8, 8);
    painter.setPen(text);
    painter.drawText(bubble, Qt::AlignCenter, number);
    // Leaves a gap of 6 before the badge, and the text is later cut to what remains.
    room.setRight(bubble.left() - 6);
}

QFont heavier(QFont font)
{
    font.setWeight(QFont::DemiBold);
    return font;
}

} // namespace

SourceList::SourceList(TreeRows<SourceRow> &rows) : cTreeView(rows), m_rows(rows)
{
    rows.setColumns({{{.name = u"Seite"_s, .width = u"1*"_s}, treeNode}});
    reloadColumns();
    horizontalHeader()->hide();
    setFrameShape(QFrame::NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setMultiple(false);
    setRowHeight(24);
    gridLines = false;
    NewCellTextPaint = [this](QPainter &painter, QRect place, int row, int) {
        // paintRow changes font, pen, brush and render hint, which must not reach the next cell.
        painter.save();
        paintRow(painter, place, row);
        painter.restore();
        return true;
    };
}

void SourceList::paintRow(QPainter &painter, QRect place, int number) const
{
    const SourceRow &row = m_rows.at(number);
    const bool selected = Selected(number), marked = isMarked(number);
    const QFont font = row.isFolder ? heavier(this->font()) : this->font();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillRect(place, palette().base());
    if (selected) {
        QColor mark = palette().color(QPalette::Highlight);
        // A row that is selected but not marked gets only a tint, stronger in dark mode, where a
        // faint one would hardly show.
        mark.setAlphaF(marked ? 1 : systemIsDark() ? .36 : .18);
        painter.setPen(Qt::NoPen);
        painter.setBrush(mark);
        painter.drawRoundedRect(place.adjusted(6, 1, -6, -1), 4, 4);
    }
    // The strip is 3 wide and the selection starts 6 from the edge, so they don't touch.
    if (row.strip.isValid())
        painter.fillRect(QRect(place.left(), place.top(), 3, place.height()), row.strip);

    // A heading starts its text behind the arrow, a page at 45, behind the icon that takes 22 to
    // 38.
    QRect room = place.adjusted(row.isFolder ? 26 : 45, 0, -12, 0);
    if (row.isFolder) {
        painter.setPen(QPen(palette().color(QPalette::PlaceholderText), 1.5, Qt::SolidLine, Qt::RoundCap));
        paintArrow(painter, QPointF(place.left() + 15, place.center().y() + .5), row.isExpanded);
    } else {
        const QRect picture(place.left() + 22, place.center().y() - 7, 16, 16);
        row.itemPicture.paint(&painter, picture, Qt::AlignCenter, marked ? QIcon::Selected : QIcon::Normal);
    }
    // An open heading shows no sum, as its rows show their own counts.
    if (const int count = row.isExpanded ? 0 : badgeOf(row); count > 0) {
        QFont small = heavier(font);
        small.setPixelSize(11);
        // Set before the call, since paintBadge measures the number with the font of the painter.
        painter.setFont(small);
        const QColor accent =
            palette().color(isActiveWindow() ? QPalette::Highlight : QPalette::PlaceholderText);
        const QColor onAccent =
            palette().color(isActiveWindow() ? QPalette::HighlightedText : QPalette::Base);
        // On a marked row the two colours change places; a badge in the highlight colour would
        // vanish on the highlight.
        marked ? paintBadge(painter, room, count, onAccent, accent)
               : paintBadge(painter, room, count, accent, onAccent);
    }
    // The badge may have left its small font behind, and the text is both cut and drawn by the
    // painter's present font.
    painter.setFont(font);
    painter.setPen(palette().color(marked ? QPalette::HighlightedText : QPalette::Text));
    painter.drawText(room, Qt::AlignVCenter | Qt::TextSingleLine,
                     elidedText(painter.fontMetrics(), row.itemText, room.width()));
}
