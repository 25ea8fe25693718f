// The plain controls. Their texts are shown as they are: no markup, and "&" is an "&".
#pragma once

#include "ui/control.h"
#include "ui/longtext.h"

#include <QBasicTimer>
#include <QCheckBox>
#include <QGroupBox>
#include <QLabel>
#include <QProgressBar>
#include <QPushButton>
#include <QRadioButton>
#include <QScrollBar>
#include <QStackedWidget>
#include <QTabWidget>

// Compiled once, in controls.cpp.
extern template class Controlled<QWidget>;
extern template class Controlled<QLabel>;
extern template class Controlled<QPushButton>;
extern template class Controlled<QCheckBox>;

class bLabel : public Controlled<QLabel> {
public:
    explicit bLabel(const QString &text = {});
    ~bLabel() override;

    // With a handler the label has a small arrow, and a click opens the menu that the handler fills; Space
    // too, for users who reach everything by keyboard.
    Event<void(QMenu &)> NewMenu;
    Event<void()> NewAcceleratorKey; // a key for which grabShortcut() was called

    void setText(const QString &text) { QLabel::setText(beginningOf(text, widestText)); }
    void setWrapping(bool wrapping); // a longer text over several lines, as wide as there is room
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent *event) override;
    bool mouseDown(const Mouse &mouse) override;
    bool keyDown(const Key &key) override;
    void showEvent(QShowEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    QSize narrowed(QSize wanted) const;
};

// The menu that the handler fills, below the control. False when the control went meanwhile.
bool openMenu(const QWidget &control, const Event<void(QMenu &)> &fill);

// The toolkit would take a single "&" for the mark of a shortcut.
QString plainCaption(QString caption);

template <class Button>
class Captioned : public Button {
public:
    explicit Captioned(const QString &caption) { setCaption(caption); }
    QString caption() const { return m_caption; }
    void setCaption(const QString &caption)
    {
        m_caption = caption;
        Button::setText(plainCaption(beginningOf(caption, widestText)));
    }

private:
    QString m_caption;
};

class bPushButton : public Captioned<Controlled<QPushButton>> {
public:
    explicit bPushButton(const QString &caption = {});
    ~bPushButton() override;
    Event<void()> NewAction;

    // Return pushes the button that has the focus, else the default one of the window (setDefault); Escape
    // the one that cancels.
    void setDefault(bool isDefault);
    void setCancel(bool cancel) { m_cancel = cancel; }
    bool isCancel() const { return m_cancel; }

protected:
    virtual void action() { NewAction(); }
    bool keyDown(const Key &key) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    bool m_cancel = false;
};

class bCheckBox : public Captioned<InputControl<QCheckBox>> {
public:
    explicit bCheckBox(const QString &caption = {}, bool checked = false);
    ~bCheckBox() override;
    Event<void()> NewAction; // also when it is set by code
};

// The buttons in one pane, group or page exclude each other.
class bRadioButton : public Captioned<InputControl<QRadioButton>> {
public:
    explicit bRadioButton(const QString &caption = {}, bool checked = false);
    ~bRadioButton() override;
    Event<void()> NewAction; // when it is chosen, also by code
};

class bGroupBox : public Controlled<QGroupBox> {
public:
    explicit bGroupBox(const QString &title = {}) { setTitle(title); }
    void setTitle(const QString &title) { QGroupBox::setTitle(plainCaption(title)); }
};

// Draws itself, in paint() or in the holder's NewPaint.
class bCanvas : public Controlled<QWidget> {
public:
    bCanvas();
    ~bCanvas() override;
    Event<void(QPainter &)> NewPaint;

protected:
    virtual void paint(QPainter &) {}
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void changeEvent(QEvent *event) override;
};

class bSeparator : public Controlled<QFrame> {
public:
    explicit bSeparator(Qt::Orientation direction = Qt::Horizontal);
};

// Shows one of its pages, and is as large as the largest of them.
class bPagePanel : public Controlled<QStackedWidget> {
public:
    bPagePanel();
    Event<void()> NewChange;
    void addPage(QLayout *content);
};

class bTabPanel : public Controlled<QTabWidget> {
public:
    bTabPanel();
    ~bTabPanel() override;
    Event<void()> NewChange;
    void addPage(const QString &title, QLayout *content);

protected:
    bool keyDown(const Key &key) override;
};

class bProgressBar : public Controlled<QProgressBar> {};

// Turns while it is visible.
class bProgressWheel : public bCanvas {
public:
    bProgressWheel();
    QSize sizeHint() const override { return {16, 16}; }

protected:
    void paint(QPainter &painter) override;
    void showEvent(QShowEvent *) override { m_turning.start(100, this); }
    void hideEvent(QHideEvent *) override { m_turning.stop(); }
    void timerEvent(QTimerEvent *event) override;

private:
    int m_step = 0;
    QBasicTimer m_turning;
};

class bScrollBar : public Controlled<QScrollBar> {
public:
    explicit bScrollBar(Qt::Orientation direction = Qt::Vertical);
    Event<void()> NewValueChanged;
};

// Shows that what stands before it opens a menu. A label with a menu has one of its own.
class bPopupArrow : public bCanvas {
public:
    explicit bPopupArrow(Qt::ArrowType facing = Qt::DownArrow);
    QSize sizeHint() const override { return {8, 8}; }

protected:
    void paint(QPainter &painter) override;

private:
    const Qt::ArrowType m_facing;
};

// Two small arrows beside a field, which repeat while one is held down.
class bUpDownArrows : public bCanvas {
public:
    bUpDownArrows();
    Event<void()> NewUp, NewDown;
    QSize sizeHint() const override { return {13, 22}; }

protected:
    bool mouseDown(const Mouse &mouse) override;
    void mouseUp(const Mouse &mouse) override;
    void paint(QPainter &painter) override;
    void timerEvent(QTimerEvent *event) override;

private:
    void step();

    bool m_up = false;
    QBasicTimer m_repeat;
};
