#include "views/settings/benutzerverwaltung.h"

#include "business/users/currentuser.h"
#include "content/editors.h"
#include "content/listcells.h"
#include "content/runoverrows.h"
#include "core/session.h"
#include "views/settings/systemkennwort.h"

#include <QClipboard>

static const QString copiedRights = u"application/x-zobb"_s; // of the user with this identifier

static RowId copiedUser()
{
    const QMimeData *data = QGuiApplication::clipboard()->mimeData();
    return data ? data->data(copiedRights).toLongLong() : 0;
}

static bool isLocked(const cBenutzer &user)
{
    return !currentUser().IsAdmin() && user.GetRowID() != currentUser().GetRowID();
}

wBenutzerverwaltung::wBenutzerverwaltung() : cWindowDokument(u"Benutzer"_s)
{
    const auto column = [](const QString &name, const QString &width) {
        return cListboxColumn{.name = name, .width = width, .maxWidth = u"80%"_s, .defaultColumn = true};
    };
    benutzer.setColumns({
        {{.name = u" "_s,
          .width = 28,
          .alignment = Align::Center,
          .userResizable = false,
          .defaultColumn = true},
         [](const cBenutzer &user) {
             return lockCell(isLocked(user), u"Nur der Administrator kann andere bearbeiten"_s);
         }},
        {column(u"Benutzer"_s, u"6*"_s), &cBenutzer::benutzername},
        {column(u"Zeichen"_s, u"2*"_s), &cBenutzer::namenszeichen},
        {column(u"Abteilung"_s, u"4*"_s), &cBenutzer::abteilung},
        {column(u"Funktion"_s, u"4*"_s), &cBenutzer::funktion},
    });
    benutzer.style = [](const cBenutzer &user, Cell &cell) {
        cell.bold = user.IsAdmin() || user.GetRowID() == currentUser().GetRowID();
    };
    LBBenutzer.reloadColumns();
    setLayout(::column({
        fill(LBBenutzer),
        STHinweis,
        row({fill(BBZugriffsrechteKopieren), fill(BBZugriffsrechteZuweisen)}),
        separator(),
        row({CBAdd, CBDuplicate, CBDelete, CBAktion, stretch(), PBBearbeiten}),
    }));
    setMinimumSize(500, 370);

    addCommands();
    CBAktion.NewMenu = [this](QMenu &menu) {
        menu.addAction(u"Kennwort des Benutzers 'System'..."_s, [this] { setSystemPassword(); });
    };

    SetPropertys(u"wBenutzerverwaltung2"_s);
    LBBenutzer.keepWidths(pList, u"LBBenutzer_ColumnWidths"_s);
    LoadUserList();
}

void wBenutzerverwaltung::LoadUserList(RowId selected)
{
    catchUp();
    if (selected == 0 || !LBBenutzer.SelectViaRowID(selected))
        LBBenutzer.SelectNone();
}

void wBenutzerverwaltung::catchUp()
{
    ErrorList errors;
    benutzer.assign(cBenutzer::GetList(iQueryContext(), errors));
    Session::current().showErrors(errors);
    const bool isOpen = std::ranges::any_of(benutzer.records(), [](const cBenutzer &user) {
        return user.IsAdmin() && user.GetKennwortLogin().isEmpty();
    });
    STHinweis.setVisible(currentUser().IsAdmin() && benutzer.size() > 1 && isOpen);
    LBBenutzer.reload();
    CBAktion.setEnabled(currentUser().IsAdmin());
}

void wBenutzerverwaltung::addCommands()
{
    using enum ListCommand::Rows;
    const auto admin = [] { return currentUser().IsAdmin(); };
    const auto chosen = [this]() -> const cBenutzer & { return benutzer[LBBenutzer.ListIndex()]; };
    const auto other = [=] { return admin() && !chosen().IsAdmin(); };
    commands.add({.command = cmd_add,
                  .caption = u"Neu..."_s,
                  .action = [this] { edit(0); },
                  .offered = admin,
                  .button = &CBAdd});
    commands.add({.command = cmd_edit,
                  .caption = u"Bearbeiten..."_s,
                  .rows = One,
                  .action = [this] { edit(LBBenutzer.GetRowID()); },
                  .offered = [=] { return !isLocked(chosen()); },
                  .button = &PBBearbeiten});
    commands.add({.command = cmd_duplicate,
                  .caption = u"Duplizieren..."_s,
                  .rows = One,
                  .action = [this] { edit(-LBBenutzer.GetRowID()); },
                  .offered = other,
                  .button = &CBDuplicate});
    commands.add({.command = cmd_delete,
                  .caption = u"Löschen..."_s,
                  .rows = Some,
                  .action = [this] { deleteSelected(); },
                  .offered = admin,
                  .button = &CBDelete});
    commands.add({.caption = BBZugriffsrechteKopieren.caption(),
                  .rows = One,
                  .action = [this] { copyRights(); },
                  .group = 1,
                  .offered = other,
                  .button = &BBZugriffsrechteKopieren});
    commands.add({.caption = BBZugriffsrechteZuweisen.caption(),
                  .rows = Some,
                  .action = [this] { assignRights(); },
                  .group = 1,
                  .offered = [=] { return admin() && copiedUser() != 0; },
                  .button = &BBZugriffsrechteZuweisen});
}

void wBenutzerverwaltung::edit(RowId id)
{
    const auto closed = openEditor(Content::Benutzer, toEdit(Access::Frei, id), iQueryContext(), id, this);
    if (closed->resultButton != cDialogParams::Ok)
        return;
    if (closed->rowID == currentUser().GetRowID())
        Session::current().reloadRights();
    LoadUserList(closed->rowID);
}

void wBenutzerverwaltung::deleteSelected()
{
    const Noun users{Noun::Der, u"Benutzer"_s, u"Benutzer"_s};
    if (Session::current().ask(deleteQuestion(users, LBBenutzer.SelCount())) != Answer::Ok)
        return;
    runOverRecords<cBenutzer>(iQueryContext(), LBBenutzer.selectedIds(), deleteJob(users),
                              [](cBenutzer &user, ErrorList &errors) { return user.Delete(errors); });
    LoadUserList();
}

void wBenutzerverwaltung::copyRights()
{
    auto *data = new QMimeData;
    data->setData(copiedRights, QByteArray::number(LBBenutzer.GetRowID()));
    QGuiApplication::clipboard()->setMimeData(data);
}

// As they are stored now. The administrator needs none.
void wBenutzerverwaltung::assignRights()
{
    const RowId from = copiedUser();
    const iQueryContext context;
    ErrorList errors;
    cBenutzer source(context);
    if (!source.Load(from, errors)) {
        fail(errors, u"Der Benutzer (Quelle) konnte nicht geladen werden!"_s);
        return Session::current().showErrors(errors);
    }
    for (const RowId id : LBBenutzer.selectedIds()) {
        cBenutzer target(context);
        if (id == from)
            continue;
        if (!target.Load(id, errors)) {
            fail(errors, u"Der Benutzer (Ziel) konnte nicht geladen werden!"_s);
            break;
        }
        if (target.IsAdmin())
            continue;
        target.zugriff = source.zugriff;
        if (!target.Save(errors)) {
            fail(errors, u"Der Benutzer (Ziel) konnte nicht gesichert werden!"_s);
            break;
        }
    }
    Session::current().showErrors(errors);
}

void wBenutzerverwaltung::setSystemPassword()
{
    wSystemKennwort dialog;
    ErrorList errors;
    if (dialog.ask() && !mBenutzer::SetSystemKennwort(iQueryContext(), dialog.EFKennwort.text(), errors))
        Session::current().showErrors(errors);
}
