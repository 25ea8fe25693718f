#include "business/receipts/exportbuchung.h"

#include "business/firm/currentfirm.h"
#include "core/numbers.h"

QString mExport::Betrag(double hundredths)
{
    return formatNumber(hundredths / 100, u"#.00");
}

QString mExport::Kurs(double rate)
{
    return formatNumber(rate, u"0.000000");
}

Dictionary cExportBuchung::ConvertForExport(const iQueryContext &context) const
{
    const auto number = [](const std::optional<int> &account) {
        return account ? QString::number(*account) : QString();
    };
    const bool isNegative = betragFW < 0;
    return {
        {u"Firma_id"_s, QString::number(firma_id)},
        {u"Datum"_s, datum},
        {u"Gruppe"_s, gruppe},
        {u"GruppeNr"_s, gruppeNr > 0 ? QString::number(gruppeNr) : QString()},
        {u"BelegNr"_s, belegNr},
        {u"Nummernkreis"_s, nummernkreis},
        {u"Referenz"_s, referenz},
        {u"Währung"_s, waehrungFW.isEmpty() ? iCurrentFirm::GetStandardCurrencyISO(context) : waehrungFW},
        {u"Text"_s, buchungstext},
        {u"KontoSoll"_s, number(isNegative ? kontoHaben : kontoSoll)},
        {u"KontoHaben"_s, number(isNegative ? kontoSoll : kontoHaben)},
        {u"Betrag"_s, mExport::Betrag(betragFW)},
        {u"Kurs"_s, mExport::Kurs(kurs)},
        {u"Steuersatz"_s, steuersatz},
        {u"Kostenstelle1"_s, kostenstelle1},
        {u"Kostenstelle2"_s, kostenstelle2},
        {u"Bemerkung"_s, bemerkung},
        {u"ReiseNr"_s, reiseNr},
    };
}
