// What the designer of a form sees besides a page: its margins, the places of its areas, and a grid.
#pragma once

#include "print/document.h"

void drawMargins(const cQJPrintDokument &document, cQJGraphics &canvas); // below the areas
void drawRaster(const cQJPrintDokument &document, cQJGraphics &canvas, int mm);
void drawAreas(const cQJPrintDokument &document, const cQJPrintSeite &seite, cQJGraphics &canvas);
