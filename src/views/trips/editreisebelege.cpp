#include "views/trips/editreisebelege.h"

#include "business/firm/currentfirm.h"
#include "business/trips/hotelmahlzeiten.h"
#include "business/trips/reisesaetze.h"
#include "business/trips/tagesregeln.h"
#include "core/session.h"
#include "views/receipts/kuerzungmahlzeit.h"

cEditReiseBelege::cEditReiseBelege(const RecordEditor<cReise> &editor)
    : BelegPane(editor, u"cEditReiseBelege"_s)
{
    CCBeleg.Form.Angaben.PBMahlzeiten.NewAction = [this] { enterMahlzeiten(); };
}

void cEditReiseBelege::GetFields()
{
    BelegPane::GetFields();
    ErrorList errors;
    m_abwesenheiten = record().GetAbwesenheiten(errors);
    Session::current().showErrors(errors);
}

void cEditReiseBelege::enter(cReise &trip, ErrorList &errors) const
{
    trip.belege = CCBeleg.entered();
    trip.SetAbwesenheit(errors, m_abwesenheiten); // a night at a hotel may make a day longer or shorter
}

void cEditReiseBelege::SetFields()
{
    BelegPane::SetFields();
    ErrorList errors;
    enter(record(), errors);
    m_abwesenheiten = record().GetAbwesenheiten(errors);
    Session::current().showErrors(errors);
}

Belegartwahl cEditReiseBelege::GetBelegarten() const
{
    return {.gruppen = cKonto::GetKontoArt(record().fahrerStatus), .reiseArt = record().art};
}

int cEditReiseBelege::GetHotelTage(QDate ankunft) const
{
    const QDate end = record().datumbis.date();
    return ankunft.isValid() && end.isValid() ? std::max(0, int(ankunft.daysTo(end))) : 0;
}

QString cEditReiseBelege::GetSteuersatz(const QString &ofType) const
{
    return record().art == cReise::Ausland ? u"-"_s : ofType;
}

BelegHost::Erstattung cEditReiseBelege::GetErstattung() const
{
    return record().art == cReise::NurBelege ? Fest : Waehlbar;
}

// No night lies outside the trip.
void cEditReiseBelege::PreCheckBeleg(cBeleg &beleg) const
{
    BelegPane::PreCheckBeleg(beleg);
    const QDate start = record().datumvon.date(), end = record().datumbis.date();
    if (!start.isValid() || !end.isValid())
        return;
    if (!beleg.hotelAnkunft.isValid())
        beleg.hotelAnkunft = start;
    const int nights = GetHotelTage(beleg.hotelAnkunft);
    if (beleg.hotelAnkunft < start)
        beleg.hotelTage = 0;
    else if (beleg.hotelTage <= 0 || beleg.hotelTage > nights)
        beleg.hotelTage = nights;
}

// A meal that only some of the nights had stays so until the user decides.
void cEditReiseBelege::enterMahlzeiten()
{
    if (!CCBeleg.Form.commit())
        return;
    SetFields(); // what a day allows may go by the receipts
    cReise &trip = record();
    const cBeleg &bill = *CCBeleg.Form.beleg();
    bCheckBox &withoutBill = CCBeleg.Form.Angaben.CBKeinBeleg;
    const Country country = rules(context()).land;
    const std::vector<int> nights = GetHotelnaechte(trip, bill);
    ErrorList errors;
    const auto rates = ofFirm<Reisesaetze>(context(), errors);
    const bool isTakenOff = rates && istVerpflegungAbgezogen(trip, bill, *rates);

    wKuerzungMahlzeit dialog;
    dialog.STHinweis.setVisible(isTakenOff);
    dialog.CBOhneBeleg.setVisible(!withoutBill.isHidden());
    dialog.CBOhneBeleg.setChecked(bill.keinBeleg);
    struct Wahl {
        bCheckBox &box;
        QChar letter;
        Qt::CheckState before = Qt::PartiallyChecked;
        bool isChanged() const { return box.checkState() != before; }
    };
    Wahl meals[] = {{dialog.CBFrueh, u'F'}, {dialog.CBMittag, u'M'}, {dialog.CBAbend, u'A'}};
    for (Wahl &meal : meals) {
        const auto provided = hatMahlzeit(trip, nights, meal.letter);
        if (provided)
            meal.before = *provided ? Qt::Checked : Qt::Unchecked;
        meal.box.setCheckState(meal.before);
        const bool mayBe = std::ranges::any_of(nights, [&](int night) {
            const Tagesregeln day = dayRules(country, trip, night);
            return meal.letter == u'F' ? day.fruehstueck : day.mahlzeiten;
        });
        meal.box.setEnabled(mayBe && (!isTakenOff || provided != false));
    }
    const bool isEntered = dialog.ask();
    CCBeleg.Form.Angaben.PBMahlzeiten.setFocus(); // as it was before the entry ended
    if (!isEntered)
        return;
    const auto provide = [&](cTagespauschale &day) {
        for (const Wahl &meal : meals) {
            if (meal.isChanged())
                day.verpflegung = mahlzeitenMit(day.verpflegung, meal.letter, meal.box.isChecked());
        }
    };
    if (std::ranges::any_of(meals, &Wahl::isChanged))
        changeDays(country, trip, nights, provide, errors);
    withoutBill.setChecked(dialog.CBOhneBeleg.isChecked());
    Session::current().showErrors(errors);
}
