#include "views/vehicles/tuevdurchfuehren.h"

#include "content/editors.h"
#include "content/pagewindow.h"
#include "content/runoverrows.h"
#include "rules/rules.h"

#include <QGuiApplication>

static QString postponedKey(RowId firma)
{
    return u"SkipTuevTermin_"_s + QString::number(firma);
}

static QString describe(const cFahrzeug &vehicle)
{
    return QString::fromUtf16(rulesOf(homeOf(edition())).dueInspectionOf) + u"Fahrzeug: "_s +
           (vehicle.typ.isEmpty() ? vehicle.kennzeichen : vehicle.typ + u" ("_s + vehicle.kennzeichen + u')');
}

wTuevDurchfuehren::wTuevDurchfuehren(const PageCall &call)
    : cContentViewContainer(call),
      rows{{{{.name = u"ID"_s}},
            {{.name = u" "_s, .width = 28, .userResizable = false, .sortDirection = 0},
             [](const Due &due) { return Cell::checkBox(due.checked); },
             into(&Due::checked)},
            {{.name = u"Vorgang"_s, .width = 110},
             [](const Due &) { return Cell(QString::fromUtf16(rulesOf(homeOf(edition())).dueInspection)); }},
            {{.name = u"Datum"_s, .width = 90}, [](const Due &due) { return Cell(due.vehicle->tuev); }},
            {{.name = u"Zuletzt ausgeführt"_s, .width = 120},
             [](const Due &due) { return Cell(due.vehicle->letzterTuev); }},
            {{.name = u"Info"_s, .width = u"1*"_s},
             [](const Due &due) { return Cell(describe(*due.vehicle)); }}}},
      commands(LBBrowser, Access::Fahrzeuge, call.context.GetFirmaID())
{
    LBBrowser.setFrameShape(QFrame::NoFrame);
    LBBrowser.missing = u"Heute ist nichts zu erledigen"_s;
    const auto edit = [this] { EditTuevTermin(); };
    commands.add({.caption = u"Tüv-Termin bearbeiten..."_s, .rows = ListCommand::One, .action = edit});
    LBBrowser.NewChange.also([this] { FireInfo(); });
    LBBrowser.NewCellAction = [this](int row, int) { ticked(row); };
    PBHeuteNicht.NewAction = [this] { postpone(); };
    PBOK.NewAction = [this] { Execute(); };
    setLayout(column({fill(LBBrowser), row({stretch(), PBHeuteNicht, PBOK, space(4)})}));
}

bool wTuevDurchfuehren::offers(ControlEigenschaft command) const
{
    return command == cmd_update || (command == cmd_actionMenu && LBBrowser.SelCount() == 1);
}

bool wTuevDurchfuehren::SelectCommand(ControlEigenschaft command, const QVariant &)
{
    if (command == cmd_update)
        ShowToDos();
    return command == cmd_update;
}

// What was unticked stays so; what has come since is ticked.
void wTuevDurchfuehren::ShowToDos()
{
    FireInfo(InfoTyp::Laden);
    QSet<RowId> unticked;
    for (const Due &known : rows.records()) {
        if (!known.checked)
            unticked += known.GetRowID();
    }
    ErrorList errors;
    std::vector<Due> due;
    for (const cFahrzeug &vehicle :
         cFahrzeug::GetListTuev(CreateQueryContext(), errors, mDateTime::GetCurrentDate()))
        due.push_back({std::make_shared<cFahrzeug>(vehicle), !unticked.contains(vehicle.GetRowID())});
    rows.assign(std::move(due));
    LBBrowser.reload();
    enableButtons();
    FireInfo(InfoTyp::Geladen);
    Session::current().showErrors(errors);
}

// With the Alt key all others are ticked or unticked, too.
void wTuevDurchfuehren::ticked(int changed)
{
    if (QGuiApplication::keyboardModifiers() & Qt::AltModifier) {
        for (Due &due : rows.records())
            due.checked = rows[changed].checked;
        LBBrowser.redraw();
    }
    enableButtons();
}

void wTuevDurchfuehren::enableButtons()
{
    PBOK.setEnabled(std::ranges::any_of(rows.records(), &Due::checked));
    PBHeuteNicht.setEnabled(rows.size() > 0);
}

void wTuevDurchfuehren::EditTuevTermin()
{
    openEditor(Content::Fahrzeuge, toEdit(Access::Fahrzeuge, LBBrowser.GetRowID()), CreateQueryContext(),
               LBBrowser.GetRowID(), this);
}

void wTuevDurchfuehren::Execute()
{
    if (!AccessOK(Access::Fahrzeuge, Right::Aendern))
        return;
    std::vector<RowId> ticked;
    for (const Due &due : rows.records()) {
        if (due.checked)
            ticked.push_back(due.GetRowID());
    }
    const QDate today = mDateTime::GetCurrentDate();
    const QDate sameDay(today.year() + 2, today.month(), today.day());
    int executed = 0;
    RowsJob job{.title = u"Ausführen ..."_s,
                .statistic = u"Noch auszuführen: "_s,
                .failure = u"Beim Ausführen der Tüv-Termine sind Fehler aufgetreten!"_s};
    const bool succeeded = runOverRecords<cFahrzeug>(
        CreateQueryContext(), ticked, job, [&](cFahrzeug &vehicle, ErrorList &errors) {
            vehicle.letzterTuev = today;
            vehicle.tuev = sameDay.isValid() ? sameDay : QDate(today.year() + 2, 3, 1);
            if (!vehicle.Save(errors))
                return fail(errors, u"Das Fahrzeug mit der ID '%1' konnte nicht gesichert werden!"_s.arg(
                                        vehicle.fahrzeug_id));
            job.failure = u"Es wurden %1 Tüv-Termine ausgeführt, beim Ausführen von weiteren "
                          "Tüv-Terminen sind Fehler aufgetreten!"_s.arg(++executed);
            return true;
        });
    if (succeeded)
        Session::current().showAlert(executed > 0 ? u"Es wurden %1 Tüv-Termine ausgeführt!"_s.arg(executed)
                                                  : u"Es wurden keine Tüv-Termin ausgeführt!"_s);
    changed(GetFirmaID(), Content::Fahrzeuge);
    changed(GetFirmaID(), Content::HeuteZuErledigen);
}

// For this user and firm.
void wTuevDurchfuehren::postpone()
{
    pListUser()->SetString(postponedKey(GetFirmaID()), mDateTime::GetSQLDate(mDateTime::GetCurrentDate()));
    if (iPageWindow *window = dokumentContainer())
        window->OpenPreferredWindows();
}

bool wTuevDurchfuehren::CheckToDos(const iQueryContext &context)
{
    const QDate today = mDateTime::GetCurrentDate();
    return pListUser()->GetDate(postponedKey(context.GetFirmaID())) != today &&
           cFahrzeug::GetTODOAnzahlTuev(context) > 0;
}
