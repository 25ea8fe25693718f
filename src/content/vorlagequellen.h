// The firms that master data can be taken over from, as a tree: those of the open database, and those that
// come with the program.
#pragma once

#include "database/context.h"
#include "ui/container.h"
#include "ui/controls.h"
#include "ui/treerows.h"

#include <optional>

class cFirma;

class cVorlageQuellen : public cContainerControl {
public:
    explicit cVorlageQuellen(const iQueryContext &firm); // who takes over

    // Those of the firm's own country only, if it has one. None is chosen then.
    void LoadListSource(bool ofCountry);
    // All that fit a new firm. The one that it is a copy of comes first and is chosen, else one that comes
    // with the program, if there is any.
    void LoadForNewFirm(RowId original);

    const std::optional<iQueryContext> &source() const; // none while a heading is selected
    Event<void()> NewChange;

private:
    struct Quelle : cTreeList {
        using cTreeList::cTreeList;
        std::optional<iQueryContext> firma;
    };
    Quelle &addGroup(const QString &name);
    static void addFirm(Quelle &group, const cFirma &firm, RowId id); // its own in the tree
    void addDelivered(const std::optional<QString> &land);
    void load(bool ofCountry, RowId original);

    const iQueryContext m_firm;
    std::shared_ptr<cTreeList> m_tree;

public:
    TreeRows<Quelle> rows{{{{.name = u"Quelle"_s, .width = u"1*"_s}, treeNode}}};
    cTreeView TVVorlagen{rows};
    bLabel LABHinweis; // why there are none that come with the program
};
