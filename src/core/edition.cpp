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

QString GetAppIdentString()
{
    return current == Edition::Tollwick ? u"Tollwick_Reisekosten"_s : u"Zephon_Reisekosten"_s;
}
