/*
 * Lists the pieces of text and edits one in a window that can be resized. The caller may hand over
 * the text with which a new piece begins.
 */
#include "views/masterdata/textbausteinverwaltung.h"

wTextbausteinVerwaltung::wTextbausteinVerwaltung(const PageCall &call)
    : ListPage(
          call,
          {.columns = {
               {.name = u"Name"_s, .width = 300, .cell = &cTextbaustein::name, .maxWidth = 600},
               {.name = u"Text"_s, .width = u"1*"_s, .cell = &cTextbaustein::text, .maxWidth = u"100%"_s}}})
{
}

wTextbausteinBearbeiten::wTextbausteinBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wTextbausteinBearbeiten"_s)
{
    bind(EFName, &cTextbaustein::name);
    bind(EFText, &cTextbaustein::text);
    setFields(form({{u"Name:"_s, EFName}, {u"Text:"_s, EFText}}));
    setResizable();
    resize(580, 320);
}

bool wTextbausteinBearbeiten::loadRecord(RowId id, ErrorList &errors)
{
    // The id 0 means a new record. Its text is set before the base loads, so that it is there when
    // loading goes on.
    if (id == 0)
        record().text = params().text(u"Text"_s);
    return RecordEditor::loadRecord(id, errors);
}
