/*
 * Finds out whether the business database was written to by others, and lets the open windows load
 * anew. A timer that fires once calls look(), which starts it again at its end, while an event
 * filter on the whole application brings the next look forward or puts it off. The state last
 * seen, a mark of the database and the date, is compared with the present one. If they differ, the
 * user is checked first, then the preferences, then the firms, and the windows still open come
 * last.
 */
#include "app/catchup.h"

#include "app/login.h"
#include "app/quitting.h"
#include "business/users/currentuser.h"
#include "core/session.h"
#include "mainwindow/contentwindow.h"
#include "persistence/preferences.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QEvent>
#include <QSet>

namespace {

constexpr int clickPause = 300, usualPause = 2500, longestPause = 60000; // ms

bool isBusy()
{
    // The database is tested first because the next term uses it. look() relies on this too: when
    // this returns false, there is a database to ask.
    const Session &session = Session::current();
    return !session.business || session.business->inTransaction() || !session.isLoggedIn() ||
           session.emergencyExit || isQuitting() || QApplication::activeModalWidget() ||
           QApplication::activePopupWidget() || QGuiApplication::mouseButtons();
}

bool isDeleted(const QString &table, RowId id)
{
    const Rows found =
        Session::current().business->select(u"SELECT 1 FROM %1 WHERE _rowid = ?"_s.arg(table), {id});
    // A query that failed proves nothing. Without ok() an error of the database would look like a
    // deleted user or firm and close windows.
    return found.ok() && found.isEmpty();
}

// Without a question: nothing in them can be saved any more.
void closeWindows(RowId firma)
{
    for (wContentWindow *window : wContentWindow::ofFirma(firma))
        window->dismiss();
}

// False: who was logged in is gone, and somebody logs in anew.
bool renewUser()
{
    const Session &session = Session::current();
    // User 0 has no row that could have been deleted.
    if (session.userId == 0)
        return true;
    if (!isDeleted(u"BENUTZER"_s, session.userId)) {
        session.reloadRights();
        return true;
    }
    session.showAlert(u"Der Benutzer '%1' wurde gelöscht."_s.arg(currentUser().benutzername),
                      u"Bitte melden Sie sich neu an."_s);
    closeWindows(0);
    login();
    return false;
}

// Those that are gone, or that the user may not open any more.
void closeFirms()
{
    // Collected before anything is closed, because closing changes the list of windows. The set
    // asks once per firm, however many windows it has.
    QSet<RowId> firms;
    for (const wContentWindow *window : wContentWindow::all())
        firms += window->GetFirmaID();
    for (const RowId firm : firms) {
        // The title of an open window still has the name when the row of the firm is gone.
        const QString name = wContentWindow::ofFirma(firm).last()->windowTitle();
        if (isDeleted(u"FIRMA"_s, firm))
            Session::current().showAlert(u"Die Firma '%1' wurde gelöscht."_s.arg(name));
        else if (!grantAccess(Access::FirmaOeffnen, firm))
            Session::current().showAlert(u"Sie haben keinen Zugriff mehr auf die Firma '%1'."_s.arg(name));
        else
            continue;
        closeWindows(firm);
    }
}

} // namespace

CatchUp::CatchUp()
{
    // What was written before the start counts as seen, so the first look doesn't load everything
    // again.
    if (const std::shared_ptr<Database> business = Session::current().business)
        m_seen = {business->writtenByOthers(), QDate::currentDate()};
    m_pause.setSingleShot(true);
    connect(&m_pause, &QTimer::timeout, this, [this] { look(); });
    m_pause.start(usualPause);
    qApp->installEventFilter(this);
}

bool CatchUp::eventFilter(QObject *object, QEvent *event)
{
    switch (event->type()) {
    case QEvent::ApplicationActivate:
        m_pause.start(clickPause); // what was clicked then still stands where it was seen
        break;
    case QEvent::KeyPress:
    case QEvent::MouseButtonPress:
    case QEvent::Wheel:
        // Puts the look off to at least 2.5 seconds from now but doesn't bring a later one
        // forward: 100 ms left become 2500, 40000 stay.
        m_pause.start(std::max(usualPause, m_pause.remainingTime()));
        break;
    default:
        break;
    }
    // The filter only watches; the event goes on to its object.
    return QObject::eventFilter(object, event);
}

// Where lists take long to load, they are loaded less often.
void CatchUp::look(QDate today)
{
    qint64 taken = 0;
    const std::shared_ptr<Database> business = Session::current().business;
    if (business && !business->inTransaction())
        business->writeJournalBack(); // also behind an open dialog
    if (!isBusy()) {
        const auto written = business->writtenByOthers();
        const std::pair seen{written, today};
        // The new state is remembered before anything is done about it, so the same change isn't
        // handled again at the next look, even if renewUser() ends this one. Without a mark from
        // the database the remembered state stays untouched.
        if (written && std::exchange(m_seen, seen) != seen && renewUser()) {
            if (SaveGlobalPreferences()) // else they would be lost
                LoadGlobalPreferences();
            closeFirms();
            QElapsedTimer loading;
            loading.start();
            for (cWindowDokument *window : cWindowDokument::windows())
                window->catchUp();
            taken = loading.elapsed();
        }
    }
    // The pause is twenty times the loading time within its limits: 50 ms give the usual 2500, 500
    // ms give 10000, and from 3 seconds on it stays at 60000.
    m_pause.start(std::clamp<int>(20 * int(taken), usualPause, longestPause));
}
