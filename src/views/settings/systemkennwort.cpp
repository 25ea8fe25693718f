#include "views/settings/systemkennwort.h"

wSystemKennwort::wSystemKennwort() : cWindowModal(u"Kennwort des Benutzers 'System'"_s)
{
    STHinweis.setText(
        u"Der eingebaute Benutzer 'System' darf alles und kann auch die mitgelieferten Formulare "
        "ändern. Ohne Kennwort kann er sich nicht anmelden."_s);
    STHinweis.setWrapping(true);
    EFKennwort.setEchoMode(QLineEdit::Password);
    EFWiederholung.setEchoMode(QLineEdit::Password);
    PBOK.setDefault(true);
    PBCancel.setCancel(true);
    setLayout(column({
        STHinweis,
        form({{u"Kennwort:"_s, atLeast(EFKennwort, 24)}, {u"Wiederholung:"_s, atLeast(EFWiederholung, 24)}}),
        space(),
        row({stretch(), PBCancel, PBOK}),
    }));
    EFKennwort.NewTextChange = EFWiederholung.NewTextChange = [this] {
        PBOK.setEnabled(EFKennwort.text() == EFWiederholung.text());
    };
    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this] {
        entered = EFKennwort.text();
        close();
    };
}
