#include "business/exchange/textdefinition.h"

#include "core/session.h"

void cTextDefinition::check(Check &c)
{
    c.require(isNew() || !onlySystem || Session::current().isSystemUser,
              u"Eine Systemdefinition kann mit den aktuellen Benutzerrechten nicht geändert werden!"_s);
    c.require(!name.isEmpty(), u"Der Name ist nicht vorhanden!"_s);
    c.unique("Name", name, u"Der Name ist nicht eindeutig (wird bereits verwendet)!"_s);
    c.require(!bereich.isEmpty(), u"Der Bereich ist nicht vorhanden!"_s);
    c.require(sepFeld >= Tabulator && sepFeld <= Semikolon, u"Das Trennzeichen für Felder ist ungültig!"_s);
    c.require(sepSatz >= CR && sepSatz <= CRLF, u"Das Trennzeichen für Datensätze ist ungültig!"_s);
}

void cTextDefinition::checkDelete(Check &c)
{
    c.require(!onlySystem || Session::current().isSystemUser,
              u"Eine Systemdefinition kann mit den aktuellen Benutzerrechten nicht gelöscht werden!"_s);
}

QString cTextDefinition::SeparatorFeldGetValue(int code)
{
    return QStringList{u"\t"_s, u","_s, u";"_s}.value(code);
}

QString cTextDefinition::SeparatorSatzGetValue(int code)
{
    return QStringList{u"\r"_s, u"\n"_s, u"\r\n"_s}.value(code);
}

QString cTextDefinition::TextQuoteGetValue(int code)
{
    return QStringList{QString(), u"'"_s, u"\""_s}.value(code);
}
