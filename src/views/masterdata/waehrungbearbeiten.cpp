/*
 * Edits a currency and explains its rate in a sentence below the fields. The code of the firm's
 * own currency is read once, at construction, and serves as the other side of that sentence.
 * Changes of code, factor or rate write the sentence anew through SetInfo(). The button asks for a
 * rate of the day and puts it into the field.
 */
#include "views/masterdata/waehrungbearbeiten.h"

#include "business/firm/currentfirm.h"
#include "content/tageskurs.h"
#include "views/masterdata/grossbuchstaben.h"

wWaehrungBearbeiten::wWaehrungBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wWaehrungBearbeiten"_s),
      m_standard(iCurrentFirm(call.context).GetWaehrung())
{
    EFISOCode.setValidator(new Grossbuchstaben(3, &EFISOCode));
    EFKursFaktor.formatString = u"0"_s;
    EFKurs.formatString = u"0.000000"_s;
    STInfo.setAlignment(Qt::AlignCenter);

    bind(EFISOCode, &cWaehrung::isoCode);
    bind(EFName, &cWaehrung::name);
    bind(EFZeichen, &cWaehrung::zeichen);
    bind(EFKursFaktor, &cWaehrung::faktor);
    bind(EFKurs, &cWaehrung::kurs);
    setFields(column({form({{u"ISO-Code:"_s, chars(EFISOCode, 10)},
                            {u"Name:"_s, atLeast(EFName, 24)},
                            {u"Zeichen:"_s, chars(EFZeichen, 10)},
                            {u"Kursfaktor:"_s, chars(EFKursFaktor, 10)},
                            {u"Kurs:"_s, chars(EFKurs, 10), CVBUpdateKurs}}),
                      separator(), STInfo}));

    EFISOCode.NewTextChange = EFKursFaktor.NewValueChange = EFKurs.NewValueChange = [this] { SetInfo(); };
    CVBUpdateKurs.NewAction = [this] { UpdateWaehrung(); };
}

void wWaehrungBearbeiten::GetFields()
{
    RecordEditor::GetFields();
    // The firm's own currency is the measure of the others, so its code, factor and rate are
    // locked while name and sign stay open. This needs the loaded record, hence after the base
    // call.
    if (editMode() == cDialogParams::Edit && sameText(record().isoCode, m_standard)) {
        EFISOCode.Disable();
        EFKursFaktor.Disable();
        EFKurs.Disable();
        CVBUpdateKurs.setEnabled(false);
    }
    SetInfo();
}

void wWaehrungBearbeiten::SetInfo()
{
    const QString code = EFISOCode.text();
    // Without a code its leading space goes too: "0,950000 = 1 CHF" instead of "0,950000 EUR = 1
    // CHF".
    STInfo.setText(formatNumber(EFKurs.Value(), EFKurs.formatString) + (code.isEmpty() ? code : u' ' + code) +
                   u" = "_s + formatNumber(EFKursFaktor.Value(), EFKursFaktor.formatString) + u' ' +
                   m_standard);
}

void wWaehrungBearbeiten::UpdateWaehrung()
{
    // A separate currency carries what is typed, so the record isn't touched by the request.
    // Without a rate in return the field keeps its value.
    cWaehrung wanted(context());
    wanted.isoCode = EFISOCode.text();
    wanted.faktor = EFKursFaktor.ValueInteger();
    if (const auto rate = offerTageskurs(wanted))
        EFKurs.SetValue(*rate);
}
