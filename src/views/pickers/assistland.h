// A country that the menus don't offer, since it is deactivated; the caller activates the chosen one. The
// parameters "von" and "bis" ask for those valid in between, "ohne" names countries that it has already.
#pragma once

#include "business/masterdata/land.h"
#include "content/pickerwindow.h"

class wAssistLand : public PickerWindow<cLand> {
public:
    explicit wAssistLand(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};
