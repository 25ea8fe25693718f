#include "views/mail/vordefinierteanhaenge.h"

#include "core/datetime.h"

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
