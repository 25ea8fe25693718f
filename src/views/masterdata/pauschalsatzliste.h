// The rates of a flat rate through the years, each with the day from which it holds. "-" in place of an
// amount ends the one before it. What can't be read stays as it was typed, in red.
#pragma once

#include "business/masterdata/pauschale.h"
#include "content/editablelist.h"

struct Pauschalsatzzeile {
    QString abDatum, satz, einheit;

    QDate day() const;                    // none: it can't be read
    std::optional<double> amount() const; // in hundredths, below 0 for "-"
    bool operator==(const Pauschalsatzzeile &) const = default;
};

QList<Pauschalsatzzeile> pauschalsatzZeilen(const cPauschalSaetze &rates, const QString &einheit);
TableRows<Pauschalsatzzeile>::Columns pauschalsatzSpalten(bool editable);

class cPauschalsatzListe : public EditableList<Pauschalsatzzeile> {
public:
    cPauschalsatzListe();

    QString einheit;

    cPauschalSaetze saetze() const; // of the rows that are complete
    int unvollstaendig() const; // the first row that isn't, or -1; one in which nothing was entered is none

protected:
    Pauschalsatzzeile newRow() const override;
    void entered(int row, int column) override;
};

inline cPauschalSaetze shownIn(const cPauschalsatzListe &list)
{
    return list.saetze();
}
inline void showIn(cPauschalsatzListe &list, const cPauschalSaetze &rates)
{
    list.setRows(pauschalsatzZeilen(rates, list.einheit));
}
