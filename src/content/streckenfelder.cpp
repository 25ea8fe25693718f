#include "content/streckenfelder.h"

#include "business/masterdata/kostenstelle.h"
#include "core/session.h"

#include <QTimer>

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

void offerEingaben(cStreckenControl &way, bComboBox &grund, bComboBox &kostenstelle, const Eingaben &entered,
                   const iQueryContext &context, int reiseArt)
{
    QTimer::singleShot(0, &way, [=, &way, &grund, &kostenstelle, &entered] {
        ErrorList errors;
        for (const cStreckenControl::Feld &field : way.felder)
            field.box.SetList(entered.GetAdressen(context, errors, field.name, reiseArt));
        grund.SetList(entered.GetGruende(context, errors));
        kostenstelle.SetList(menu<cKostenstelle>(context, errors));
        Session::current().showErrors(errors);
    });
}
