// What only some types of receipts ask for, such as litres or nights: one line of fields.
//
//     Angaben.ask(GetBelegangabe(CBXBelegart.text(), country), receipt.belegArt);
#pragma once

#include "content/recordfields.h"
#include "ui/container.h"
#include "views/receipts/beleghost.h"

class cBelegangaben : public cContainerControl {
public:
    cBelegangaben(const BelegHost &host, Country country);

    void bindTo(RecordFields<cBeleg> &fields);
    Event<void()> NewEntered; // in one of the fields

    static constexpr int neueArt = 12; // "Einzelfahrten", for a new ticket

    void startAt(QDate day) { m_ankunft = day; }           // what the next hotel is proposed
    void ask(Belegangabe asked, int belegArt);             // shows these fields
    void propose(cBeleg &beleg, Belegangabe asked) const;  // for a type that was just chosen
    void complete(cBeleg &beleg, Belegangabe asked) const; // nothing stays of what isn't asked for
    void takeArt(cBeleg &beleg, Belegangabe asked) const;  // also the one that it was proposed

    bLabel FLMenge{u"Menge:"_s}, FLEinheit{u"Einheit:"_s}, FLDatumHotel{u"Ankunft im Hotel:"_s},
        FLTage{u"Tage:"_s}, FLArt, FLBWPersonen{u"Bew. Personen:"_s};
    cTextFieldNum EFMenge, EFTage;
    bComboBox CBXEinheit;
    cTextFieldDate EFDatumHotel;
    bPopupMenu PMArt; // of a ticket or an own receipt
    bCheckBox CBBahnCard{u"Mit Halbtax/BahnCard"_s}, CBPauschale, CBKeinBeleg;
    bPushButton PBMahlzeiten{u"Mahlzeiten..."_s}; // of a hotel, where the host has a use for them
    bTextField EFBWPersonen;

private:
    void connectFields();
    void place();
    bool maybeWithoutBeleg(Belegangabe asked) const;

    const BelegHost &m_host;
    const Country m_country;
    Belegangabe m_arten = {}; // which are offered
    QDate m_ankunft;          // entered last
};
