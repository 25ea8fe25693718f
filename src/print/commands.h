// The commands of forms: how their language writes them, and how they are named to who looks for a fault.
#pragma once

#include "print/page.h"

struct PrintCommand {
    enum Kind { Area = 200, Setting, Drawing, Flow }; // the lists of the language part them

    int id;
    Kind kind;
    QString name;
    QString syntax;                                   // "DrawLine(x1 as number, y1 as number, …)"
    QString (*style)(const cQJDrawStyle &) = nullptr; // what it sets, if it sets the style
    bool isHidden = false;                            // from the lists
};

const QList<PrintCommand> &printCommands();
QString CmdName(int id); // "CMD_DRAW_LINE"
