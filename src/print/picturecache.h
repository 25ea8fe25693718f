// The pictures that forms draw by their names, each loaded once as long as there is memory.
#pragma once

#include "core/types.h"

#include <QImage>

class iQueryContext;

// "*17" is the picture of that attachment, any other name one of the library, or a file in the folder
// "Bilder". A null picture when there is none.
QImage GetPictureViaCache(const iQueryContext &context, const QString &name);
void ResetPictureCache(); // before another form is printed
