/*
 * Lets the user tick predefined attachments in a searchable list. The ticks live in m_ticked by
 * row ID and not in the rows, since readRows() replaces the rows with each search. chooseAliases()
 * runs the window and then turns the ticks into the list that the caller gets.
 */
#include "views/mail/assistalias.h"

wAssistAlias::wAssistAlias(const PickerCall &call, const QList<int> &chosen)
    : PickerWindowBase(call, u"wAssistAlias1"_s, u"Aliase auswählen"_s,
                       std::make_unique<RecordRows<cAttachmentAlias>>(RecordRows<cAttachmentAlias>::Columns{
                           {{.name = u"ID"_s}},
                           {{.name = u"Auswahl"_s, .width = u"20%"_s},
                            [this](const cAttachmentAlias &alias) {
                                // The base class is built before m_ticked, so this function must
                                // not be called until the members exist.
                                return Cell::checkBox(m_ticked.contains(alias.GetRowID()));
                            },
                            [this](const cAttachmentAlias &alias, const QVariant &ticked) {
                                ticked.toBool() ? void(m_ticked.insert(alias.GetRowID()))
                                                : void(m_ticked.remove(alias.GetRowID()));
                            }},
                           {{.name = u"Name"_s, .width = u"80%"_s}, &cAttachmentAlias::name}})),
      m_ticked(chosen.begin(), chosen.end())
{
    LBBrowser.NewChange = [this] { PBView.setEnabled(LBBrowser.SelCount() == 1); };
    keepsSorting = choosesRow = false;
    // aliases()[...] needs a valid row; the button is enabled only while exactly one is selected.
    PBView.NewAction = [this] { aliases()[LBBrowser.ListIndex()].Launch(); };
    SFSuche.setPlaceholderText(u"Textsuche (Name)"_s);
    setLayout(column({row({fill(SFSuche)}), fill(LBBrowser), row({PBView, stretch(), PBCancel, PBOK})}));
    opensAtField = true;
    setMinimumSize(620, 330);
}

RowId wAssistAlias::readRows(const QString &text, ErrorList &errors)
{
    aliases().assign(cAttachmentAlias::GetList(call.context, errors, text));
    return 0;
}

std::optional<QList<int>> wAssistAlias::chooseAliases()
{
    choose();
    if (!accepted)
        return {};
    ErrorList errors;
    QList<int> chosen;
    // Read again without the search text, so hidden ticks count too and deleted aliases drop out:
    // of the ticks 2 and 5 only 2 is returned when 5 is gone.
    for (const cAttachmentAlias &alias : cAttachmentAlias::GetList(call.context, errors))
        if (m_ticked.contains(alias.GetRowID()))
            chosen << int(alias.GetRowID());
    Session::current().showErrors(errors);
    // After a failed read the list could be incomplete, so the caller gets nothing and keeps what
    // it had.
    return errors.isEmpty() ? std::optional(chosen) : std::nullopt;
}
