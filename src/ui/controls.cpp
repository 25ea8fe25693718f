#include "ui/controls.h"

#include "ui/window.h"

#include <QPainter>

namespace {

// The toolkit takes a single "&" for the mark of a shortcut.
QString shown(QString caption)
{
    return caption.replace(u'&', u"&&"_s);
}

QWidget *page(QLayout *content)
{
    auto *page = new Controlled<QWidget>;
    page->setLayout(content);
    return page;
}

} // namespace

bLabel::bLabel(const QString &text)
{
    setTextFormat(Qt::PlainText);
    setText(text);
}

void bLabel::setWrapping(bool wrapping)
{
    setWordWrap(wrapping);
    setSizePolicy(wrapping ? QSizePolicy::Expanding : QSizePolicy::Preferred, QSizePolicy::Preferred);
}

bPushButton::bPushButton(const QString &caption)
{
    setCaption(caption);
    connect(this, &QPushButton::clicked, this, [this] {
        action();
        NewAction();
    });
}

void bPushButton::setCaption(const QString &caption)
{
    m_caption = caption;
    setText(shown(caption));
}

void bPushButton::push()
{
    const QPointer<QWidget> alive(this);
    setFocus(Qt::OtherFocusReason); // ends the entry in the field that has it
    if (alive && window()->focusWidget() == this)
        click();
}

// Return belongs to the window: it pushes the default button.
bool bPushButton::keyDown(const Key &key)
{
    auto *holder = dynamic_cast<cWindow *>(window());
    return holder && key.isKeypadPlus() && holder->HandleTabControl(key);
}

bCheckBox::bCheckBox(const QString &caption, bool checked)
{
    setCaption(caption);
    setChecked(checked);
    connect(this, &QCheckBox::toggled, this, [this] {
        NewAction();
        markHolder();
    });
}

void bCheckBox::setCaption(const QString &caption)
{
    m_caption = caption;
    setText(shown(caption));
}

bRadioButton::bRadioButton(const QString &caption, bool checked)
{
    setCaption(caption);
    setChecked(checked);
    connect(this, &QRadioButton::toggled, this, [this](bool chosen) {
        if (!chosen)
            return;
        NewAction();
        markHolder();
    });
}

void bRadioButton::setCaption(const QString &caption)
{
    m_caption = caption;
    setText(shown(caption));
}

bGroupBox::bGroupBox(const QString &title)
{
    setTitle(shown(title));
}

bCanvas::bCanvas()
{
    setMouseTracking(true);
}

void bCanvas::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    paint(painter);
    NewPaint(painter);
}

void bCanvas::changeEvent(QEvent *event)
{
    update();
    Controlled::changeEvent(event);
}

bSeparator::bSeparator(Qt::Orientation direction)
{
    setFrameStyle(int(direction == Qt::Horizontal ? QFrame::HLine : QFrame::VLine) | int(QFrame::Sunken));
}

bPagePanel::bPagePanel()
{
    connect(this, &QStackedWidget::currentChanged, this, [this] { NewChange(); });
}

void bPagePanel::addPage(QLayout *content)
{
    addWidget(page(content));
}

bTabPanel::bTabPanel()
{
    connect(this, &QTabWidget::currentChanged, this, [this] { NewChange(); });
}

void bTabPanel::addPage(const QString &title, QLayout *content)
{
    addTab(page(content), shown(title));
}

bScrollBar::bScrollBar(Qt::Orientation direction) : Controlled(direction)
{
    connect(this, &QScrollBar::valueChanged, this, [this] { NewValueChanged(); });
}
