/*
 * Lists the currencies and brings their rates up to date together. Each loading looks up the row
 * of the firm's own currency and keeps its id in m_standard. The style of the cells and
 * beforeDelete() depend on that id, so both follow the rows loaded last. updateRates() gathers
 * errors from fetching and storing in one list and shows them at the end.
 */
#include "views/masterdata/waehrungenverwaltung.h"

#include "business/firm/referenzkurse.h"
#include "content/editors.h"
#include "core/datetime.h"
#include "core/numbers.h"
#include "core/session.h"

wWaehrungenVerwaltung::wWaehrungenVerwaltung(const PageCall &call)
    : ListPage(
          call,
          {.columns =
               {{u"ISOCode"_s, u"1*"_s, &cWaehrung::isoCode},
                {u"Name"_s, u"2*"_s, &cWaehrung::name},
                {.name = u"Zeichen"_s, .width = u"1*"_s, .cell = &cWaehrung::zeichen, .isOptional = true},
                {.name = u"Faktor"_s,
                 .width = u"1*"_s,
                 .cell = [](const cWaehrung &w) { return Cell(QString::number(w.faktor), w.faktor); },
                 .alignment = Align::Right,
                 .isOptional = true},
                {.name = u"Kurs"_s,
                 .width = u"2*"_s,
                 .cell = [](const cWaehrung &w) { return Cell(formatNumber(w.kurs, u"0.000000"), w.kurs); },
                 .alignment = Align::Right}},
           .style = [this](const cWaehrung &w, Cell &cell) {
               // Bold marks the firm's own currency, as long as column 1 is visible.
               const bool isNamed = LBBrowser.columnSet().IsColumnSichtbar(1); // by its code
               cell.bold = isNamed && w.GetRowID() == m_standard;
           }})
{
    selectsCopy = false;
    commands.add({.caption = u"Aktuelle Kurse laden..."_s,
                  .action = [this] { updateRates(); },
                  .right = Right::Aendern,
                  .group = 3});
}

std::vector<cWaehrung> wWaehrungenVerwaltung::records(ErrorList &errors)
{
    std::vector<cWaehrung> currencies = ListPage::records(errors);
    const QString standard = CurrentFirm().GetWaehrung();
    // Cleared before the search: a firm whose currency isn't listed must not keep the id found for
    // an earlier one.
    m_standard = 0;
    for (const cWaehrung &currency : currencies)
        if (sameText(currency.isoCode, standard))
            m_standard = currency.GetRowID();
    return currencies;
}

void wWaehrungenVerwaltung::updateRates()
{
    ErrorList errors;
    const auto latest = mReferenzkurse::Latest(errors);
    // If fetching failed, this is skipped and the errors are shown.
    if (latest) {
        const Question question{.message =
                                    u"Möchten Sie die Kurse vom %1 für alle Währungen übernehmen?"_s.arg(
                                        mDateTime::MidDate(latest->datum)),
                                .ok = u"Übernehmen"_s};
        // Nothing has been written up to here, so a refusal can simply return.
        if (Session::current().ask(question) != Answer::Ok)
            return;
        cWaehrung::UpdateRates(CreateQueryContext(), *latest, false, errors);
        // Comes after the rates are stored, so that whoever loads again on this notice reads the
        // new ones.
        changed(CurrentFirm().GetID(), Content::Waehrungen);
    }
    Session::current().showErrors(errors);
}

Question wWaehrungenVerwaltung::deleteQuestion(int count) const
{
    Question question = ListPage::deleteQuestion(count);
    // The base question stays as it is and gains a warning that other firms use the same
    // currencies.
    question.explanation = u"Die Währungen sind firmenübergreifend gültig!"_s;
    return question;
}

void wWaehrungenVerwaltung::beforeDelete(std::vector<RowId> &ids)
{
    // The other chosen currencies remain in ids and can still be deleted. If m_standard is 0, no
    // row was found to protect.
    if (std::erase(ids, m_standard))
        Session::current().showAlert(u"Der Standardwährung kann nicht gelöscht werden!"_s);
}
