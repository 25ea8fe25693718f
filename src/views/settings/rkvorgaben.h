// The page on which a firm sets what its new trips and journeys start with, and what becomes of them.
#pragma once

#include "content/contentview.h"
#include "ui/panels.h"
#include "views/settings/vorgabenpanes.h"

class wRKVorgaben : public cContentViewContainer, public VorgabenOwner {
public:
    explicit wRKVorgaben(const PageCall &call);

    bool mayClose() override;

    const iQueryContext &context() const override { return CreateQueryContext(); }
    const std::shared_ptr<cVorgaben> &sharedRecord() const override { return m_vorgaben; }

private:
    std::shared_ptr<cVorgaben> m_vorgaben;
    cVorgaben m_stored; // as they are without the user's changes

public:
    PaneChooser panes;
    cEditAllgemeinFB AllgemeinFB{*this};
    cEditBerichtFB BerichtFB{*this};
    cEditAllgemeinRK AllgemeinRK{*this};
    cEditBerichtRK BerichtRK{*this};
    cBackgroundPanel BPFooter{Qt::TopEdge};
    bPushButton PBOK{u"Sichern"_s};

protected:
    bool offers(ControlEigenschaft command) const override { return command == cmd_update; }
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
    void updateContent() override;

private:
    bool hasChanges();
    void offerPanes();
    void Load();
    void showLastPane();
    bool Save();
};
