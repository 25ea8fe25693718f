#include "content/pages.h"

#include "business/firm/currentfirm.h"
#include "content/defaultcontentpanel.h"
#include "core/edition.h"
#include "core/text.h"

#include <map>

namespace {

std::vector<Page> &registry()
{
    static std::vector<Page> pages;
    return pages;
}

std::map<Content, QString> &names()
{
    static std::map<Content, QString> names;
    return names;
}

// Of this edition.
bool isHomeCountry(const QString &land)
{
    if (edition() == Edition::Tollwick)
        return sameText(land, u"Schweiz"_s);
    return sameText(land, u"Deutschland"_s) || sameText(land, u"Österreich"_s);
}

} // namespace

void setPages(std::vector<Page> pages)
{
    names() = {{Content::Benutzer, u"Benutzer"_s},       {Content::Firmen, u"Firmen"_s},
               {Content::Importieren, u"Importieren"_s}, {Content::Import, u"Import"_s},
               {Content::Exportieren, u"Exportieren"_s}, {Content::KeineAuswahl, u"Keine Auswahl"_s}};
    for (const Page &page : pages)
        names()[page.content] = page.name;
    std::erase_if(pages, [](const Page &page) { return !page.create; });
    pages.push_back({Content::KeineAuswahl,
                     NameKlasse(Content::KeineAuswahl),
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
    const QString name = names()[content];
    return !name.isEmpty() ? name : u"unbekannt (Class-Ident %1)"_s.arg(int(content));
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
