#include "content/pages.h"

#include "content/defaultcontentpanel.h"
#include "core/edition.h"
#include "core/text.h"
#include "records/currentfirm.h"

namespace {

std::vector<Page> &registry()
{
    static std::vector<Page> pages;
    return pages;
}

} // namespace

void setPages(std::vector<Page> pages)
{
    std::erase_if(pages, [](const Page &page) { return !page.create; });
    pages.push_back({Content::KeineAuswahl,
                     u"Keine Auswahl"_s,
                     u"wDefaultContentPanel"_s,
                     ContentArt::Eingabe,
                     Access::Frei,
                     {},
                     {},
                     createPage<wDefaultContentPanel>});
    registry() = std::move(pages);
}

const std::vector<Page> &pages()
{
    return registry();
}

const Page *findPage(Content content)
{
    for (const Page &page : pages())
        if (page.content == content)
            return &page;
    return nullptr;
}

QString NameKlasse(Content content)
{
    const Page *page = findPage(content);
    return page ? page->name : u"unbekannt (Class-Ident %1)"_s.arg(int(content));
}

bool isHomeCountry(const QString &land)
{
    if (edition() == Edition::Tollwick)
        return sameText(land, u"Schweiz"_s);
    return sameText(land, u"Deutschland"_s) || sameText(land, u"Österreich"_s);
}

std::vector<const Page *> pagesFor(const iQueryContext &context)
{
    const bool home = isHomeCountry(iCurrentFirm(context).GetLand());
    std::vector<const Page *> offered;
    for (const Page &page : pages())
        if (!page.group.isEmpty() && (home || !page.homeCountryOnly))
            offered.push_back(&page);
    return offered;
}
