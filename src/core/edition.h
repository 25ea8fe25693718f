// One of two editions, set once by the program's main. Tests switch it.
#pragma once

enum class Edition {
    Tollwick, // Switzerland
    Zephon,   // Germany and Austria
};

Edition edition();
void setEdition(Edition edition);
