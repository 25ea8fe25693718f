#include "views/forms/formularedit.h"

#include "content/listcells.h"
#include "forms/preview.h"
#include "rules/rules.h"
#include "ui/messages.h"

RowId wFormularEdit::edit(const iQueryContext &context, RowId form, cFormularNT::Gruppe gruppe,
                          const cFormData &sample)
{
    const int mode = form == 0  ? cDialogParams::New
                     : form > 0 ? cDialogParams::Edit
                                : cDialogParams::Duplicate;
    const auto params = std::make_shared<cDialogParams>(form, mode);
    params->resultButton = cDialogParams::Cancelled;
    wFormularEdit({*findKind(Content::Formulare), context, params}, gruppe, &sample).run();
    return params->resultButton == cDialogParams::Ok ? params->rowID : 0;
}

wFormularEdit::wFormularEdit(const EditorCall &call, cFormularNT::Gruppe gruppe, const cFormData *sample)
    : RecordEditor(call, u"wFormularEdit"_s),
      m_gruppe(gruppe),
      m_hasSample(sample),
      m_data(sample ? *sample : cFormData(call.context)),
      m_shown(call.context)
{
    fillChoices();
    bind(EFName, &cFormularNT::name);
    bind(EFBeschreibung, &cFormularNT::beschreibung);
    bind(PMGruppe, &cFormularNT::gruppe);
    bind(PMLand, &cFormularNT::land);
    bind(PMAusrichtung, &cFormularNT::ausrichtung);
    bind(CBAktiviert, &cFormularNT::aktiviert);
    bind(CBSystem, &cFormularNT::onlySystem);
    bind(ftc1, &cFormularNT::source);

    SBCAnsicht.SetSegments(
        QStringList{u"Kennzeichen"_s, u"Quelltext"_s, u"Vorschau"_s}.first(m_hasSample ? 3 : 2));
    SBCAnsicht.NewAction = [this](int page) {
        page == Vorschau ? VorschauAktualisieren() : show(Page(page));
    };
    SAPreview.BBPapierformat.hide(); // this window has one
    SAPreview.NewErrors = [this](const ErrorList &errors) { report(errors, {}); };
    PPButtons1.ShowHelp = [this](const QString &word) {
        if (const QString help = PPButtons1.helpFor(word); initialized && !help.isEmpty())
            showStatus(help);
    };
    connect(&ftc1, &QPlainTextEdit::cursorPositionChanged, this,
            [this] { PPButtons1.ShowHelp(ftc1.wordAtCaret()); });
    chkSoftwrap.NewAction = [this] { ftc1.setSoftwrap(chkSoftwrap.isChecked()); };

    PBPageSetup.NewAction = [this] { SetPapierFormat(); };
    PBSyntaxTesten.NewAction = [this] { checkSyntax(); };
    PBAusgeben.NewAction = [this] { FormularTesten(); };
    PBSyntaxTesten.setVisible(m_hasSample);
    PBAusgeben.setVisible(m_hasSample);
    PBCancel.setCancel(false); // a key that was meant for the script must not close it
    PBOK.setDefault(false);

    PPAnsicht.addPage(fieldsPage());
    PPAnsicht.addPage(scriptPage());
    PPAnsicht.addPage(flush(column({fill(SAPreview)})));
    setFields(column({SBCAnsicht, fill(PPAnsicht), STStatusBar}),
              row({PBPageSetup, PBSyntaxTesten, PBAusgeben, stretch(), PBCancel, PBOK}));
    setResizable();
    setMinimumSize(900, 600);
    resize(980, 620);
}

void wFormularEdit::fillChoices()
{
    EFName.setMaxLength(64);
    cMenuList groups{{mLookupAndFormat::LookupFormulargruppenName(cFormularNT::OhneGruppe),
                      QString::number(cFormularNT::OhneGruppe)}};
    groups.AddSeparator();
    groups += mLookupAndFormat::Formulargruppen();
    PMGruppe.SetList(groups);
    for (int land = 0; land < mLookupAndFormat::LookupLandCount; ++land)
        PMLand.AddRow(mLookupAndFormat::LookupLandName(land), land);
    PMAusrichtung.AddRow(u"Hochformat"_s, int(cFormularNT::Hoch));
    PMAusrichtung.AddRow(u"Querformat"_s, int(cFormularNT::Quer));

    for (bPopupMenu *const menu : {&PMGruppe, &PMLand, &PMAusrichtung})
        menu->setFixedWidth(240);

    const auto showPicture = [](bLabel &place, const QString &name) {
        place.setPixmap(name.isEmpty() ? QPixmap() : icon(name).pixmap(16));
    };
    PMLand.NewChange = [=, this] {
        showPicture(CVSLand, QString::fromUtf16(rulesOf(Country(qMax(PMLand.ListIndex(), 0))).flag));
    };
    PMAusrichtung.NewChange = [=, this] {
        showPicture(CVSAusrichtung,
                    PMAusrichtung.ListIndex() == 1 ? u"page-landscape"_s : u"page-portrait"_s);
    };
}

Item wFormularEdit::fieldsPage()
{
    return column({form({{u"Name:"_s, fill(EFName)},
                         {u"Beschreibung:"_s, fill(EFBeschreibung)},
                         {u"Gruppe:"_s, aligned(PMGruppe, Qt::AlignLeft)},
                         {u"Land:"_s, PMLand, CVSLand},
                         {u"Ausrichtung:"_s, PMAusrichtung, CVSAusrichtung},
                         {u"Optionen:"_s, CBAlleMandanten},
                         {QString(), CBAktiviert},
                         {QString(), CBSystem}}),
                   stretch()});
}

Item wFormularEdit::scriptPage()
{
    return flush(row({fill(ftc1), column({PPButtons1, stretch(), chkSoftwrap})}));
}

void wFormularEdit::show(Page page)
{
    SBCAnsicht.SelectSegment(page);
    PPAnsicht.setCurrentIndex(page);
    if (page == Quelltext)
        ftc1.setFocus();
}

void wFormularEdit::opened()
{
    show(editMode() == cDialogParams::New ? Kennzeichen : Quelltext);
}

// The record

bool wFormularEdit::loadRecord(RowId id, ErrorList &errors)
{
    if (!RecordEditor::loadRecord(id, errors))
        return false;
    cFormularNT &form = record();
    if (id <= 0) {
        form.name = id == 0 ? u"Ohne Titel"_s : (u"Kopie von "_s + form.name).left(EFName.maxLength());
        form.firma_id = context().GetFirmaID();
        form.aktiviert |= id == 0;
        form.onlySystem = false;
    }
    if (m_gruppe != cFormularNT::OhneGruppe || !mLookupAndFormat::LookupFormulargruppeValid(form.gruppe))
        form.gruppe = m_gruppe;
    if (form.ausrichtung != cFormularNT::Quer)
        form.ausrichtung = cFormularNT::Hoch;
    return true;
}

void wFormularEdit::GetFields()
{
    RecordEditor::GetFields();
    CBAlleMandanten.setChecked(record().firma_id == 0);
    CBSystem.setEnabled(Session::current().isSystemUser);
    if (!record().mayChange())
        onlySwitchOnAndOff();
}

void wFormularEdit::onlySwitchOnAndOff()
{
    EFName.Disable();
    EFBeschreibung.Disable();
    ftc1.Disable();
    for (QWidget *const control : std::initializer_list<QWidget *>{&PMGruppe, &PMLand, &PMAusrichtung,
                                                                   &CBAlleMandanten, &CBSystem, &PPButtons1})
        control->setEnabled(false);
    showAlertSoon(
        u"Dies ist ein Systemformular, es kann daher nicht geändert werden. Um Anpassungen vorzunehmen, "
        "können Sie das Formular aber duplizieren und das Duplikat bearbeiten."_s,
        500);
}

void wFormularEdit::SetFields()
{
    RecordEditor::SetFields();
    record().firma_id = CBAlleMandanten.isChecked() ? 0 : context().GetFirmaID();
}

RowId wFormularEdit::saveRecord(ErrorList &errors)
{
    if (record().mayChange())
        return record().Save(errors, false) ? record().GetRowID() : 0;
    return record().SaveAktiviert(errors) ? record().GetRowID() : 0;
}

// Most buttons only show something; what they write into the script is seen there.
bool wFormularEdit::leadsOn(const QAbstractButton &button) const
{
    return !dynamic_cast<const bCheckBox *>(&button) || &button == &chkSoftwrap ||
           SAPreview.isAncestorOf(&button);
}

bool wFormularEdit::hasEntries() const
{
    return RecordEditor::hasEntries() || ftc1.document()->isModified();
}

// Its pages

void wFormularEdit::SetPapierFormat()
{
    const auto refuse = [](const QString &reason) {
        Session::current().showAlert(
            reason, u"Die Druckeinstellungen werden abhängig von Formularnamen und -gruppe verwaltet!"_s);
    };
    const cFormularNT &form = shownForm();
    if (form.name.isEmpty())
        return refuse(u"Bitte legen erst Sie einen Namen für das Formular fest! "_s);
    if (form.gruppe == cFormularNT::OhneGruppe)
        return refuse(u"Bitte ordnen Sie das Formular einer Gruppe zu! "_s);
    if (cPrinterSetup::GetPrinterSetup(form.name, true, form.ausrichtung) &&
        PPAnsicht.currentIndex() == Vorschau)
        VorschauAktualisieren();
}

const cFormularNT &wFormularEdit::shownForm()
{
    SetFields();
    return m_shown = record();
}

void wFormularEdit::checkSyntax()
{
    const ErrorList errors = check(shownForm(), m_data);
    if (!errors.isEmpty())
        mMessageBoxFunctions::MsgBeep();
    report(errors, u"Syntax check passed, no errors were found."_s);
}

// A window of its own, from which it can be printed too. It closes when there is nothing whole to be seen.
void wFormularEdit::FormularTesten()
{
    ErrorList found;
    cQJDruckVorschau preview({.form = shownForm(), .data = {&m_data, 1}});
    preview.SeitenAnsicht.NewErrors = [&](const ErrorList &errors) {
        found = errors;
        preview.dismiss();
    };
    preview.runModal();
    report(found, {});
    if (preview.SeitenAnsicht.isComplete)
        showResult(preview.SeitenAnsicht);
}

void wFormularEdit::VorschauAktualisieren()
{
    report({}, {});
    show(Vorschau);
    SAPreview.StartVorschau({.form = shownForm(), .data = {&m_data, 1}});
    if (SAPreview.isComplete && PPAnsicht.currentIndex() == Vorschau)
        showResult(SAPreview);
}

// A text that is cut off ends no run.
void wFormularEdit::showResult(const cQJSeitenAnsicht &pages)
{
    QStringList hints;
    for (const cQJPrintDokument &document : pages.documents)
        hints << document.hinweise;
    showStatus(hints.value(0, u"No errors were found."_s), !hints.isEmpty());
}

// The first error leads to its line in the script.
void wFormularEdit::report(const ErrorList &errors, const QString &success)
{
    ftc1.showErrorLine(-1);
    if (errors.isEmpty())
        return showStatus(success);
    const cErrorLog &first = errors.first();
    show(Quelltext);
    if (first.selLenght > 0) // else it is not about a place in the script
        ftc1.showErrorLine(first.line);
    showStatus(first.msg, true);
}

void wFormularEdit::showStatus(const QString &text, bool isFault)
{
    QPalette colours = palette();
    if (isFault)
        colours.setColor(QPalette::WindowText, warningColour());
    STStatusBar.setPalette(colours);
    STStatusBar.setText(text);
}
