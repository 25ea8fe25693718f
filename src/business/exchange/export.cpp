#include "business/exchange/export.h"

#include "persistence/packedfield.h"

const FieldTable &cExport::fields() const
{
    using E = cExport;
    static const FieldTable table(
        "EXPORT", "Name",
        {field<&E::app_id>("App_id"), field<&E::name>("Name"),
         packedField<E, &E::bereich, &E::onlySystem, &E::datei, &E::ordner, &E::sepFeld, &E::sepSatz,
                     &E::quoteText, &E::plattform, &E::feldnamen, &E::zuordnung, &E::fbFormatDateTime,
                     &E::buDatum, &E::buDatumEingabe, &E::buBelegdatum, &E::buBelegnummer, &E::buText>(
             "Export")},
        OfNobody);
    return table;
}
