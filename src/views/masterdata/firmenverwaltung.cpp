/*
 * Lists the firms and starts what can be done with them: open, make, edit, copy and delete. The
 * commands take the selected row and lead to the firm's own window or to the editor. Which firms
 * are open isn't stored here; isOpen() asks for their windows whenever a cell needs it, so a
 * redraw is enough when one comes or goes. Changes to the firms themselves need LoadFirmList(),
 * which reads the whole list again.
 */
#include "views/masterdata/firmenverwaltung.h"

#include "content/editors.h"
#include "core/session.h"
#include "mainwindow/contentwindow.h"
#include "ui/messages.h"
#include "ui/style.h"

#include <QPainter>

// A firm may have several windows; one is enough to count as open.
static bool isOpen(RowId firma)
{
    return !wContentWindow::ofFirma(firma).isEmpty();
}

wFirmenverwaltung::wFirmenverwaltung() : cWindowDokument(u"Firmen"_s)
{
    setColumns();
    LBFirmen.setMultiple(false);
    PBOeffnen.setDefault(true);
    setLayout(column({
        fill(LBFirmen),
        row({CBAdd, CBDuplicate, CBDelete, stretch(), PBBearbeiten, PBOeffnen}),
    }));
    setMinimumSize(680, 370); // with room for long names

    addCommands();
    LBFirmen.NewDoubleClick = [this](const Mouse &) { PBOeffnen.click(); };

    SetPropertys(u"wFirmenverwaltung2"_s);
    returnIsTab = false; // it opens the firm
    LoadFirmList();
}

void wFirmenverwaltung::setColumns()
{
    // The position of the colour column in the list below, counted from 0. It has to follow when
    // columns are moved or added before it, or the paint function fills the wrong cells.
    enum { Farbe = 2 };
    const auto column = [](const QString &name, const ColumnWidth &width, Align alignment) {
        return cListboxColumn{.name = name, .width = width, .alignment = alignment, .userResizable = false};
    };
    firmen.setColumns({
        {column(u"ID"_s, 60, Align::Left)},
        {column(u"Name"_s, u"1*"_s, Align::Left),
         [](const cFirma &firma) {
             Cell cell(firma.name);
             if (isOpen(firma.GetRowID()))
                 cell.icon = icon(u"firm-open"_s);
             return cell;
         }},
        {column(u"Farbe"_s, 60, Align::Center),
         [](const cFirma &firma) {
             return Cell(firma.farbe.HasValue() ? firma.farbe.Value().name() : QString());
         }},
        {column(u"Kontenplan"_s, 120, Align::Center),
         [](const cFirma &firma) {
             return Cell(mLookupAndFormat::FormatKontenplanName(firma.kontenplanID, firma.kontenplan));
         }},
    });
    LBFirmen.reloadColumns();
    LBFirmen.NewCellTextPaint = [this](QPainter &painter, QRect place, int row, int column) {
        const cColor &colour = firmen[row].farbe;
        // Returning false leaves the cell to the list, which writes its text; for a firm without a
        // colour that is empty.
        if (column != Farbe || !colour.HasValue())
            return false;
        const QRect field = place.adjusted(4, 4, -4, -4);
        // The grey field is covered by the colour except for one pixel on each side, which remains
        // as a frame. This keeps a white or very light colour visible.
        painter.fillRect(field, QColor(0xc3c3c3));
        painter.fillRect(field.adjusted(1, 1, -1, -1), colour.Value());
        return true;
    };
}

void wFirmenverwaltung::LoadFirmList()
{
    ErrorList errors;
    // The rows are replaced before the list box reloads, as it draws straight from firmen. Errors
    // are shown last, over a list that already has what could be read.
    firmen.assign(cFirma::GetList(iQueryContext(), errors));
    LBFirmen.reload();
    Session::current().showErrors(errors);
}

// Each asks for its right in the firm that it concerns.
void wFirmenverwaltung::addCommands()
{
    using enum ListCommand::Rows;
    // The commands with One act on the selected row; "Neu" needs none and so works in an empty
    // list too.
    commands.add(
        {.caption = u"Öffnen"_s, .rows = One, .action = [this] { FirmaOpen(); }, .button = &PBOeffnen});
    commands.add({.command = cmd_add,
                  .caption = u"Neu..."_s,
                  .action = [this] { NewFirm(); },
                  .group = 1,
                  .button = &CBAdd});
    commands.add({.command = cmd_edit,
                  .caption = u"Bearbeiten..."_s,
                  .rows = One,
                  .action = [this] { FirmaEdit(LBFirmen.GetRowID(), Right::Aendern); },
                  .group = 1,
                  .button = &PBBearbeiten});
    // The minus sign asks the editor for a copy: firm 7 is passed as -7.
    commands.add({.command = cmd_duplicate,
                  .caption = u"Duplizieren..."_s,
                  .rows = One,
                  .action = [this] { FirmaEdit(-LBFirmen.GetRowID(), Right::Neu); },
                  .group = 1,
                  .button = &CBDuplicate});
    commands.add({.command = cmd_delete,
                  .caption = u"Löschen..."_s,
                  .rows = One,
                  .action = [this] { FirmaDel(); },
                  .group = 1,
                  .button = &CBDelete});
}

// Whoever starts here goes on in the firm's window, where this one would be in the way.
void wFirmenverwaltung::FirmaOpen()
{
    const RowId id = LBFirmen.GetRowID();
    // An open firm gets no second window; the last of those it has comes to the front, and this
    // list stays.
    if (isOpen(id))
        return wContentWindow::ofFirma(id).last()->toFront();
    // Counted before OpenFirma() adds a window. If other windows are open, or the firm can't be
    // opened, the list stays.
    const bool isAlone = windows().size() == 1;
    if (wContentWindow::OpenFirma(id) && isAlone)
        close();
}

void wFirmenverwaltung::FirmaEdit(RowId id, Right right)
{
    const wContentWindow *top = wContentWindow::GetTop();
    // Without a firm's window on top the editor works in the context of firm 0.
    const iQueryContext context(top ? top->GetFirmaID() : 0);
    const QPointer alive(this); // the window of a new firm may have taken its place
    // The right is asked for in the firm concerned, whatever the sign: copying firm 7 needs Neu in
    // firm 7, a new firm asks with 0.
    const auto closed = openEditor(Content::Firmen, {Access::Firmen, right, std::abs(id)}, context, id, this);
    // alive must be tested first, because close() on a destroyed window would crash. The list
    // closes after any accepted edit whose firm is open, so also when an open firm was just
    // changed.
    if (alive && closed->resultButton == cDialogParams::Ok && isOpen(closed->rowID))
        close();
}

void wFirmenverwaltung::FirmaDel()
{
    const RowId id = LBFirmen.GetRowID();
    if (!grantAccess(Access::Firmen, id, Right::Loeschen, true))
        return;
    const Session &session = Session::current();
    Question question =
        DeleteConfirm(u"Möchten Sie die ausgewählte Firma (%1) mit allen Daten endgültig löschen?"_s.arg(
            firmen[LBFirmen.ListIndex()].name));
    question.cancelIsDefault = true; // its years can't be entered again
    if (session.ask(question) != Answer::Ok)
        return;
    if (isOpen(id))
        return session.showAlert(u"Geöffnete Firmen können nicht gelöscht werden!"_s);
    ErrorList errors;
    cFirma firma{iQueryContext()};
    // Delete() works on the loaded record, so it isn't tried when loading fails; both report into
    // the same errors.
    const bool done = firma.Load(id, errors) && firma.Delete(errors);
    if (!done && !errors.isEmpty()) { // else the user has stopped it
        fail(errors, u"Die Firma konnte nicht gelöscht werden!"_s);
        session.showErrors(errors);
    }
    // Also after a failure or a stop, so that the list shows what the database really holds.
    LoadFirmList();
}
