#include "content/fsegzeitraum.h"

#include "ui/typedday.h"

cFSegZeitraumAT::cFSegZeitraumAT(const QString &prefix, Criterion::Place place, Choice choice)
    : m_prefix(prefix),
      m_choice(choice)
{
    TFTageZurueck.forbidDecimal = TFTageZurueck.forbidMinusSign = true;
    TFTageZurueck.formatString = u"0"_s;
    TFTageZurueck.setMaxLength(5);
    CBFilterKopplung.setToolTip(u"Diese Option synchronisiert die Zeitraumfilter aller Bereiche"_s);

    PMArt.NewChangeReal = [this] {
        change([this](Period &period) { period.art = PMArt.RowTagAsString().toInt(); });
    };
    PMGJahr.NewChangeReal = [this] {
        change([this](Period &period) { period.jahr = PMGJahr.RowTagAsString().toInt(); });
    };
    PMGJahrPeriode.NewChangeReal = [this] {
        change([this](Period &period) { period.period = PMGJahrPeriode.RowTagAsString().toInt(); });
    };
    CBPrevious.NewAction = [this] { step(-1); };
    CBNext.NewAction = [this] { step(1); };
    connectFields();
    CBFilterKopplung.NewAction = [this] {
        if (iFilterHost *host = GetFilterHost(); host && canFire())
            host->SetFilterKopplung(CBFilterKopplung.isChecked());
    };

    const Item details = row({PMGJahr, PMGJahrPeriode, CBPrevious, CBNext, chars(EFBereichVon, 10), LTrenner,
                              chars(EFBereichBis, 10), chars(TFTageZurueck, 5), LTage});
    EFBereichVon.setAccessibleName(u"Von"_s);
    EFBereichBis.setAccessibleName(u"Bis"_s);
    TFTageZurueck.setAccessibleName(u"Tage"_s);
    setLayout(place == Criterion::InHead ? row({PMArt, details})
                                         : column({row({fill(PMArt), CBFilterKopplung}), details}));
    CBFilterKopplung.setVisible(place == Criterion::InPalette && prefix == u"p1");
    if (place == Criterion::InPalette)
        setTabOrder(&TFTageZurueck, &CBFilterKopplung); // the days come first
}

void cFSegZeitraumAT::connectFields()
{
    TFTageZurueck.NewValueChange = [this] {
        change([this](Period &period) { period.tageZurueck = TFTageZurueck.ValueInteger(); });
    };
    // A period begins on the last such day that has been, and ends on the next one from there.
    EFBereichVon.first = nearToday;
    EFBereichVon.hasBeen = true;
    EFBereichBis.first = [this] { return EFBereichVon.GetDate(); };
    // Whoever goes on from the first day to the last one wants the list only for both.
    EFBereichVon.NewDateChange = [this] { enterDays(false); };
    EFBereichVon.NewLostFocus = [this] { enterDays(!EFBereichBis.QWidget::hasFocus()); };
    EFBereichBis.NewDateChange = EFBereichBis.NewLostFocus = [this] { enterDays(true); };
    const std::initializer_list<bTextField *> fields{&EFBereichVon, &EFBereichBis, &TFTageZurueck};
    for (bTextField *field : fields) {
        field->holdsCursor = false; // the user wants to see the list, not to enter a day
        field->NewKeyDown = [field](const Key &key) {
            if (key.isReturn() || key.isEnter()) { // ends the entry also where it doesn't move on
                field->clearFocus();
                field->setFocus();
            }
            return false;
        };
    }
}

void cFSegZeitraumAT::change(const std::function<void(Period &)> &change, bool apply)
{
    cFilterBase *filter = Filter();
    if (!canFire() || !filter)
        return;
    Period period = filter->GetPeriod(m_prefix);
    change(period);
    m_isUnapplied |= filter->SetPeriod(period, m_prefix);
    LoadEditor();
    if (apply && std::exchange(m_isUnapplied, false))
        FireFilter();
}

void cFSegZeitraumAT::step(int direction)
{
    change([&](Period &period) { period.step(direction, Filter()->GetWirtschaftsJahre()); });
}

void cFSegZeitraumAT::enterDays(bool apply)
{
    const DaySpan days{EFBereichVon.GetDate(), EFBereichBis.GetDate()};
    const bool isWhole = days.von.isValid() && days.bis.isValid(); // else the former ones come back
    change([&](Period &period) { period.frei = isWhole ? days : period.frei; }, apply);
}

void cFSegZeitraumAT::DoLoadEditor(cFilterBase &filter)
{
    const Period period = filter.GetPeriod(m_prefix);
    const cWirtschaftsJahre years = filter.GetWirtschaftsJahre();
    PMArt.SetList(
        {{u"Alle Jahre"_s, QString::number(Period::ALLE_JAHRE)},
         {filter.isZeitRaumWJahr() ? u"Geschäftsjahr"_s : u"Kalenderjahr"_s, QString::number(Period::JAHR)},
         {u"Freie Eingabe"_s, QString::number(Period::FREIE_EINGABE)},
         {u"Zurückliegend"_s, QString::number(Period::ZURUECKLIEGEND)}});
    PMArt.SelectItemViaRowTag(period.art);
    PMGJahr.SetList(years.GetMenuList());
    PMGJahr.SelectItemViaRowTag(period.jahr);
    cMenuList periods = years.GetObjectByDateOrAktuell(years.today).PeriodeMenuList();
    if (m_choice == BookingPeriods) {
        periods.AddSeparator();
        periods.AddRow(u"Periode"_s, cWirtschaftsJahr::Buchungsperiode);
    }
    PMGJahrPeriode.SetList(periods);
    PMGJahrPeriode.SelectItemViaRowTag(period.period, cWirtschaftsJahr::Jahr);
    if (!EFBereichVon.isModified())
        EFBereichVon.SetDate(period.frei.von);
    if (!EFBereichBis.isModified())
        EFBereichBis.SetDate(period.frei.bis);
    if (!TFTageZurueck.isModified())
        TFTageZurueck.SetValue(period.tageZurueck);
    CBFilterKopplung.setChecked(GetFilterHost()->IsFilterKopplung());
    showDetails(period);
}

void cFSegZeitraumAT::showDetails(const Period &period)
{
    const std::pair<QWidget *, int> details[] = {
        {&PMGJahr, Period::JAHR},
        {&PMGJahrPeriode, Period::JAHR},
        {&CBPrevious, Period::JAHR},
        {&CBNext, Period::JAHR},
        {&EFBereichVon, Period::FREIE_EINGABE},
        {&LTrenner, Period::FREIE_EINGABE},
        {&EFBereichBis, Period::FREIE_EINGABE},
        {&TFTageZurueck, Period::ZURUECKLIEGEND},
        {&LTage, Period::ZURUECKLIEGEND},
    };
    for (const auto &[detail, art] : details)
        detail->setVisible(art == period.art);
    // Another page may have shared a part of a year, which is then shown.
    const bool showsOnlyYear =
        m_choice == WholeYears && period.art == Period::JAHR && period.period == cWirtschaftsJahr::Jahr;
    PMArt.setVisible(!showsOnlyYear);
    if (showsOnlyYear)
        PMGJahrPeriode.hide();
}

static Criterion::Editor periodEditor(const QString &prefix, cFSegZeitraumAT::Choice choice)
{
    const auto make = [=](Criterion::Place place) {
        return std::make_unique<cFSegZeitraumAT>(prefix, place, choice);
    };
    return {Period().values(prefix), make, true};
}

Criterion::Editor editPeriod(const QString &prefix)
{
    return periodEditor(prefix, cFSegZeitraumAT::AnyPeriod);
}

Criterion::Editor editBookingPeriod(const QString &prefix)
{
    return periodEditor(prefix, cFSegZeitraumAT::BookingPeriods);
}

Criterion::Editor editBusinessYear(const QString &prefix)
{
    return periodEditor(prefix, cFSegZeitraumAT::WholeYears);
}
