// How a trip is paid: its nights by flat rates or by receipts, benefits in kind, and rates that the user
// enters for this trip.
#pragma once

#include "business/trips/reise.h"
#include "content/paneeditor.h"

class cEditReiseGrundlagen : public EditorPane<cReise> {
public:
    explicit cEditReiseGrundlagen(const RecordEditor<cReise> &editor);
    void enter(cReise &trip, ErrorList &errors) const override;

    bPopupMenu PMUebernachtung;
    bLabel STPauschalBetrag, STEinzelBetrag, STKombiBetrag;
    bCheckBox CBSachbezug{u"Sachbezug mit Auszahlungsbetrag verrechnen"_s};

    // A rate that holds instead of the usual one while its box is ticked.
    struct Uebersteuerung {
        explicit Uebersteuerung(const QString &caption) : erlauben(caption) {}
        bCheckBox erlauben;
        cTextFieldCurrency betrag;
    };
    Uebersteuerung Uebernachtung{u"Übersteuerung Übernachtungskosten"_s},
        Verpflegung{u"Übersteuerung Verpflegungskosten"_s}, Kilometergeld{u"Übersteuerung Kilometergeld"_s};

protected:
    void GetFields() override;

private:
    void place();
    void showRefunds();

    cContainerControl m_rates;
    const Country m_country; // whose rules hold
};
