#include "business/masterdata/kontenplan.h"

#include <QHash>

namespace {

struct StandardNumber {
    const char16_t *account;
    int skr03, skr04;
};

constexpr StandardNumber standardNumbers[] = {
    {u"Arbeitsessen", 4140, 6130},
    {u"Bewirtungskosten", 4650, 6640},
    {u"Bus/Bahn bis 50 km Arbeitnehmer/in", 4663, 6663},
    {u"Bus/Bahn bis 50 km Unternehmer/in", 4673, 6673},
    {u"Bus/Bahn über 50 km Arbeitnehmer/in", 4663, 6663},
    {u"Bus/Bahn über 50 km Unternehmer/in", 4673, 6673},
    {u"Bürobedarf", 4930, 6815},
    {u"Flug Arbeitnehmer/in", 4663, 6663},
    {u"Flug Unternehmer/in", 4673, 6673},
    {u"Geschenke abzugsfähig", 4630, 6610},
    {u"Geschenke nicht abzugsfähig", 4635, 6620},
    {u"Hotel Übernachtung Arbeitnehmer/in", 4666, 6660},
    {u"Hotel Übernachtung Unternehmer/in", 4676, 6680},
    {u"Hotel Verpflegung Arbeitnehmer/in", 4664, 6664},
    {u"Hotel Verpflegung Unternehmer/in", 4674, 6674},
    {u"Internet/Telefax", 4925, 6810},
    {u"Mautgebühren", 4560, 6580},
    {u"Mietwagen", 4570, 6560},
    {u"Öl/Reparatur", 4540, 6540},
    {u"Parken", 4530, 6530},
    {u"Porto", 4910, 6800},
    {u"Sonstige Belege", 4900, 6850},
    {u"Tanken", 4530, 6530},
    {u"Taxi bis 50 km Arbeitnehmer/in", 4663, 6663},
    {u"Taxi bis 50 km Unternehmer/in", 4673, 6673},
    {u"Taxi über 50 km Arbeitnehmer/in", 4663, 6663},
    {u"Taxi über 50 km Unternehmer/in", 4673, 6673},
    {u"Telefon", 4920, 6805},
    {u"American Express", 1360, 1460},
    {u"Bahncard", 1360, 1460},
    {u"Bargeld/Privateinlage", 1890, 2180},
    {u"Diners Club", 1360, 1460},
    {u"Eurocard/Mastercard", 1360, 1460},
    {u"Rechnung", 1360, 1460},
    {u"Scheck", 1330, 1550},
    {u"Sonstige Zahlungsarten", 1360, 1460},
    {u"Visa", 1360, 1460},
    {u"Reisekosten Arbeitn. Kilometergelderstattung", 4668, 6668},
    {u"Reisekosten Arbeitn. Übernachtungsaufwand", 4666, 6660},
    {u"Reisekosten Arbeitn. Verpflegungsmehraufwand", 4664, 6664},
    {u"Reisekosten Untern. Kilometergelderstattung", 4670, 6670},
    {u"Reisekosten Untern. Übernachtungsaufwand", 4676, 6680},
    {u"Reisekosten Untern. Verpflegungsmehraufwand", 4674, 6674},
    {u"Verrechnungskonto Sachbezüge", 8590, 4940},
    {u"Auszahlung Reisekosten", 1360, 1460},
    {u"Verrechnungskonto Reisekosten", 1590, 1370},
    {u"Vorschuss", 1360, 1460},
};

// Some databases hold an umlaut as two characters.
QString comparableName(const QString &name)
{
    return name.normalized(QString::NormalizationForm_C).toCaseFolded();
}

} // namespace

void mLookupAndFormat::KontoGetNewKtoPlan(std::vector<cKonto> &accounts, int chart)
{
    QHash<QString, int> numbers;
    for (const StandardNumber &number : standardNumbers) {
        numbers.insert(comparableName(QString::fromUtf16(number.account)),
                       chart == 0 ? number.skr03 : number.skr04);
    }
    for (cKonto &account : accounts) {
        account.nummer = account.onlySystem && chart != 2
                             ? numbers.value(comparableName(account.bezeichnung), account.nummer)
                             : 0;
    }
}

cTreeList *mLookupAndFormat::KtoTypGetObject(RowId id, const cTreeList *tree)
{
    for (int i = 0; tree && i < tree->count(); ++i) {
        cTreeList &child = tree->GetChildAt(i);
        if (cTreeList *found = child.itemID == id ? &child : KtoTypGetObject(id, &child))
            return found;
    }
    return nullptr;
}

QString mLookupAndFormat::KtoTypGetValuePath(const cTreeList *node)
{
    return !node || node->IsRoot() ? QString()
                                   : KtoTypGetValuePath(node->GetParent()) + node->itemText + u'/';
}
