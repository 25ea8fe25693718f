// The inspections that are due, to be ticked off. A firm's window begins here as long as there are any.
#pragma once

#include "business/vehicles/fahrzeug.h"
#include "content/contentview.h"
#include "content/listcommands.h"

class wTuevDurchfuehren : public cContentViewContainer {
public:
    explicit wTuevDurchfuehren(const PageCall &call);

    // Any is due, and the user has not put them off for today.
    static bool CheckToDos(const iQueryContext &context);

    QString GetStatusText() const override { return LBBrowser.GetStatusText(); }
    void actionMenu(QMenu &menu) override { commands.fill(menu); }

    struct Due {
        std::shared_ptr<cFahrzeug> vehicle;
        bool checked = true;
        RowId GetRowID() const { return vehicle->GetRowID(); }
    };
    RecordRows<Due> rows;
    bListbox LBBrowser{rows};
    bPushButton PBHeuteNicht{u"Heute nicht"_s}, PBOK{u"Ausführen"_s};

protected:
    bool offers(ControlEigenschaft command) const override;
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
    void updateContent() override { ShowToDos(); }

private:
    void ShowToDos();
    void EditTuevTermin();
    void Execute();
    void postpone();
    void ticked(int changed);
    void enableButtons();

    ListCommands commands;
};
