#include "business/masterdata/sepa.h"

#include "business/masterdata/blz.h"
#include "core/numbers.h"

#include <QRegularExpression>

namespace {

QString withoutSeparators(const QString &text)
{
    static const QRegularExpression separators(u"[\\s_/.-]"_s,
                                               QRegularExpression::UseUnicodePropertiesOption);
    return QString(text).remove(separators).toUpper();
}

// Longer ones keep their digits, unless these are zeros.
QString withLeadingZeros(QString number, int length)
{
    while (number.size() > length && number.startsWith(u'0'))
        number.remove(0, 1);
    return number.isEmpty() ? number : number.rightJustified(length, u'0');
}

// Of the number that a text spells with A as 10 to Z as 35.
int remainderBy97(const QString &text)
{
    int remainder = 0;
    for (const QChar c : text) {
        const int value = mString::IsChrNumeric(c) ? c.unicode() - u'0' : c.unicode() - u'A' + 10;
        remainder = (remainder * (value < 10 ? 10 : 100) + value) % 97;
    }
    return remainder;
}

bool isBic(const QString &text)
{
    static const QRegularExpression form(u"^[A-Z]{6}[A-Z0-9]{2}([A-Z0-9]{3})?$"_s);
    return form.match(text).hasMatch();
}

bool isAccount(const QString &text, Country country)
{
    static const QRegularExpression form(u"^[A-Z0-9]*$"_s);
    return text.size() == rulesOf(country).account &&
           (rulesOf(country).lettersInAccounts ? form.match(text).hasMatch()
                                               : mString::IsStringNumeric(text));
}

bool isBankCode(const QString &text, Country country)
{
    return text.size() == rulesOf(country).bankCode && mString::IsStringNumeric(text);
}

// The same bank; the shorter BIC names no branch.
bool isEqualBic(const QString &a, const QString &b)
{
    return a.size() <= b.size() ? b.startsWith(a) : a.startsWith(b);
}

} // namespace

Country cSEPAContentValues::GetSepaLandValues(QStringView land)
{
    for (const QStringView name : {u"Switzerland", u"Suisse", u"Svizzera"}) {
        if (sameText(land, name))
            return Country::Switzerland;
    }
    const Country country = countryOf(land);
    return country == Country::None ? Country::Germany : country;
}

QString mSEPAConvert::BuildIban(Country country, const QString &bankCode, const QString &account)
{
    const QString code = mLookupAndFormat::FormatLandForList(int(country));
    const int checkDigits = 98 - remainderBy97(bankCode + account + code + u"00"_s);
    return code + QString::number(checkDigits).rightJustified(2, u'0') + bankCode + account;
}

bool mSEPAConvert::isIban(const QString &text)
{
    static const QRegularExpression form(u"^[A-Z]{2}[0-9]{2}[A-Z0-9]{11,30}$"_s);
    const QString iban = withoutSeparators(text);
    if (!form.match(iban).hasMatch() || remainderBy97(iban.mid(4) + iban.left(4)) != 1)
        return false;
    const Country country = countryOf(iban.left(2));
    const int bankCode = rulesOf(country).bankCode;
    return country == Country::None ||
           (isBankCode(iban.mid(4, bankCode), country) && isAccount(iban.mid(4 + bankCode), country));
}

// Brings the details into the form that they have in an IBAN, and answers of which country they are.
static Country normalise(cSEPAContentValues &details, Country country)
{
    auto &[account, bankCode, iban, bic, bankName] = details;
    for (QString *text : {&account, &bankCode, &iban, &bic})
        *text = withoutSeparators(*text);
    // People enter them where the older kind belongs.
    if (iban.isEmpty() && mSEPAConvert::isIban(account))
        std::swap(iban, account);
    if (bic.isEmpty() && isBic(bankCode))
        std::swap(bic, bankCode);
    if (mSEPAConvert::isIban(iban))
        country = countryOf(iban.left(2)); // whatever the firm's is
    account = withLeadingZeros(account, rulesOf(country).account);
    bankCode = withLeadingZeros(bankCode, rulesOf(country).bankCode);
    return country;
}

static bool isValid(const cSEPAContentValues &details, Country country, ErrorList &errors)
{
    const auto &[account, bankCode, iban, bic, bankName] = details;
    if (mSEPAConvert::isIban(iban) && country == Country::None)
        return fail(errors, u"Zu einer IBAN aus '%1' sind keine Banken bekannt!"_s.arg(iban.left(2)));
    const qsizetype before = errors.size();
    if (!iban.isEmpty() && !mSEPAConvert::isIban(iban))
        fail(errors, u"Die IBAN '%1' ist nicht gültig!"_s.arg(iban));
    if (!bic.isEmpty() && !isBic(bic))
        fail(errors, u"Die BIC '%1' ist nicht gültig!"_s.arg(bic));
    if (!bankCode.isEmpty() && !isBankCode(bankCode, country))
        fail(errors, u"Die Bankleitzahl '%1' ist nicht gültig!"_s.arg(bankCode));
    if (!account.isEmpty() && !isAccount(account, country))
        fail(errors, u"Die Kontonummer '%1' ist nicht gültig!"_s.arg(account));
    return errors.size() == before;
}

// Replaces what can be known better; false when nothing follows from the details.
static bool derive(cSEPAContentValues &details, Country country, ErrorList &errors)
{
    auto &[account, bankCode, iban, bic, bankName] = details;
    const int place = rulesOf(country).bankCode;
    if (!iban.isEmpty()) {
        bankCode = iban.mid(4, place);
        account = iban.mid(4 + place);
    }
    if (bankCode.isEmpty() && bic.isEmpty())
        return fail(errors, u"Keine gültige BLZ oder BIC erkannt!"_s);
    const auto bank = cBlz::GetObject(errors, bankCode.isEmpty() ? bic : bankCode, country);
    if (!bank)
        return !iban.isEmpty();
    bankCode = bank->blz;
    bankName = bank->bezeichnung;
    if (!isEqualBic(bic, bank->bic) || bic.size() < bank->bic.size())
        bic = bank->bic;
    if (iban.isEmpty() && !account.isEmpty())
        iban = mSEPAConvert::BuildIban(country, bankCode, account);
    return true;
}

static const QString incomplete = u"Die erkannten Daten sind nicht vollständig!"_s;

bool mSEPAConvert::ConvertForSEPA(cSEPAContentValues &details, Country country, ErrorList &errors)
{
    country = normalise(details, country);
    if (!isValid(details, country, errors))
        return false;
    if (details == cSEPAContentValues{.valueBankname = details.valueBankname})
        return fail(errors, incomplete);
    cSEPAContentValues found = details;
    if (!derive(found, country, errors))
        return fail(errors, u"Keine sinnvollen Vorgaben, die erkannten Daten sind unverändert!"_s);

    const auto agree = [](const QString &given, const QString &known) {
        return given.isEmpty() || given == known;
    };
    const bool clear = agree(details.valueBankKontoNr, found.valueBankKontoNr) &&
                       agree(details.valueBankBLZ, found.valueBankBLZ) &&
                       isEqualBic(details.valueBankBIC, found.valueBankBIC);
    if (found.valueBankKontoNr.isEmpty()) {
        fail(errors, u"Keine Kontonummer oder IBAN erkannt!"_s);
        fail(errors, clear ? incomplete : u"Die erkannten Daten sind nicht eindeutig und vollständig!"_s);
    } else if (!clear) {
        fail(errors, u"Die erkannten Daten sind nicht eindeutig!"_s);
    }
    if (clear)
        details = found;
    return clear;
}
