#include "ui/segments.h"

#include "core/text.h"
#include "ui/buttons.h"

#include <QPainter>
#include <QPainterPath>
#include <algorithm>
#include <stdexcept>

namespace {

bool sameTexts(const QStringList &a, const QStringList &b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](const QString &x, const QString &y) { return sameText(x, y); });
}

} // namespace

bSegmentedControl::bSegmentedControl()
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setFocusPolicy(keyboardReachesAll() ? Qt::StrongFocus : Qt::ClickFocus);
}

void bSegmentedControl::SetSegments(const QStringList &captions, const QStringList &tags)
{
    SetSegments(captions, captions, tags);
}

void bSegmentedControl::SetSegments(const QStringList &selected, const QStringList &deselected,
                                    const QStringList &tags)
{
    if (selected.size() != deselected.size())
        throw std::out_of_range("segments need two captions each");
    if (sameTexts(selected, m_selected) && sameTexts(deselected, m_deselected) && sameTexts(tags, m_tags))
        return;
    m_selected = selected;
    m_deselected = deselected;
    m_tags = tags;
    m_index = selected.isEmpty() ? -1 : 0;
    updateGeometry();
    update();
}

void bSegmentedControl::SelectSegment(int index)
{
    if (index < 0 || index >= SegmentCount())
        return;
    m_index = index;
    update();
}

void bSegmentedControl::SelectButton(int index)
{
    if (index < 0 || index >= SegmentCount())
        return;
    SelectSegment(index);
    NewAction(index);
}

void bSegmentedControl::setSelectedSegmentCaption(const QString &caption)
{
    if (m_index < 0)
        return;
    m_selected[m_index] = caption;
    updateGeometry();
    update();
}

void bSegmentedControl::setSelectedSegmentTag(const QString &tag)
{
    if (m_index >= 0 && m_index < m_tags.size())
        m_tags[m_index] = tag;
}

// The same for both captions, so that nothing moves when another segment is chosen.
int bSegmentedControl::widthOf(int index) const
{
    const QFontMetrics metrics = fontMetrics();
    return 22 + std::max(metrics.horizontalAdvance(m_selected[index]),
                         metrics.horizontalAdvance(m_deselected[index]));
}

QSize bSegmentedControl::sizeHint() const
{
    int width = 0;
    for (int i = 0; i < SegmentCount(); ++i)
        width += widthOf(i);
    return {width, fontMetrics().height() + 9};
}

void bSegmentedControl::paint(QPainter &painter)
{
    const QPalette &colours = palette();
    const QRectF frame = QRectF(rect()).adjusted(.5, .5, -.5, -.5);
    QPainterPath outline;
    outline.addRoundedRect(frame, 3, 3);
    painter.fillPath(outline, colours.color(isEnabled() ? QPalette::Button : QPalette::Window));
    painter.setClipPath(outline);
    int x = 0;
    for (int i = 0; i < SegmentCount(); ++i) {
        const QRect place(x, 0, widthOf(i), height());
        x += widthOf(i);
        const bool chosen = i == m_index;
        if (chosen)
            painter.fillRect(place, colours.color(isEnabled() ? QPalette::Highlight : QPalette::Mid));
        painter.setPen(colours.color(chosen ? QPalette::HighlightedText : QPalette::ButtonText));
        painter.drawText(place, Qt::AlignCenter, chosen ? m_selected[i] : m_deselected[i]);
        if (i > 0)
            painter.fillRect(place.left(), 0, 1, height(), colours.color(QPalette::Mid));
    }
    painter.setClipping(false);
    const bool focused = QWidget::hasFocus(); // not behind another window
    painter.setPen(QPen(colours.color(focused ? QPalette::Highlight : QPalette::Mid), focused ? 2 : 1));
    painter.drawPath(outline);
}

bool bSegmentedControl::mouseDown(const Mouse &mouse)
{
    if (mouse.button != Qt::LeftButton)
        return false;
    int right = 0;
    for (int i = 0; i < SegmentCount(); ++i) {
        right += widthOf(i);
        if (mouse.x() < right) {
            SelectButton(i);
            break;
        }
    }
    return true;
}

bool bSegmentedControl::keyDown(const Key &key)
{
    if (key != Qt::Key_Left && key != Qt::Key_Right)
        return movesOn(key);
    SelectButton(m_index + (key == Qt::Key_Right ? 1 : -1));
    return true;
}
