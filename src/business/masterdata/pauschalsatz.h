// The rates of a flat rate through the years. Each holds from its day until that of the next one.
#pragma once

#include "persistence/textcolumn.h"

#include <optional>

struct cPauschalSatz {
    // From when on delivered rates without a day hold: nobody has older trips.
    static inline const QDate seitJeher{2000, 1, 1};

    QDate abDatum;
    double satz = 0; // hundredths of the flat rate's unit; below 0: from this day on there is none
    bool operator==(const cPauschalSatz &) const = default;
};

class cPauschalSaetze {
public:
    void add(QDate abDatum, double satz); // of two for one day the later one holds

    // Nothing before the first one, and where there is none any more.
    std::optional<double> GetPSatzFromDate(QDate day) const;
    bool HasPSatz(QDate day) const; // one that begins on this day

    // As it is stored and exchanged: "day\rate\day\rate", the days in seconds.
    QString GetPSatz() const;
    static cPauschalSaetze SetPSatz(const QString &text);

    bool isEmpty() const { return m_rates.isEmpty(); }
    qsizetype size() const { return m_rates.size(); }
    auto begin() const { return m_rates.begin(); }
    auto end() const { return m_rates.end(); }
    bool operator==(const cPauschalSaetze &) const = default;

private:
    QList<cPauschalSatz> m_rates; // by day
};

template <>
struct Column<cPauschalSaetze> : TextColumn<cPauschalSaetze> {
    static QString toText(const cPauschalSaetze &rates) { return rates.GetPSatz(); }
    static cPauschalSaetze fromText(const QString &text) { return cPauschalSaetze::SetPSatz(text); }
};
