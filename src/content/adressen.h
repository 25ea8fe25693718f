// Where a journey, trip or template starts and where it leads: two addresses that can be swapped, with places
// that follow from their postcodes.
//
//     cStreckenControl Strecke{felder};            // whose labels offer to keep fields; see fieldmenus.h
//     Strecke.placeOf = [this](const QString &plz) { … };
//     Strecke.CVBRoute.NewAction = [this] { showRoute(); };
#pragma once

#include "business/journeys/strecke.h"
#include "content/fieldmenus.h"
#include "ui/buttons.h"
#include "ui/choice.h"

class cStreckenControl : public cContainerControl {
public:
    explicit cStreckenControl(FieldMenus &fields);

    void setAdressen(const cAdresse &start, const cAdresse &ziel);
    cAdresse start() const { return read(m_start); }
    cAdresse ziel() const { return read(m_ziel); }
    void setStart(const cAdresse &address) { write(m_start, address, true); } // where it is not kept or empty

    // What was entered before.
    struct Bekannt {
        cMenuList plz, ort, strasse;
    };
    void setBekannt(const Bekannt &start, const Bekannt &ziel);
    std::function<QString(const QString &plz)> placeOf; // empty when there is none

    void StartZielTausch(); // what is kept stays where it is
    void setEditable(bool editable);

    Event<void()> NewChange; // an address has another text

    bLabel FLStart{u"Start"_s}, FLStartPlz{u"Plz,"_s}, FLStartOrt{u"Ort,"_s}, FLStartStrasse{u"Straße:"_s};
    bLabel FLZiel{u"Ziel"_s}, FLZielPlz{u"Plz,"_s}, FLZielOrt{u"Ort,"_s}, FLZielStrasse{u"Straße:"_s};
    bComboBox CBXStartPlz, CBXStartOrt, CBXStartStrasse, CBXZielPlz, CBXZielOrt, CBXZielStrasse;
    cPSCanvasButton CVBChange{u"swap-panels"_s, u"Start und Ziel tauschen"_s};
    cPSCanvasButton CVBRoute{u"Route anzeigen"_s}; // stands where its holder places it

private:
    struct Adressfelder {
        QString name; // in the keys
        bComboBox &plz, &ort, &strasse;
    };
    static cAdresse read(const Adressfelder &fields);
    void write(const Adressfelder &fields, const cAdresse &address, bool onlyFree);
    bool isKept(const Adressfelder &fields, const QString &part) const;
    void prepare(const Adressfelder &fields);
    void updateButtons();

    FieldMenus &m_fields;
    const Adressfelder m_start{u"CBXStart"_s, CBXStartPlz, CBXStartOrt, CBXStartStrasse};
    const Adressfelder m_ziel{u"CBXZiel"_s, CBXZielPlz, CBXZielOrt, CBXZielStrasse};
};
