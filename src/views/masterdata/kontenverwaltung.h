// The chart of accounts as a tree. It is edited in its cells; nothing is stored before "Sichern".
#pragma once

#include "business/masterdata/kontoordner.h"
#include "content/knowntexts.h"
#include "content/listcommands.h"
#include "ui/buttons.h"
#include "ui/panels.h"
#include "ui/segments.h"
#include "ui/treerows.h"

class wKontenVerwaltung : public cContentViewContainer {
public:
    explicit wKontenVerwaltung(const PageCall &call);

    void ContentInit() override;
    QString GetHeadText() const override;
    QString GetStatusText() const override;
    void actionMenu(QMenu &menu) override { commands.fill(menu); }
    bool mayClose() override;

private:
    Kontenplan m_plan;
    std::shared_ptr<cTreeList> m_tree;
    bool m_isOld = false; // others have stored something, while the user had changes here

public:
    TreeRows<Kontozeile> rows;
    bTreeListBrowser TVBrowser{rows};
    cBackgroundPanel BPHeader{Qt::BottomEdge}, BPFooter{Qt::TopEdge};
    cSegmentButtonContainer SBCDarstellung;
    bLabel STOhneLand;
    bPushButton PBSichern{u"Sichern"_s}, PBRevert{u"Zurück zur letzten Version"_s};
    cPSCanvasButton CVBKontenplan{u"Kontenplan..."_s};

protected:
    bool offers(ControlEigenschaft command) const override;
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
    void updateContent() override;

private:
    void addCommands();
    void Refresh();
    void LoadList();
    void DoLoadList(); // shows the accounts as they are now
    void UpdateEbenen();
    void tellOfChanges();
    bool Save();
    bool confirmSave();
    void SelectKontoPlan();
    void Print();

    // kontenverwaltung_edit.cpp
    bool mayChange(const Kontoeintrag &entry, bool showMessage = false) const;
    int rowOf(const Kontoeintrag &entry) const; // or -1
    Kontozeile *selectedRow() const;            // the first one
    Kontozeile *selectedAccount() const;        // null when it is a folder
    bool mayAdd() const;
    void NewKonto();
    void DuplicateKonto();
    void DeleteRecords();
    void switchAvailable();
    void showNew(const cKonto &account);
    void DragKonto(Kontozeile &folder);
    void dropBelow(int row);
    void moveToNextFolder(int step);

    bool keyDownInTree(const Key &key);
    bool keyDownInCell(int row, int column, const Key &key);
    std::vector<int> textCells(int row) const;
    void editNextCell(int row, int column, int step);
    void editFrom(int row, int step, int column = -1);

    ListCommands commands;
    const KnownTexts m_steuersaetze;
};
