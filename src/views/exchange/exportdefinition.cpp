#include "views/exchange/exportdefinition.h"

#include "business/exchange/zuordnung.h"
#include "persistence/writableplace.h"
#include "views/exchange/exportfile.h"

wExportDefinition::wExportDefinition(const EditorCall &call)
    : DefinitionEditor(
          call, u"wExportDefinition1"_s, exportAreas(),
          FileQuestion{.kind = FileQuestion::Create, // the export asks before it replaces one
                       .title = u"Bitte geben Sie eine Exportdatei an..."_s,
                       .kinds = exportFileKinds},
          FileQuestion{.kind = FileQuestion::Folder, .title = u"Bitte wählen Sie den Exportordner aus ..."_s})
{
    bindFields();
    placeFields();
    explainFields();

    NewFile = [](const QString &folder) { trustFolder(folder); };
    PMBereich.NewChangeReal = [this] { showArea(); };
    Felder.NewChange = [this] { takeOrder(); };
    RBDatumReise.NewAction = RBDatumExport.NewAction = RBDatumEingabe.NewAction = [this] { dateFollows(); };
}

void wExportDefinition::bindFields()
{
    using E = cExport;
    bind(CBFeldnamen, &E::feldnamen);
    bind(CBFormatDatum, &E::fbFormatDateTime);
    bind(m_buDatum, &E::buDatum);
    bind(CBBelegdatum, &E::buBelegdatum);
    bind(CBBelegnummer, &E::buBelegnummer);
}

void wExportDefinition::placeFields()
{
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
    setFields(column(
        {name(), group(u"Einstellungen"_s, {row({fill(file(CBFeldnamen)), space(), format()})}),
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
    const cExport &definition = record();
    const QStringList texts = definition.buText.split(u',');
    for (const auto &[box, text] : m_buText)
        box->setChecked(texts.contains(text, Qt::CaseInsensitive));
    EFDatum.SetDate(mDateTime::ConvertStringToDate(definition.buDatumEingabe));
    DefinitionEditor::GetFields();
    m_exported = {{area(), exportedFields(definition)}};
    showArea();
    dateFollows();
}

void wExportDefinition::SetFields()
{
    DefinitionEditor::SetFields();
    cExport &definition = record();
    setExportedFields(definition, m_exported[area()]);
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
