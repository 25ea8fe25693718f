// The files attached to a record. They are changed in memory, and saved and deleted with it.
//
//     PBAttachment.setCaption(record().attachments().caption());
//     PBAttachment.NewAction = [this] { PBAttachment.setCaption(OpenAttachments(record(), readOnly)); };
#pragma once

#include "content/editwindow.h"
#include "persistence/attachments.h"
#include "persistence/record.h"
#include "ui/buttons.h"
#include "ui/listbox.h"
#include "ui/textarea.h"
#include "ui/textfield.h"

QString OpenAttachments(cDatabaseTable &record, bool viewOnly = false); // answers the caption of the button

// Those of a stored record, without the rest of it: they are saved when the window closes. False: not saved.
bool EditStoredAttachments(cDatabaseTable &record, bool viewOnly, ErrorList &errors);

class wAttachment : public EditWindow {
public:
    wAttachment(cAttachments &attachments, bool viewOnly);

    void add(const QStringList &files);

    RecordRows<size_t> rows; // the places of those that are shown
    bListbox LBBrowser{rows};
    bTextField TFName;
    bTextArea TAInfo;
    cPSCanvasButton CVBAdd{cPSCanvasButton::Add}, CVBDelete{cPSCanvasButton::Delete};
    cPSCanvasButton CVBOpen{u"Öffnen"_s}, CVBSaveAs{u"Sichern unter..."_s};
    bLabel LStatus;

protected:
    void accept() override;
    void closed() override;

private:
    void setColumns();
    void connectControls();
    void load();
    void remove();
    void saveAs();
    void showSelected();
    void takeTexts();
    std::vector<cAttachmentItem> selected() const;

    cAttachments &m_attachments;
    const bool m_viewOnly;
    std::vector<cAttachmentItem> m_before; // come back when the user gives up
    int m_row = -1;
};
