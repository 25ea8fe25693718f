#include "views/exchange/textimporthandler.h"

#include "business/journeys/eingaben.h"
#include "business/journeys/fahrt.h"
#include "business/masterdata/konto.h"
#include "business/vehicles/fahrzeug.h"
#include "content/listcells.h"
#include "core/progress.h"
#include "core/session.h"
#include "views/exchange/importfile.h"

#include <QApplication>
#include <QFileInfo>
#include <QPainter>
#include <algorithm>
#include <numeric>

std::vector<cListboxColumn> ImportRows::columns() const
{
    std::vector<cListboxColumn> columns{{.name = import ? u"Zeile"_s : QString(), .width = 70}};
    if (import)
        for (const TextFieldName &field : import->fields)
            columns.push_back({.name = field.name, .width = 70});
    return columns;
}

Cell ImportRows::cell(int row, int column) const
{
    const cImportRow &read = at(row);
    Cell cell;
    if (column == 0) {
        cell = Cell(QString::number(row + 1));
        cell.check = read.checked;
        if (!read.message.isEmpty())
            cell.icon = icon(u"dialog-warning"_s);
        cell.toolTip = QString(read.message).replace(u'\r', u'\n');
    } else {
        cell = Cell(read.field.value(column - 1));
        if (read.wrong.contains(column - 1))
            cell.toolTip = u"#Fehler!"_s;
        if (isOffered(column))
            cell.room = KnownTexts::arrowWidth;
    }
    if (!read.checked)
        cell.colour = faintColour();
    return cell;
}

void ImportRows::edit(int row, int column, const QVariant &value)
{
    cImportRow &edited = at(row);
    if (column == 0) {
        edited.checked = value.toBool();
    } else {
        edited.field.resize(std::max<qsizetype>(column, edited.field.size()));
        edited.field[column - 1] = value.toString();
    }
}

cTextImportHandler::cTextImportHandler()
    : m_known(LBBrowser, m_rows,
              {.offers = [this](int, int column) { return m_rows.isOffered(column); },
               .known = [this](int column) { return known(column); },
               .opens = [this](int row) { selectAgain(row); },
               .chosen = [this](int, int column, const QString &text) { fillSelected(column, text); }})
{
    LBBrowser.setAccessibleName(u"Importierte Datensätze"_s);
    LBBrowser.sortable = false;
    LBBrowser.setFrameShape(QFrame::NoFrame);
    LBBrowser.setToolTip(
        u"Importierte Datensätze. Die Einträge lassen sich per Doppelklick direkt bearbeiten."_s);
    EFMessage.setToolTip(u"Die Fehlermeldungen für die ausgewählte Zeile in der Importliste"_s);
    EFMessage.setReadOnly(true);
    EFMessage.viewport()->setBackgroundRole(QPalette::Base);
    EFMessage.setFixedHeight(120);
    EFMessage.hide();
    EFMessage.setAccessibleName(u"Meldung"_s);
    setLayout(flush(column({fill(LBBrowser), EFMessage})));
    setFocusProxy(&LBBrowser);

    LBBrowser.NewChange = [this] {
        showMessage();
        ImportAuswahlChange();
    };
    LBBrowser.NewKeyDown = [this](const Key &key) { return keyDownInList(key); };
    LBBrowser.NewConstructContextualMenu = [this](QMenu &menu) { fillMenu(menu); };
    LBBrowser.NewCellAction = [this](int row, int column) {
        if (column == 0 && QApplication::keyboardModifiers() & Qt::AltModifier)
            return SetMarkAll(m_rows.at(row).checked ? Mark::Set : Mark::Clear);
        if (column > 0) {
            m_hasEntries = true;
            m_entered[m_rows.fieldOf(column)] << m_rows.at(row).field[column - 1];
        }
        rowsChanged({row});
    };
    LBBrowser.NewCellTextPaint.also([this](QPainter &painter, QRect place, int row, int column) {
        paintFrame(painter, place, row, column);
        return false;
    });
    LBBrowser.NewMouseDown = [this](const Mouse &) {
        m_selected = LBBrowser.selectedRows();
        return false;
    };
}

bool cTextImportHandler::LoadText(const iQueryContext &context, RowId id)
{
    clear();
    ErrorList errors;
    const auto definition = byId<cImport>(context, errors, id);
    if (!definition)
        fail(errors, u"Die Importdefinition konnte nicht geladen werden!"_s);
    const QString file = definition ? chooseImportFile(*definition) : QString();
    if (!file.isEmpty()) {
        auto import = std::make_unique<TextImport>(context, *definition);
        const bool isLarge = QFileInfo(file).size() >= 1'000'000;
        auto progress = isLarge ? progressFor({.title = u"Datei einlesen..."_s, .canStop = false}) : nullptr;
        const bool isRead = import->load(file, errors);
        progress.reset();
        if (isRead) {
            m_context = context;
            m_loaded = import->rows.size();
            m_rows.bereich = definition->bereich;
            m_rows.import = std::move(import);
            LBBrowser.reloadColumns();
            LBBrowser.SetAutoColumnWidth();
        }
    }
    Session::current().showErrors(errors);
    return m_rows.import != nullptr;
}

void cTextImportHandler::clear()
{
    LBBrowser.SelectNone();
    m_rows.import.reset();
    m_loaded = 0;
    m_hasEntries = false;
    m_entered.clear();
    EFMessage.hide();
    LBBrowser.reloadColumns();
}

ImportResult cTextImportHandler::ImportData(Progress &progress)
{
    LBBrowser.SelectNone();
    ImportResult result = m_rows.import->run(progress);
    m_hasEntries &= SelectImportCount() > 0;
    EFMessage.setVisible(m_rows.size() > 0 && !result.stopped);
    LBBrowser.reload();
    LBBrowser.SetAutoColumnWidth(); // refused rows have a mark
    LBBrowser.setListIndex(0);
    return result;
}

int cTextImportHandler::SelectImportCount() const
{
    return m_rows.import ? int(std::ranges::count(m_rows.import->rows, true, &cImportRow::checked)) : 0;
}

QString cTextImportHandler::GetStatusText() const
{
    return (m_loaded == 1 ? u"%1 Importzeile geladen, %2 ausgewählt"_s
                          : u"%1 Importzeilen geladen, davon %2 ausgewählt"_s)
        .arg(m_loaded)
        .arg(SelectImportCount());
}

// Marks

void cTextImportHandler::SetMark(const std::vector<int> &rows, Mark mark)
{
    for (const int row : rows) {
        bool &checked = m_rows.at(row).checked;
        checked = mark == Mark::Set || (mark == Mark::Invert && !checked);
    }
    rowsChanged(rows);
}

void cTextImportHandler::SetMarkAll(Mark mark)
{
    std::vector<int> all(m_rows.size());
    std::iota(all.begin(), all.end(), 0);
    SetMark(all, mark);
}

// Their texts or marks: other odometer readings may fit now.
void cTextImportHandler::rowsChanged(const std::vector<int> &rows)
{
    m_rows.import->checkKmStand(rows.size() == 1 ? rows.front() : -1);
    LBBrowser.redraw();
    showMessage();
    ImportAuswahlChange();
}

// All selected rows become what the first one wasn't.
bool cTextImportHandler::keyDownInList(const Key &key)
{
    const int first = LBBrowser.ListIndex();
    if (key != Qt::Key_Space || !LBBrowser.hasFocus() || (first < 0 && !key.alt()))
        return false;
    if (key.alt())
        SetMarkAll(Mark::Invert);
    else
        SetMark(LBBrowser.selectedRows(), m_rows.at(first).checked ? Mark::Clear : Mark::Set);
    return true;
}

void cTextImportHandler::fillMenu(QMenu &menu)
{
    if (m_rows.size() == 0)
        return;
    const std::pair<QString, Mark> marks[] = {{u"Alle Markierungen setzen"_s, Mark::Set},
                                              {u"Alle Markierungen aufheben"_s, Mark::Clear},
                                              {u"Alle Markierungen umkehren"_s, Mark::Invert}};
    for (const auto &[caption, mark] : marks)
        menu.addAction(caption, this, [this, mark = mark] { SetMarkAll(mark); });
    menu.addSeparator();
    for (int column = 1; column < int(m_rows.columns().size()) && LBBrowser.SelCount() > 0; ++column)
        if (m_rows.isOffered(column))
            m_known.fill(*menu.addMenu(m_rows.fieldOf(column)), LBBrowser.ListIndex(), column);
}

// Cells

static QStringList namesOf(const std::vector<cKonto> &accounts)
{
    QStringList names;
    for (const cKonto &account : accounts)
        names << account.bezeichnung;
    return names;
}
static QStringList namesOf(const cMenuList &menu)
{
    QStringList names;
    for (const MenuRow &row : menu)
        names << row.name;
    return names;
}

static const struct {
    QStringView bereich, field;
    QStringList (*known)(const iQueryContext &context, ErrorList &errors);
} offeredTexts[] = {
    {u"Fahrten", u"Art",
     [](const iQueryContext &, ErrorList &) { return namesOf(cFahrt::FahrtArtGetMenuList()); }},
    {u"Fahrten", u"Kennzeichen", cFahrzeug::GetListKennzeichen},
    {u"Fahrten", u"FahrerName",
     [](const iQueryContext &context, ErrorList &errors) {
         return cFahrer::GetListName(context, errors, cFahrer::NameVorname);
     }},
    {u"Fahrten", u"GrundDerFahrt",
     [](const iQueryContext &context, ErrorList &errors) {
         return namesOf(eingabenInFahrten.GetGruende(context, errors));
     }},
    {u"Belege", u"Belegtext",
     [](const iQueryContext &context, ErrorList &errors) {
         return namesOf(cKonto::BelegartGetList(context, errors));
     }},
    {u"Belege", u"Zahlungsart",
     [](const iQueryContext &context, ErrorList &errors) {
         return namesOf(cKonto::ZahlungsArtGetList(context, errors));
     }},
};

bool ImportRows::isOffered(int column) const
{
    const QString field = fieldOf(column);
    return std::ranges::any_of(offeredTexts, [&](const auto &offered) {
        return offered.field == field && sameText(offered.bereich, bereich);
    });
}

// Those that there are, and then what the user has entered for them here: other rows may need it, too.
QStringList cTextImportHandler::known(int column) const
{
    ErrorList errors; // are told when the rows are saved
    const QString field = m_rows.fieldOf(column);
    const auto offered = std::ranges::find_if(offeredTexts, [&](const auto &one) {
        return one.field == field && sameText(one.bereich, m_rows.bereich);
    });
    QStringList texts = offered->known(m_context, errors);
    for (const QString &text : m_entered.value(field))
        if (!texts.contains(text))
            texts << text;
    return texts;
}

// The click on the arrow of its cell has left only this row selected.
void cTextImportHandler::selectAgain(int row)
{
    if (std::ranges::binary_search(m_selected, row))
        LBBrowser.select(m_selected);
}

void cTextImportHandler::fillSelected(int column, const QString &text)
{
    const std::vector<int> rows = LBBrowser.selectedRows();
    for (const int one : rows)
        m_rows.edit(one, column, text);
    m_hasEntries = true;
    LBBrowser.SetAutoColumnWidth();
    rowsChanged(rows);
}

void cTextImportHandler::paintFrame(QPainter &painter, QRect place, int row, int column)
{
    if (column == 0 ||
        (!m_rows.at(row).wrong.contains(column - 1) && m_rows.at(row).field.value(column - 1) != u"#Wert!"))
        return;
    const QPen before = painter.pen();
    painter.setPen(warningColour());
    painter.drawRect(place.adjusted(0, 0, -1, -1));
    painter.setPen(before);
}

void cTextImportHandler::showMessage()
{
    const int row = LBBrowser.ListIndex();
    const cImportRow *read = row < 0 ? nullptr : &m_rows.at(row);
    EFMessage.setText(!read ? QString()
                      : read->checked
                          ? read->message
                          : QStringList{u"Die Zeile ist nicht für den Import markiert!"_s, read->besides}
                                .join(u'\r')
                                .trimmed());
}
