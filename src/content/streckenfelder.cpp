#include "content/streckenfelder.h"

void adjustDays(cDatumKalender &from, cDatumKalender &to, VonBis<QDate>::Feld entered)
{
    const VonBis<QDate> days = passend({from.EFDatum.GetDate(), to.EFDatum.GetDate()}, entered);
    from.EFDatum.SetDate(days.von);
    to.EFDatum.SetDate(days.bis);
}

QDateTime momentOf(const cDatumKalender &day, const cTextFieldTime &time)
{
    const QDate date = day.EFDatum.GetDate();
    const QTime at = time.GetTime();
    return date.isValid() ? mDateTime::moment(date, at.isValid() ? at : QTime(0, 0)) : QDateTime();
}

void useEingaben(cStreckenControl &way, cZwischenzielListe &stops, const Eingaben &entered,
                 const iQueryContext &context)
{
    stops.propose(entered, context);
    way.placeOf = stops.placeOf;
}

void offerAdressen(cStreckenControl &way, const Eingaben &entered, const iQueryContext &context,
                   ErrorList &errors, int reiseArt)
{
    for (const cStreckenControl::Feld &field : way.felder)
        field.box.SetList(entered.GetAdressen(context, errors, field.name, reiseArt));
}
