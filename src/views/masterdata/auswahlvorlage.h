// Which firm's master data a new firm starts with.
//
//     if (const auto source = wAuswahlVorlage(firm, original).choose())
//         fillNewFirm(firm, *source, errors);
#pragma once

#include "content/editwindow.h"
#include "content/vorlagequellen.h"

class wAuswahlVorlage : public EditWindow {
public:
    wAuswahlVorlage(const iQueryContext &firm, RowId original); // that it is a copy of, or 0

    std::optional<iQueryContext> choose();

    bLabel StaticText1;
    cVorlageQuellen Quellen;
};
