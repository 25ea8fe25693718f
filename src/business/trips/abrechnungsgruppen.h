// The rows of a settlement while it is put together. Each group begins with a row that shows the sums of the
// others.
#pragma once

#include "business/masterdata/steuersatz.h"
#include "business/trips/abrechnung.h"

cAbrechnungsliste GetZeile(const Steuersaetze &rates, cAbrechnungsliste::ZeilenArt art, const QString &text,
                           double amount, const QString &rate = u"-"_s);

// Adds to the row of the same name, or is a new one. Where they are taxed differently, it has no tax rate.
cAbrechnungsliste &merge(std::vector<cAbrechnungsliste> &rows, const cAbrechnungsliste &row);

// What the traveller doesn't get, as negative amounts.
std::vector<cAbrechnungsliste> GetKuerzungen(const Reisesaetze &firm, const cReise &trip,
                                             const Reisesummen &sums);
cAbrechnungsliste GetVorschuss(const Steuersaetze &rates, const Reisesummen &sums);
std::vector<cAbrechnungsliste> GetAbzuege(const Steuersaetze &rates, const cReise &trip,
                                          const Reisesummen &sums);

class Abrechnungsgruppen {
public:
    void begin(cAbrechnungsliste::ZeilenArt art, const QString &text)
    {
        m_group = m_rows.size();
        m_rows.push_back({.zeilenArt = art, .bezeichnung = text, .art = text, .steuerSatz = u"-"_s});
    }
    void add(const std::vector<cAbrechnungsliste> &rows) // to the group
    {
        for (const cAbrechnungsliste &row : rows)
            add(row);
    }
    void add(const cAbrechnungsliste &row)
    {
        addAlone(row);
        m_rows[m_group].summeSW += row.summeSW;
        m_rows[m_group].steuerBetrag += row.steuerBetrag;
    }
    void addAlone(const cAbrechnungsliste &row)
    {
        m_rows.push_back(row);
        m_sum += row.summeSW;
        m_tax += row.steuerBetrag;
    }
    void addSum() // of all rows so far
    {
        m_rows.push_back({.zeilenArt = cAbrechnungsliste::Summe,
                          .bezeichnung = u"Summe Reisekosten"_s,
                          .art = u"Summe Reisekosten"_s,
                          .summeSW = m_sum,
                          .steuerSatz = u"-"_s,
                          .steuerBetrag = m_tax});
    }
    std::vector<cAbrechnungsliste> withPayout() &&
    {
        m_rows.push_back({.zeilenArt = cAbrechnungsliste::Auszahlung,
                          .bezeichnung = u"Auszahlung"_s,
                          .art = u"Auszahlung"_s,
                          .summeSW = m_sum});
        return std::move(m_rows);
    }

private:
    std::vector<cAbrechnungsliste> m_rows;
    size_t m_group = 0;
    double m_sum = 0, m_tax = 0;
};
