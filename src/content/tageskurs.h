// The latest rate of a currency, fetched from the bank that publishes it and offered to the user:
//
//     CVBUpdateKurs.NewAction = [this] {
//         if (const auto kurs = offerTageskurs(currency))
//             EFKurs.SetValue(*kurs);
//     };
#pragma once

#include "business/firm/waehrung.h"

// For `faktor` units of the firm's currency; nothing when there is none, or when the user keeps his own.
std::optional<double> offerTageskurs(const cWaehrung &currency);
