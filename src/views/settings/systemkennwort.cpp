#include "views/settings/systemkennwort.h"

wSystemKennwort::wSystemKennwort() : EditWindow(u"Kennwort des Benutzers 'System'"_s)
{
    STHinweis.setText(
        u"Der eingebaute Benutzer 'System' darf alles und kann auch die mitgelieferten Formulare "
        "ändern. Ohne Kennwort kann er sich nicht anmelden."_s);
    STHinweis.setWrapping(true);
    EFKennwort.setEchoMode(QLineEdit::Password);
    EFWiederholung.setEchoMode(QLineEdit::Password);
    setFields(column({
        STHinweis,
        form({{u"Kennwort:"_s, atLeast(EFKennwort, 24)}, {u"Wiederholung:"_s, atLeast(EFWiederholung, 24)}}),
    }));
    EFKennwort.NewTextChange = EFWiederholung.NewTextChange = [this] {
        PBOK.setEnabled(EFKennwort.text() == EFWiederholung.text());
    };
}
