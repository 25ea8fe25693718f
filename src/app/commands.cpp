/*
 * Carries out commands of the application that belong to no single page: switching between firms,
 * handling windows, papers, the change of user and the deletion of settings. Most of them act on
 * the main window at the top, and do nothing when there is none. Those that delete something ask
 * first and stop at a cancelled question.
 */
#include "app/commands.h"

#include "app/login.h"
#include "app/quitting.h"
#include "business/firm/firma.h"
#include "business/users/currentuser.h"
#include "content/editors.h"
#include "core/session.h"
#include "mainwindow/contentwindow.h"
#include "persistence/preferences.h"
#include "print/printersetup.h"
#include "ui/controls.h"

RowId currentFirm()
{
    // 0 stands for no open main window. The callers use it as a condition or as a firm that
    // matches none in the list.
    const auto *window = wContentWindow::GetTop();
    return window ? window->GetFirmaID() : 0;
}

static void showFirm(RowId firma)
{
    // A firm that is open already gets its last window brought to the front instead of a further
    // one.
    const auto windows = wContentWindow::ofFirma(firma);
    if (windows.isEmpty())
        wContentWindow::OpenFirma(firma);
    else
        windows.last()->toFront();
}

void fillFirmMenu(QMenu &menu)
{
    // Filled from the start each time, so new, renamed and deleted firms and the tick are right
    // whenever it is called.
    menu.clear();
    ErrorList errors; // the firm management shows them
    const RowId current = currentFirm();
    for (const cFirma &firma : cFirma::GetList(iQueryContext(), errors)) {
        // The action keeps the id and not the firm, since the list it comes from is gone when the
        // item is chosen.
        const RowId id = firma.GetRowID();
        QAction *item = menu.addAction(plainCaption(firma.name), [id] { showFirm(id); });
        item->setCheckable(true);
        item->setChecked(id == current);
    }
}

void cloneWindow()
{
    // The copy opens with the same content as the original, or with none chosen if the original
    // shows nothing yet.
    if (auto *window = wContentWindow::GetTop())
        window->CloneFenster(window->contentAktuell() ? window->contentAktuell()->bereichIdent()
                                                      : Content::KeineAuswahl);
}

void enterJourney()
{
    // The journey needs a firm to belong to, and that comes from the context of the top window.
    if (auto *window = wContentWindow::GetTop())
        openEditor(Content::Fahrten, toEdit(Access::Fahrten, 0), window->CreateQueryContext(), 0, window);
}

void closeWindow()
{
    // Takes whatever window is active, which may be a dialog. Zooming and minimising below go to
    // the frontmost document window instead.
    if (QWidget *window = QApplication::activeWindow())
        window->close();
}

void zoomWindow()
{
    if (auto *window = cWindowDokument::frontMost())
        window->setWindowState(window->windowState() ^ Qt::WindowMaximized);
}

void minimiseWindow()
{
    if (auto *window = cWindowDokument::frontMost())
        window->showMinimized();
}

void choosePaper()
{
    cPrinterSetup::GetPrinterSetup({}, true, cPrinterSetup::KeineAngabe);
}

void deletePapers()
{
    const Question question{.message = u"Möchten Sie alle vorhandenen Papierformate löschen?"_s,
                            .explanation = u"Dies kann bei verschiedenen Druckproblemen hilfreich sein. "
                                           u"Bitte legen Sie danach ein neues Papierformat an."_s,
                            .ok = u"Löschen"_s,
                            .icon = Question::Caution};
    const Session &session = Session::current();
    if (session.ask(question) != Answer::Ok)
        return;
    // If nothing was deleted no message appears. The choice of a new paper follows in either case,
    // as the question has announced.
    const int deleted = mPrint::DeletePrinterSetups();
    if (deleted == 1)
        session.showAlert(u"Es wurde 1 Papierformatdatei gelöscht!"_s);
    else if (deleted > 1)
        session.showAlert(u"Es wurden %1 Papierformatdateien gelöscht!"_s.arg(deleted));
    choosePaper();
}

void changeUser()
{
    const Question question{.message =
                                u"Möchten Sie die aktuelle Firma schließen und sich danach neu anmelden?"_s,
                            .icon = Question::Caution};
    // Without an open firm there is nothing to close, so the question is left out.
    if (currentFirm() && Session::current().ask(question) != Answer::Ok)
        return;
    // The order matters: the windows save their preferences while they are still open, and those
    // of the user are saved before login() can put another in his place.
    wContentWindow::PreferencesSave();
    // If a window stays open, the change ends here and the same user goes on working.
    if (!closeMainWindows())
        return;
    SaveUserPreferences();
    // What was cached about the firm for the former user must not be found by the next one.
    iCurrentFirm::ClearCache();
    login();
}

void deleteSettings()
{
    const Session &session = Session::current();
    // Asked before any question, so who lacks the right isn't led through a dialog first.
    if (!grantAccess(Access::EinstellungenLoeschen, currentFirm(), Right::Zugriff, true))
        return;
    const Question own{.message = u"Möchten Sie die Einstellungen löschen?"_s,
                       .ok = u"Löschen"_s,
                       .icon = Question::Caution};
    const Question ownOrAll{.message =
                                u"Möchten Sie nur die eigenen Einstellungen oder aber die Einstellungen "
                                u"aller Benutzer löschen?"_s,
                            .ok = u"Eigene Einstellungen"_s,
                            .other = u"Alle Einstellungen"_s,
                            .icon = Question::Caution};
    // Administrators alone get the button for the settings of everybody. For others the question
    // has no third answer, so Answer::Other below can't come from them.
    const Answer answer = session.ask(currentUser().IsAdmin() ? ownOrAll : own);
    if (answer == Answer::Cancel)
        return;
    // Comes after the question, so cancelling leaves the settings of the windows as they are.
    wContentWindow::PreferencesClear();
    ErrorList errors;
    // Ok means the user's own settings in both questions; only the button "Alle Einstellungen"
    // gives everybody.
    const RowId whose = answer == Answer::Other ? cBLFunctions::everybody : session.userId;
    if (cBLFunctions::PrefsDeleteUser(whose, errors))
        return session.showAlert(u"Die Einstellungen wurden gelöscht!"_s);
    fail(errors, u"Beim Löschen der Einstellungen sind Fehler aufgetreten!"_s);
    session.showErrors(errors);
}
