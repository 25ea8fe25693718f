// The page of an evaluation: a tree with sums, opened to as many levels as the user wants, and printed as it
// is shown. What it evaluates stands in a description; see views/evaluations/auswertungen.cpp.
#pragma once

#include "business/masterdata/formularnt.h"
#include "business/masterdata/saldenbaum.h"
#include "content/filter.h"
#include "content/listcolumns.h"
#include "content/listcommands.h"
#include "forms/formdata.h"
#include "ui/panels.h"
#include "ui/segments.h"
#include "ui/treerows.h"

#include <QTimer>

// A row of the tree for a form.
struct Auswertungszeile {
    const Saldenzeile &node;
    int folgendeEbene; // of the next row; -1 behind the last one
};

struct Auswertung {
    std::unique_ptr<cFilter> filter;
    QString ohneAuswahl = {}; // told while its "auswahl" is empty, if there is nothing to see then
    std::unique_ptr<Saldenbaum> (*tree)(const iQueryContext &context, ErrorList &errors,
                                        const cFilter &filter);
    std::vector<ListColumn<Saldenzeile>> columns;
    Content shown; // the page of what an entry leads to

    QString druckname;
    QString (*gewaehlt)(const cFilter &filter) = nullptr; // stands in the names of files and mails, too
    cFormularNT::Gruppe forms;
    QString tabelle, prefix; // of the names of all values
    FormFields<Auswertungszeile> fields;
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
    std::unique_ptr<Saldenbaum> m_tree;
    QString m_filterText, m_dateiname; // of the tree
    QTimer m_catchUp;

public:
    TreeRows<Saldenzeile> rows;
    cTreeView TVBrowser{rows};
    cBackgroundPanel BPHeader{Qt::BottomEdge};
    cSegmentButtonContainer SBCDarstellung;

protected:
    bool offers(ControlEigenschaft command) const override;
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
    void updateContent() override;

private:
    void LoadList(bool asBefore);
    void UpdateEbenen(ErrorList &errors);
    bool mayOpen(int row);
    void tellOfRows();
    void tellOfSelection();
    const Saldenzeile *selectedEntry() const;
    void showEntry() const;
    void Print();

    ListCommands commands;
};
