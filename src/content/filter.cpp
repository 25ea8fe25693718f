#include "content/filter.h"

#include "business/firm/currentfirm.h"
#include "business/journeys/fahrt.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/kostenstelle.h"
#include "business/masterdata/land.h"

cFilter::cFilter(const iQueryContext &context, const QList<Criterion> &criteria, const Textkriterien &texts)
    : cFilterBase(context),
      m_texts(texts)
{
    add(criteria);
    for (const Textkriterium &one : texts) {
        const auto rows = [context, suggested = one.suggested] {
            ErrorList errors;
            return suggested(context, errors);
        };
        add({{one.tag, one.caption, one.shown,
              one.suggested ? editSuggested(one.wert, rows) : editText(one.wert)}});
    }
    ResetFilter();
}

cWirtschaftsJahre cFilter::GetWirtschaftsJahre() const
{
    const cWirtschaftsJahre years = iCurrentFirm(CreateQueryContext()).GetWirtschaftsJahre();
    return isZeitRaumWJahr() ? years : years.calendarYears();
}

QString cFilter::GetFilterText() const
{
    return criterion(u"FILTER_ZEITRAUM_1"_s) ? u"Zeitraum: "_s + GetPeriod().text() : QString();
}

QStringList cFilter::enteredTexts() const
{
    QStringList parts;
    if (const QString search = text(u"subSearch"_s); !search.isEmpty())
        parts << u"Suche: '%1'"_s.arg(search);
    for (const Textkriterium &one : m_texts) {
        if (const QString value = text(one.wert); !value.isEmpty())
            parts << u"%1 %2: '%3'"_s.arg(one.beschreibung, one.relation, value);
    }
    return parts;
}

Textkriterien unterwegsTexte(const QString &name, const QString &grund)
{
    using enum Criterion::Shown;
    return {{u"FILTER_FAHRER_NAME"_s, u"Name"_s, u"fahrer"_s, Always, name},
            {u"FILTER_STARTORT"_s, u"Startort"_s, u"startort"_s, Always, u"Startort"_s},
            {u"FILTER_ZIELORT"_s, u"Zielort"_s, u"zielort"_s, Always, u"Zielort"_s},
            {u"FILTER_GRUND"_s, u"Grund"_s, u"grund"_s, Always, grund},
            {u"FILTER_KOSTENSTELLE"_s, u"Kostenstelle"_s, u"kostenstelle"_s, OnRequest, u"Kostenstelle"_s},
            {u"FILTER_NOTIZ"_s, u"Notiz"_s, u"notiz"_s, OnRequest, u"Notiz"_s}};
}

// A query that fails leaves nothing to choose from. The page tells of it when it loads its own list.
Criterion::Editor editKostenstellen(const QString &value, const iQueryContext &context)
{
    return editNames(value, [context] {
        ErrorList errors;
        std::vector<FilterName> names;
        for (const cKostenstelle &one : list<cKostenstelle>(context, errors, {.order = u"Name"_s}))
            names.push_back({one.name, one.beschreibung, 0, one.GetRowID()});
        return names;
    });
}

Criterion::Editor editZahlungsarten(const QString &value, const iQueryContext &context)
{
    const auto names = [context] {
        ErrorList errors;
        std::vector<FilterName> names;
        for (const cKonto &one : cKonto::ZahlungsArtGetList(context, errors))
            names.push_back({one.bezeichnung, {}, one.art, one.GetRowID()});
        return names;
    };
    return editNames(value, names, {{u"Firma"_s, cKonto::Firma}, {u"Privat"_s, cKonto::Privat}});
}

Criterion::Editor editAusland(const QString &value, const iQueryContext &context)
{
    return editChoice(value, u"Alle"_s, [context] {
        ErrorList errors;
        cMenuList countries = cLand::GetMenuList(context, errors);
        countries.InsertRow(0, u"Alle"_s, u"Alle"_s);
        return countries;
    });
}

cMenuList cFilterUtils::GetFahrtartAuswahl()
{
    cMenuList kinds{{u"Alle"_s, u"0"_s}};
    for (const cFahrt::Art art : {cFahrt::Dienstlich, cFahrt::Privat, cFahrt::Arbeit})
        kinds.AddRow(cFahrt::FahrtArtGetString(art), kinds.size());
    return kinds;
}

cMenuList cFilterUtils::GetDruckstatusAuswahl()
{
    return {{u"Alle"_s, u"0"_s}, {u"nur ungedruckte"_s, u"1"_s}, {u"nur gedruckte"_s, u"2"_s}};
}

cMenuList cFilterUtils::GetExportstatusAuswahl()
{
    return {{u"Alle"_s, u"0"_s}, {u"nur nicht exportierte"_s, u"1"_s}, {u"nur exportierte"_s, u"2"_s}};
}
