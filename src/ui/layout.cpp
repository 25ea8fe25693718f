#include "ui/layout.h"

#include "ui/controls.h"

#include <QBoxLayout>
#include <QEvent>
#include <QGridLayout>
#include <algorithm>

namespace {

// A layout in which nothing wants to grow keeps its size and stands at the left and at the top.
template <class Layout>
class Compact : public Layout {
public:
    using Layout::Layout;

    void setGeometry(const QRect &room) override
    {
        const Qt::Orientations grows = Layout::expandingDirections();
        QSize size = Layout::sizeHint();
        if (grows & Qt::Horizontal)
            size.setWidth(room.width());
        if (grows & Qt::Vertical)
            size.setHeight(room.height());
        else if (Layout::hasHeightForWidth())
            size.setHeight(Layout::heightForWidth(room.width()));
        Layout::setGeometry(QRect(room.topLeft(), size.boundedTo(room.size())));
    }
};

// Hides, greys and serves its field: a click on it leads there.
class Caption : public bLabel {
public:
    using bLabel::bLabel;

    void setField(QWidget &field)
    {
        m_field = &field;
        setBuddy(&field);
        field.installEventFilter(this);
        follow();
    }

protected:
    bool eventFilter(QObject *watched, QEvent *event) override
    {
        const QEvent::Type type = event->type();
        if (type == QEvent::ShowToParent || type == QEvent::HideToParent || type == QEvent::EnabledChange)
            follow();
        return bLabel::eventFilter(watched, event);
    }

    bool mouseDown(const Mouse &) override
    {
        if (!m_field || m_field->focusPolicy() == Qt::NoFocus)
            return false;
        m_field->setFocus(Qt::ShortcutFocusReason);
        return true;
    }

private:
    void follow()
    {
        const bool hidden = m_field->testAttribute(Qt::WA_WState_ExplicitShowHide) &&
                            m_field->testAttribute(Qt::WA_WState_Hidden);
        setVisible(!hidden);
        setEnabled(m_field->isEnabled());
    }

    QPointer<QWidget> m_field;
};

bool isCaption(const Item &item)
{
    return !item.caption.isEmpty();
}

// In a column of a wider window a button keeps its width.
Qt::Alignment alignmentOf(const Item &item)
{
    if (item.alignment || !item.control)
        return item.alignment;
    const auto policy = item.control->sizePolicy().horizontalPolicy();
    const bool keeps = policy == QSizePolicy::Minimum || policy == QSizePolicy::Fixed;
    return keeps ? Qt::AlignLeft : Qt::Alignment();
}

QWidget *widgetOf(const Item &item)
{
    return isCaption(item) ? new Caption(item.caption) : item.control;
}

Item box(QBoxLayout::Direction direction, Items items)
{
    auto *box = new Compact<QBoxLayout>(direction);
    for (const Item &item : items) {
        if (item.layout)
            box->addLayout(item.layout, item.stretch);
        else if (QWidget *widget = widgetOf(item))
            box->addWidget(widget, item.stretch,
                           direction == QBoxLayout::TopToBottom ? alignmentOf(item) : item.alignment);
        else if (item.stretch)
            box->addStretch(item.stretch);
        else
            box->addSpacing(item.space);
    }
    return Item(box);
}

} // namespace

Item::Item(QWidget &control) : control(&control)
{
    placeMember(control);
}

Item::operator QLayout *() const
{
    return layout ? layout : column({*this}).layout;
}

Item column(Items items)
{
    return box(QBoxLayout::TopToBottom, items);
}

Item row(Items items)
{
    return box(QBoxLayout::LeftToRight, items);
}

Item grid(Rows rows)
{
    auto *grid = new Compact<QGridLayout>;
    int y = 0;
    std::vector<Caption *> above; // the captions of the row before, by column
    for (const Items &cells : rows) {
        const bool heading = std::all_of(cells.begin(), cells.end(), [](const Item &cell) {
            return isCaption(cell) || (!cell.control && !cell.layout);
        });
        std::vector<Caption *> captions;
        Caption *beside = nullptr;
        int x = 0;
        for (const Item &cell : cells) {
            captions.resize(size_t(x + cell.columns), nullptr);
            QWidget *widget = widgetOf(cell);
            Qt::Alignment alignment = alignmentOf(cell);
            if (isCaption(cell)) {
                beside = static_cast<Caption *>(widget);
                if (heading)
                    captions[size_t(x)] = beside;
                else if (!alignment)
                    alignment = Qt::AlignRight | Qt::AlignVCenter;
            } else if (widget) {
                if (beside && !heading)
                    beside->setField(*widget);
                else if (size_t(x) < above.size() && above[size_t(x)])
                    above[size_t(x)]->setField(*widget);
                beside = nullptr;
            }
            if (cell.layout)
                grid->addLayout(cell.layout, y, x, 1, cell.columns, alignment);
            else if (widget)
                grid->addWidget(widget, y, x, 1, cell.columns, alignment);
            if (cell.stretch && cell.columns == 1)
                grid->setColumnStretch(x, std::max(cell.stretch, grid->columnStretch(x)));
            x += cell.columns;
        }
        above = captions;
        ++y;
    }
    return Item(grid);
}

Item form(Rows rows)
{
    auto *grid = new Compact<QGridLayout>;
    int y = 0;
    for (const Items &cells : rows) {
        const Item &first = *cells.begin();
        auto *fields = new Compact<QBoxLayout>(QBoxLayout::LeftToRight);
        QWidget *caption = widgetOf(first);
        bool linked = false;
        for (auto cell = cells.begin() + 1; cell != cells.end(); ++cell) {
            if (cell->layout)
                fields->addLayout(cell->layout, cell->stretch);
            else if (QWidget *widget = widgetOf(*cell)) {
                fields->addWidget(widget, cell->stretch, cell->alignment);
                if (isCaption(first) && !linked)
                    static_cast<Caption *>(caption)->setField(*widget);
                linked = true;
            } else if (cell->stretch)
                fields->addStretch(cell->stretch);
            else
                fields->addSpacing(cell->space);
        }
        if (caption)
            grid->addWidget(caption, y, 0, Qt::AlignRight | Qt::AlignVCenter);
        grid->addLayout(fields, y, 1);
        ++y;
    }
    grid->setColumnStretch(1, 1);
    return Item(grid);
}

Item group(const QString &title, Items items)
{
    auto *frame = new bGroupBox(title);
    frame->setLayout(column(items));
    Item item;
    item.control = frame;
    return item;
}

Item fill(Item item, int share)
{
    item.stretch = share;
    return item;
}

Item chars(QWidget &field, int count)
{
    field.ensurePolished();
    const QFontMetrics metrics(field.font());
    field.setFixedWidth(metrics.horizontalAdvance(QString(count, u'0')) + 16);
    return field;
}

Item span(Item item, int columns)
{
    item.columns = columns;
    return item;
}

Item atRight(Item item)
{
    item.alignment = Qt::AlignRight | Qt::AlignVCenter;
    return item;
}

Item stretch(int share)
{
    Item item;
    item.stretch = share;
    return item;
}

Item space(int pixels)
{
    Item item;
    item.space = pixels;
    return item;
}

Item separator()
{
    Item item;
    item.control = new bSeparator;
    return item;
}
