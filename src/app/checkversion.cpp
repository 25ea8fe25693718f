/*
 * Fetches an XML document about the newest version and opens a window if that version is newer
 * than the running one. CheckNewVersion() decides whether a search is due and calls
 * DoCheckVersion(), which sends the request and returns at once. The answer arrives later in the
 * event loop and goes to announce(), which reads, compares and shows it. A search is either hidden
 * or has a small window in which it can be stopped. The version to be ignored is kept in the
 * user's preferences, where the update window writes it and announce() reads it.
 */
#include "app/checkversion.h"

#include "core/appdefines.h"
#include "core/datetime.h"
#include "core/numbers.h"
#include "core/session.h"
#include "core/settings.h"
#include "core/userpreferences.h"
#include "database/localfiles.h"
#include "ui/messagedialog.h"

#include <QDesktopServices>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QXmlStreamReader>

namespace {

const QString ignoreKey = u"IgnoreUpdateVersion"_s;
constexpr int patience = 10000;

// Set by a search that the user asked for as well, so no hidden one follows it in the same run.
bool checkStarted = false; // once a run is enough

class wCheckVersionStatus : public cWindow {
public:
    wCheckVersionStatus() : cWindow(u"Aktualisierung suchen"_s, Qt::Dialog)
    {
        PBInfo.setMaximum(0);
        PBStop.setCancel(true);
        PBStop.NewAction = [this] { close(); };
        setLayout(row({fill(PBInfo), PBStop}));
        setFixedWidth(320);
    }

private:
    bProgressBar PBInfo;
    bPushButton PBStop{u"Abbrechen"_s};
};

void announce(const QByteArray &content, bool hidden)
{
    UpdateInformation update;
    if (!update.ReadXML(content) || !update.isNewer())
        return;
    // A version marked to be ignored is held back from hidden searches alone. Who searches himself
    // still sees it.
    if (hidden && pListUser()->GetString(ignoreKey) == update.version())
        return;
    // At most one such window stays open: the older one gives way to the latest answer.
    if (auto *open = findWindow<wCheckVersion>())
        open->close();
    openWindow<wCheckVersion>(update);
}

} // namespace

bool UpdateInformation::ReadXML(const QByteArray &document)
{
    QXmlStreamReader reader(document);
    // Enters the root element, whatever its name. The loop then takes each of its children as an
    // entry: <bugversion>2</bugversion> is stored as "2" under bugversion. Elements nested deeper
    // are skipped.
    reader.readNextStartElement();
    while (reader.readNextStartElement()) {
        const QString name = reader.name().toString();
        set(name, reader.readElementText(QXmlStreamReader::SkipChildElements));
    }
    // Entries read before an error stay in the dictionary, so the result has to be looked at
    // before they are used.
    return !reader.hasError();
}

QString UpdateInformation::version() const
{
    return text(u"majorversion"_s) + u'.' + text(u"minorversion"_s) + u'.' + text(u"bugversion"_s);
}

bool UpdateInformation::isNewer() const
{
    // Compared as numbers from left to right: 17.10.0 is newer than 17.9.5, which a comparison of
    // texts would deny. The build number decides when the first three are equal. Whatever the
    // numbers say, the stage must not be lower than that of this program.
    const auto number = [this](const QString &name) { return mString::iCDbl(text(name)); };
    const AppVersion &own = appVersion();
    return std::tuple(number(u"majorversion"_s), number(u"minorversion"_s), number(u"bugversion"_s),
                      number(u"buildnumber"_s)) > std::tuple(own.major, own.minor, own.bug, own.build) &&
           number(u"stagecode"_s) >= own.stage;
}

wCheckVersion::wCheckVersion(const UpdateInformation &update)
    : cWindow(update.text(u"headline"_s)),
      STInfo(update.text(u"shortinfo"_s)),
      EFNeu(update.text(u"updateinfo"_s)),
      CBIgnoreVersion(
          u"Das Update auf Version %1 bei der automatischen Suche ignorieren"_s.arg(update.version()),
          pListUser()->GetString(ignoreKey) == update.version()),
      m_version(update.version())
{
    showApplicationIcon(CVSLogo);
    STInfo.setWrapping(true);
    EFNeu.Disable();
    // The document comes from outside: nothing but a page of the web is opened for it.
    const auto open = [this](const QUrl &address) {
        // Makes the action of a button. The address is copied into it, because the button is
        // pressed long after the constructor and its arguments are gone. The window closes even if
        // the address was not opened.
        return [this, address] {
            if (address.scheme() == u"https" || address.scheme() == u"http")
                QDesktopServices::openUrl(address);
            close();
        };
    };
    PBCancel.setCancel(true);
    PBCancel.NewAction = [this] { close(); };
    PBOpenURL.NewAction = open(update.text(u"website"_s));
    PBLoadUpdate.setDefault(true);
    PBLoadUpdate.NewAction = open(update.text(u"downloadosx"_s));
    setLayout(column({
        row({CVSLogo, space(), fill(STInfo)}),
        fill(EFNeu),
        CBIgnoreVersion,
        separator(),
        row({stretch(), PBCancel, PBOpenURL, PBLoadUpdate}),
    }));
    resize(620, 430);
}

void wCheckVersion::closed()
{
    // Read when the window closes, whichever button did it. Without the tick the stored version is
    // cleared, so hidden searches announce it again.
    pListUser()->SetString(ignoreKey, CBIgnoreVersion.isChecked() ? m_version : QString());
}

void DoCheckVersion(bool hidden)
{
    checkStarted = true;
    // One manager serves all searches of a run and belongs to the application, which deletes it at
    // the end.
    static auto *network = new QNetworkAccessManager(qApp);
    QNetworkRequest request(QUrl(mAppDefinesGlobal::GetVersionString(AppText::UpdateInformation)));
    // A transfer that stalls for ten seconds is aborted. It then finishes with an error like any
    // other, so the status window is closed in that case too.
    request.setTransferTimeout(patience);
    QNetworkReply *reply = network->get(request);
    // The pointer becomes null when the window is destroyed, so the answer can arrive after it
    // without touching it.
    const QPointer<cWindow> status = hidden ? nullptr : &openWindow<wCheckVersionStatus>();
    // Closing the window stops a search still running. When the answer itself closes the window,
    // the reply is no longer running and abort() is left out.
    if (status)
        status->NewClose = [reply = QPointer(reply)] { // its window may outlast the answer
            if (reply && reply->isRunning())
                reply->abort();
        };
    QObject::connect(reply, &QNetworkReply::finished, [=] {
        // Not deleted directly, since this runs within a signal of the reply. It stays valid until
        // control is back in the event loop, and readAll() below needs it.
        reply->deleteLater();
        if (status)
            status->close();
        if (reply->error() == QNetworkReply::NoError)
            announce(reply->readAll(), hidden);
    });
}

void CheckNewVersion()
{
    if (checkStarted || !Settings::CheckVersion())
        return;
    // The day is kept apart for each user: LastUpdateCheck_3 for user 3.
    const QString key = u"LastUpdateCheck_"_s + QString::number(Session::current().userId);
    const QDate last = mString::ConvertSQLStringToDate(localPref().GetStringValue(key));
    const QDate today = mDateTime::GetCurrentDate();
    // A stored day later than today, as after the clock was set back, also counts as done.
    if (last.isValid() && last >= today)
        return;
    DoCheckVersion(true);
    // Stored without waiting for the answer: a search that fails is not repeated before the next
    // day either.
    localPref().SetStringValue(key, mDateTime::GetSQLDate(today));
    SaveLocalPreferences();
}
