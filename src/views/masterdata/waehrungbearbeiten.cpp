#include "views/masterdata/waehrungbearbeiten.h"

#include "business/firm/currentfirm.h"
#include "core/datetime.h"
#include "core/session.h"

#include <QValidator>

namespace {

class ThreeCapitals : public QValidator {
public:
    using QValidator::QValidator;
    State validate(QString &text, int &) const override
    {
        text = text.toUpper();
        const bool letters = std::all_of(text.begin(), text.end(), [](QChar c) { return c.isLetter(); });
        return letters && text.size() <= 3 ? Acceptable : Invalid;
    }
};

} // namespace

wWaehrungBearbeiten::wWaehrungBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wWaehrungBearbeiten"_s),
      m_standard(iCurrentFirm(call.context).GetWaehrung())
{
    EFISOCode.setValidator(new ThreeCapitals(&EFISOCode));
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
    STInfo.setText(formatNumber(EFKurs.Value(), EFKurs.formatString) + (code.isEmpty() ? code : u' ' + code) +
                   u" = "_s + formatNumber(EFKursFaktor.Value(), EFKursFaktor.formatString) + u' ' +
                   m_standard);
}

void wWaehrungBearbeiten::UpdateWaehrung()
{
    cWaehrung wanted(context());
    wanted.isoCode = EFISOCode.text();
    const QString code = u'(' + wanted.isoCode + u')';
    ErrorList errors;
    const auto latest = wanted.GetExchangeRate({}, errors);
    if (!latest || !latest->kurs) {
        fail(errors, u"Der aktuelle Kurs "_s + code + u" konnte nicht ermittelt werden!"_s);
        return Session::current().showErrors(errors);
    }
    const QString day = latest->datum.isValid() ? u" vom "_s + mDateTime::MidDate(latest->datum) : QString();
    Question offer;
    offer.message =
        u"Aktueller Kurs "_s + code + day + u" = "_s + formatNumber(*latest->kurs, EFKurs.formatString);
    offer.ok = u"Übernehmen"_s;
    if (Session::current().ask(offer) == Answer::Ok)
        EFKurs.SetValue(roundHalfUp(*latest->kurs * std::max(1., EFKursFaktor.Value()), 6));
}
