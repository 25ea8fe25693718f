/*
 * Adapts Qt's plain widgets to the program's own looks, sizes, keys and clicks. Input comes
 * through serve() in Controlled: keyDown() and mouseDown() are asked first, and Qt's own course
 * follows where they return false. Qt's signals are connected in the constructors and passed on to
 * the holder's events. The canvases share one path, in which paintEvent() prepares the painter,
 * paint() draws the class's own part and NewPaint comes last.
 */
#include "ui/controls.h"

#include "ui/buttons.h"
#include "ui/window.h"

#include <QKeyEvent>
#include <QPainter>
#include <QStyleOption>
#include <QTimerEvent>
#include <algorithm>

template class Controlled<QWidget>;
template class Controlled<QLabel>;
template class Controlled<QPushButton>;
template class Controlled<QCheckBox>;

namespace {

// The new page has no parent, so the caller must hand it to a panel, which then owns it. Being
// Controlled, it releases the holder's members when it is destroyed.
QWidget *page(QLayout *content, int margin)
{
    auto *page = new Controlled<QWidget>;
    page->setLayout(content);
    content->setContentsMargins(margin, margin, margin, margin);
    return page;
}

void drawArrow(QPainter &painter, QPointF middle, double width, bool up)
{
    // A negative height turns the triangle over. Width 8 gives half 4: pointing down, the base
    // lies 2 above the middle and the tip 2 below it; pointing up, the signs change.
    const double half = width / 2, height = up ? -half : half;
    painter.drawPolygon(QPolygonF{middle + QPointF(-half, -height / 2), middle + QPointF(half, -height / 2),
                                  middle + QPointF(0, height / 2)});
}

constexpr int menuArrow = 12; // its room at the end of a label

} // namespace

bool openMenu(const QWidget &control, const Event<void(QMenu &)> &fill)
{
    QMenu menu;
    fill(menu);
    return menu.isEmpty() || runMenu(menu, control, control.mapToGlobal(QPoint(0, control.height())));
}

QString plainCaption(QString caption)
{
    return caption.replace(u'&', u"&&"_s);
}

bLabel::bLabel(const QString &text)
{
    setTextFormat(Qt::PlainText);
    setContentsMargins(0, 1, 0, 1); // in some fonts the dots of a capital umlaut stand above the line
    setText(text);
}

bLabel::~bLabel() = default;

void bLabel::setWrapping(bool wrapping)
{
    setSizePolicy(wrapping ? QSizePolicy::Expanding : QSizePolicy::Preferred, QSizePolicy::Preferred);
    setWordWrap(wrapping); // at last, as it adds to the policy that the height depends on the width
}

// What nobody could read in one line must not widen the window.
QSize bLabel::narrowed(QSize wanted) const
{
    constexpr int longest = 300; // letters
    // Only the wanted width is cut, not the text: 301 letters without wrapping ask for at most 40
    // average letters, while 300 ask for all they need.
    if (text().size() > longest && !wordWrap())
        wanted.setWidth(std::min(wanted.width(), fontMetrics().averageCharWidth() * 40));
    return wanted;
}

QSize bLabel::sizeHint() const
{
    return narrowed(Controlled::sizeHint()) + QSize(NewMenu ? menuArrow : 0, 0);
}

QSize bLabel::minimumSizeHint() const
{
    return narrowed(Controlled::minimumSizeHint());
}

// Qt sends Polish before the label is first shown, so NewMenu must be set by then to get the
// Minimum policy.
bool bLabel::event(QEvent *event)
{
    if (event->type() == QEvent::Shortcut)
        NewAcceleratorKey();
    // Where there is little room, its arrow would stand on the text.
    if (event->type() == QEvent::Polish && NewMenu)
        setSizePolicy(QSizePolicy::Minimum, sizePolicy().verticalPolicy());
    return Controlled::event(event);
}

bool bLabel::mouseDown(const Mouse &)
{
    if (!NewMenu)
        return false;
    // The label may be gone after this, so nothing below reads a member; serve() checks the same
    // before it goes on.
    openMenu(*this, NewMenu);
    return true;
}

bool bLabel::keyDown(const Key &key)
{
    if (!NewMenu || (key != Qt::Key_Space && key != Qt::Key_Down))
        return movesOn(key);
    openMenu(*this, NewMenu);
    return true;
}

void bLabel::showEvent(QShowEvent *event)
{
    if (NewMenu && keyboardReachesAll())
        setFocusPolicy(Qt::TabFocus);
    Controlled::showEvent(event);
}

void bLabel::paintEvent(QPaintEvent *event)
{
    const QRect room = contentsRect();
    if (sizePolicy().horizontalPolicy() == QSizePolicy::Ignored && !wordWrap()) { // it may be too narrow
        QPainter painter(this);
        return style()->drawItemText(&painter, room, int(alignment()) | Qt::TextSingleLine, palette(),
                                     isEnabled(), elidedText(fontMetrics(), text(), room.width()),
                                     foregroundRole());
    }
    Controlled::paintEvent(event);
    if (!NewMenu)
        return;
    QPainter painter(this);
    if (QWidget::hasFocus()) {
        QStyleOptionFocusRect option;
        option.initFrom(this);
        option.rect.setWidth(std::min(width(), sizeHint().width()));
        style()->drawPrimitive(QStyle::PE_FrameFocusRect, &option, &painter, this);
    }
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(palette().color(foregroundRole()));
    // This is the full width of the text, without the room that sizeHint() adds for the arrow. A
    // text of 50 in a label of 100 puts the arrow's middle at 56; in a label of 40 it is held at
    // 34, within the last 12 pixels.
    const int text = Controlled::sizeHint().width();
    drawArrow(painter, QPointF(std::min(text, width() - menuArrow) + menuArrow / 2., height() / 2.), 7,
              false);
}

bPushButton::bPushButton(const QString &caption) : Captioned(caption)
{
    // A click on the default button doesn't take the focus from the field; its action is handed to
    // afterEntry() of the cWindow around it. Otherwise the button acts at once. The callback may
    // outlive the button, hence the QPointer.
    connect(this, &QPushButton::clicked, this, [this] {
        auto *holder = isDefault() ? dynamic_cast<cWindow *>(window()) : nullptr;
        const auto act = [alive = QPointer(this)] {
            if (alive)
                alive->action();
        };
        holder ? holder->afterEntry(act) : act();
    });
}

bPushButton::~bPushButton() = default;

// A click on it leaves the focus in the field, where the user goes on when what he entered was refused.
void bPushButton::setDefault(bool isDefault)
{
    Captioned::setDefault(isDefault);
    setFocusPolicy(isDefault ? Qt::TabFocus : Qt::StrongFocus);
}

bool bPushButton::keyDown(const Key &key)
{
    return key.isKeypadPlus() && movesOn(key);
}

void bPushButton::keyPressEvent(QKeyEvent *event)
{
    const Key key(*event);
    if (key.control() || !(key.isReturn() || key.isEnter())) // with Ctrl it is for the window's default one
        return Captioned::keyPressEvent(event);
    if (event->modifiers() & Qt::ControlModifier)
        return event->ignore(); // the default button is meant, from wherever it comes
    // A held key repeats its press; only the first one clicks, and the repeats end here without
    // effect.
    if (!event->isAutoRepeat())
        click();
}

bCheckBox::bCheckBox(const QString &caption, bool checked) : Captioned(caption)
{
    // Set before the connection, so the initial state neither calls NewAction nor marks the holder
    // as changed.
    setChecked(checked);
    connect(this, &QCheckBox::toggled, this, [this] {
        NewAction();
        markHolder();
    });
}

bCheckBox::~bCheckBox() = default;

bRadioButton::bRadioButton(const QString &caption, bool checked) : Captioned(caption)
{
    setChecked(checked);
    connect(this, &QRadioButton::toggled, this, [this](bool chosen) {
        // Choosing another button toggles two, the former one off and the new one on. Only the
        // latter reports, so one choice gives one NewAction.
        if (!chosen)
            return;
        NewAction();
        markHolder();
    });
}

bRadioButton::~bRadioButton() = default;

bCanvas::bCanvas()
{
    setMouseTracking(true);
}

bCanvas::~bCanvas() = default;

void bCanvas::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    // Both draw with the same painter, so NewPaint starts with the pen, brush and transformation
    // that paint() left.
    paint(painter);
    NewPaint(painter);
}

// It may look different when it is disabled or in an inactive window.
void bCanvas::changeEvent(QEvent *event)
{
    update();
    Controlled::changeEvent(event);
}

bool bCanvas::event(QEvent *event)
{
    if (event->type() == QEvent::WindowActivate || event->type() == QEvent::WindowDeactivate)
        update();
    return Controlled::event(event);
}

bSeparator::bSeparator(Qt::Orientation direction)
{
    const bool flat = direction == Qt::Horizontal;
    setFrameStyle(int(flat ? QFrame::HLine : QFrame::VLine) | int(QFrame::Plain));
    setForegroundRole(QPalette::Mid);
    setSizePolicy(flat ? QSizePolicy::Expanding : QSizePolicy::Fixed,
                  flat ? QSizePolicy::Fixed : QSizePolicy::Preferred);
}

bPagePanel::bPagePanel()
{
    // Qt emits this also when the first page is added and becomes the current one, so NewChange
    // can come from addPage().
    connect(this, &QStackedWidget::currentChanged, this, [this] { NewChange(); });
}

void bPagePanel::addPage(QLayout *content)
{
    addWidget(page(content, 0));
}

bTabPanel::bTabPanel()
{
    connect(this, &QTabWidget::currentChanged, this, [this] { NewChange(); });
}

bTabPanel::~bTabPanel() = default;

void bTabPanel::addPage(const QString &title, QLayout *content)
{
    addTab(page(content, 12), plainCaption(title));
    tabBar()->setFocusPolicy(count() > 1 ? Qt::TabFocus : Qt::NoFocus); // a single title leads nowhere
}

// On the way from field to field, Return on the titles must not push the default button.
bool bTabPanel::keyDown(const Key &key)
{
    // Keys that a field on a page leaves unused come up to the panel too; the check limits this to
    // the titles.
    return tabBar()->hasFocus() && movesOn(key);
}

bProgressWheel::bProgressWheel()
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

void bProgressWheel::paint(QPainter &painter)
{
    constexpr int spokes = 12;
    QColor colour = palette().color(QPalette::WindowText);
    painter.translate(QRectF(rect()).center());
    painter.scale(width() / 16., height() / 16.);
    // Each step turns the wheel by 30 degrees. The last spoke is the strongest and leads
    // clockwise: at step 1 it stands at 30 + 11 * 30 = 360 degrees, the top.
    painter.rotate(m_step * 360. / spokes);
    for (int spoke = 1; spoke <= spokes; ++spoke) {
        colour.setAlphaF(float(spoke) / spokes);
        painter.setPen(QPen(colour, 1.4, Qt::SolidLine, Qt::RoundCap));
        painter.drawLine(QPointF(0, -4), QPointF(0, -7));
        painter.rotate(360. / spokes);
    }
}

void bProgressWheel::timerEvent(QTimerEvent *)
{
    ++m_step;
    update();
}

bScrollBar::bScrollBar(Qt::Orientation direction) : Controlled(direction)
{
    connect(this, &QScrollBar::valueChanged, this, [this] { NewValueChanged(); });
}

bPopupArrow::bPopupArrow(Qt::ArrowType facing) : m_facing(facing)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

void bPopupArrow::paint(QPainter &painter)
{
    const bool aside = m_facing == Qt::LeftArrow || m_facing == Qt::RightArrow;
    painter.setPen(Qt::NoPen);
    painter.setBrush(palette().color(foregroundRole()));
    painter.translate(QRectF(rect()).center());
    // Left and right are the down and the up arrow after a quarter turn clockwise: up becomes
    // right, down becomes left.
    painter.rotate(aside ? 90 : 0);
    drawArrow(painter, {}, 7, m_facing == Qt::UpArrow || m_facing == Qt::RightArrow);
}

bUpDownArrows::bUpDownArrows()
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

bool bUpDownArrows::mouseDown(const Mouse &mouse)
{
    // The half that was pressed counts until the next press, even if the mouse moves to the other
    // one.
    m_up = mouse.y() < height() / 2;
    // One step comes at once, the next after 400 ms, then one every 80 ms: about 9 in the first
    // second. The timer is set before step(), whose handler may open a message.
    m_repeat.start(400, this);
    step();
    return true;
}

void bUpDownArrows::mouseUp(const Mouse &)
{
    m_repeat.stop();
}

void bUpDownArrows::timerEvent(QTimerEvent *)
{
    if (!isActiveWindow()) // a message came, and the button isn't held any more
        return m_repeat.stop();
    m_repeat.start(80, this);
    step();
}

void bUpDownArrows::step()
{
    m_up ? NewUp() : NewDown();
}

void bUpDownArrows::paint(QPainter &painter)
{
    painter.setPen(Qt::NoPen);
    painter.setBrush(palette().color(QPalette::ButtonText));
    drawArrow(painter, QPointF(width() / 2., height() * .27), 8, true);
    drawArrow(painter, QPointF(width() / 2., height() * .73), 8, false);
}
