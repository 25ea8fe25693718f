#include "business/exchange/import.h"

#include "persistence/packedfield.h"

const FieldTable &cImport::fields() const
{
    using I = cImport;
    static const FieldTable table(
        "IMPORT", "Name",
        {field<&I::app_id>("App_id"), field<&I::name>("Name"),
         packedField<I, &I::bereich, &I::onlySystem, &I::datei, &I::ordner, &I::sepFeld, &I::sepSatz,
                     &I::quoteText, &I::plattform, &I::startZeile, &I::zuordnung, &I::archivieren,
                     &I::fahrerErsetzen, &I::fzErsetzen, &I::fvErsetzen, &I::rvErsetzen, &I::landErsetzen,
                     &I::fbFahrzeug, &I::pauschalArt, &I::pauschaleErsetzen, &I::xmlImport, &I::xmlBelege>(
             "Import")},
        OfNobody);
    return table;
}
