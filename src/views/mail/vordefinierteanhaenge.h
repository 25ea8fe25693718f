// The files that a firm has stored for its mails.
#pragma once

#include "business/mail/attachmentalias.h"
#include "content/listpage.h"
#include "views/mail/filterattachment.h"

class wVordefinierteAnhaenge : public ListPage<cAttachmentAlias> {
public:
    explicit wVordefinierteAnhaenge(const PageCall &call);

    cFilterBase *GetFilter() override { return &filter; }

    cFilterAttachment filter;

protected:
    std::vector<cAttachmentAlias> records(ErrorList &errors) override;
    Question deleteQuestion(int count) const override;

private:
    QSet<RowId> m_verwendet; // by mails
};
