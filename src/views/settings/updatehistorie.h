// What is new in this version of the program. It comes up by itself once for each user and version.
#pragma once

#include "content/contentview.h"
#include "ui/htmlviewer.h"

class wUpdateHistorie : public cContentViewContainer {
public:
    explicit wUpdateHistorie(const PageCall &call);
    void ContentInit() override;

    static bool ShowUpdateHistorie(const iQueryContext &firm); // whether it does so now

    bHTMLViewer HVUpdateHistorie;

protected:
    bool offers(ControlEigenschaft command) const override { return command == cmd_update; }
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
};
