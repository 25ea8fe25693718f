// The receipts of a journey or trip: one of them is edited above the list of all. Their owner keeps and saves
// them; until then all of this is in memory.
//
//     class cEditReiseBelege : public EditorPane<cReise>, BelegHost {
//         cBelegPanel Panel{context(), *this, u"cEditReiseBelege"_s};
//         void GetFields() override { Panel.GetFields(record().belege, isNew, start); }
//         void SetFields() override { record().belege = Panel.SetFields(record().deleteBeleg); }
#pragma once

#include "ui/listbox.h"
#include "views/receipts/belegform.h"

class cBelegPanel : public cContainerControl {
public:
    cBelegPanel(const iQueryContext &context, const BelegHost &host, const QString &settings);

    // Where there are none yet, a first one may wait for what the user enters.
    void GetFields(const Belege &belege, bool startsNew);
    Belege SetFields(QList<RowId> &removed); // adds the stored ones that the user has deleted

    cBelegForm Form;
    RecordRows<std::shared_ptr<cBeleg>> rows;
    bListbox LBBrowser{rows};
    cPSCanvasButton CVBAdd{cPSCanvasButton::Add}, CVBDuplicate{cPSCanvasButton::Duplicate},
        CVBDelete{cPSCanvasButton::Delete};
    bLabel STInfoGesamt;

    void AddBeleg();
    void DuplicateBeleg();
    void DeleteBelege();

protected:
    bool keyDown(const Key &key) override;

private:
    void setColumns();
    void place();
    void insert(int row, const std::shared_ptr<cBeleg> &beleg);
    void appendBlank();
    void showRow();
    void entered();
    void offerGroups();
    QString nextNumber(const QString &number) const;
    bool keyDownInList(const Key &key);
    void goToField();
    void updateState();
    void CalcSum();

    const iQueryContext m_context;
    const QString m_standard;
    std::shared_ptr<cBeleg> m_blank, m_start; // a new one in which nothing was entered yet, and how it began
    QList<RowId> m_removed;
};
