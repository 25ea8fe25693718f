/*
 * Edits a tax rate by binding its fields to the record. The percentage is bound with the factor
 * 100, as it is kept in hundredths: 19 % is 1900.
 */
#include "views/masterdata/steuersatzbearbeiten.h"

wSteuersatzBearbeiten::wSteuersatzBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wSteuersatzBearbeiten"_s)
{
    PMTyp.AddRow(u"Umsatzsteuer"_s, cSteuerSatz::Umsatzsteuer);
    PMTyp.AddRow(u"Vorsteuer"_s, cSteuerSatz::Vorsteuer);
    PMBerechnung.AddRow(u"von Hundert"_s, false);
    PMBerechnung.AddRow(u"in Hundert"_s, true);
    EFProzent.formatString = u"0.00"_s;

    bind(EFName, &cSteuerSatz::name);
    bind(EFBeschreibung, &cSteuerSatz::beschreibung);
    bind(PMTyp, &cSteuerSatz::typ);
    bind(EFProzent, &cSteuerSatz::prozent, 100);
    bind(PMBerechnung, &cSteuerSatz::berechnung);
    setFields(form({{u"Name:"_s, chars(EFName, 24)},
                    {u"Beschreibung:"_s, atLeast(EFBeschreibung, 50)},
                    {u"Typ:"_s, PMTyp, stretch()},
                    {u"Berechnung:"_s, chars(EFProzent, 7), u"%"_s, PMBerechnung, stretch()}}));
}

void wSteuersatzBearbeiten::GetFields()
{
    // Has to precede the base call, which fills the fields: the popup offers two types, and a
    // record with another one would match neither row.
    if (record().typ != cSteuerSatz::Vorsteuer)
        record().typ = cSteuerSatz::Umsatzsteuer;
    RecordEditor::GetFields();
}
