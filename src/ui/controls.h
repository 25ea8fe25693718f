// The plain controls. Their texts are shown as they are: no markup, and "&" is an "&".
#pragma once

#include "ui/control.h"

#include <QCheckBox>
#include <QGroupBox>
#include <QLabel>
#include <QProgressBar>
#include <QPushButton>
#include <QRadioButton>
#include <QScrollBar>
#include <QStackedWidget>
#include <QTabWidget>

class bLabel : public Controlled<QLabel> {
public:
    explicit bLabel(const QString &text = {});
    void setWrapping(bool wrapping); // a longer text over several lines, as wide as there is room

protected:
    bool keyDown(const Key &) override { return false; }
};

class bPushButton : public Controlled<QPushButton> {
public:
    explicit bPushButton(const QString &caption = {});
    Event<void()> NewAction;

    QString caption() const { return m_caption; }
    void setCaption(const QString &caption);
    void setCancel(bool cancel) { m_cancel = cancel; } // Escape pushes it; Return pushes the default one
    bool isCancel() const { return m_cancel; }
    void push(); // as the mouse does it

protected:
    virtual void action() {}
    bool keyDown(const Key &key) override;

private:
    QString m_caption;
    bool m_cancel = false;
};

class bCheckBox : public Controlled<QCheckBox> {
public:
    explicit bCheckBox(const QString &caption = {}, bool checked = false);
    Event<void()> NewAction; // also when it is set by code

    QString caption() const { return m_caption; }
    void setCaption(const QString &caption);

private:
    QString m_caption;
};

// The buttons in one pane, group or page exclude each other.
class bRadioButton : public Controlled<QRadioButton> {
public:
    explicit bRadioButton(const QString &caption = {}, bool checked = false);
    Event<void()> NewAction; // when it is chosen, also by code

    QString caption() const { return m_caption; }
    void setCaption(const QString &caption);

private:
    QString m_caption;
};

class bGroupBox : public Controlled<QGroupBox> {
public:
    explicit bGroupBox(const QString &title = {});

protected:
    bool keyDown(const Key &) override { return false; }
};

// Draws itself in NewPaint or paint().
class bCanvas : public Controlled<QWidget> {
public:
    bCanvas();
    Event<void(QPainter &)> NewPaint;

protected:
    virtual void paint(QPainter &) {}
    void paintEvent(QPaintEvent *event) override;
    void changeEvent(QEvent *event) override;
    bool keyDown(const Key &) override { return false; }
};

class bSeparator : public Controlled<QFrame> {
public:
    explicit bSeparator(Qt::Orientation direction = Qt::Horizontal);

protected:
    bool keyDown(const Key &) override { return false; }
};

// Shows one of its pages; it is as large as the largest.
class bPagePanel : public Controlled<QStackedWidget> {
public:
    Event<void()> NewChange;
    bPagePanel();
    void addPage(QLayout *content);

protected:
    bool keyDown(const Key &) override { return false; }
};

class bTabPanel : public Controlled<QTabWidget> {
public:
    Event<void()> NewChange;
    bTabPanel();
    void addPage(const QString &title, QLayout *content);

protected:
    bool keyDown(const Key &) override { return false; }
};

class bProgressBar : public Controlled<QProgressBar> {
protected:
    bool keyDown(const Key &) override { return false; }
};

class bScrollBar : public Controlled<QScrollBar> {
public:
    explicit bScrollBar(Qt::Orientation direction = Qt::Vertical);
    Event<void()> NewValueChanged;

protected:
    bool keyDown(const Key &) override { return false; }
};
