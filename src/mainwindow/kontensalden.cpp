/*
 * Collects the accounts that events name and reads their balances together, one query for each
 * account, once no further event has come for a second. m_kontoStack holds what is still to be
 * read, m_salden what is shown. The section is visible only while it has balances.
 */
#include "mainwindow/kontensalden.h"

#include "business/masterdata/konto.h"
#include "content/listcells.h"
#include "core/session.h"

#include <QHeaderView>

cKontensalden::cKontensalden()
    : m_salden({{{.name = u"Konto"_s, .width = u"20%"_s},
                 [](const Saldo &saldo) { return Cell(mLookupAndFormat::FormatKontoNummer(saldo.nummer)); }},
                {{.name = u"Bezeichnung"_s, .width = u"1*"_s}, &Saldo::bezeichnung},
                {{.name = u"Saldo"_s, .width = u"30%"_s, .alignment = Align::Right},
                 [](const Saldo &saldo) { return betragCell(saldo.betrag); }}})
{
    LBSalden.horizontalHeader()->hide();
    LBSalden.gridLines = false;
    LBSalden.setRowHeight(17);
    LBSalden.setEnabled(false); // it only shows them
    setLayout(column({PSSaldenInfo, fill(LBSalden)}));
    layout()->setSpacing(0);
    layout()->setContentsMargins({});
    m_refresh.setSingleShot(true);
    m_refresh.setInterval(1000);
    connect(&m_refresh, &QTimer::timeout, this, [this] { RefreshInfoAnzeige(); });
    hide();
}

void cKontensalden::FireInfo(InfoTyp typ, const Dictionary &values)
{
    if (typ != InfoTyp::Konten)
        return;
    if (values.value(u"Leeren"_s).toBool())
        m_salden.clear();
    for (const RowId konto : values.value(u"Konten"_s).value<QList<RowId>>()) {
        // An account named again moves to the end: 7, 12 and then 7 leaves 12, 7. So each is read
        // once, and the latest stands last in the list.
        m_kontoStack.removeOne(konto);
        m_kontoStack << konto;
    }
    // Starting a running timer begins its second anew.
    m_refresh.start();
}

void cKontensalden::RefreshInfoAnzeige()
{
    ErrorList errors;
    // The stack is emptied before the reading, so accounts named meanwhile wait for the next run.
    for (const RowId konto : std::exchange(m_kontoStack, {}))
        AddSaldo(konto, errors);
    LBSalden.reload();
    setVisible(m_salden.size() > 0);
    Session::current().showErrors(errors);
}

// In place of an earlier one.
void cKontensalden::AddSaldo(RowId konto, ErrorList &errors)
{
    const iQueryContext context = content() ? content()->CreateQueryContext() : iQueryContext();
    const auto account = byId<cKonto>(context, errors, konto);
    if (!account)
        return;
    // A column name can't be bound as a value, so the type of the account picks it here. IFNULL
    // keeps records whose KeinBeleg is null in the sum.
    const Rows sum = context.GetDB().select(
        u"SELECT SUM(SummeSW) FROM BELEG WHERE %1 = ? AND Firma_id = ? AND NOT IFNULL(KeinBeleg, 0)"_s.arg(
            account->typ == cKonto::Belegart ? u"Text"_s : u"Zahlungsart"_s),
        {account->bezeichnung, account->firma_id});
    if (!sum.ok()) {
        context.GetDB().addError(errors);
        return;
    }
    // From the end, as taking a row moves only those already visited.
    for (int row = m_salden.size(); row-- > 0;)
        if (m_salden[row].konto == konto)
            m_salden.take(row);
    // SUM over no records is null, which becomes a balance of 0.
    m_salden.append({konto, account->nummer, account->bezeichnung, sum.first().value(0).toDouble()});
}
