// What follows from whose receipts are entered: those of a journey, of a trip or of the firm.
#pragma once

#include "business/masterdata/konto.h"
#include "business/receipts/beleg.h"
#include "core/datetime.h"

class BelegHost {
public:
    virtual ~BelegHost() = default;

    virtual Belegartwahl GetBelegarten() const = 0;                           // on offer
    virtual bool GetReferenzAktiv() const { return true; }                    // until the user decides
    virtual QDate GetDatumVon() const { return mDateTime::GetCurrentDate(); } // of one that has none
    virtual int GetHotelTage(QDate /*ankunft*/) const { return 0; }
    virtual QString GetSteuersatz(const QString &ofType) const { return ofType; }
    virtual void PreCheckBeleg(cBeleg &beleg) const // each time that something was entered
    {
        if (!beleg.datum.isValid())
            beleg.datum = GetDatumVon();
    }

    // Nights in a hotel, and flat rates that are refused: where nobody is paid for them, there are no such
    // fields and what is stored stays.
    enum Erstattung { Keine, Fest, Waehlbar };
    virtual Erstattung GetErstattung() const { return Waehlbar; }
    bool isPaid() const { return GetErstattung() != Keine; }
};
