// Edits how text files are read or written: what both directions share.
//
//     class wExportDefinition : public DefinitionEditor<cExport> { … };
//
//     wExportDefinition::wExportDefinition(const EditorCall &call)
//         : DefinitionEditor(call, u"wExportDefinition1"_s, exportAreas(), fileToWrite, folderToWrite)
//     {
//         setFields(column({name(), group(u"Einstellungen"_s, {row({fill(file()), space(), format()})}), …
//
// The definitions are those of all firms.
#pragma once

#include "business/exchange/textdefinition.h"
#include "content/recordeditor.h"
#include "core/programfolders.h"
#include "ui/buttons.h"
#include "ui/filechoice.h"

class DefinitionFields {
public:
    bTextField EFName;
    bCheckBox CBSystem{u"System"_s};
    bPopupMenu PMBereich;

    cPSCanvasButton CVBDatei{u"Datei..."_s}, CVBOrdner{u"Ordner..."_s};
    cPSCanvasButton CVBOhneOrdner{cPSCanvasButton::Delete};
    bTextField EFDatei;
    bTextArea EFOrdner;
    bPopupMenu PMTzFeld, PMTzDatensatz, PMTextKennzeichen, PMEncoding;

protected:
    // The questions begin where the definition's file lies.
    DefinitionFields(const QStringList &areas, const FileQuestion &file, const FileQuestion &folder);

    Item name();
    Item file(const Item &below = {});
    Item format();
    QString area() const { return PMBereich.RowTagAsString(); }
    void correct(cTextDefinition &definition) const; // what the fields can't show

    Event<void(const QString &folder)> NewFile; // the user has chosen another file or folder

private:
    void askForFile(FileQuestion question);
    void askForFolder(FileQuestion question);
    void takeFile(const QString &path);
};

template <class Definition>
class DefinitionEditor : public RecordEditor<Definition>, public DefinitionFields {
protected:
    template <class... Fields>
    DefinitionEditor(const EditorCall &call, const QString &settingsName, const Fields &...fields)
        : RecordEditor<Definition>(call, settingsName),
          DefinitionFields(fields...)
    {
        this->bind(EFName, &Definition::name);
        this->bind(CBSystem, &Definition::onlySystem);
        this->bind(PMBereich, &Definition::bereich);
        this->bind(EFDatei, &Definition::datei);
        this->bind(EFOrdner, &Definition::ordner);
        this->bind(PMTzFeld, &Definition::sepFeld);
        this->bind(PMTzDatensatz, &Definition::sepSatz);
        this->bind(PMTextKennzeichen, &Definition::quoteText);
        this->bind(PMEncoding, &Definition::plattform);
    }

    void GetFields() override
    {
        correct(this->record());
        RecordEditor<Definition>::GetFields();
    }
    void SetFields() override
    {
        RecordEditor<Definition>::SetFields();
        if (this->record().ordner == documentsFolder()) // where everybody's question for a file begins
            this->record().ordner.clear();
    }
};
