#include "business/trips/buchungsexport.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "business/vehicles/fahrer.h"
#include "core/joinparts.h"

static QString counterName()
{
    return edition() == Edition::Tollwick ? u"Buchhaltung Transit Tollwick"_s
                                          : u"Verrechnungskonto Reisekosten"_s;
}

// Where the edition has no rules for the firm's country, it is the account 0.
static std::optional<int> counterAccount(const iQueryContext &context, const Konten &accounts)
{
    if (rules(context).land == Country::None)
        return 0;
    const cKonto *account = accounts.GetObjectViaName(counterName());
    return account ? std::optional(account->nummer) : std::nullopt;
}

QString fehlendesGegenkonto(const iQueryContext &context, ErrorList &errors)
{
    const auto accounts = ofFirm<Konten>(context, errors);
    const bool isNeeded = accounts && rules(context).land != Country::None;
    return isNeeded && counterAccount(context, *accounts).value_or(0) == 0 ? counterName() : QString();
}

static QString orToday(const QString &date)
{
    return date.isEmpty() ? mDateTime::MidDate(mDateTime::GetCurrentDate()) : date;
}

// Of all bookings but those that have the day of their receipt.
static QString dateOf(const Buchungsexport &options, const cReise &trip)
{
    QString date;
    if (options.buDatum == Buchungsexport::Reiseende)
        date = mDateTime::MidDate(trip.datumbis.date());
    else if (options.buDatum == Buchungsexport::Eingabe)
        date = options.buDatumEingabe;
    return orToday(date);
}

static QString periodOf(const cReise &trip)
{
    const QString from = mDateTime::MidDate(trip.datumvon.date()),
                  to = mDateTime::MidDate(trip.datumbis.date());
    return u"Reisezeitraum: "_s + (from == to ? from : from + u'-' + to);
}

QString referenzOf(const QString &reiseNr)
{
    return u"ReiseNr. "_s + reiseNr;
}

// The text of the booking, and which parts of the trip the user wants behind it.
static QString textOf(const cBuchungsliste &line, const cReise &trip, const QStringList &parts,
                      const QStringList &notes)
{
    QStringList texts{line.buchungstext};
    for (const QString &part : parts) {
        if (sameText(part, u"Reisetitel"))
            texts << trip.vorlagetext;
        else if (sameText(part, u"Reisenummer") && !trip.reiseNr.isEmpty())
            texts << referenzOf(trip.reiseNr);
        else if (sameText(part, u"Notiz"))
            texts << notes;
        else if (const auto traveller =
                     sameText(part, u"Reisender") ? trip.fahrer.find(trip.CreateQuery()) : nullptr)
            texts << traveller->GetFahrerName();
    }
    return joinParts(texts);
}

std::vector<cExportBuchung> Buchungsexport::ConvertForExport(const std::vector<cBuchungsliste> &lines,
                                                             const cReise &trip, const Konten &accounts) const
{
    const iQueryContext context = trip.CreateQuery();
    const QString date = dateOf(*this, trip), period = periodOf(trip);
    const QStringList parts = buText.split(u',');
    const bool hasNotes = parts.contains(u"Notiz"_s, Qt::CaseInsensitive); // else they are remarks
    const std::optional<int> counter = counterAccount(context, accounts);
    const QString ownCurrency = iCurrentFirm::GetStandardCurrencyISO(context);
    std::vector<cExportBuchung> bookings;
    bookings.reserve(lines.size());
    for (const cBuchungsliste &line : lines) {
        const QStringList notes{line.bemerkung, trip.notizen};
        const bool isPayout = line.zeilenArt == cBuchungsliste::Auszahlung;
        const bool isReceipt = line.kostenArt == cBuchungsliste::Beleg;
        const QString number = isReceipt && !buBelegnummer ? QString() : line.belegNr;
        cExportBuchung &booking = bookings.emplace_back(cExportBuchung{
            .firma_id = trip.firma_id,
            .datum = isReceipt && buBelegdatum ? orToday(mDateTime::MidDate(line.datum)) : date,
            .gruppe = line.gruppe,
            .belegNr = number,
            .nummernkreis = number.isEmpty() ? u"Reisekosten"_s : QString(),
            .referenz = line.referenz.isEmpty() ? referenzOf(trip.reiseNr) : line.referenz,
            .reiseNr = trip.reiseNr,
            .gruppeNr = line.gruppeNr,
            .buchungstext = textOf(line, trip, parts, notes),
            .bemerkung = joinParts(hasNotes ? QStringList(period) : QStringList(period) + notes),
            .kontoSoll = isPayout ? counter : line.konto,
            .kontoHaben = isPayout ? line.konto : counter,
            .betragFW = line.summeFW,
            .waehrungFW = line.waehrung,
            .kurs = line.kurs,
            .steuersatz = line.steuerSatz,
            .kostenstelle1 = line.kostenstelle1,
            .kostenstelle2 = line.kostenstelle2});
        booking.complete(context, ownCurrency);
    }
    return bookings;
}
