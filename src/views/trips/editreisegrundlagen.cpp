#include "views/trips/editreisegrundlagen.h"

#include "business/firm/currentfirm.h"
#include "business/trips/reisesaetze.h"
#include "business/trips/triprules.h"
#include "business/trips/uebernachtungskosten.h"
#include "core/amounts.h"
#include "core/session.h"

cEditReiseGrundlagen::cEditReiseGrundlagen(const RecordEditor<cReise> &editor)
    : EditorPane(editor),
      m_country(rules(context()).land)
{
    PMUebernachtung.SetList({{u"Pauschal"_s, u"0"_s}, {u"Einzelbeleg"_s, u"1"_s}, {u"Kombiniert"_s, u"2"_s}});
    bind(CBSachbezug, &cReise::modusSachbezug);
    const auto bindRate = [this](Uebersteuerung &fields, cReise::Uebersteuerung cReise::*rate) {
        bind(fields.erlauben, [=](cReise &trip) -> bool & { return (trip.*rate).erlauben; });
        bind(
            fields.betrag, [=](cReise &trip) -> double & { return (trip.*rate).satz; }, 100);
        fields.erlauben.NewAction = [&fields] { fields.betrag.setEnabled(fields.erlauben.isChecked()); };
    };
    bindRate(Uebernachtung, &cReise::uebernachtung);
    bindRate(Verpflegung, &cReise::verpflegung);
    bindRate(Kilometergeld, &cReise::kilometergeld);
    place();
}

void cEditReiseGrundlagen::place()
{
    const QString currency = iCurrentFirm::GetStandardCurrencyISO(context());
    CBSachbezug.setToolTip(
        u"Sachbezug für Frühstück, Mittag oder Abendessen wird mit dem Auszahlungsbetrag verrechnet"_s);
    Uebernachtung.erlauben.setToolTip(u"Übersteuerung der Übernachtungskosten zulassen"_s);
    Kilometergeld.erlauben.setToolTip(u"Übersteuerung für das Kilometergeld zulassen"_s);
    if (!rulesOf(m_country).benefitsInKind)
        CBSachbezug.hide();
    const auto amount = [](bLabel &label) {
        label.setAlignment(Qt::AlignRight);
        label.setMinimumWidth(100);
        return Item(label);
    };
    Uebersteuerung &night = Uebernachtung, &meals = Verpflegung, &km = Kilometergeld;
    for (Uebersteuerung *rate : {&night, &meals, &km})
        rate->betrag.setAccessibleName(rate->erlauben.text());
    m_rates.setLayout(flush(grid({{night.erlauben, chars(night.betrag, 12), currency, stretch()},
                                  {meals.erlauben, chars(meals.betrag, 12), currency},
                                  {km.erlauben, chars(km.betrag, 12), currency}})));
    if (const TripRules *country = TripRules::of(m_country); !country || !country->uebersteuerungen)
        m_rates.hide();
    setLayout(column({u"Berechnung der Übernachtungskosten"_s, row({atLeast(PMUebernachtung, 20), stretch()}),
                      space(), u"Erstattungsbetrag für Übernachtung in "_s + currency,
                      row({form({{u"Pauschal:"_s, amount(STPauschalBetrag)},
                                 {u"Einzelbeleg:"_s, amount(STEinzelBetrag)},
                                 {u"Kombiniert:"_s, amount(STKombiBetrag)}}),
                           stretch()}),
                      separator(), CBSachbezug, m_rates, stretch()}));
}

void cEditReiseGrundlagen::GetFields()
{
    const cReise &trip = record();
    EditorPane::GetFields();
    const bool byReceipts = zahltNurHotelbelege(trip, m_country);
    PMUebernachtung.setEnabled(!byReceipts);
    PMUebernachtung.SelectItemViaRowTag(byReceipts ? int(cReise::Einzelbeleg) : trip.modusUEKosten,
                                        cReise::Pauschal);
    CBSachbezug.setEnabled(trip.SachbezugExist());
    for (Uebersteuerung *rate : {&Uebernachtung, &Verpflegung, &Kilometergeld})
        rate->betrag.setEnabled(rate->erlauben.isChecked());
    showRefunds();
}

void cEditReiseGrundlagen::showRefunds()
{
    ErrorList errors;
    const auto rates = ofFirm<Reisesaetze>(context(), errors);
    const auto refunds = rates ? GetUebernachtungskosten(record(), *rates) : Uebernachtungskosten();
    for (const auto &[label, refund] : {std::pair(&STPauschalBetrag, refunds.pauschal),
                                        {&STEinzelBetrag, refunds.einzeln},
                                        {&STKombiBetrag, refunds.kombiniert}})
        label->setText(mLookupAndFormat::FormatBetrag(refund / 100, mLookupAndFormat::ZeichenVorn));
    Session::current().showErrors(errors);
}

// How a single night is paid makes a German day longer or shorter.
void cEditReiseGrundlagen::enter(cReise &trip, ErrorList &errors) const
{
    trip.countAfter(errors, [&] {
        EditorPane::enter(trip, errors);
        trip.modusUEKosten = PMUebernachtung.RowTagAsString().toInt();
    });
}
