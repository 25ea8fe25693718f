// A password from the terminal, which doesn't show it, or from a pipe.
#pragma once

#include "core/types.h"

#include <QTextStream>
#include <unistd.h>

inline QString typedPassword()
{
    return isatty(STDIN_FILENO) ? QString::fromUtf8(getpass("Kennwort: ")) : QTextStream(stdin).readLine();
}
