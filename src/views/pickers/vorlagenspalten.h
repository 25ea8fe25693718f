// The columns in which templates for journeys and for trips are chosen.
#pragma once

#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "content/listcolumns.h"

template <class Vorlage>
std::vector<ListColumn<Vorlage>> templateColumns(const QString &driver, const QString &reason)
{
    return {{u"Vorlage"_s, 150, &Vorlage::vorlagetext},
            {driver, 150,
             [](const Vorlage &record) {
                 const auto found = record.fahrer.find(record.CreateQuery());
                 return Cell(found ? found->GetFahrerName() : QString());
             }},
            {reason, 200, &Vorlage::grund},
            {u"Fahrzeug"_s, 100, [](const Vorlage &record) {
                 const auto found = record.fahrzeug.find(record.CreateQuery());
                 return Cell(found ? found->kennzeichen : QString());
             }}};
}
