// Forms put these into texts for what is known only when the document is complete: "Seite 3 von PAGE_COUNT".
#pragma once

#include "core/types.h"

QString PostProzess(const QString &text, qsizetype pages, int copy, int copies);
