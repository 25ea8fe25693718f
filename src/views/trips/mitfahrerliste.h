// Who rode along on a trip, and how far: at most what was driven on business.
#pragma once

#include "business/trips/reisekilometer.h"
#include "content/editablelist.h"

class cMitfahrerListe : public EditableList<cMitfahrer> {
public:
    cMitfahrerListe();

    void setAusland(bool abroad); // then the kilometres at home are entered too
    void setKilometer(const Reisekilometer &kilometer);

protected:
    cMitfahrer newRow() const override;
    void entered(int row, int column) override;

private:
    static TableRows<cMitfahrer>::Columns columns(bool abroad);

    Reisekilometer m_kilometer;
    bool m_ausland = false;
};

inline QList<cMitfahrer> shownIn(const cMitfahrerListe &list)
{
    return list.records();
}
inline void showIn(cMitfahrerListe &list, const QList<cMitfahrer> &passengers)
{
    list.setRows(passengers);
}
