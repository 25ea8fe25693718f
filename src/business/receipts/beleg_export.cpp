#include "business/receipts/beleg.h"

#include "business/masterdata/konto.h"
#include "business/receipts/exportbuchung.h"
#include "core/datetime.h"
#include "core/numbers.h"

Dictionary cBeleg::ConvertForExport() const
{
    return {
        {u"Firma_id"_s, QString::number(firma_id)},
        {u"Datum"_s, mDateTime::MidDate(datum)},
        {u"Gruppe"_s, gruppe()},
        {u"GruppeNr"_s, QString::number(gruppeNr())},
        {u"BelegNr"_s, belegNr},
        {u"Referenz"_s, referenz},
        {u"Belegtext"_s, belegtext},
        {u"Steuersatz"_s, steuersatz},
        {u"Betrag"_s, mExport::Betrag(betrag)},
        {u"Abzug"_s, mExport::Betrag(abzug())},
        {u"Währung"_s, waehrung},
        {u"Kurs"_s, mExport::Kurs(kurs)},
        {u"Zahlungsart"_s, zahlungsart},
        {u"Kostenstelle"_s, kostenstelle},
        {u"Notiz"_s, notiz},
        {u"TankenMenge"_s, mExport::Betrag(menge)},
        {u"TankenEinheit"_s, einheit},
        {u"MitBahncard"_s, mBoolean::ConvertBoolToString(bahnCard)},
        {u"BewPersonen"_s, bewPersonen},
    };
}

Dictionary cBeleg::ConvertForBuchungExport(const Konten &accounts) const
{
    const auto numberOf = [&](const QString &name) {
        const cKonto *account = accounts.GetObjectViaName(name);
        return account ? std::optional(account->nummer) : std::nullopt;
    };
    const cExportBuchung booking{.firma_id = firma_id,
                                 .datum = mDateTime::MidDate(datum),
                                 .gruppe = gruppe(),
                                 .belegNr = belegNr,
                                 .referenz = referenz,
                                 .gruppeNr = gruppeNr(),
                                 .buchungstext =
                                     accounts.BelegartGetName(belegtext) + u", BelegNr. "_s + belegNr,
                                 .bemerkung = notiz,
                                 .kontoSoll = numberOf(belegtext),
                                 .kontoHaben = numberOf(zahlungsart),
                                 .betragFW = summeFW,
                                 .waehrungFW = waehrung,
                                 .kurs = kurs,
                                 .steuersatz = steuersatz,
                                 .kostenstelle1 = kostenstelle};
    return booking.ConvertForExport(CreateQuery());
}
