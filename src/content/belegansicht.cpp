/*
 * Lists the receipts of one owner and reports net, tax and gross of the selected ones. show()
 * loads the tax rates and the rows, a change in the list runs sumUp(), and that sends the totals
 * out through NewSummen. The free functions serve other lists of receipts, and questions before a
 * deletion.
 */
#include "content/belegansicht.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "content/listcells.h"
#include "content/listcolumns.h"
#include "ui/layout.h"
#include "ui/messages.h"

Cell belegartCell(const iQueryContext &context, const cBeleg &receipt)
{
    ErrorList errors; // without its account the type has only its own name
    const auto accounts = ofFirm<Konten>(context, errors);
    return accounts ? accounts->BelegGetName(receipt.belegtext, receipt.belegArt) : receipt.belegtext;
}

Cell herkunftCell(int art)
{
    // The names are tagged one higher than the icons are numbered: art 0 takes icon 0 but the name
    // with tag "1".
    return {cBeleg::GetIconBelegSource(art), cBeleg::GetArtAuswahl().Name4Tag(QString::number(art + 1))};
}

void nameBelege(Question &question, const iQueryContext &context, const Selection &theirs)
{
    // A count that fails is taken as 0 and leaves the question as it was. Otherwise the sentence
    // goes in front of an explanation already there, hence its space at the end.
    const qint64 receipts = count(context, tableOf<cBeleg>(context), theirs).value_or(0);
    if (receipts > 0)
        question.explanation.prepend(receipts == 1
                                         ? u"Dabei wird auch 1 Beleg gelöscht. "_s
                                         : u"Dabei werden auch %1 Belege gelöscht. "_s.arg(receipts));
}

cBelegAnsicht::cBelegAnsicht(const iQueryContext &context) : m_context(context)
{
    using Beleg = std::shared_ptr<cBeleg>;
    const auto text = [](QString cBeleg::*member) {
        return [=](const Beleg &b) { return Cell((*b).*member); };
    };
    // Goes through std::invoke, so a column can name a data member or a member function without
    // arguments; text() takes QString members only.
    const auto amount = [](auto member) {
        return [=](const Beleg &b) { return betragCell(std::invoke(member, *b)); };
    };
    const QString total = u"Gesamt "_s + iCurrentFirm::GetStandardCurrencyISO(context);
    const auto typeOf = [context](const Beleg &b) { return belegartCell(context, *b); };
    constexpr Align right = Align::Right, center = Align::Center;
    rows.setColumns(describedColumns<Beleg>({
        {u"Datum"_s, 80, [](const Beleg &b) { return Cell(b->datum); }},
        {u"Beleg-Nr"_s, 100, text(&cBeleg::belegNr)},
        {.name = u"Referenz"_s, .width = 100, .cell = text(&cBeleg::referenz), .isOptional = true},
        {.name = u"Belegtext"_s, .width = u"4*"_s, .cell = typeOf, .minWidth = 90},
        {.name = u"Zahlungsart"_s, .width = u"3*"_s, .cell = text(&cBeleg::zahlungsart), .minWidth = 80},
        {u"Steuersatz"_s, 80, text(&cBeleg::steuersatz), {}, center},
        {u"Betrag"_s, 90, amount(&cBeleg::betrag), {}, right},
        {u"Abzug"_s, 90, amount(&cBeleg::abzug), {}, right},
        {u"Gesamt FW"_s, 90, amount(&cBeleg::summeFW), {}, right, true},
        {u"Währg"_s, 48, text(&cBeleg::waehrung), {}, center},
        {total, 90, amount(&cBeleg::summeSW), {}, right},
        {u"KSt"_s, 70, text(&cBeleg::kostenstelle), {}, center},
        {u"Notiz"_s, u"3*"_s, text(&cBeleg::notiz)},
    }));
    // The list was built as a member before the columns were set, so it has to read them again.
    LBBelege.reloadColumns();
    LBBelege.setFrameShape(QFrame::NoFrame);
    LBBelege.NewChange = [this] { sumUp(); };
    setLayout(flush(column({fill(LBBelege)})));
}

void cBelegAnsicht::show(cBeleg::Source owner, RowId id)
{
    ErrorList errors;
    std::optional<QHash<RowId, Belege>> found;
    if (id != 0) {
        // Without these rates sumUp() reports nothing, even if the receipts themselves were
        // loaded.
        m_steuersaetze = ofFirm<Steuersaetze>(m_context, errors);
        found = cBeleg::LoadBelege(m_context, owner, {id}, errors);
    }
    // Assigned in every case: id 0, a failed load and an owner without receipts all give an empty
    // list, so the rows of the previous owner never remain.
    rows.assign(found ? found->value(id) : Belege());
    LBBelege.reload();
    showErrorsSoon(errors);
}

// Nothing is said of an empty selection: the totals of the journeys or trips stay.
void cBelegAnsicht::sumUp()
{
    const std::vector<int> selected = LBBelege.selectedRows();
    if (selected.empty() || !m_steuersaetze)
        return;
    // summeSW includes the tax, and net is what remains: a gross sum of 119 with 19 tax gives 100.
    // Taking the difference keeps the three totals consistent with each other.
    double gross = 0, tax = 0;
    for (const int row : selected) {
        gross += rows[row]->summeSW;
        tax += rows[row]->BelegGetSteuerbetrag(*m_steuersaetze);
    }
    NewSummen({u"Belege"_s, {{u"Netto"_s, gross - tax}, {u"Steuer"_s, tax}, {u"Brutto"_s, gross}}});
}
