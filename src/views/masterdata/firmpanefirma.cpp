#include "views/masterdata/firmpanefirma.h"

#include "rules/rules.h"
#include "ui/style.h"

#include <QRegularExpression>
#include <QScopedValueRollback>

namespace {

const QString keineAngabe = u"Keine Angabe"_s;

bool hasCantons()
{
    return rulesOf(homeOf(edition())).cantons;
}

// The record stores the names of the rows. One that it has from elsewhere becomes a row too.
void offer(bPopupMenu &menu, QStringList names, const QString &stored)
{
    if (!sameText(stored, keineAngabe) && !names.contains(stored, Qt::CaseInsensitive))
        names += stored;
    cMenuList rows;
    for (const QString &name : names)
        rows.AddRow(name, name);
    rows.AddSeparator();
    rows.AddRow(keineAngabe, keineAngabe);
    menu.SetList(rows);
}

} // namespace

cFirmPaneFirma::cFirmPaneFirma(const RecordEditor<cFirma> &editor) : EditorPane(editor)
{
    bind(EFName, &cFirma::name);
    bind(EFZusatz, &cFirma::zusatz);
    bind(EFGF, &cFirma::geschaeftsfuehrer);
    bind(EFStrasse, &cFirma::strasse);
    bind(EFPlz, &cFirma::plz);
    bind(EFOrt, &cFirma::ort);
    bind(PMLand, &cFirma::faLand);
    bind(EFTelefon, &cFirma::telefon);
    bind(EFTelefax, &cFirma::telefax);
    bind(EFEmail, &cFirma::email);
    bind(EFInternet, &cFirma::internet);
    bind(EFHRG, &cFirma::registerGericht);
    bind(EFHRNR, &cFirma::registerNummer);
    bind(BPFarbe, &cFirma::farbe);
    bind(Bank.EFBankKonto, &cFirma::bankKonto);
    bind(Bank.EFBankBlz, &cFirma::bankBlz);
    bind(Bank.EFBankIBAN, &cFirma::bankIBAN);
    bind(Bank.EFBankBIC, &cFirma::bankBIC);
    bind(Bank.EFBankName, &cFirma::bankName);
    if (hasCantons())
        bind(PMBundesland, &cFirma::faBundesland);
    place();

    PMLand.NewChange = [this] { CVSLand.update(); };
    PMLand.NewChangeReal = [this] {
        m_landIsChosen |= initialized && !m_followsPlz;
        EnableEditFields();
        followCountry();
    };
    EFPlz.NewTextChange.also([this] { followPlz(); });
    CVSLand.NewPaint = [this](QPainter &painter) {
        icon(QString::fromUtf16(rulesOf(countryOf(PMLand.currentText())).flag))
            .paint(&painter, CVSLand.rect());
    };
    BPFarbe.NewAction = [this] { SelectCompanyColor(); };
}

void cFirmPaneFirma::place()
{
    if (!hasCantons())
        PMBundesland.hide();
    CVSLand.setFixedSize(16, 16);
    const auto gap = [] { return column({space()}); };
    TPFirma.addPage(u"Anschrift und Kommunikation"_s,
                    form({{u"Name:"_s, atLeast(EFName, 44)},
                          {u"Zusatz:"_s, EFZusatz},
                          {u"Geschäftsführer:"_s, EFGF},
                          {u"Straße:"_s, EFStrasse},
                          {u"Plz, Ort:"_s, chars(EFPlz, 8), EFOrt},
                          {hasCantons() ? u"Land, Kanton:"_s : u"Land:"_s, PMLand, PMBundesland, CVSLand},
                          {Item(), gap()},
                          {u"Telefon:"_s, EFTelefon},
                          {u"Telefax:"_s, EFTelefax},
                          {u"E-Mail:"_s, EFEmail},
                          {u"Webseite:"_s, EFInternet},
                          {Item(), gap()},
                          {u"Register-Gericht:"_s, EFHRG},
                          {u"Register-Nr.:"_s, EFHRNR},
                          {Item(), gap()},
                          {u"Farbe:"_s, BPFarbe}}));
    TPFirma.addPage(u"Bankverbindung"_s, form({{u"Konto:"_s, Bank.EFBankKonto},
                                               {u"Bankleitzahl:"_s, Bank.EFBankBlz},
                                               {Item(), gap()},
                                               {u"IBAN:"_s, Bank.EFBankIBAN},
                                               {u"BIC:"_s, Bank.EFBankBIC, Bank.BBIBANBIC},
                                               {Item(), gap()},
                                               {u"Bank:"_s, Bank.EFBankName}}));
    setLayout(column({fill(TPFirma)}));
}

void cFirmPaneFirma::GetFields()
{
    cFirma &firma = record();
    const QStringList countries = countryNames();
    if (firma.faLand.isEmpty())
        firma.faLand = countries.first();
    if (firma.faBundesland.isEmpty() && hasCantons())
        firma.faBundesland = keineAngabe;
    TPFirma.setCurrentIndex(0);
    offer(PMLand, countries, firma.faLand);
    offer(PMBundesland, {u"Bern"_s, u"Zürich"_s}, firma.faBundesland);
    EditorPane::GetFields();
}

void cFirmPaneFirma::EnableEditFields()
{
    const bool isFederal = rulesOf(countryOf(PMLand.currentText())).cantons;
    PMBundesland.SelectItem(isFederal ? record().faBundesland : keineAngabe);
    PMBundesland.setEnabled(isFederal);
}

// Until a country is chosen for a new firm, its postcode tells Austria from Germany.
void cFirmPaneFirma::followPlz()
{
    static const QRegularExpression digits(u"^\\d{4,5}$"_s);
    if (!initialized || m_landIsChosen || editMode() != cDialogParams::New || edition() != Edition::Zephon ||
        !digits.match(EFPlz.text()).hasMatch())
        return;
    const QScopedValueRollback following(m_followsPlz, true);
    const Country country = EFPlz.text().size() == 4 ? Country::Austria : Country::Germany;
    PMLand.SelectItem(mLookupAndFormat::LookupLandName(int(country)));
}

// The standard currency stays once the firm is stored, and flat rates are given in that of the country.
void cFirmPaneFirma::followCountry()
{
    const Country country = countryOf(PMLand.currentText());
    if (initialized && record().isNew() && country != Country::None)
        record().waehrung = currencyOf(country);
}

void cFirmPaneFirma::SelectCompanyColor()
{
    wSelectColor window(BPFarbe.GetColor());
    window.runModal();
    if (window.chosen)
        BPFarbe.SetColor(*window.chosen);
}
