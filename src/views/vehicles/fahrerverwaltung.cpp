#include "views/vehicles/fahrerverwaltung.h"

#include "business/firm/bankverbindung.h"
#include "business/firm/currentfirm.h"
#include "content/listcells.h"
#include "views/vehicles/listendruck.h"

static QString streetOf(const cFahrer &driver)
{
    return (driver.strasse + u' ' + driver.strassenNr).trimmed();
}

wFahrerVerwaltung::wFahrerVerwaltung(const PageCall &call)
    : ListPage(call,
               {.columns =
                    {{.name = u"Matchcode"_s, .width = 150, .cell = &cFahrer::matchcode, .isOptional = true},
                     {u"P-Nr"_s, 80, [](const cFahrer &driver) { return nummerCell(driver.personalNr); }},
                     {u"Name"_s, u"6*"_s, &cFahrer::name},
                     {u"Vorname"_s, u"5*"_s, &cFahrer::vorname},
                     {.name = u"Plz"_s,
                      .width = 50,
                      .cell = &cFahrer::plz,
                      .alignment = Align::Right,
                      .isOptional = true},
                     {u"Ort"_s, u"5*"_s, &cFahrer::ort},
                     {.name = u"Strasse"_s,
                      .width = 120,
                      .cell = [](const cFahrer &driver) { return Cell(streetOf(driver)); },
                      .isOptional = true},
                     {u"Telefon"_s, u"5*"_s, &cFahrer::telefon},
                     {.name = u"Telefax"_s, .width = 100, .cell = &cFahrer::telefax, .isOptional = true},
                     {u"Email"_s, u"6*"_s, &cFahrer::email},
                     {.name = u"Notizen"_s, .width = 150, .cell = &cFahrer::notizen, .isOptional = true}},
                .searched = cFahrer::searched(),
                .order = u"Name"_s})
{
    selectsOnFocus = true;
    setDetails(LBDetail);
    LBDetail.LBDetail.setToolTip(u"Details zum ausgewählten Fahrer"_s);
    commands.add(printCommand([this] { print(); }, 2));
}

Question wFahrerVerwaltung::deleteQuestion(int count) const
{
    return DeleteConfirm(count == 1
                             ? u"Möchten Sie den ausgewählte Fahrer endgültig löschen?"_s
                             : u"Möchten Sie die %1 ausgewählten Fahrer endgültig löschen?"_s.arg(count));
}

void wFahrerVerwaltung::showDetails()
{
    const cFahrer *driver = selected();
    if (!driver)
        return LBDetail.show({});
    const Country country = rules(CreateQueryContext()).land;
    LBDetail.show({{u"Matchcode:"_s, driver->matchcode},
                   {u"Name:"_s, driver->name},
                   {u"Vorname:"_s, driver->vorname},
                   {u"Status:"_s, cFahrer::StatusGetString(driver->status, driver->geschlecht, country)},
                   {u"Plz:"_s, driver->plz},
                   {u"Ort:"_s, driver->ort},
                   {u"Strasse:"_s, driver->strasse.isEmpty() ? QString() : streetOf(*driver)},
                   {u"Telefon:"_s, driver->telefon},
                   {u"Telefax:"_s, driver->telefax},
                   {u"E-Mail:"_s, driver->email},
                   {u"Notizen:"_s, driver->notizen}});
}

// What a form of the drivers prints, for a firm of that country.
static FormFields<cFahrer> driverFields(Country country)
{
    using F = cFahrer;
    return {{u"FB_FA_RowID"_s, [](const F &driver) { return double(driver.GetRowID()); }},
            {u"FB_FA_FahrerNr"_s, &F::personalNr},
            {u"FB_FA_Matchcode"_s, &F::matchcode},
            {u"FB_FA_Status"_s,
             [country](const F &driver) {
                 return F::StatusGetString(driver.status, driver.geschlecht, country);
             }},
            {u"FB_FA_Anrede"_s, &F::anrede},
            {u"FB_FA_Geschlecht"_s, &F::geschlecht},
            {u"FB_FA_Vorname"_s, &F::vorname},
            {u"FB_FA_Nachname"_s, &F::name},
            {u"FB_FA_Zusatz"_s, &F::zusatz},
            {u"FB_FA_Strasse"_s, &F::strasse},
            {u"FB_FA_StrasseNr"_s, &F::strassenNr},
            {u"FB_FA_Plz"_s, &F::plz},
            {u"FB_FA_Ort"_s, &F::ort},
            {u"FB_FA_Land"_s, &F::land},
            {u"FB_FA_PostfachPlz"_s, &F::postfachplz},
            {u"FB_FA_PostfachNr"_s, &F::postfachNr},
            {u"FB_FA_PostfachVerwenden"_s, &F::pfverwenden},
            {u"FB_FA_Telefon"_s, &F::telefon},
            {u"FB_FA_Telefax"_s, &F::telefax},
            {u"FB_FA_Email"_s, &F::email},
            {u"FB_FA_Notizen"_s, &F::notizen},
            {u"FB_FA_PauschKilometergeld"_s, &F::pauschaleKilometergeld},
            {u"FB_FA_PauschUebernachtung"_s, &F::pauschaleUebernachtung},
            {u"FB_FA_PauschVerpflegung"_s, &F::pauschaleVerpflegung},
            {u"FB_FA_Bank_Konto"_s, &F::bankKonto},
            {u"FB_FA_Bank_Blz"_s, &F::bankBlz},
            {u"FB_FA_Bank_Iban_Digital"_s, &F::bankIban},
            {u"FB_FA_Bank_Bic_Digital"_s, &F::bankBic},
            {u"FB_FA_Bank_Iban"_s, [](const F &driver) { return groupedIban(driver.bankIban); }},
            {u"FB_FA_Bank_Bic"_s, [](const F &driver) { return groupedBic(driver.bankBic); }},
            {u"FB_FA_Bank_Name"_s, &F::bankName},
            {u"FB_FA_Bank_Inhaber"_s, &F::bankInhaber}};
}

void wFahrerVerwaltung::print()
{
    printList(CreateQueryContext(), u"Fahrerliste"_s, driverFields(rules(CreateQueryContext()).land), rows(),
              cFormularNT::Fahrer);
}
