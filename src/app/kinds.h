// The table of content/kinds.h.
#pragma once

void registerKinds();
