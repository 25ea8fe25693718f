#include "ui/protokoll.h"

#include "ui/messages.h"

#include <QClipboard>
#include <QFontDatabase>

wProtokoll::wProtokoll() : cWindow(u"Meldungen"_s)
{
    TADetailView.setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
    PBClipBoard.NewAction = [this] { QGuiApplication::clipboard()->setText(TADetailView.text()); };
    PushButton1.setDefault(true);
    PushButton1.setCancel(true);
    PushButton1.NewAction = [this] { close(); };
    setLayout(column({fill(TADetailView), row({stretch(), PBClipBoard, PushButton1})}));
    PushButton1.setFocus();
    resize(680, 360);
}

// Ctrl+W closes it as it does the windows with a menu.
bool wProtokoll::keyDown(const Key &key)
{
    if (key != Qt::Key_W || !key.control())
        return cWindow::keyDown(key);
    close();
    return true;
}

namespace {

class SharedProtokoll : public wProtokoll {}; // and the others keep their protocols

} // namespace

void ShowMsgDetails(const ErrorList &errors)
{
    WriteErrorEntry(errors);
    openOnce<SharedProtokoll>().TADetailView.setText(cErrorLog::LogToString(errors).replace(u'\r', u'\n'));
}

void ShowStringLog(const QString &text)
{
    openWindow<wProtokoll>().TADetailView.setText(text);
}
