#include "views/journeys/fahrtensumme.h"

#include "business/vehicles/kilometer.h"
#include "views/journeys/fahrtenbuchdruck.h"

namespace {

class FahrtenSumme : public SelectionSum {
public:
    FahrtenSumme(const QString &title, const ReadFahrten &read) : m_title(title), m_read(read) {}

    void add(const QList<RowId> &keys, ErrorList &errors) override
    {
        for (const FahrtZeile &journey : m_read(keys, errors)) {
            m_total += journey.kilometer;
            addKilometer(m_kilometres, journey);
            m_receipts += journey.belegsumme;
        }
    }

    Totals totals() const override
    {
        using enum Total::Kind;
        const Kilometer share = mLookupAndFormat::KilometerGetAnteil(m_total, m_kilometres);
        return {m_title,
                {{u"Km Geschäftlich"_s, m_kilometres.dienstlich, Kilometres},
                 {u"Km Privat"_s, m_kilometres.privat, Kilometres},
                 {u"Km Von/Zur Arbeit"_s, m_kilometres.arbeit, Kilometres},
                 {u"Km Gesamt"_s, m_total, Kilometres, true},
                 {},
                 {u"Anteil Geschäftlich (%)"_s, share.dienstlich, Percent},
                 {u"Anteil Privat (%)"_s, share.privat, Percent},
                 {u"Anteil Von/Zur Arbeit (%)"_s, share.arbeit, Percent},
                 {},
                 {u"Belege"_s, m_receipts, Money, true}}};
    }

private:
    const QString m_title;
    const ReadFahrten m_read;
    Kilometer m_kilometres;
    double m_total = 0, m_receipts = 0;
};

} // namespace

std::unique_ptr<SelectionSum> newFahrtenSumme(const QString &title, const ReadFahrten &read)
{
    return std::make_unique<FahrtenSumme>(title, read);
}
