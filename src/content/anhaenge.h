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

// Answers the caption of the button. The title says whose they are, where that isn't plain.
QString OpenAttachments(cDatabaseTable &record, bool viewOnly = false, const QString &title = {});

// Those of a stored record, without the rest of it: "OK" saves them, and the window stays until that
// succeeds. False: not saved.
bool EditStoredAttachments(cDatabaseTable &record, bool viewOnly, ErrorList &errors,
                           const QString &title = {});

class wAttachment : public EditWindow {
public:
    wAttachment(cAttachments &attachments, bool viewOnly, const QString &title);

    void add(const QStringList &files);
    Event<bool(ErrorList &)> NewSave; // false: the window stays open

    RecordRows<size_t> rows; // the places of those that are shown
    bListbox LBBrowser{rows};
    bTextField TFName;
    bTextArea TAInfo;
    cPSCanvasButton CVBAdd{cPSCanvasButton::Add}, CVBDelete{cPSCanvasButton::Delete};
    cPSCanvasButton CVBOpen{u"Öffnen"_s}, CVBSaveOnDesktop{u"Auf Schreibtisch sichern"_s},
        CVBSaveAs{u"Sichern unter..."_s};
    bLabel LStatus;

protected:
    void accept() override;
    void closed() override;

private:
    void setColumns();
    void connectDragging();
    void connectControls();
    void load();
    void drop(const QMimeData &data);
    bool drag(QMimeData &data) const;
    void remove();
    void saveAs();
    void saveInto(const QString &folder);
    void showSelected();
    void takeTexts();
    std::vector<cAttachmentItem> selected() const;

    cAttachments &m_attachments;
    const bool m_viewOnly;
    std::vector<cAttachmentItem> m_before; // come back when the user gives up
    int m_shown = -1;                      // the place of the one whose name and notes the fields show
};
