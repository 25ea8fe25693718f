// The period of a filter: a business year or a part of it, any days, the last days, or all years.
#pragma once

#include "content/fsegeditor.h"
#include "ui/buttons.h"
#include "ui/choice.h"
#include "ui/datefield.h"
#include "ui/numberfield.h"

class cFSegZeitraumAT : public cFSegEditor {
public:
    enum Choice { AnyPeriod, WholeYears, BookingPeriods };
    cFSegZeitraumAT(const QString &prefix, Criterion::Place place, Choice choice = AnyPeriod);

    bPopupMenu PMArt, PMGJahr, PMGJahrPeriode;
    cPSCanvasButton CBPrevious{u"go-previous"_s, u"Voriger Zeitraum"_s},
        CBNext{u"go-next"_s, u"Nächster Zeitraum"_s};
    cTextFieldDate EFBereichVon, EFBereichBis;
    cTextFieldNum TFTageZurueck;
    bCheckBox CBFilterKopplung{u"Sync"_s};

protected:
    void DoLoadEditor(cFilterBase &filter) override;

private:
    void change(const std::function<void(Period &)> &change, bool apply = true);
    void step(int direction);
    void enterDays(bool apply);
    void connectFields();
    void showDetails(const Period &period);

    const QString m_prefix;
    const Choice m_choice;
    bool m_isUnapplied = false; // the filter has a first day that its list doesn't know yet
    bLabel LTrenner{u"-"_s}, LTage{u"Tage (von heute)"_s};
};

Criterion::Editor editPeriod(const QString &prefix = u"p1"_s);
Criterion::Editor editBookingPeriod(const QString &prefix = u"p1"_s); // also "Periode"
Criterion::Editor editBusinessYear(const QString &prefix = u"p1"_s);
