#include "settings/benutzerverwaltung.h"

#include "content/runoverrows.h"
#include "records/currentuser.h"
#include "settings/benutzerbearbeiten.h"
#include "settings/systemkennwort.h"
#include "ui/messages.h"
#include "ui/style.h"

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

static bool adminIsOpen(const RecordRows<cBenutzer> &users)
{
    for (int row = 0; row < users.size(); ++row) {
        if (users[row].IsAdmin() && users[row].GetKennwortLogin().isEmpty())
            return true;
    }
    return false;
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
             return isLocked(user) ? Cell(icon(u"lock"_s), u"Nur der Administrator kann andere bearbeiten"_s)
                                   : Cell();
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

    LBBenutzer.NewChange = [this] { enableButtons(); };
    LBBenutzer.NewDoubleClick = [this](const Mouse &) { editSelected(); };
    LBBenutzer.NewCommand = [this](RowCommand command) {
        switch (command) {
        case RowCommand::Edit:
            editSelected();
            return true;
        case RowCommand::Duplicate:
            CBDuplicate.click();
            return true;
        case RowCommand::Delete:
            CBDelete.click();
            return true;
        default:
            return false;
        }
    };
    BBZugriffsrechteKopieren.NewAction = [this] { copyRights(); };
    BBZugriffsrechteZuweisen.NewAction = [this] { assignRights(); };
    CBAdd.NewAction = [this] { edit(0); };
    CBDuplicate.NewAction = [this] { edit(-LBBenutzer.GetRowID()); };
    CBDelete.NewAction = [this] { deleteSelected(); };
    PBBearbeiten.NewAction = [this] { editSelected(); };
    CBAktion.NewMenu = [this](QMenu &menu) {
        menu.addAction(u"Kennwort des Benutzers 'System'..."_s, [this] { setSystemPassword(); });
    };

    SetPropertys(u"wBenutzerverwaltung2"_s);
    LBBenutzer.keepWidths(pList, u"LBBenutzer_ColumnWidths"_s);
    LoadUserList();
}

void wBenutzerverwaltung::LoadUserList(RowId selected)
{
    ErrorList errors;
    benutzer.assign(cBenutzer::GetList(iQueryContext(), errors));
    if (!errors.isEmpty())
        Session::current().showErrors(errors);
    STHinweis.setVisible(currentUser().IsAdmin() && benutzer.size() > 1 && adminIsOpen(benutzer));
    LBBenutzer.reload();
    if (selected == 0 || !LBBenutzer.SelectViaRowID(selected))
        LBBenutzer.SelectNone();
    enableButtons();
}

void wBenutzerverwaltung::enableButtons()
{
    const bool admin = currentUser().IsAdmin();
    const int count = LBBenutzer.SelCount();
    const cBenutzer *one = count == 1 ? &benutzer[LBBenutzer.ListIndex()] : nullptr;
    const bool other = admin && one && !one->IsAdmin();
    CBAdd.setEnabled(admin);
    CBAktion.setEnabled(admin);
    CBDuplicate.setEnabled(other);
    CBDelete.setEnabled(admin && count > 0);
    PBBearbeiten.setEnabled(one && !isLocked(*one));
    BBZugriffsrechteKopieren.setEnabled(other);
    BBZugriffsrechteZuweisen.setEnabled(admin && count > 0 && copiedUser() != 0);
}

void wBenutzerverwaltung::edit(RowId id)
{
    const int mode = id == 0 ? cDialogParams::New : id > 0 ? cDialogParams::Edit : cDialogParams::Duplicate;
    const auto params = std::make_shared<cDialogParams>(id, mode);
    params->resultButton = cDialogParams::Cancelled;
    wBenutzerBearbeiten({Content::Benutzer, iQueryContext(), params}).run();
    if (params->resultButton != cDialogParams::Ok)
        return;
    if (params->rowID == currentUser().GetRowID())
        Session::current().reloadRights();
    LoadUserList(params->rowID);
}

void wBenutzerverwaltung::editSelected()
{
    if (PBBearbeiten.isEnabled())
        edit(LBBenutzer.GetRowID());
}

std::vector<RowId> wBenutzerverwaltung::selectedUsers() const
{
    std::vector<RowId> users;
    for (const int row : LBBenutzer.selectedRows())
        users.push_back(benutzer.id(row));
    return users;
}

void wBenutzerverwaltung::deleteSelected()
{
    const QString question = LBBenutzer.SelCount() == 1
                                 ? u"Möchten Sie den ausgewählten Benutzer endgültig löschen?"_s
                                 : u"Möchten Sie die ausgewählten Benutzer endgültig löschen?"_s;
    if (Session::current().ask(DeleteConfirm(question)) != Answer::Ok)
        return;
    runOverRecords<cBenutzer>(iQueryContext(), selectedUsers(),
                              {.title = u"Benutzer löschen..."_s,
                               .statistic = u"Noch zu löschende Objekte: "_s,
                               .failure = u"Ein oder mehrere Benutzer konnten nicht gelöscht werden!"_s},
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
    for (const RowId id : selectedUsers()) {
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
    if (!errors.isEmpty())
        Session::current().showErrors(errors);
}

void wBenutzerverwaltung::setSystemPassword()
{
    wSystemKennwort dialog;
    dialog.runModal();
    ErrorList errors;
    if (dialog.entered && !mBenutzer::SetSystemKennwort(iQueryContext(), *dialog.entered, errors))
        Session::current().showErrors(errors);
}
