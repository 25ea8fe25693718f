// The pages of the main windows.
#pragma once

void registerPages();
