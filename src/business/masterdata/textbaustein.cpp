#include "business/masterdata/textbaustein.h"

const FieldTable &cTextbaustein::fields() const
{
    static const FieldTable table("TEXTBAUSTEIN", "Name",
                                  {field<&cTextbaustein::name>("Name"), field<&cTextbaustein::text>("Text")});
    return table;
}

void cTextbaustein::check(Check &c)
{
    c.require(!name.isEmpty(), u"Der Name ist nicht vorhanden!"_s);
    c.unique("Name", name, u"Der Name ist nicht eindeutig (wird bereits verwendet)!"_s);
    c.firm();
}
