#include "views/mail/vordefinierteanhaenge.h"

#include "core/datetime.h"
#include "core/session.h"
#include "ui/filechoice.h"

static Cell added(const cAttachmentAlias &file)
{
    const QDateTime &moment = file.hinzugefuegt;
    return {mDateTime::MidDate(moment.date()) + moment.toString(u" - HH:mm"), moment};
}

wVordefinierteAnhaenge::wVordefinierteAnhaenge(const PageCall &call)
    : ListPage(call, {.columns = {{u"Name"_s, 300, &cAttachmentAlias::name},
                                  {u"Erstellt"_s, 130, added},
                                  markColumn<cAttachmentAlias>(u"Verwendet"_s, 80, {},
                                                               [this](const auto &file) {
                                                                   return Cell::tick(
                                                                       m_verwendet.contains(file.GetRowID()));
                                                               }),
                                  {u"Beschreibung"_s, u"1*"_s, &cAttachmentAlias::notizen}},
                      .conditions = cAttachmentAlias::conditions(),
                      .order = u"Hinzugefuegt"_s}),
      filter(call.context)
{
    commands[cmd_duplicate].offered = [] { return false; };
    commands.add({.caption = u"Ansehen..."_s,
                  .rows = ListCommand::Some,
                  .action =
                      [this] {
                          for (const int row : LBBrowser.selectedRows())
                              rows()[row].Launch();
                      },
                  .right = Right::Aendern,
                  .group = 1});
}

std::vector<cAttachmentAlias> wVordefinierteAnhaenge::records(ErrorList &errors)
{
    m_verwendet = cAttachmentAlias::GetVerwendete(CreateQueryContext(), errors);
    return ListPage::records(errors);
}

Question wVordefinierteAnhaenge::deleteQuestion(int count) const
{
    return DeleteConfirm(count == 1
                             ? u"Möchten Sie den ausgewählten automatischen Anhang endgültig löschen?"_s
                             : u"Möchten Sie die ausgewählten automatischen Anhänge endgültig löschen?"_s);
}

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
