#include "views/exchange/exportdefinition.h"

#include "business/exchange/zuordnung.h"
#include "core/programfolders.h"
#include "persistence/writableplace.h"
#include "ui/filechoice.h"
#include "views/exchange/exportfile.h"

#include <QDir>

wExportDefinition::wExportDefinition(const EditorCall &call) : RecordEditor(call, u"wExportDefinition1"_s)
{
    CBSystem.setEnabled(Session::current().isSystemUser);
    for (const QString &area : exportAreas())
        PMBereich.AddRow(area, area);
    const auto fill = [](bPopupMenu &menu, const QStringList &names) {
        for (int code = 0; code < names.size(); ++code)
            menu.AddRow(names[code], code);
    };
    fill(PMTzFeld, {u"Tab"_s, u"Komma"_s, u"Semikolon"_s});
    fill(PMTzDatensatz, {u"CR"_s, u"LF"_s, u"CR&LF"_s});
    fill(PMTextKennzeichen, {u"Keine"_s, u"Einfach '"_s, u"Doppelt \""_s});
    fill(PMEncoding, {u"MacRoman (OS X)"_s, u"IsoLatin1 (Windows)"_s, u"UTF8"_s});
    bindFields();
    placeFields();
    explainFields();

    CVBDatei.NewAction = [this] { askForFile(); };
    CVBOrdner.NewAction = [this] { askForFolder(); };
    CVBOhneOrdner.NewAction = [this] { EFOrdner.setText({}); };
    CVBOhneOrdner.setEnabled(false);
    EFOrdner.NewTextChange = [this] { CVBOhneOrdner.setEnabled(!EFOrdner.text().isEmpty()); };
    EFDatei.NewLostFocus = [this] {
        if (QDir::isAbsolutePath(EFDatei.text()))
            takeFile(EFDatei.text());
    };
    PMBereich.NewChangeReal = [this] { showArea(); };
    Felder.NewChange = [this] { takeOrder(); };
    RBDatumReise.NewAction = RBDatumExport.NewAction = RBDatumEingabe.NewAction = [this] { dateFollows(); };
}

void wExportDefinition::bindFields()
{
    using E = cExport;
    bind(EFName, &E::name);
    bind(CBSystem, &E::onlySystem);
    bind(PMBereich, &E::bereich);
    bind(EFDatei, &E::datei);
    bind(EFOrdner, &E::ordner);
    bind(CBFeldnamen, &E::feldnamen);
    bind(PMTzFeld, &E::sepFeld);
    bind(PMTzDatensatz, &E::sepSatz);
    bind(PMTextKennzeichen, &E::quoteText);
    bind(PMEncoding, &E::plattform);
    bind(CBFormatDatum, &E::fbFormatDateTime);
    bind(m_buDatum, &E::buDatum);
    bind(CBBelegdatum, &E::buBelegdatum);
    bind(CBBelegnummer, &E::buBelegnummer);
}

void wExportDefinition::placeFields()
{
    EFOrdner.Disable();
    Felder.setMinimumSize(380, 280);
    RBDatumEingabe.setAccessibleName(u"Datum"_s);
    PPSelect.addPage(column({stretch()}));
    PPSelect.addPage(column({CBFormatDatum, stretch()}));
    PPSelect.addPage(column({form({{u"Buchungsdatum:"_s, RBDatumReise},
                                   {Item(), RBDatumExport},
                                   {Item(), RBDatumEingabe, chars(EFDatum, 11)},
                                   {Item(), CBBelegdatum},
                                   {u"Belegnummer:"_s, CBBelegnummer},
                                   {u"Buchungstext:"_s, CBTextReisetitel},
                                   {Item(), CBTextReisenummer},
                                   {Item(), CBTextReisender},
                                   {Item(), CBTextReiseNotiz}}),
                             stretch()}));
    const Item file = grid({{CVBDatei, fill(EFDatei)},
                            {CVBOrdner, row({fill(EFOrdner), CVBOhneOrdner})},
                            {Item(), CBFeldnamen}});
    const Item format = form({{u"Trennzeichen für Felder:"_s, PMTzFeld},
                              {u"Trennzeichen für Datensätze:"_s, PMTzDatensatz},
                              {u"Text in Anführungszeichen:"_s, PMTextKennzeichen},
                              {u"Zeichensatz für:"_s, PMEncoding}});
    setFields(column(
        {form({{u"Name:"_s, atLeast(EFName, 50), CBSystem}, {u"Bereich:"_s, PMBereich, stretch()}}),
         group(u"Einstellungen"_s, {row({fill(file), space(), format})}),
         row({fill(group(u"Exportfelder"_s, {fill(Felder)})), group(u"Exportdaten"_s, {fill(PPSelect)})})}));
}

void wExportDefinition::explainFields()
{
    EFName.setToolTip(u"Name der Exportdefinition für die Exportliste"_s);
    PMBereich.setToolTip(u"Auswahl des Bereiches, aus welchem die Daten exportiert werden sollen"_s);
    EFDatei.setToolTip(u"Sie können hier eine Datei für den Export festlegen. Wenn Sie dies nicht tun, "
                       "müssen Sie die Exportdatei beim Ausführen des Exports angeben"_s);
    EFOrdner.setToolTip(
        u"Sie können hier den Ordner angeben, in welchen die Exportdatei geschrieben werden soll"_s);
    CVBOhneOrdner.setToolTip(u"Keinen Ordner festlegen"_s);
    PMTextKennzeichen.setToolTip(u"Auswahl, in welcher Art von Anführungsstrichen Textfelder in die zu "
                                 "exportierenden Datei geschrieben werden sollen"_s);
    PMEncoding.setToolTip(u"Auswahl des Encodings, mit welchem dem die Exportdatei erstellt werden soll"_s);
    Felder.LBVerfuegbar.setToolTip(
        u"Die zu exportierenden Felder lassen sich durch Verschieben zwischen den beiden Listen "
        "festlegen.\n\nZum Ändern der Reihenfolge der Exportfelder ziehen Sie diese einfach an die "
        "gewünschte Position."_s);
    Felder.LBAktiv.setToolTip(Felder.LBVerfuegbar.toolTip());
}

void wExportDefinition::GetFields()
{
    cExport &definition = record();
    if (exportFields(definition.bereich).isEmpty())
        definition.bereich = exportAreas().first();
    for (int cExport::*code :
         {&cExport::sepFeld, &cExport::sepSatz, &cExport::quoteText, &cExport::plattform})
        if (definition.*code < 0 || definition.*code > 2)
            definition.*code = 0;
    if (!QDir::isAbsolutePath(definition.ordner)) // older versions named it in their own way
        definition.ordner.clear();
    const QStringList texts = definition.buText.split(u',');
    for (const auto &[box, text] : m_buText)
        box->setChecked(texts.contains(text, Qt::CaseInsensitive));
    EFDatum.SetDate(mDateTime::ConvertStringToDate(definition.buDatumEingabe));
    RecordEditor::GetFields();
    m_exported = {{area(), exportedFields(definition)}};
    showArea();
    dateFollows();
}

void wExportDefinition::SetFields()
{
    RecordEditor::SetFields();
    cExport &definition = record();
    setExportedFields(definition, m_exported[area()]);
    if (definition.ordner == documentsFolder()) // where everybody's export begins to look for a file
        definition.ordner.clear();
    if (area() != u"Buchungen"_s)
        return;
    definition.buDatumEingabe =
        definition.buDatum == cExport::Eingabe ? mDateTime::MidDate(EFDatum.GetDate()) : QString();
    QStringList texts;
    for (const auto &[box, text] : m_buText)
        if (box->isChecked())
            texts << text;
    definition.buText = texts.join(u',');
}

void wExportDefinition::askForFile()
{
    const QString folder = EFOrdner.text().isEmpty() ? documentsFolder() : EFOrdner.text();
    const QString file = chooseFile({.kind = FileQuestion::Create, // the export asks before it replaces one
                                     .title = u"Bitte geben Sie eine Exportdatei an..."_s,
                                     .start = QDir(folder).filePath(EFDatei.text()),
                                     .kinds = exportFileKinds});
    if (!file.isEmpty())
        takeFile(file);
}

void wExportDefinition::askForFolder()
{
    const QString folder =
        chooseFile({.kind = FileQuestion::Folder,
                    .title = u"Bitte wählen Sie den Exportordner aus ..."_s,
                    .start = EFOrdner.text().isEmpty() ? documentsFolder() : EFOrdner.text()});
    if (folder.isEmpty())
        return;
    EFOrdner.setText(QDir::toNativeSeparators(folder));
    trustFolder(folder);
}

void wExportDefinition::takeFile(const QString &path)
{
    const QFileInfo file(path);
    EFDatei.setText(file.fileName());
    EFOrdner.setText(QDir::toNativeSeparators(file.path()));
    trustFolder(file.path());
}

void wExportDefinition::showArea()
{
    PPSelect.setCurrentIndex(area() == u"Fahrten"_s ? 1 : area() == u"Buchungen"_s ? 2 : 0);
    showFields();
}

// What isn't exported stands in the order of its area.
void wExportDefinition::showFields()
{
    const QStringList fields = exportFields(area()), exported = m_exported[area()];
    ChoiceLists::Choices others, chosen;
    for (int field = 0; field < fields.size(); ++field)
        if (!exported.contains(fields[field]))
            others.push_back({fields[field], field});
    for (const QString &field : exported)
        chosen.push_back({field, int(fields.indexOf(field))});
    Felder.assign(std::move(others), std::move(chosen));
}

void wExportDefinition::takeOrder()
{
    const QStringList fields = exportFields(area());
    QStringList exported;
    for (const int field : Felder.chosen())
        exported << fields[field];
    m_exported[area()] = exported;
    showFields();
    entered();
}

// The day that the user enters himself.
void wExportDefinition::dateFollows()
{
    const bool isEntered = RBDatumEingabe.isChecked();
    EFDatum.setEnabled(isEntered);
    if (!initialized || !isEntered)
        return;
    if (EFDatum.text().isEmpty())
        EFDatum.SetDate(mDateTime::GetCurrentDate());
    EFDatum.SelectAll();
}
