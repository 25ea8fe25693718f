// What helps to write a form, beside its script: menus of all that can stand in it, search and replace.
#pragma once

#include "forms/formdata.h"
#include "ui/buttons.h"
#include "ui/choice.h"
#include "ui/container.h"
#include "views/forms/scriptfield.h"

class ScriptTools : public cContainerControl {
public:
    // The data say which fields there are.
    ScriptTools(FTVXScriptField &script, const iQueryContext &context, const cFormData &data);

    QString helpFor(QString word) const; // the syntax of a command or a function
    Event<void(const QString &word)> ShowHelp;

    bBevelButton BBNew{u"Neu"_s}, BBCommands{u"Anweisungen"_s}, BBFunctions{u"Funktionen"_s},
        BBOperators{u"Operatoren"_s}, BBConstants{u"Konstanten"_s}, BBFonts{u"Fonts"_s},
        BBTemplates{u"Templates"_s}, BBBilder{u"Globale Bilder"_s}, BBFieldsGlobal{u"Felder (Global)"_s},
        BBFieldsTable{u"Felder (Tabelle)"_s};
    bPopupMenu PMTable;
    bTextField TFSuchen, TFErsetzen;
    bPushButton PBSuchen{u"Suchen"_s}, PBErsetzen{u"Ersetzen"_s};

private:
    enum Kind { Call, Name, Text, Operator };

    void fillMenus(const iQueryContext &context, const cFormData &data);
    void offerTables(const cFormData &data);
    using Help = std::function<QString(const QString &word)>; // beside the row
    void offer(bBevelButton &button, const QStringList &rows, Kind kind, const Help &help = {});
    void insert(const QString &row, Kind kind);
    void search();

    FTVXScriptField &m_script;
    Dictionary m_help;
};
