// What Escape enters in a field:
//
//     onEscape(EFDatum, [this] { EFDatum.TypeOver(mDateTime::GetCurrentDate()); });
#pragma once

#include "ui/control.h"

inline void onEscape(Control &field, const std::function<void()> &act)
{
    field.NewKeyDown = [act](const Key &key) {
        if (key == Qt::Key_Escape)
            act();
        return key == Qt::Key_Escape;
    };
}
