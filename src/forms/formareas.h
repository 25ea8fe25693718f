// The script of a form, cut at its area markers.
#pragma once

#include "core/errors.h"
#include "print/page.h"
#include "script/zbscript.h"

#include <map>
#include <optional>

using FormAreas = std::map<AreaType, QList<cZBSCommand>>;

struct FormScript {
    FormAreas ofPages;              // Document, Page, Background, Header and Footer
    std::vector<FormAreas> content; // each is a GraphicsText, or the parts of a table
    bool isOfOneDocument = false;   // another one may include other scripts
};

// Nothing when the script can't be read, or its areas are not in order.
std::optional<FormScript> cutIntoAreas(cZBScript &interpreter, QString source, ErrorList &errors);
