#include "core/edition.h"

int main()
{
    setEdition(Edition::Zephon);
    return 0;
}
