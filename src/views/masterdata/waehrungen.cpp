/*
 * Lists the currencies, brings their rates up to date together and edits single ones. While
 * loading, records() finds the row of the firm's own currency; its id then decides which row is
 * bold and which one can't be deleted. updateRates() fetches the latest reference rates, asks,
 * stores them and reports the change. The editor compares by code instead of row id: it locks the
 * rate of the firm's own currency and shows the others in relation to it.
 */
#include "views/masterdata/waehrungen.h"

#include "business/firm/currentfirm.h"
#include "business/firm/referenzkurse.h"
#include "content/editors.h"
#include "content/tageskurs.h"
#include "core/datetime.h"
#include "core/numbers.h"
#include "core/session.h"
#include "views/masterdata/grossbuchstaben.h"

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
               // m_standard is read at each call, so the bold row follows the next loading when
               // the firm's currency has changed. With column 1 hidden nothing is bold.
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
    // Reset first, so that no id of an earlier loading survives when the firm's currency isn't
    // among the rows. 0 then means none.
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
    // Without reference rates there is nothing to ask, and the errors collected while fetching
    // them are shown below.
    if (latest) {
        const Question question{.message =
                                    u"Möchten Sie die Kurse vom %1 für alle Währungen übernehmen?"_s.arg(
                                        mDateTime::MidDate(latest->datum)),
                                .ok = u"Übernehmen"_s};
        // A refusal leaves before anything is stored or reported as changed.
        if (Session::current().ask(question) != Answer::Ok)
            return;
        cWaehrung::UpdateRates(CreateQueryContext(), *latest, false, errors);
        // Reported even if UpdateRates() added errors, as some of the rates may have been stored
        // by then.
        changed(CurrentFirm().GetID(), Content::Waehrungen);
    }
    Session::current().showErrors(errors);
}

Question wWaehrungenVerwaltung::deleteQuestion(int count) const
{
    Question question = ListPage::deleteQuestion(count);
    // Added to the usual question because a deletion here reaches beyond the current firm.
    question.explanation = u"Die Währungen sind firmenübergreifend gültig!"_s;
    return question;
}

void wWaehrungenVerwaltung::beforeDelete(std::vector<RowId> &ids)
{
    // Takes the firm's own currency out of the ids and goes on with the rest: of 3, 7 and 9 with 7
    // as the standard, 3 and 9 remain. std::erase returns how many it removed, so the alert
    // appears just when it was among them.
    if (std::erase(ids, m_standard))
        Session::current().showAlert(u"Der Standardwährung kann nicht gelöscht werden!"_s);
}

wWaehrungBearbeiten::wWaehrungBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wWaehrungBearbeiten"_s),
      m_standard(iCurrentFirm(call.context).GetWaehrung())
{
    // The field is the validator's parent and deletes it; setValidator() alone takes no ownership.
    EFISOCode.setValidator(new Grossbuchstaben(3, &EFISOCode));
    EFKursFaktor.formatString = u"0"_s;
    EFKurs.formatString = u"0.000000"_s;
    STInfo.setAlignment(Qt::AlignCenter);

    bind(EFISOCode, &cWaehrung::isoCode);
    bind(EFName, &cWaehrung::name);
    bind(EFZeichen, &cWaehrung::zeichen);
    bind(EFKursFaktor, &cWaehrung::faktor);
    bind(EFKurs, &cWaehrung::kurs);
    setFields(column({form({{u"ISO-Code:"_s, chars(EFISOCode, 10)},
                            {u"Name:"_s, atLeast(EFName, 24)},
                            {u"Zeichen:"_s, chars(EFZeichen, 10)},
                            {u"Kursfaktor:"_s, chars(EFKursFaktor, 10)},
                            {u"Kurs:"_s, chars(EFKurs, 10), CVBUpdateKurs}}),
                      separator(), STInfo}));

    EFISOCode.NewTextChange = EFKursFaktor.NewValueChange = EFKurs.NewValueChange = [this] { SetInfo(); };
    CVBUpdateKurs.NewAction = [this] { UpdateWaehrung(); };
}

void wWaehrungBearbeiten::GetFields()
{
    RecordEditor::GetFields();
    // Not locked when a currency is being added, even if the same code is in the record. Name and
    // sign can be changed in either case.
    if (editMode() == cDialogParams::Edit && sameText(record().isoCode, m_standard)) {
        EFISOCode.Disable();
        EFKursFaktor.Disable();
        EFKurs.Disable();
        CVBUpdateKurs.setEnabled(false);
    }
    // Called once by hand after loading, so that the sentence doesn't depend on a first change by
    // the user.
    SetInfo();
}

void wWaehrungBearbeiten::SetInfo()
{
    const QString code = EFISOCode.text();
    // Reads the fields, not the record, and so follows what is being typed. Rate 95, code JPY and
    // factor 1 give "95,000000 JPY = 1 CHF" for a firm with CHF.
    STInfo.setText(formatNumber(EFKurs.Value(), EFKurs.formatString) + (code.isEmpty() ? code : u' ' + code) +
                   u" = "_s + formatNumber(EFKursFaktor.Value(), EFKursFaktor.formatString) + u' ' +
                   m_standard);
}

void wWaehrungBearbeiten::UpdateWaehrung()
{
    // Code and factor are taken as typed, saved or not. The rate goes into the field, not into the
    // record.
    cWaehrung wanted(context());
    wanted.isoCode = EFISOCode.text();
    wanted.faktor = EFKursFaktor.ValueInteger();
    if (const auto rate = offerTageskurs(wanted))
        EFKurs.SetValue(*rate);
}
