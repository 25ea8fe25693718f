// A period within a business year, for the pages that export: the year, a part of it, or days in it.
#pragma once

#include "filters/wirtschaftsjahr.h"
#include "ui/choice.h"
#include "ui/container.h"
#include "ui/controls.h"
#include "ui/datefield.h"

class iQueryContext;

class cZeitraum : public cContainerControl {
public:
    cZeitraum();
    void InitZeitraum(const iQueryContext &context); // keeps what is chosen

    cWirtschaftsJahr GetWJahr() const;
    DaySpan tage() const;

    bPopupMenu PMWJahrauswahl, PMZeitraum;
    cTextFieldDate EFDatumVon, EFDatumBis;

private:
    void showPeriod();
    void CheckDates();

    cWirtschaftsJahre m_years;
    bLabel LTrenner{u"-"_s};
};
