// The commands of the form language, beside those of every script.
#pragma once

#include "script/zbscript.h"

class cZBScriptFormular;

QList<cZBSCmdTemplate> formCommands(cZBScriptFormular &form);
