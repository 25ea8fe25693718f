#include "views/exchange/definitioneditor.h"

#include <QDir>

DefinitionFields::DefinitionFields(const QStringList &areas, const FileQuestion &file,
                                   const FileQuestion &folder)
{
    CBSystem.setEnabled(Session::current().isSystemUser);
    for (const QString &area : areas)
        PMBereich.AddRow(area, area);
    const auto fill = [](bPopupMenu &menu, const QStringList &names) {
        for (int code = 0; code < names.size(); ++code)
            menu.AddRow(names[code], code);
    };
    fill(PMTzFeld, {u"Tab"_s, u"Komma"_s, u"Semikolon"_s});
    fill(PMTzDatensatz, {u"CR"_s, u"LF"_s, u"CR&LF"_s});
    fill(PMTextKennzeichen, {u"Keine"_s, u"Einfach '"_s, u"Doppelt \""_s});
    fill(PMEncoding, {u"MacRoman (OS X)"_s, u"IsoLatin1 (Windows)"_s, u"UTF8"_s});

    EFOrdner.Disable();
    CVBOhneOrdner.setToolTip(u"Keinen Ordner festlegen"_s);
    CVBOhneOrdner.setEnabled(false);
    CVBOhneOrdner.NewAction = [this] { EFOrdner.setText({}); };
    EFOrdner.NewTextChange = [this] { CVBOhneOrdner.setEnabled(!EFOrdner.text().isEmpty()); };
    CVBDatei.NewAction = [=, this] { askForFile(file); };
    CVBOrdner.NewAction = [=, this] { askForFolder(folder); };
    EFDatei.NewLostFocus = [this] {
        if (QDir::isAbsolutePath(EFDatei.text()))
            takeFile(EFDatei.text());
    };
}

Item DefinitionFields::name()
{
    return form({{u"Name:"_s, atLeast(EFName, 50), CBSystem}, {u"Bereich:"_s, PMBereich, stretch()}});
}

Item DefinitionFields::file(const Item &below)
{
    return grid(
        {{CVBDatei, fill(EFDatei)}, {CVBOrdner, row({fill(EFOrdner), CVBOhneOrdner})}, {Item(), below}});
}

Item DefinitionFields::format()
{
    return form({{u"Trennzeichen für Felder:"_s, PMTzFeld},
                 {u"Trennzeichen für Datensätze:"_s, PMTzDatensatz},
                 {u"Text in Anführungszeichen:"_s, PMTextKennzeichen},
                 {u"Zeichensatz für:"_s, PMEncoding}});
}

void DefinitionFields::correct(cTextDefinition &definition) const
{
    if (PMBereich.FindItem(definition.bereich) < 0)
        definition.bereich = PMBereich.RowTagAsString(0);
    for (int cTextDefinition::*code : {&cTextDefinition::sepFeld, &cTextDefinition::sepSatz,
                                       &cTextDefinition::quoteText, &cTextDefinition::plattform})
        if (definition.*code < 0 || definition.*code > 2)
            definition.*code = 0;
    if (!QDir::isAbsolutePath(definition.ordner)) // older versions named it in their own way
        definition.ordner.clear();
}

void DefinitionFields::askForFile(FileQuestion question)
{
    const QString folder = EFOrdner.text().isEmpty() ? documentsFolder() : EFOrdner.text();
    question.start = folder + u'/' + EFDatei.text();
    const QString file = chooseFile(question);
    if (!file.isEmpty())
        takeFile(file);
}

void DefinitionFields::askForFolder(FileQuestion question)
{
    question.start = EFOrdner.text().isEmpty() ? documentsFolder() : EFOrdner.text();
    const QString folder = chooseFile(question);
    if (folder.isEmpty())
        return;
    EFOrdner.setText(QDir::toNativeSeparators(folder));
    NewFile(folder);
}

void DefinitionFields::takeFile(const QString &path)
{
    const QFileInfo file(path);
    EFDatei.setText(file.fileName());
    EFOrdner.setText(QDir::toNativeSeparators(file.path()));
    NewFile(file.path());
}
