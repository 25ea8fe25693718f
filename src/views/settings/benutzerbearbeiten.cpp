#include "views/settings/benutzerbearbeiten.h"

#include "business/users/currentuser.h"
#include "content/textbausteine.h"
#include "mainwindow/contentwindow.h"

wBenutzerBearbeiten::wBenutzerBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wBenutzerBearbeiten"_s)
{
    PMGeschlecht.SetList({{u"Keine Angabe"_s}, {u"Weiblich"_s, u"w"_s}, {u"Männlich"_s, u"m"_s}});
    PMGeschlecht.SelectItem(0);
    EFKennwort.setEchoMode(QLineEdit::Password);
    EFWiederholung.setEchoMode(QLineEdit::Password);

    bind(EFBenutzername, &cBenutzer::benutzername);
    bind(EFNamenszeichen, &cBenutzer::namenszeichen);
    bind(PMGeschlecht, &cBenutzer::geschlecht);
    bind(EFAbteilung, &cBenutzer::abteilung);
    bind(EFFunktion, &cBenutzer::funktion);
    bind(EFTelefon, &cBenutzer::telefon);
    bind(EFEmail, &cBenutzer::email);
    bind(CBKennwortLogin, &cBenutzer::kennwortLogin);
    bind(EFSignaturText, &cBenutzer::signaturText);

    const Item person = column({
        form({
            {u"Name:"_s, fill(EFBenutzername), u"Zeichen:"_s, chars(EFNamenszeichen, 8)},
            {u"Geschlecht:"_s, PMGeschlecht},
            {u"Abteilung:"_s, EFAbteilung},
            {u"Funktion:"_s, EFFunktion},
            {u"Telefon:"_s, EFTelefon},
            {u"E-Mail:"_s, EFEmail},
            {Item(), CBKennwortLogin},
            {u"Kennwort:"_s, EFKennwort},
            {u"Wiederholung:"_s, EFWiederholung},
            {Item(), STHinweis},
        }),
        stretch(),
    });
    const Item signature = column({u"Signatur unter E-Mails:"_s, fill(EFSignaturText)});
    TPBereiche.addPage(u"Benutzer"_s, row({fill(person), space(), fill(signature)}));
    TPBereiche.addPage(u"Zugriffsrechte"_s, column({fill(Zugriffsrechte)}));
    setFields(column({fill(TPBereiche)}));
    setResizable(); // the rights may get more room

    CBKennwortLogin.NewAction = [this] { checkPassword(); };
    EFKennwort.NewTextChange = [this] { checkPassword(); };
    EFWiederholung.NewTextChange = [this] { checkPassword(); };
    if (const auto *window = wContentWindow::GetTop()) // users belong to no firm, the texts do
        offerTextbausteine(EFSignaturText, context().withFirma(window->GetFirmaID()));
}

bool wBenutzerBearbeiten::loadRecord(RowId id, ErrorList &errors)
{
    return RecordEditor::loadRecord(id, errors) && (id != 0 || record().LoadZugriff(errors));
}

void wBenutzerBearbeiten::GetFields()
{
    RecordEditor::GetFields();
    const bool byAdmin = currentUser().IsAdmin();
    if (!byAdmin || record().IsAdmin())
        EFNamenszeichen.Disable();
    Zugriffsrechte.show(record().zugriff, byAdmin && !record().IsAdmin());
    checkPassword();
}

void wBenutzerBearbeiten::SetFields()
{
    RecordEditor::SetFields();
    record().zugriff = Zugriffsrechte.zugriff();
    if (!record().kennwortLogin)
        record().SetKennwort({});
    else if (!EFKennwort.text().isEmpty())
        record().SetKennwort(EFKennwort.text());
}

void wBenutzerBearbeiten::checkPassword()
{
    const bool asks = CBKennwortLogin.isChecked();
    const bool differs = EFKennwort.text() != EFWiederholung.text();
    const bool isEmpty = EFKennwort.text().isEmpty();
    const bool isMissing = isEmpty && record().kennwort.isEmpty();
    QString hint;
    if (asks && differs)
        hint = u"Die Wiederholung stimmt noch nicht mit dem Kennwort überein."_s;
    else if (asks && isMissing)
        hint = u"Bitte geben Sie ein Kennwort ein."_s;
    else if (asks && isEmpty)
        hint = u"Ohne Eingabe bleibt das bisherige Kennwort."_s;
    STHinweis.setText(hint);
    EFKennwort.setEnabled(asks);
    EFWiederholung.setEnabled(asks);
    PBOK.setEnabled(!asks || !(differs || isMissing));
}
