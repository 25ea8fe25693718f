#include "ui/textlog.h"

#include "core/files.h"
#include "core/session.h"
#include "ui/filechoice.h"

#include <QClipboard>
#include <QStandardPaths>

static QByteArray asRtf(const QString &text)
{
    QByteArray rtf = "{\\rtf1\\ansi\\uc1\\deff0{\\fonttbl{\\f0 Helvetica;}}\\f0\\fs24 ";
    for (const QChar character : text) {
        if (character == u'\n')
            rtf += "\\par\n";
        else if (character == u'\t')
            rtf += "\\tab ";
        else if (character == u'\\' || character == u'{' || character == u'}')
            rtf += '\\' + QByteArray(1, character.toLatin1());
        else if (character.unicode() >= 0x80)
            rtf += "\\u" + QByteArray::number(short(character.unicode())) + '?';
        else
            rtf += character.toLatin1();
    }
    return rtf + '}';
}

wTextLog::wTextLog(const QString &title) : cWindow(title)
{
    EFProtocol.Disable();
    PBClipBoard.NewAction = [this] { QGuiApplication::clipboard()->setText(EFProtocol.text()); };
    PBOK.setDefault(true);
    PBOK.setCancel(true);
    PBOK.NewAction = [this] { close(); };
    setLayout(column({fill(EFProtocol), row({stretch(), PBClipBoard, PBOK})}));
    PBOK.setFocus();
    resize(640, 480);
    SetPropertys(u"wTextLog"_s);
}

bool wTextLog::cancelClose(bool)
{
    if (!m_name || EFProtocol.text().isEmpty())
        return false;
    QString name = u"Protokoll_"_s + *m_name + u".rtf"_s;
    mFileSystem::ReplaceInvalidFilenameChar(name, u"_"_s);
    const QString desktop = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
    const QString file = chooseFile(
        {FileQuestion::Save, u"Protokoll sichern:"_s, desktop + u'/' + name, {u"Text mit Format (*.rtf)"_s}});
    ErrorList errors;
    if (file.isEmpty() || mFileSystem::WriteFile(file, asRtf(EFProtocol.text()), errors))
        return false;
    Session::current().showErrors(errors);
    return true;
}
