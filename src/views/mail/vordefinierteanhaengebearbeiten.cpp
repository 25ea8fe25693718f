#include "views/mail/vordefinierteanhaengebearbeiten.h"

#include "core/session.h"
#include "ui/filechoice.h"

wVordefinierteAnhaengeBearbeiten::wVordefinierteAnhaengeBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wVordefinierteAnhaengeBearbeiten"_s)
{
    subject = u"Der automatische Anhang"_s;
    notSaved = subject + u" konnte nicht gesichert werden!"_s;
    bind(TFName, &cAttachmentAlias::name);
    bind(TFBeschreibung, &cAttachmentAlias::notizen);
    onlyShow({&PBOpen, &PBView});
    PBOpen.NewAction = [this] { Open(); };
    PBView.NewAction = [this] { record().Launch(); };
    setFields(form({{u"Name:"_s, atLeast(TFName, 40), PBOpen, PBView},
                    {u"Beschreibung:"_s, TFBeschreibung},
                    {u"Dokumenttyp:"_s, CBVerkauf, CBEinkauf}}));
    setTabOrder(&TFName, &TFBeschreibung);
}

void wVordefinierteAnhaengeBearbeiten::Open()
{
    const QString file = chooseFile({.title = u"Anhang hinzufügen ..."_s});
    ErrorList errors;
    if (!file.isEmpty() && record().CreateDataFromFile(file, errors)) {
        GetFields();
        entered();
        TFName.setFocus();
    }
    Session::current().showErrors(errors);
}

static bool isFor(const cAttachmentAlias &file, int kind)
{
    return std::ranges::count(file.dbEntity_art, kind, &cAttachmentAliasArt::dbEntity) > 0;
}

// Without a file there is nothing to tell of it.
void wVordefinierteAnhaengeBearbeiten::GetFields()
{
    RecordEditor::GetFields();
    const bool hasFile = record().hinzugefuegt.isValid() || !record().isNew();
    PBOpen.setVisible(!hasFile);
    PBView.setVisible(hasFile);
    for (QWidget *field :
         std::initializer_list<QWidget *>{&TFName, &TFBeschreibung, &CBVerkauf, &CBEinkauf, &PBOK})
        field->setEnabled(hasFile);
    for (const auto &[box, kind] : m_kinds)
        box.setChecked(record().isNew() || isFor(record(), kind));
}

void wVordefinierteAnhaengeBearbeiten::SetFields()
{
    RecordEditor::SetFields();
    for (const auto &[box, kind] : m_kinds) {
        if (!box.isChecked())
            record().dbEntity_art.removeIf(
                [kind](const cAttachmentAliasArt &document) { return document.dbEntity == kind; });
        else if (!isFor(record(), kind))
            record().SetDokumentArt(kind, 0);
    }
}
