// The manuals that come with the program, as files of any kind, for menus.
#pragma once

#include "core/types.h"

class QMenu;

void addManuals(QMenu &menu); // those with "Neu" in their name first
