#include "ui/qjloggerwin.h"

#include "core/liveobject.h"
#include "core/log.h"
#include "ui/container.h"
#include "ui/controls.h"

#include <QFontDatabase>

namespace {

QString placeOf(const QWidget &object)
{
    const QRect place = object.geometry();
    return u" %1,%2 %3*%4"_s.arg(place.x()).arg(place.y()).arg(place.width()).arg(place.height());
}

QString visibility(const QWidget &object)
{
    return object.isVisible() ? u" visible:True"_s : u" visible:False"_s;
}

} // namespace

QString wQJLoggerWin::Win2Str(const QWidget &window)
{
    const QString title = window.windowTitle();
    return u"Win:"_s + title + u':' + title + placeOf(window) + visibility(window);
}

QString wQJLoggerWin::RectCont2Str(const QWidget &control)
{
    const QString name =
        control.objectName().isEmpty() ? demangled(typeid(control).name()) : control.objectName();
    const auto *label = dynamic_cast<const bLabel *>(&control);
    return u"Rect:"_s + name + (label ? label->text() : QString()) + u':' + name + placeOf(control) +
           visibility(control);
}

QString wQJLoggerWin::Container2Str(const QWidget &container)
{
    QString text = demangled(typeid(container).name()) + placeOf(container);
    if (const QWidget &window = *container.window(); &window != &container)
        text += u"\r (parent:"_s + demangled(typeid(window).name()) + placeOf(window) + u')';
    for (const QWidget *inside : container.findChildren<QWidget *>(Qt::FindDirectChildrenOnly))
        if (dynamic_cast<const Control *>(inside) && !dynamic_cast<const cContainerControl *>(inside))
            text += u"\r  "_s + RectCont2Str(*inside);
    return text;
}

void wQJLoggerWin::ToLog(const QString &text, const QWidget &object)
{
    const bool isContainer = dynamic_cast<const cContainerControl *>(&object);
    diagnostic(text + u' ' +
               (isContainer         ? Container2Str(object)
                : object.isWindow() ? Win2Str(object)
                                    : RectCont2Str(object)));
}

wQJLoggerWin::wQJLoggerWin() : cWindow(u"Diagnoseprotokoll"_s)
{
    TALines.Disable();
    TALines.setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
    TALines.setLineWrapMode(QPlainTextEdit::NoWrap);
    setLayout(column({fill(TALines)}));
    resize(680, 400);
    SetPropertys(u"wQJLoggerWin"_s);
    m_timer.start(1000, this);
}

void wQJLoggerWin::Update()
{
    const QString lines = diagnosticLines().join(u'\n').replace(u'\r', u'\n');
    if (lines == TALines.text()) // what is selected there stays so
        return;
    TALines.setText(lines);
    TALines.moveCursor(QTextCursor::End);
}

void wQJLoggerWin::Kill()
{
    if (auto *window = findWindow<wQJLoggerWin>())
        window->close();
}
