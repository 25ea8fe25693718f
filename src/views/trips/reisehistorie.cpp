#include "views/trips/reisehistorie.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "business/users/access.h"
#include "content/listcells.h"
#include "content/listcolumns.h"
#include "ui/messages.h"
#include "views/trips/fahrtspalten.h"

static std::vector<ListColumn<cBuchungsliste>>
bookingColumns(const QString &currency, std::function<double(const cBuchungsliste &)> taxOf)
{
    using B = cBuchungsliste;
    constexpr Align right = Align::Right, center = Align::Center;
    const auto amount = [](double B::*member) {
        return [=](const B &line) { return betragCell(line.*member); };
    };
    return {
        {u"Datum"_s, 80, &B::datum},
        {u"Buchungstext"_s, 200, &B::buchungstext},
        {u"Konto"_s,
         80, // nine digits
         [](const B &line) { return Cell(mLookupAndFormat::FormatKontoNummer(line.konto), line.konto); },
         {},
         right},
        {u"Steuersatz"_s, 80, &B::steuerSatz, {}, center},
        {u"Netto"_s, 90, [=](const B &line) { return betragCell(line.summeSW - taxOf(line)); }, {}, right},
        {u"Steuer"_s, 90, [=](const B &line) { return betragCell(taxOf(line)); }, {}, right},
        {u"Gesamt FW"_s, 90, amount(&B::summeFW), {}, right, true},
        {u"Währg"_s, 50, &B::waehrung, {}, center, true},
        {u"Gesamt "_s + currency, 90, amount(&B::summeSW), {}, right},
        {u"KSt1"_s, 70, &B::kostenstelle1, {}, center},
        {u"KSt2"_s, 70, &B::kostenstelle2, {}, center},
        {u"Notiz"_s, u"1*"_s, &B::bemerkung},
    };
}

cReiseHistorie::cReiseHistorie(const iQueryContext &context)
    : DetailViews(u"cReiseHistorie"_s),
      Belegliste(context),
      buchungen(describedColumns(bookingColumns(iCurrentFirm::GetStandardCurrencyISO(context),
                                                [this](const cBuchungsliste &line) {
                                                    return m_steuersaetze
                                                               ? m_steuersaetze->GetSteuerbetrag(
                                                                     line.steuerSatz, line.summeSW, true)
                                                               : 0;
                                                }))),
      fahrten(describedColumns(fahrtspalten())),
      m_context(context)
{
    add({u"0"_s, u"Details"_s, Info, [this] { showDetails(); }});
    add({u"1"_s, u"Belege"_s, Belegliste,
         [this] { Belegliste.show(cBeleg::REISE, m_trip ? m_trip->reise_id : 0); }});
    add({u"2"_s, u"Buchungen"_s, LBBuchungen, [this] { showBookings(); }});
    if (grantAccess(Access::Fahrten, context.GetFirmaID(), Right::Zugriff, false))
        add({u"3"_s, u"Fahrten"_s, LBFahrten, [this] { showJourneys(); }});
    Belegliste.LBBelege.PrefLoad(settings(), u"_Beleg"_s);
    LBBuchungen.PrefLoad(settings(), u"_Buchung"_s);
    LBFahrten.PrefLoad(settings(), u"_Fahrt"_s);
    for (bListbox *list : {&LBBuchungen, &LBFahrten})
        list->setFrameShape(QFrame::NoFrame);

    const auto showInLogbook = [this] {
        if (LBFahrten.SelCount() == 1)
            NewFahrt(LBFahrten.GetRowID());
        return true;
    };
    LBFahrten.NewDoubleClick = [=](const Mouse &) { showInLogbook(); };
    LBFahrten.NewCommand = [=](RowCommand command) { return command == RowCommand::Edit && showInLogbook(); };
    restore();
}

void cReiseHistorie::UpdateView(std::shared_ptr<const cReise> trip)
{
    m_trip = std::move(trip);
    QStringList header;
    if (m_trip && !m_trip->reiseNr.isEmpty())
        header << u"Reise-Nr.: "_s + m_trip->reiseNr;
    if (m_trip && !m_trip->grundderreise.isEmpty())
        header << m_trip->grundderreise;
    show(header.join(u", "_s), m_trip ? m_trip->GetRowID() : 0);
}

// The list of trips comes without their days, which say when the border was crossed.
void cReiseHistorie::showDetails()
{
    if (!m_trip)
        return Info.show({});
    ErrorList errors;
    cReise trip = *m_trip;
    if (trip.art == cReise::Ausland)
        cTagespauschale::table().load(m_context.GetDB(), {m_context.GetFirmaID(), trip.reise_id},
                                      trip.tagespauschalen, errors);
    Info.show(trip.GetDetailInfo());
    showErrorsSoon(errors);
}

template <class Row>
static void showRows(bListbox &list, RecordRows<Row> &rows, std::vector<Row> found, const ErrorList &errors)
{
    rows.assign(std::move(found));
    list.reload();
    showErrorsSoon(errors);
}

void cReiseHistorie::showBookings()
{
    ErrorList errors;
    std::vector<cBuchungsliste> lines;
    if (m_trip) {
        m_steuersaetze = ofFirm<Steuersaetze>(m_context, errors);
        cBuchungsliste::table().load(m_context.GetDB(), {m_context.GetFirmaID(), m_trip->reise_id}, lines,
                                     errors);
    }
    showRows(LBBuchungen, buchungen, std::move(lines), errors);
}

void cReiseHistorie::showJourneys()
{
    ErrorList errors;
    std::vector<cFahrt> journeys;
    if (m_trip && m_trip->fahrzeug.isSet())
        journeys = list<cFahrt>(
            m_context, errors,
            {.where =
                 u"Fahrzeug_id = ? AND Fahrt_id IN (SELECT Fahrt_id FROM REISEFAHRT l WHERE "
                 "l.Firma_id = FAHRT.Firma_id AND l.Reise_id = ? AND l.Fahrzeug_id = FAHRT.Fahrzeug_id)"_s,
             .values = {m_trip->fahrzeug.key(), m_trip->reise_id},
             .order = u"DatumVon"_s});
    showRows(LBFahrten, fahrten, std::move(journeys), errors);
}
