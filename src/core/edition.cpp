#include "core/edition.h"

static Edition current = Edition::Tollwick;

Edition edition()
{
    return current;
}

void setEdition(Edition edition)
{
    current = edition;
}
