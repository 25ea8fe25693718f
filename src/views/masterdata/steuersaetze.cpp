/*
 * Shows the tax rates in a list and edits one of them. The percentage is a whole number of
 * hundredths, which the list divides by 100 for its text. In the editor GetFields() notes the
 * percentage and its basis before anything is typed, and confirmSave() compares the record with
 * them. So a question is asked just when a change would alter the tax of receipts that exist.
 */
#include "views/masterdata/steuersaetze.h"

#include "core/numbers.h"

static Cell rateOf(const cSteuerSatz &rate)
{
    // 1900 is shown as 19.00, followed by "i.H." when berechnung is true and "v.H." when it is
    // false.
    return Cell(formatNumber(rate.prozent / 100., u"0.00") + (rate.berechnung ? u" % i.H."_s : u" % v.H."_s),
                rate.prozent);
}

wSteuersatzVerwaltung::wSteuersatzVerwaltung(const PageCall &call)
    : ListPage(call, {.columns = {{u"Name"_s, u"2*"_s, &cSteuerSatz::name},
                                  {u"Beschreibung"_s, u"6*"_s, &cSteuerSatz::beschreibung},
                                  {u"Steuersatz"_s, u"2*"_s, rateOf}}})
{
    selectsOnFocus = true;
}

wSteuersatzBearbeiten::wSteuersatzBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wSteuersatzBearbeiten"_s)
{
    PMTyp.AddRow(u"Umsatzsteuer"_s, cSteuerSatz::Umsatzsteuer);
    PMTyp.AddRow(u"Vorsteuer"_s, cSteuerSatz::Vorsteuer);
    PMBerechnung.AddRow(u"von Hundert"_s, false);
    PMBerechnung.AddRow(u"in Hundert"_s, true);
    EFProzent.formatString = u"0.00"_s;
    changedWith = {Content::Konten};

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
    // PMTyp has two rows, so a type that is neither of them becomes Umsatzsteuer before the fields
    // are filled.
    if (record().typ != cSteuerSatz::Vorsteuer)
        record().typ = cSteuerSatz::Umsatzsteuer;
    m_stored = {record().prozent, record().berechnung};
    RecordEditor::GetFields();
}

// Statements and lists compute the tax of a receipt when they are printed.
bool wSteuersatzBearbeiten::confirmSave()
{
    // New rates and those with percentage and basis unchanged are saved without a question; a new
    // name or description doesn't matter here. IsInUse() stands last, so it is asked just for a
    // stored rate whose tax has changed.
    if (record().isNew() || m_stored == std::pair(record().prozent, record().berechnung) ||
        !record().IsInUse())
        return true;
    const Question question{
        .message = u"Mit diesem Steuersatz gibt es bereits Belege oder Buchungen. Möchten Sie ihn trotzdem "
                   "ändern?"_s,
        .explanation = u"Auch alte Abrechnungen werden dann mit der neuen Steuer gedruckt. Ein Satz, der "
                       "erst später gilt, braucht einen eigenen Namen."_s,
        .ok = u"Ändern"_s,
        .icon = Question::Caution};
    return Session::current().ask(question) == Answer::Ok;
}
