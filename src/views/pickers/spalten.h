// Columns that several pickers have.
#pragma once

#include "business/journeys/strecke.h"
#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "content/listcells.h"
#include "content/listcolumns.h"

template <class Record>
ListColumn<Record> driverColumn(const QString &name)
{
    return {name, 130,
            namedCell(&Record::fahrer, [](const cFahrer &driver) { return driver.GetFahrerName(); })};
}

template <class Record>
ListColumn<Record> momentColumn(const QString &name, QDateTime Record::*moment)
{
    return {name, 150, [moment](const Record &record) {
                return Cell(GetZeitpunktText(record.*moment, record.HasUhrzeiten()));
            }};
}

template <class Vorlage>
std::vector<ListColumn<Vorlage>> templateColumns(const QString &driver, const QString &reason)
{
    return {{u"Vorlage"_s, 150, &Vorlage::vorlagetext},
            driverColumn<Vorlage>(driver),
            {reason, 200, &Vorlage::grund},
            {u"Fahrzeug"_s, 100, namedCell(&Vorlage::fahrzeug, &cFahrzeug::kennzeichen)}};
}
