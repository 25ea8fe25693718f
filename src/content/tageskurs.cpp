#include "content/tageskurs.h"

#include "core/datetime.h"
#include "core/numbers.h"
#include "core/session.h"

std::optional<double> offerTageskurs(const cWaehrung &currency)
{
    const QString code = u'(' + currency.isoCode + u')';
    ErrorList errors;
    const auto latest = currency.GetExchangeRate({}, errors);
    if (!latest || !latest->kurs) {
        fail(errors, u"Der aktuelle Kurs "_s + code + u" konnte nicht ermittelt werden!"_s);
        Session::current().showErrors(errors);
        return {};
    }
    const QString day = latest->datum.isValid() ? u" vom "_s + mDateTime::MidDate(latest->datum) : QString();
    Question offer;
    offer.message = u"Aktueller Kurs "_s + code + day + u" = "_s + formatNumber(*latest->kurs, u"0.000000"_s);
    offer.ok = u"Übernehmen"_s;
    if (Session::current().ask(offer) != Answer::Ok)
        return {};
    return roundHalfUp(*latest->kurs * std::max(1, currency.faktor), 6);
}
