#include "business/firm/referenzkurse.h"

#include "core/datetime.h"
#include "core/download.h"
#include "core/userpreferences.h"

#include <QXmlStreamReader>
#include <cmath>

static const QString euro = u"EUR"_s;

std::optional<double> Referenzkurse::between(const QString &standardCode, const QString &isoCode) const
{
    const auto perEuro = [this](const QString &code) {
        return sameText(code, euro) ? 1 : kurse.value(code.toUpper());
    };
    const double standard = perEuro(standardCode);
    const double wanted = perEuro(isoCode);
    if (standard <= 0 || wanted <= 0 || (sameText(standardCode, euro) && sameText(isoCode, euro)))
        return {};
    return wanted / standard;
}

QUrl mReferenzkurse::Address(bool allDays)
{
    const QString server = pListUser()->GetString(u"KursServer"_s, u"https://www.ecb.europa.eu"_s);
    return server +
           (allDays ? u"/stats/eurofxref/eurofxref-hist.xml"_s : u"/stats/eurofxref/eurofxref-daily.xml"_s);
}

std::optional<QByteArray> mReferenzkurse::Load(bool allDays, ErrorList &errors)
{
    const std::optional<QByteArray> document = download(Address(allDays));
    if (document && !document->isEmpty())
        return document;
    fail(errors, u"Fehler beim laden der aktuellen Kurse!"_s);
    return {};
}

std::optional<Referenzkurse> mReferenzkurse::Latest(ErrorList &errors)
{
    const auto document = Load(false, errors);
    return document ? Read(*document, {}, errors) : std::nullopt;
}

// Known by their attributes: an element with a "time" begins a day, those with a "currency" and a "rate"
// belong to it.
std::optional<Referenzkurse> mReferenzkurse::Read(const QByteArray &document, QDate day, ErrorList &errors)
{
    Referenzkurse found;
    QDate current;
    bool hasRates = false;
    QXmlStreamReader xml(document);
    while (!xml.atEnd()) {
        if (xml.readNext() != QXmlStreamReader::StartElement)
            continue;
        const QXmlStreamAttributes attributes = xml.attributes();
        if (attributes.hasAttribute(u"time"_s)) {
            current = mString::ConvertSQLStringToDate(attributes.value(u"time"_s));
            const bool wanted = current.isValid() && (!day.isValid() || current <= day);
            if (wanted && (!found.datum.isValid() || current > found.datum))
                found = {current, {}};
        }
        const double rate = attributes.value(u"rate"_s).toDouble();
        if (rate > 0 && std::isfinite(rate) && current.isValid()) {
            hasRates = true;
            if (current == found.datum)
                found.kurse.insert(attributes.value(u"currency"_s).toString().toUpper(), rate);
        }
    }
    if (!xml.hasError() && hasRates)
        return found;
    fail(errors, u"Fehler beim Lesen der xml-Datei!"_s);
    return {};
}
