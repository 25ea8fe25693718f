// What new trips and journeys of a firm start with. A firm has one row: only<cVorgaben>(context, errors, {}).
#pragma once

#include "persistence/firmcache.h"
#include "persistence/lookup.h"

struct cVorgabenAllgemein {
    enum StartDatum { Heute, Morgen, AnkunftDerLetzten };
    enum Berechnung { Pauschal, Einzelbeleg, Kombiniert };

    QString fahrerPersNr; // the driver or traveller; empty for none
    QString vorlageText;  // names the trip template or journey template; empty for none
    StartDatum startDatum = Heute;
    bool startAdresse = false; // the driver's address is where it starts

    // of trips
    Berechnung standardBerechnung = Pauschal; // of overnight stays
    bool brummiRegel = true;
    bool exportMark = false, frageExportMark = true;

    // of journeys
    bool startpunktSetzen = true; // the last destination is where it starts
    bool reiseBearbeiten = false, frageReiseBearbeiten = true;
};

struct cVorgabenBericht {
    QString standardBericht;                       // "1" or "0" for each report, with ";" between them
    bool druckMark = false, frageDruckMark = true; // of journeys

    QList<bool> GetBerichtAuswahl() const;
    void SetBerichtAuswahl(const QList<bool> &reports);
};

class cVorgaben : public cMasterData {
public:
    using cMasterData::cMasterData;
    cVorgabenAllgemein reisekostenAllg, fahrtenbuchAllg;
    cVorgabenBericht reisekostenBericht, fahrtenbuchBericht;

    const FieldTable &fields() const override;

protected:
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
};
