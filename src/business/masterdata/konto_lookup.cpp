/*
 * Looks up receipt types and payment types among a firm's accounts, as lists, as menus and by
 * name. The list and menu functions of cKonto build a Selection and query the database, while
 * Konten finds accounts by name and remembers the country whose rules apply. The own receipt needs
 * no account, so both the receipt menu and BelegartExists add it by hand where the country has it.
 */
#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "core/settings.h"

#include <algorithm>

// In Switzerland everybody has this receipt type without an account.
static const QString ownReceipt = u"Eigenbeleg"_s;

// 0 gets the group of employees, 1 that of entrepreneurs, -1 neither of the two. Another number
// gives an empty list, which BelegartExists takes as no restriction.
QList<int> cKonto::GetKontoArt(int reisender)
{
    switch (reisender) {
    case 0:
        return {Allgemein, Keine, Arbeitnehmer, Kfz};
    case 1:
        return {Allgemein, Keine, Unternehmer, Kfz};
    case -1:
        return {Allgemein, Keine, Kfz};
    default:
        return {};
    }
}

std::vector<cKonto> cKonto::BelegartGetList(const iQueryContext &context, ErrorList &errors,
                                            const Belegartwahl &options)
{
    Selection selection{.where = u"Typ = ?"_s, .values = {int(Belegart)}, .order = u"Bezeichnung"_s};
    selection.among(u"Gruppe"_s, options.gruppen);
    if (!options.alle)
        selection.narrow(u"Status = 1"_s);
    // The % on both sides drops a name wherever the word stands in it. Both conditions are needed:
    // in a country without receiptsAbroad these names stay, even with reiseArt 1.
    if (options.reiseArt == 1 && rulesOf(rules(context).belegarten).receiptsAbroad)
        selection.narrow(u"Bezeichnung NOT LIKE '%Ausland%'"_s);
    return list<cKonto>(context, errors, selection);
}

cMenuList cKonto::BelegartGetMenuList(const iQueryContext &context, ErrorList &errors,
                                      const Belegartwahl &options)
{
    const Country country = rules(context).belegarten;
    cMenuList rows;
    // Leaves before the query: without a country's rules not even the own receipt is offered.
    if (country == Country::None)
        return rows;
    // These are offered as kinds of the own receipt.
    const QStringList hidden{mLookupAndFormat::PauschaleCHGetNameEigenbeleg(4),
                             mLookupAndFormat::PauschaleCHGetNameEigenbeleg(5),
                             mLookupAndFormat::PauschaleCHGetNameEigenbeleg(7)};
    const bool ownReceipts = rulesOf(country).ownReceipts;
    for (const cKonto &account : BelegartGetList(context, errors, options)) {
        // An account named like the own receipt is skipped because that row is appended below; it
        // would appear twice.
        if (ownReceipts && (hidden.contains(account.bezeichnung, Qt::CaseInsensitive) ||
                            sameText(account.bezeichnung, ownReceipt)))
            continue;
        // The row shows the name as worded for the country but carries the stored name, by which
        // Konten finds the account again.
        rows.AddRow(BelegartGetName(account.bezeichnung, account.art, country), account.bezeichnung);
    }
    if (ownReceipts)
        rows.AddRow(ownReceipt, ownReceipt);
    // The shown name may differ from the stored one that the query ordered by. Sorting has to
    // follow the appending, or the own receipt would stay at the end.
    std::ranges::stable_sort(
        rows, [](const MenuRow &a, const MenuRow &b) { return compareText(a.name, b.name) < 0; });
    return rows;
}

// Shared by the list and the menu, so that both choose alike; the menu passes false and thus
// leaves out accounts whose Status isn't 1.
static Selection paymentTypes(bool alle)
{
    Selection selection{
        .where = u"Typ = ?"_s, .values = {int(cKonto::Zahlungsart)}, .order = u"Bezeichnung"_s};
    if (!alle)
        selection.narrow(u"Status = 1"_s);
    return selection;
}

std::vector<cKonto> cKonto::ZahlungsArtGetList(const iQueryContext &context, ErrorList &errors, bool alle)
{
    return list<cKonto>(context, errors, paymentTypes(alle));
}

cMenuList cKonto::ZahlungsartGetMenuList(const iQueryContext &context, ErrorList &errors)
{
    return menu<cKonto>(context, errors, paymentTypes(false));
}

Konten::Konten(const iQueryContext &context, ErrorList &errors) : Named(context, errors)
{
    // If the firm can't be read, its rules aren't asked for and m_belegarten keeps its initial
    // value.
    if (iCurrentFirm(context).GetObject(errors))
        m_belegarten = rules(context).belegarten;
}

// Accounts of different types may share a name, so the type decides and the first match wins. The
// pointer leads into the list from all() and is valid no longer than that list.
const cKonto *Konten::ofTyp(const QString &name, cKonto::Typ typ) const
{
    const std::vector<cKonto> &named = all(name);
    const auto found = std::ranges::find(named, typ, &cKonto::typ);
    return found == named.end() ? nullptr : &*found;
}

bool Konten::BelegartExists(const QString &name, int reisender) const
{
    if (sameText(name, ownReceipt) && rulesOf(m_belegarten).ownReceipts)
        return true;
    const cKonto *account = ofTyp(name, cKonto::Belegart);
    // -1 means here that the group doesn't matter, although GetKontoArt(-1) would shut out two
    // groups. So an account of the group Arbeitnehmer exists for -1 and for 0, but not for 1.
    const QList<int> groups = reisender == -1 ? QList<int>() : cKonto::GetKontoArt(reisender);
    return account && (groups.isEmpty() || groups.contains(account->art));
}

bool Konten::ZahlungsartExists(const QString &name) const
{
    return ofTyp(name, cKonto::Zahlungsart);
}

int Konten::GetGruppeViaName(const QString &name) const
{
    const cKonto *account = only(name);
    return account ? account->art : int(cKonto::Keine);
}

QString Konten::GetValueSteuersatz(const QString &name) const
{
    const cKonto *account = only(name);
    // The dash tells a missing account from one whose rate is empty; GetSteuersatzForBelegart
    // returns an empty text for both.
    return account ? account->steuerSatz : u"-"_s;
}

QString Konten::GetSteuersatzForBelegart(const QString &name) const
{
    const cKonto *account = ofTyp(name, cKonto::Belegart);
    return account ? account->steuerSatz : QString();
}

QString Konten::BelegartGetName(const QString &belegart) const
{
    // The leading :: reaches the free function. Without it the compiler would find the method
    // itself and reject three arguments.
    return ::BelegartGetName(belegart, GetGruppeViaName(belegart), m_belegarten);
}

QString Konten::BelegGetName(const QString &belegart, int art) const
{
    const QString name = BelegartGetName(belegart);
    // The kind follows from the worded name, not from the stored one. For an own receipt art
    // replaces the name, for OEVArt it is appended, and trimmed() removes the space left over if
    // there is nothing to append.
    const Belegangabe kind = GetBelegangabe(name, m_belegarten);
    if (kind == Belegangabe::EigenbelegArt)
        return mLookupAndFormat::PauschaleCHGetNameEigenbeleg(art);
    return kind == Belegangabe::OEVArt ? (name + u' ' + OEVGetName(art)).trimmed() : name;
}

bool cKonto::CreateNewKonto(const iQueryContext &context, const QString &name, Typ typ, int gruppe,
                            ErrorList &errors)
{
    cKonto account(context);
    account.firma_id = context.GetFirmaID();
    account.bezeichnung = name;
    account.typ = typ;
    account.art = gruppe;
    account.bemerkung = u"Neue Belegart (automatisch erzeugt!)"_s;
    return account.Save(errors) ||
           fail(errors, u"Die Belegart '%1' konnte nicht angelegt werden!"_s.arg(name));
}

std::vector<cKonto> cKonto::GetList(const iQueryContext &context, ErrorList &errors, const Kontosuche &search)
{
    Selection selection{.order = search.order};
    if (search.typ)
        selection.narrow(u"Typ = ?"_s, {*search.typ});
    // The number must begin with the text, the other two columns may contain it anywhere: "40"
    // finds the number 4012 but not 1400.
    if (!search.text.isEmpty()) {
        const QString part = u'%' + search.text + u'%';
        selection.narrow(u"Nummer LIKE ? OR Bezeichnung LIKE ? OR Bemerkung LIKE ?"_s,
                         {search.text + u'%', part, part});
    }
    return list<cKonto>(context, errors, selection);
}

QString mLookupAndFormat::FormatKontoNummer(int nummer)
{
    // A setting outside 4 to 9 falls back to 4 digits; 9 is also the length of the largest number
    // that is formatted.
    const int digits = Settings::KoNrStellen();
    return FormatKontoNummer(nummer, digits >= 4 && digits <= 9 ? digits : 4);
}

QString mLookupAndFormat::FormatKontoNummer(int nummer, int digits)
{
    // Pads but never cuts: with 4 digits 42 becomes "0042" and 12345 stays as it is. Zero,
    // negative and larger numbers give an empty text.
    return nummer > 0 && nummer <= 999999999 ? QString::number(nummer).rightJustified(digits, u'0')
                                             : QString();
}
