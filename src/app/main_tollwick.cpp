#include "core/edition.h"

int main()
{
    setEdition(Edition::Tollwick);
    return 0;
}
