// Each page that is drawn takes large blocks of memory for a moment. The system would take them back and clear
// them every time.
#pragma once

void keepFreedMemory(); // first in main
