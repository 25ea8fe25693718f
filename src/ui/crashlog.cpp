/*
 * Shows the report of an internal error, which the user can hand to the mail program or leave. The
 * buttons lead to send() or close(); send() takes the address from mail() and closes the window
 * only when the system accepted it.
 */
#include "ui/crashlog.h"

#include "core/session.h"

#include <QDesktopServices>
#include <QFontDatabase>

wCrashLog::wCrashLog(const QString &report, const QString &mailAddress)
    : cWindowModal(u"Laufzeitfehler"_s),
      STMessage(u"Die Verarbeitung kann auf Grund eines internen Fehlers nicht fortgesetzt werden. "
                u"Die Anwendung wird beendet.\n\n"
                u"Sie können das Fehlerprotokoll per E-Mail an den Hersteller senden und damit die "
                u"Beseitigung des Problems unterstützen. Bitte ergänzen Sie in der E-Mail entsprechende "
                u"Angaben zum Auftreten des Fehlers."_s),
      EFProtocol(report),
      m_mailAddress(mailAddress)
{
    STMessage.setWrapping(true);
    EFProtocol.Disable();
    EFProtocol.setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
    EFProtocol.setLineWrapMode(QPlainTextEdit::NoWrap);
    PBSend.setToolTip(u"Versendet das angezeigte Fehlerprotokoll über Ihre Standard-Emailanwendung an den "
                      u"Support des Herstellers. Es werden keine weiteren Daten übermittelt."_s);
    PBSend.NewAction = [this] { send(); };
    PBNotSend.setDefault(true);
    PBNotSend.NewAction = [this] { close(); };
    setLayout(column({STMessage, fill(EFProtocol), row({stretch(), PBSend, PBNotSend})}));
    setMinimumSize(550, 368);
    resize(640, 380);
    PBNotSend.setFocus();
}

QUrl wCrashLog::mail() const
{
    const QString text = EFProtocol.text().replace(u'\n', u"\r\n"_s);
    // The report is percent-encoded, so that an "&" or "#" in it doesn't end the body.
    // fromEncoded() takes the finished string without encoding its "%" signs again.
    return QUrl::fromEncoded(
        "mailto:" + QUrl::toPercentEncoding(m_mailAddress, "@") +
        "?subject=Crash%20Information%20Tollwick%20V3_2007&body=" + QUrl::toPercentEncoding(text));
}

void wCrashLog::send()
{
    // True means only that the system took the address, not that a mail was sent. On failure the
    // window stays open for another try.
    if (QDesktopServices::openUrl(mail()))
        close();
    else
        Session::current().showError(u"Das E-Mail-Programm konnte nicht geöffnet werden!"_s);
}
