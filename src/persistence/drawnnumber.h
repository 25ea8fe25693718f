// A number that the program draws for a new record: the next free one of a group. Should somebody else have
// saved it first, another one is drawn when the record is saved; a number that was typed stays.
//
//     bool SetNextBelegNr(ErrorList &errors) { return m_drawn.draw(*this, u"BelegNr"_s, belegNr, errors); }
//     bool NewBeforeCheckSave(…) { return !isNew() || m_drawn.renew(*this, u"BelegNr"_s, belegNr, errors); }
#pragma once

#include "persistence/record.h"

class DrawnNumber {
public:
    // The number names the group, and gets the next one in it. The column holds the numbers; their parts
    // stand in Gruppe and GruppeNr.
    bool draw(const cDatabaseTable &record, const QString &column, QString &number, ErrorList &errors);
    // Until the record is stored under the number.
    bool renew(const cDatabaseTable &record, const QString &column, QString &number, ErrorList &errors);
    void take(const QString &number) { m_number = number; } // that was drawn by counting on

private:
    QString m_number;
};
