#include "views/exchange/vorlageimportedit.h"

#include "business/firm/firma.h"
#include "content/editors.h"
#include "ui/messages.h"

#include <QGuiApplication>

static const Stammdaten listedAreas[] = {
    Stammdaten::Konten,
    Stammdaten::Kostenstellen,
    Stammdaten::Steuersaetze,
    Stammdaten::Waehrungen,
    Stammdaten::Formulare,
    Stammdaten::Importdefinitionen,
    Stammdaten::Exportdefinitionen,
    Stammdaten::Fahrer,
    Stammdaten::Fahrtvorlagen,
    Stammdaten::Fahrzeuge,
    Stammdaten::Reisevorlagen,
    Stammdaten::Vorgaben,
    Stammdaten::Laender,
    Stammdaten::Pauschalen,
    Stammdaten::Bilder,
};

static Cell cellOfArea(const cVorlageImportEdit::Bereich &row)
{
    Cell cell(nameOf(row.area));
    cell.check = row.isChosen;
    return cell;
}

static Cell cellOfUpdate(const cVorlageImportEdit::Bereich &row)
{
    Cell cell = row.offersUpdate() ? Cell::checkBox(row.isUpdated) : Cell();
    cell.readOnly = !row.offersUpdate();
    return cell;
}

cVorlageImportEdit::cVorlageImportEdit(const PageCall &call)
    : cContentViewContainer(call),
      ExchangeSteps(u"Importieren"_s),
      Quellen(call.context),
      bereiche({{{.name = u"Bereich"_s, .width = u"2*"_s}, cellOfArea, into(&Bereich::isChosen)},
                {{.name = u"Datensätze"_s, .width = u"1*"_s},
                 [](const Bereich &row) { return Cell(row.count ? QString::number(row.count) : u"-"_s); }},
                {{.name = u"Aktualisieren"_s, .width = u"1*"_s}, cellOfUpdate, into(&Bereich::isUpdated)}})
{
    Quellen.NewChange = [this] { LoadListRange(); };
    LBBereich.setMultiple(false);
    LBBereich.sortable = false;
    LBBereich.gridLines = false;
    LBBereich.NewCellAction = [this](int row, int column) { ticked(row, column); };
    LBBereich.NewKeyDown = [this](const Key &key) { return keyPressed(key); };
    CBPassende.NewAction = [this] { loadSources(); };
    SP1.setAreas(Quellen, LBBereich);
    SP1.setMinimumAreas(150, 350);
    const Item country = row({CBPassende, stretch()});
    country.layout->setContentsMargins(12, 8, 12, 8);
    setLayout(flush(
        stepsItem({{u"Bereiche auswählen"_s, flush(column({fill(SP1), country}))}}, u"Daten importieren"_s)));
    NewStep = [this] { EnableToolButtons(); };
    PBForward.NewAction = [this] { DoImport(); };
    PBBackward.NewAction = [this] {
        showStep(0);
        LBBereich.setFocus();
    };
}

void cVorlageImportEdit::ContentInit()
{
    const QString key = u"SP1_Position"_s;
    SP1.setPosition(pList->GetInteger(key, 230));
    SP1.NewSplitterMoved = [this, key] { pList->SetInteger(key, SP1.Position()); };
    showStep(0);
    initialized = true;
}

bool cVorlageImportEdit::SelectCommand(ControlEigenschaft, const QVariant &)
{
    loadSources();
    return true;
}

// What the user has chosen stays, unless the firm was moved to another country.
void cVorlageImportEdit::updateContent()
{
    if (!sameText(m_land, cFirma::GetLand(CreateQueryContext())))
        loadSources();
}

void cVorlageImportEdit::loadSources()
{
    m_land = cFirma::GetLand(CreateQueryContext());
    Quellen.LoadListSource(CBPassende.isChecked());
}

void cVorlageImportEdit::LoadListRange()
{
    std::vector<Bereich> rows;
    if (const auto &source = Quellen.source()) {
        for (const Stammdaten area : listedAreas)
            rows.push_back({area, countRecords(*source, CreateQueryContext(), area).value_or(0)});
    }
    bereiche.assign(std::move(rows));
    LBBereich.reload();
    EnableToolButtons();
}

// With the Alt key all others, too, as far as they have such a box.
void cVorlageImportEdit::ticked(int changed, int column)
{
    if (QGuiApplication::keyboardModifiers() & Qt::AltModifier) {
        const bool isOn = *bereiche.cell(changed, column).check;
        for (int row = 0; row < bereiche.size(); ++row) {
            if (bereiche.isEditable(row, column))
                bereiche.edit(row, column, isOn);
        }
        LBBereich.redraw();
    }
    EnableToolButtons();
}

// Alt and Space turn over each of them.
bool cVorlageImportEdit::keyPressed(const Key &key)
{
    if (key != Qt::Key_Space || !key.alt())
        return false;
    for (Bereich &row : bereiche.records())
        row.isChosen = !row.isChosen;
    LBBereich.redraw();
    EnableToolButtons();
    return true;
}

void cVorlageImportEdit::EnableToolButtons()
{
    PBForward.setEnabled(step() == 0 && std::ranges::any_of(bereiche.records(), &Bereich::isChosen));
    PBBackward.setEnabled(isLog());
    FireInfo();
}

void cVorlageImportEdit::DoImport()
{
    const auto source = Quellen.source();
    if (!source)
        return;
    Areas areas;
    for (const Bereich &row : bereiche.records()) {
        if (row.isChosen)
            areas.insert(row.area, row.isUpdated ? Existing::Replace : Existing::Keep);
    }
    ErrorList errors;
    QStringList protocol;
    takeOver(*source, CreateQueryContext(), areas, errors, protocol, WhenStopped::Keep, &showProgress());
    WriteErrorEntry(errors); // the protocol says them
    showLog(protocol.join(u'\n'));
    changedEverything(GetFirmaID());
}
