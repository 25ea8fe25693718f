#include "views/trips/editreisebelege.h"

#include "core/session.h"

void cEditReiseBelege::GetFields()
{
    BelegPane::GetFields();
    ErrorList errors;
    m_abwesenheiten = record().GetAbwesenheiten(errors);
    Session::current().showErrors(errors);
}

void cEditReiseBelege::SetFields()
{
    BelegPane::SetFields();
    ErrorList errors;
    record().SetAbwesenheit(errors, m_abwesenheiten); // a night at a hotel may make a day longer or shorter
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
