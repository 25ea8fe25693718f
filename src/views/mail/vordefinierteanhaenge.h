// The files that a firm has stored for its mails: their page and their editor.
#pragma once

#include "business/mail/attachmentalias.h"
#include "content/listpage.h"
#include "content/recordeditor.h"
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

// Stores a file for the mails of a firm, or changes what is known of it. Its content stays as it is.
class wVordefinierteAnhaengeBearbeiten : public RecordEditor<cAttachmentAlias> {
public:
    explicit wVordefinierteAnhaengeBearbeiten(const EditorCall &call);

    bTextField TFName, TFBeschreibung;
    bPushButton PBOpen{u"Öffnen"_s}, PBView{u"Vorschau"_s};
    // The kinds of documents whose mails get it by themselves.
    bCheckBox CBVerkauf{cDBEntity::GetNavigatorBeschreibung(cDBEntity::AUFTRAG)};
    bCheckBox CBEinkauf{cDBEntity::GetNavigatorBeschreibung(cDBEntity::BESTELLUNG)};

protected:
    void GetFields() override;
    void SetFields() override;

private:
    void Open();

    const std::pair<bCheckBox &, cDBEntity::DB_ENTITY> m_kinds[2]{{CBVerkauf, cDBEntity::AUFTRAG},
                                                                  {CBEinkauf, cDBEntity::BESTELLUNG}};
};
