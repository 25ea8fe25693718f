#include "business/receipts/beleg.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "business/receipts/exportbuchung.h"
#include "core/datetime.h"

cExportBuchung cBeleg::ConvertForBuchungExport(const Konten &accounts) const
{
    const auto numberOf = [&](const QString &name) {
        const cKonto *account = accounts.GetObjectViaName(name);
        return account ? std::optional(account->nummer) : std::nullopt;
    };
    cExportBuchung booking{.firma_id = firma_id,
                           .datum = mDateTime::MidDate(datum),
                           .gruppe = gruppe(),
                           .belegNr = belegNr,
                           .referenz = referenz,
                           .gruppeNr = gruppeNr(),
                           .buchungstext = accounts.BelegartGetName(belegtext) + u", BelegNr. "_s + belegNr,
                           .bemerkung = notiz,
                           .kontoSoll = numberOf(belegtext),
                           .kontoHaben = numberOf(zahlungsart),
                           .betragFW = summeFW,
                           .waehrungFW = waehrung,
                           .kurs = kurs,
                           .steuersatz = steuersatz,
                           .kostenstelle1 = kostenstelle};
    booking.complete(CreateQuery(), iCurrentFirm::GetStandardCurrencyISO(CreateQuery()));
    return booking;
}
