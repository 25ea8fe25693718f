#include "views/journeys/editkmstand.h"

#include "business/journeys/kmstand.h"
#include "core/numbers.h"
#include "core/session.h"
#include "ui/layout.h"

wEditKmStand::wEditKmStand(const cFahrt &journey) : EditWindow(u"KM-Stand anpassen"_s), m_fahrt(journey)
{
    EFKmAnkunftAlt.SetValue(journey.kmstandankunft);
    EFKmAnkunftAlt.setEnabled(false);
    for (cTextFieldKilometer *field : {&EFKmAnkunftNeu, &EFKmDifferenz})
        field->forbidDecimal = true;
    EFKmAnkunftNeu.forbidMinusSign = true;

    // Whichever is typed, the other follows.
    const auto follow = [this](cTextFieldKilometer &typed, cTextFieldKilometer &other, int sign) {
        typed.NewTextChange = [this, &typed, &other, sign] {
            if (typed.hasFocus())
                other.SetValue(mString::iCDbl(typed.text()) + sign * m_fahrt.kmstandankunft);
        };
    };
    follow(EFKmAnkunftNeu, EFKmDifferenz, -1);
    follow(EFKmDifferenz, EFKmAnkunftNeu, 1);

    setFields(column({
        form({{u"Alter KM-Stand Ankunft:"_s, chars(EFKmAnkunftAlt, 9)},
              {u"Neuer KM-Stand Ankunft:"_s, chars(EFKmAnkunftNeu, 9), u"Differenz:"_s,
               chars(EFKmDifferenz, 9)}}),
        RBNaechsteAendern,
        RBAlleAendern,
    }));
    EFKmAnkunftNeu.setFocus();
}

void wEditKmStand::accept()
{
    if (!commit())
        return;
    const auto following = RBAlleAendern.isChecked() ? Folgefahrten::Alle : Folgefahrten::NurNaechste;
    ErrorList errors;
    if (ChangeKmStand(m_fahrt.CreateQuery(), m_fahrt.GetRowID(), EFKmAnkunftNeu.ValueInteger(), following,
                      errors))
        EditWindow::accept();
    Session::current().showErrors(errors);
}
