// Edits a journey of the logbook. Who opens it for a new one names the vehicle; else the user chooses it.
//
//     openEditor(Content::Fahrten, toEdit(Access::Fahrten, 0), context, 0, this,
//                {{fahrzeugKey, vehicle.fahrzeug_id}});
#pragma once

#include "views/journeys/editfahrtendaten.h"
#include "views/receipts/belegpanel.h"

class wFahrtenBearbeiten : public PaneEditor<cFahrt> {
public:
    explicit wFahrtenBearbeiten(const EditorCall &call);

    cEditFahrtenDaten Daten{*this};
    BelegPane<cFahrt> Belege{*this, u"cEditFahrtenBelege"_s};
    bPushButton PBAttachment{u"Anhänge..."_s};
    using PaneEditor::panes;

protected:
    void newRecord() override;
    bool loadRecord(RowId id, ErrorList &errors) override;
    bool confirmSave() override;
    RowId saveRecord(ErrorList &errors) override;
    QWidget *missing() override { return Daten.missing(); }
    void saved(RowId id) override;

private:
    QString reasonToLock() const;
    void showTitle();
    void nameCopiedReceipts();
    void showRemarks();
    void ReiseErstellen();

    const QString m_title = windowTitle(); // without the vehicle
    QString m_copied;                      // what a copy says about its receipts
    bool m_goesOn = false;                 // after a journey that was entered here
};

void editFahrt(const EditorCall &call);
