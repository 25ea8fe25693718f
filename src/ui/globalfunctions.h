// Small steps of windows that learn whether they changed anything, and menus from a list of names.
#pragma once

#include "core/dictionary.h"

#include <QMenu>
#include <QWidget>

namespace mGlobalFunctions {

// False, and nothing is done, when it was so already or there is no control.
bool ControlEnable(QWidget *control, bool enabled);
bool ControlEnable(QAction *item, bool enabled);
bool ControlVisible(QWidget *control, bool visible);

// Adds an item for every entry, with the value as the text of its data, and a line where the key begins with
// "-". The items are named "1", "2" and so on, the lines "0", "1" …
void SetMenu(QMenu &menu, const Dictionary &entries);

} // namespace mGlobalFunctions
