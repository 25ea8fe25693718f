#include "business/journeys/vonbis.h"

#include "core/datetime.h"

using mDateTime::moment;

template <class T>
static VonBis<T> ordered(VonBis<T> pair, typename VonBis<T>::Feld entered)
{
    if (pair.bis < pair.von)
        (entered == VonBis<T>::Von ? pair.bis : pair.von) = entered == VonBis<T>::Von ? pair.von : pair.bis;
    return pair;
}

VonBis<QDate> passend(VonBis<QDate> tage, VonBis<QDate>::Feld eingegeben)
{
    if (!tage.von.isValid())
        return {tage.bis, tage.bis};
    return tage.bis.isValid() ? ordered(tage, eingegeben) : VonBis<QDate>{tage.von, tage.von};
}

VonBis<QTime> passend(VonBis<QTime> zeiten, VonBis<QTime>::Feld eingegeben, bool amSelbenTag)
{
    const bool isStart = eingegeben == VonBis<QTime>::Von;
    const QTime entered = isStart ? zeiten.von : zeiten.bis;
    QTime &other = isStart ? zeiten.bis : zeiten.von;
    if (!entered.isValid())
        return {};
    if (!other.isValid())
        other = QTime(0, 0);
    else if (amSelbenTag)
        return ordered(zeiten, eingegeben);
    return zeiten;
}

Kilometerangaben Kilometerangaben::mitAbfahrt(double stand) const
{
    return {stand, ankunft, std::max(0., ankunft - stand)};
}

Kilometerangaben Kilometerangaben::mitAnkunft(double stand) const
{
    return stand > abfahrt ? Kilometerangaben{abfahrt, stand, stand - abfahrt} : Kilometerangaben{abfahrt};
}

Kilometerangaben Kilometerangaben::mitGefahren(double kilometer) const
{
    return {abfahrt, kilometer > 0 ? abfahrt + kilometer : ankunft, kilometer};
}

QDateTime jetzt()
{
    const QDateTime now = mDateTime::GetCurrentDateTime();
    return moment(now.date(), QTime(now.time().hour(), now.time().minute()));
}

VonBis<QDateTime> amNaechstenTag(const VonBis<QDateTime> &zuletzt)
{
    const QDateTime end = zuletzt.bis.addDays(1);
    const QDateTime begin = moment(end.date(), zuletzt.von.isValid() ? zuletzt.von.time() : QTime(0, 0));
    return {begin, std::max(begin, end)};
}
