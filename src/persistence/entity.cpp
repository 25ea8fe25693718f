#include "persistence/entity.h"

#include <algorithm>

static constexpr struct {
    const char16_t *table;
    const char16_t *name;
} kinds[] = {
    {u"UNBEKANNT", u"unbekannt"},
    {u"BUCHUNG", u"Buchungen"},
    {u"AUFTRAG", u"Verkaufsbelege"},
    {u"BESTELLUNG", u"Einkaufsbelege"},
    {u"POSTEN", u"Offene Posten"},
    {u"ADRESSE", u"Adressen"},
    {u"ANLAGE", u"Anlagegüter"},
    {u"STEUERERKLAERUNG", u"Steuererklärungen"},
    {u"ELSTERMELDUNG", u"Steueranmeldungen"},
    {u"MAIL", u"E-Mail-Versand"},
    {u"ARTIKEL", u"Artikel und Leistungen"},
    {u"FAHRT", u"Fahrtkosten"},
    {u"REISE", u"Reisekosten"},
    {u"FAHRZEUG", u"Fahrzeuge"},
    {u"BANKAUSZUG", u"Bankauszüge"},
    {u"AUFTRAGSPOSITION", u"Auftragposition"},
    {u"EINKAUFPOSITION", u"Einkaufposition"},
    {u"ELSTER", u"ELSTER-Versand"},
    {u"BELEG", u"Kostenbelege"},
    {u"MAHNUNG", u"Mahnung"},
    {u"BRIEF", u"Briefe"},
    {u"PROJEKT", u"Projekt"},
    {u"STATUS_TAG", u"Status Tag"},
};

QString cDBEntity::GetDataTableName(int kind)
{
    return kind >= 0 && kind < int(std::size(kinds)) ? QString::fromUtf16(kinds[kind].table) : QString();
}

QString cDBEntity::GetNavigatorBeschreibung(int kind)
{
    return kind >= 0 && kind < int(std::size(kinds)) ? QString::fromUtf16(kinds[kind].name) : QString();
}

cDBEntity::DB_ENTITY cDBEntity::GetDBEntity(int number)
{
    return number > 0 && number < int(std::size(kinds)) ? DB_ENTITY(number) : UNBEKANNT;
}

cDBEntity::DB_ENTITY cDBEntity::ofTable(QStringView table)
{
    const auto kind = std::ranges::find(kinds, table, [](const auto &known) { return known.table; });
    return kind == std::end(kinds) ? UNBEKANNT : DB_ENTITY(kind - std::begin(kinds));
}
