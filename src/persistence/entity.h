// The kinds of records that other rows refer to by kind and identifier. The numbers are stored.
#pragma once

#include "core/types.h"

class cDBEntity {
public:
    enum DB_ENTITY {
        UNBEKANNT,
        BUCHUNG,
        AUFTRAG,
        BESTELLUNG,
        POSTEN,
        ADRESSE,
        ANLAGE,
        STEUERERKLAERUNG,
        ELSTERMELDUNG,
        MAIL,
        ARTIKEL,
        FAHRT,
        REISE,
        FAHRZEUG,
        BANKAUSZUG,
        AUFTRAGSPOSITION,
        EINKAUFPOSITION,
        ELSTER,
        BELEG,
        MAHNUNG,
        BRIEF,
        PROJEKT,
        STATUS_TAG
    };

    static QString GetDataTableName(int kind);
    static QString GetNavigatorBeschreibung(int kind);
    static DB_ENTITY GetDBEntity(int number);
    static DB_ENTITY ofTable(QStringView table);
};
