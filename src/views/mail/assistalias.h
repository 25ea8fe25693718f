// The predefined attachments of a mail, which the user ticks:
//
//     if (const auto chosen = wAssistAlias({context, &LBBrowser}, mail.attachmentAlias_ids).chooseAliases())
//         mail.attachmentAlias_ids = *chosen;
#pragma once

#include "business/mail/attachmentalias.h"
#include "content/pickerwindow.h"

class wAssistAlias : public PickerWindowBase {
public:
    wAssistAlias(const PickerCall &call, const QList<int> &chosen);

    std::optional<QList<int>> chooseAliases(); // the oldest first; nothing when the user cancelled

    bPushButton PBView{u"Vorschau"_s};

private:
    RecordRows<cAttachmentAlias> &aliases() { return static_cast<RecordRows<cAttachmentAlias> &>(rows()); }
    RowId readRows(const QString &text, ErrorList &errors) override;

    QSet<RowId> m_ticked; // also those that the search hides
};
