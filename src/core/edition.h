// One of two editions, set once by the program's main. Tests switch it.
#pragma once

#include "core/types.h"

enum class Edition {
    Tollwick, // Switzerland
    Zephon,   // Germany and Austria
};

Edition edition();
void setEdition(Edition edition);
QString GetAppIdentString(); // begins the names of the program's entries in the keychain
