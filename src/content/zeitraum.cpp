#include "content/zeitraum.h"

#include "business/firm/currentfirm.h"

#include <algorithm>

cZeitraum::cZeitraum() : m_years(mDateTime::GetCurrentDate())
{
    PMWJahrauswahl.NewChangeReal = PMZeitraum.NewChangeReal = [this] { showPeriod(); };
    for (cTextFieldDate *field : {&EFDatumVon, &EFDatumBis}) {
        field->first = [this] { return GetWJahr().von; };
        field->NewLostFocus = [this] { CheckDates(); };
    }
    EFDatumVon.setAccessibleName(u"Von"_s);
    EFDatumBis.setAccessibleName(u"Bis"_s);
    setLayout(form({
        {u"Zeitraum:"_s, PMWJahrauswahl},
        {{}, PMZeitraum},
        {{}, chars(EFDatumVon, 10), LTrenner, chars(EFDatumBis, 10)},
    }));
}

void cZeitraum::InitZeitraum(const iQueryContext &context)
{
    m_years = iCurrentFirm(context).GetWirtschaftsJahre();
    const QString chosen = PMWJahrauswahl.RowTagAsString();
    PMWJahrauswahl.SetList(m_years.GetMenuList());
    PMWJahrauswahl.SelectItemViaRowTag(chosen, m_years.GetObjectByDateOrAktuell(m_years.today).number());
    showPeriod();
}

cWirtschaftsJahr cZeitraum::GetWJahr() const
{
    return m_years.Get4ID(PMWJahrauswahl.RowTagAsString().toInt())
        .value_or(m_years.GetObjectByDateOrAktuell(m_years.today));
}

DaySpan cZeitraum::tage() const
{
    const auto [von, bis] = std::minmax({EFDatumVon.GetDate(), EFDatumBis.GetDate()});
    return {von, bis};
}

void cZeitraum::showPeriod()
{
    const cWirtschaftsJahr year = GetWJahr();
    cMenuList periods = year.PeriodeMenuList();
    periods.AddSeparator();
    periods.AddRow(u"Freie Eingabe"_s, cWirtschaftsJahr::FreieEingabe);
    PMZeitraum.SetList(periods);
    if (PMZeitraum.ListIndex() < 0)
        return PMZeitraum.SelectItemViaRowTag(cWirtschaftsJahr::Jahr); // comes back here

    const auto days = year.GetPeriodDates(PMZeitraum.RowTagAsString().toInt());
    if (days) {
        EFDatumVon.SetDate(days->von);
        EFDatumBis.SetDate(days->bis);
    }
    for (cTextFieldDate *field : {&EFDatumVon, &EFDatumBis})
        days ? field->Disable() : field->Enable();
    CheckDates();
}

void cZeitraum::CheckDates()
{
    const cWirtschaftsJahr year = GetWJahr();
    const auto within = [&](QDate day, QDate missing) {
        return day.isValid() ? std::clamp(day, year.von, year.bis) : missing;
    };
    EFDatumVon.SetDate(within(EFDatumVon.GetDate(), year.von));
    EFDatumBis.SetDate(within(EFDatumBis.GetDate(), year.bis));
}
