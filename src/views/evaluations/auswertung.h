// The page of an evaluation: a tree with sums, opened to as many levels as the user wants, and printed as it
// is shown. What it evaluates stands in a description; see views/evaluations/auswertungen.cpp.
#pragma once

#include "business/masterdata/formularnt.h"
#include "content/filter.h"
#include "content/listcolumns.h"
#include "content/listcommands.h"
#include "forms/formdata.h"
#include "ui/panels.h"
#include "ui/segments.h"
#include "ui/treerows.h"

#include <QTimer>

// A row of the tree for a form.
struct Druckzeile {
    const cTreeList &node;
    int folgendeEbene; // of the next row; -1 behind the last one
};

struct Auswertung {
    std::unique_ptr<cFilter> filter;
    QString ohneAuswahl; // told while its "auswahl" is empty, as then there is nothing to see
    // See business/masterdata/saldenbaum.h for what the page needs of it.
    std::unique_ptr<cTreeList> (*tree)(const iQueryContext &context, ErrorList &errors,
                                       const cFilter &filter);
    std::vector<ListColumn<cTreeList>> columns;
    Content shown; // the page of what an entry stands for, which has its identifier under this key
    QString idKey;

    QString druckname;
    cFormularNT::Gruppe forms;
    QString tabelle, prefix; // of the names of all values
    FormFields<Druckzeile> fields;
};

class wAuswertung : public cContentViewContainer {
public:
    wAuswertung(const PageCall &call, Auswertung auswertung);

    void ContentInit() override;
    cFilterBase *GetFilter() override { return m_auswertung.filter.get(); }
    QString GetStatusText() const override;
    void actionMenu(QMenu &menu) override { commands.fill(menu); }
    void catchUp() override;

private:
    const Auswertung m_auswertung;
    std::unique_ptr<cTreeList> m_tree;
    QString m_filterText; // of the tree
    QTimer m_catchUp;

public:
    TreeRows<cTreeList> rows;
    cTreeView TVBrowser{rows};
    cBackgroundPanel BPHeader{Qt::BottomEdge};
    cSegmentButtonContainer SBCDarstellung;
    bLabel STOhneAuswahl;

protected:
    bool offers(ControlEigenschaft command) const override;
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
    void updateContent() override;

private:
    void LoadList(bool asBefore);
    void UpdateEbenen();
    void tellOfSelection();
    const cTreeList *selectedEntry() const;
    void showEntry() const;
    void Print();

    ListCommands commands;
};
