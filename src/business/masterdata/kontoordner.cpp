#include "business/masterdata/kontoordner.h"

#include "business/masterdata/kontenplan.h"
#include "rules/countryset.h"

namespace {

struct Delivered {
    const char16_t *name; // of a type; a group has its own by the country
    int gruppe = Kontogruppe::Keine;
    int countries = 0; // whose trips need it; 0 for every firm
};

using K = Kontogruppe;

constexpr Delivered folders[] = {
    {u"Belegarten"},
    {nullptr, K::Allgemein},
    {nullptr, K::Arbeitnehmer, CH | DE | AT},
    {nullptr, K::Unternehmer, CH | DE | AT},
    {nullptr, K::Kfz},
    {u"Zahlungsarten"},
    {nullptr, K::Firma},
    {nullptr, K::Privat},
    {u"Reisekosten", K::Keine, CH | DE | AT},
    {nullptr, K::Allgemein, CH | AT},
    {nullptr, K::Arbeitnehmer, CH | DE | AT},
    {nullptr, K::Unternehmer, CH | DE | AT},
    {u"Sonstige", K::Keine, CH | DE | AT},
};

} // namespace

std::shared_ptr<cTreeList> GetKontoordner(const Rules &firm, const cTreeList *before)
{
    auto root = std::make_shared<cTreeList>();
    for (const Delivered &folder : folders) {
        const bool exists = folder.countries == 0 || hasRule(folder.countries, firm.land);
        if (firm.belegarten == Country::None || !exists)
            continue;
        const int typ = root->count() - (folder.name ? 0 : 1);
        const RowId id = -100 * (typ + 1) - folder.gruppe; // accounts have theirs from 0
        const QString name = folder.name ? QString::fromUtf16(folder.name)
                                         : K::GruppeGetString(folder.gruppe, firm.belegarten);
        const auto node = std::make_shared<Kontoordner>(name, id);
        const cTreeList *same = mLookupAndFormat::KtoTypGetObject(id, before);
        node->isExpanded = same && same->isExpanded;
        node->isFolder = node->itemBold = true;
        node->typ = typ;
        node->gruppe = folder.gruppe;
        (folder.name ? *root : root->GetChildAt(typ)).AppendChild(node);
    }
    return root;
}
