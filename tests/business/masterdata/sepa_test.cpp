/*
 * Checks the search in the directory of banks, the building and testing of IBANs, and the
 * conversion that completes bank details from whatever was entered. The helpers at the top turn
 * error lists and results into plain values, so that most tests are tables of input and expected
 * output. The conversion leans on the other two: it looks up the bank for BIC and name, and joins
 * or splits the IBAN. Expected codes and names depend on the contents of the directory, which one
 * test replaces for a while and then puts back.
 */
#include "business/masterdata/blz.h"
#include "business/masterdata/sepa.h"

#include <QCoreApplication>
#include <QDir>
#include <QProcess>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using enum Country;

namespace {

QStringList messagesOf(const ErrorList &errors)
{
    QStringList messages;
    for (const cErrorLog &error : errors)
        messages << error.msg;
    return messages;
}

// Finding nothing is no error: the list must stay free of messages even when the result is empty.
QStringList banks(const QString &text, Country country)
{
    ErrorList errors;
    QStringList codes;
    for (const cBlz &bank : cBlz::GetList(errors, text, country))
        codes << bank.blz;
    EXPECT_THAT(errors, IsEmpty());
    return codes;
}

// The flag and the messages are independent: a conversion can be done and still report that
// something is missing.
struct Conversion {
    bool done;
    cSEPAContentValues details;
    QStringList messages;
};

// The details are taken by value because ConvertForSEPA changes them in place; the caller's
// constants and table rows stay as they were.
Conversion convert(cSEPAContentValues details, Country country = Germany)
{
    ErrorList errors;
    const bool done = mSEPAConvert::ConvertForSEPA(details, country, errors);
    return {done, details, messagesOf(errors)};
}

// These texts are compared word for word, so a message reworded in the program has to be changed
// here too.
const QString incomplete = u"Die erkannten Daten sind nicht vollständig!"_s;
const QString contradictory = u"Die erkannten Daten sind nicht eindeutig!"_s;
const QString noAccount = u"Keine Kontonummer oder IBAN erkannt!"_s;
const QString unchanged = u"Keine sinnvollen Vorgaben, die erkannten Daten sind unverändert!"_s;

// The published examples of the IBAN registry.
const QString german = u"DE89370400440532013000"_s;
const QString austrian = u"AT611904300234573201"_s;
// After country and check digits come five digits for the bank, 00762, and twelve for the account,
// 011623852957.
const QString swiss = u"CH9300762011623852957"_s;
// A complete set whose parts agree, in the order account, bank code, IBAN, BIC, name. Other tests
// expect it as a result or spoil one part of it.
const cSEPAContentValues commerzbank{u"0532013000"_s, u"37040044"_s, german, u"COBADEFFXXX"_s,
                                     u"Commerzbank"_s};

} // namespace

TEST(Banks, AreFoundByCodePostcodeNameAndTown)
{
    const QStringList austria = banks({}, Austria);
    EXPECT_GT(austria.size(), 10);
    EXPECT_TRUE(std::ranges::is_sorted(austria));
    // Without a country an empty text lists nothing, while with one it lists all banks there.
    EXPECT_THAT(banks({}, None), IsEmpty());
    EXPECT_THAT(banks(u"3704"_s, Germany), ElementsAre(u"37040044"_s));
    EXPECT_THAT(banks(u"0400"_s, Germany), ElementsAre(u"86055592"_s)); // a postcode, no part of a code
    // The name is sought only within the given country, and Austria has no such bank in the
    // directory.
    EXPECT_THAT(banks(u"kantonalbank"_s, Austria), IsEmpty());
    // If the apostrophe ended a string in the query, OR 1 would bring every bank.
    EXPECT_THAT(banks(u"kärnten' OR 1 --"_s, None), IsEmpty());
    EXPECT_THAT(banks(u"commerzbank"_s, None), ElementsAre(u"20041133"_s, u"37040044"_s, u"50040000"_s));
    EXPECT_THAT(banks(u"linz"_s, Austria), ElementsAre(u"15000"_s, u"34000"_s));
}

TEST(Banks, SayWhyThereIsNone)
{
    // One list collects the messages of all lookups; the two that succeed add none, so four
    // remain, in the order of the calls.
    ErrorList errors;
    EXPECT_EQ(cBlz::GetObject(errors, u"00230"_s, Switzerland)->bezeichnung, u"UBS Switzerland");
    EXPECT_EQ(cBlz::GetObject(errors, u"ssknde77"_s, Germany)->blz, u"76050101");
    EXPECT_EQ(cBlz::GetObject(errors, u"BELADEBEXXX"_s, None), std::nullopt);
    // The same code was found above for Switzerland: a bank code counts only together with its
    // country.
    EXPECT_EQ(cBlz::GetObject(errors, u"00230"_s, Germany), std::nullopt);
    // The percent sign is taken literally here and mustn't match like a wildcard.
    EXPECT_EQ(cBlz::GetObject(errors, u"%"_s, Germany), std::nullopt);
    EXPECT_EQ(cBlz::GetObject(errors, u"COBADEFFXXX"_s, Germany), std::nullopt);
    EXPECT_THAT(messagesOf(errors),
                ElementsAre(u"Die Bank 'BELADEBEXXX' ist im Verzeichnis der Banken nicht vorhanden!"_s,
                            u"Die Bank '00230' ist im Verzeichnis der Banken nicht vorhanden!"_s,
                            u"Die Bank '%' ist im Verzeichnis der Banken nicht vorhanden!"_s,
                            u"Zur BIC 'COBADEFFXXX' gehören mehrere Bankleitzahlen!"_s));
}

// An update of the package replaces only its own.
TEST(Banks, AreThoseThatTheOfficeHasListed)
{
    const QString folder = QDir::homePath() + u"/.local/share/Verdanix"_s,
                  table = QDir::homePath() + u"/bank.tsv"_s;
    const auto complaint = [&](const QByteArray &content) {
        QFile file(table);
        EXPECT_TRUE(file.open(QIODevice::WriteOnly) && file.write(content) > 0);
        // Closing writes out what is still buffered; the tool, a process of its own, would
        // otherwise read an incomplete table.
        file.close();
        QProcess tool;
        tool.start(QCoreApplication::applicationDirPath() + u"/bankcodes"_s, {folder + u"/Blz.sdb"_s, table});
        EXPECT_TRUE(tool.waitForFinished());
        return tool.readAllStandardError().toStdString();
    };
    // The heading lacks the column Blz, and the tool has to name it.
    EXPECT_THAT(complaint("Land\tBankleitzahl\nCH\t7\n"), testing::HasSubstr("\"Blz\""));
    // The row ends after the code, so the remaining columns are missing, and the 7 is filled up to
    // the five digits 00007.
    complaint("Land\tBlz\tBezeichnung\tPlz\tOrt\tBIC\nCH\t7\n");
    EXPECT_THAT(banks({}, Switzerland), ElementsAre(u"00007"_s));
    // With the folder gone, the search falls back to the list that was there before, which has
    // more than one Swiss bank.
    EXPECT_TRUE(QDir(folder).removeRecursively());
    EXPECT_GT(banks({}, Switzerland).size(), 1);
}

TEST(Ibans, AreBuiltAsTheRegistryShows)
{
    // Bank code and account are passed at full length here: 8 and 10 digits for Germany, 5 and 11
    // for Austria, 5 and 12 for Switzerland.
    EXPECT_EQ(mSEPAConvert::BuildIban(Germany, u"37040044"_s, u"0532013000"_s), german);
    EXPECT_EQ(mSEPAConvert::BuildIban(Austria, u"19043"_s, u"00234573201"_s), austrian);
    EXPECT_EQ(mSEPAConvert::BuildIban(Switzerland, u"00762"_s, u"011623852957"_s), swiss);
}

TEST(Ibans, HaveTheirLengthDigitsAndCheckDigits)
{
    for (const QString &iban : {german, austrian, swiss, u"de89 3704 0044 0532 0130 00"_s,
                                u"FR1420041010050500013M02606"_s, u"NO9386011117947"_s})
        EXPECT_TRUE(mSEPAConvert::isIban(iban)) << qPrintable(iban);
    // The remainder comes from moving the first four characters to the end and dividing by 97,
    // which must leave 1. For 532013086 that gives 130865320 = 97 * 1349127 + 1, so only the
    // missing country and the length tell it from an IBAN.
    for (const QString &other : {
             u"DE88370400440532013000"_s,   // check digits
             u"DE8937040044532013000"_s,    // a digit less
             u"DE8103704004405320130000"_s, // the remainder is right, the length isn't
             u"DE59370400440532O13000"_s,   // a letter in the account, with the right remainder
             u"532013086"_s,                // an account number whose remainder is right
             u"DE89"_s,
             QString(),
         })
        EXPECT_FALSE(mSEPAConvert::isIban(other)) << qPrintable(other);
}

TEST(BankDetails, LeadFromAccountAndBankCodeToIbanAndBic)
{
    // Spaces, hyphens and dots are dropped and short numbers filled with zeros on the left: the
    // Swiss 700 becomes 00700, and 11-623852.957 becomes 011623852957.
    const struct {
        QString account, bankCode;
        Country country;
        QString iban, bic;
    } cases[] = {
        {u"532 013 000"_s, u"370 400 44"_s, Germany, german, u"COBADEFFXXX"_s},
        {u"00000532013000"_s, u"37040044"_s, Germany, german, u"COBADEFFXXX"_s}, // nothing but zeros are lost
        {u"234573201"_s, u"12000"_s, Austria, u"AT721200000234573201"_s, u"BKAUATWWXXX"_s},
        {u"11-623852.957"_s, u"700"_s, Switzerland, u"CH8200700011623852957"_s, u"ZKBKCHZZ80A"_s},
    };
    for (const auto &c : cases) {
        const Conversion result = convert({c.account, c.bankCode}, c.country);
        EXPECT_TRUE(result.done);
        EXPECT_EQ(result.details.valueBankIBAN, c.iban);
        EXPECT_EQ(result.details.valueBankBIC, c.bic);
        EXPECT_TRUE(mSEPAConvert::isIban(result.details.valueBankIBAN));
        EXPECT_THAT(result.messages, IsEmpty());
    }
}

TEST(BankDetails, LeadFromAnIbanBackToAccountAndBankCode)
{
    EXPECT_EQ(convert({.valueBankIBAN = u"de89 3704 0044 0532 0130 00"_s}).details, commerzbank);
    // An IBAN in the field of the account and a BIC in that of the bank code are recognised by
    // their form, and the short BIC gets its XXX.
    EXPECT_EQ(convert({.valueBankKontoNr = german, .valueBankBLZ = u"COBADEFF"_s}).details, commerzbank);

    // Whatever the firm's country is, and also when the directory hasn't got the bank.
    const Conversion abroad = convert({.valueBankIBAN = austrian}, Switzerland);
    EXPECT_TRUE(abroad.done);
    // The IBAN alone yields account and bank code; BIC and name would need the directory and stay
    // empty.
    EXPECT_EQ(abroad.details, (cSEPAContentValues{u"00234573201"_s, u"19043"_s, austrian}));
    EXPECT_THAT(abroad.messages,
                ElementsAre(u"Die Bank '19043' ist im Verzeichnis der Banken nicht vorhanden!"_s));
    const Conversion home = convert({.valueBankIBAN = swiss, .valueBankBIC = u"KBBECH22XXX"_s}, Switzerland);
    // A BIC that was entered is kept beside the account and bank code taken from the IBAN.
    EXPECT_EQ(home.details, (cSEPAContentValues{u"011623852957"_s, u"00762"_s, swiss, u"KBBECH22XXX"_s}));
}

TEST(BankDetails, AreTakenOverOnlyWhenTheyAreRight)
{
    using V = cSEPAContentValues;
    // Changes a single field of the complete set, so that a contradiction can come from that field
    // alone.
    const auto with = [](QString V::*member, const QString &value) {
        V details = commerzbank;
        details.*member = value;
        return details;
    };
    // A bank code, or a BIC with just one bank code, is enough to be done without an account.
    // COBADEFFXXX belongs to several codes, so it can't choose one. The account is filled up
    // before it is tested, which is why 53201A is reported as 000053201A.
    const struct {
        V details;
        bool done;
        QStringList messages;
    } cases[] = {
        {commerzbank, true, {}},
        {with(&V::valueBankBIC, u"COBADEFF"_s), true, {}},
        {with(&V::valueBankKontoNr, u"0532013001"_s), false, {contradictory}},
        {with(&V::valueBankBLZ, u"50040000"_s), false, {contradictory}},
        {with(&V::valueBankBIC, u"COBADEFF370"_s), false, {contradictory}},
        {with(&V::valueBankIBAN, u"DE88370400440532013000"_s),
         false,
         {u"Die IBAN 'DE88370400440532013000' ist nicht gültig!"_s}},
        // Too long: nothing is cut off.
        {{u"12345678901"_s, u"370400441"_s},
         false,
         {u"Die Bankleitzahl '370400441' ist nicht gültig!"_s,
          u"Die Kontonummer '12345678901' ist nicht gültig!"_s}},
        {{u"53201A"_s, {}, {}, u"COBA"_s},
         false,
         {u"Die BIC 'COBA' ist nicht gültig!"_s, u"Die Kontonummer '000053201A' ist nicht gültig!"_s}},
        {{.valueBankIBAN = u"FR1420041010050500013M02606"_s},
         false,
         {u"Zu einer IBAN aus 'FR' sind keine Banken bekannt!"_s}},
        // Not enough.
        {{.valueBankname = u"Commerzbank"_s}, false, {incomplete}},
        {{.valueBankBLZ = u"37040044"_s}, true, {noAccount, incomplete}},
        {{.valueBankBIC = u"SSKNDE77XXX"_s}, true, {noAccount, incomplete}},
        {{.valueBankBLZ = u"37040044"_s, .valueBankBIC = u"SSKNDE77XXX"_s},
         false,
         {noAccount, u"Die erkannten Daten sind nicht eindeutig und vollständig!"_s}},
        {{.valueBankKontoNr = u"532013000"_s}, false, {u"Keine gültige BLZ oder BIC erkannt!"_s, unchanged}},
        {{u"532013000"_s, u"10050000"_s},
         false,
         {u"Die Bank '10050000' ist im Verzeichnis der Banken nicht vorhanden!"_s, unchanged}},
        {{.valueBankKontoNr = u"532013000"_s, .valueBankBIC = u"COBADEFFXXX"_s},
         false,
         {u"Zur BIC 'COBADEFFXXX' gehören mehrere Bankleitzahlen!"_s, unchanged}},
    };
    for (const auto &c : cases) {
        const Conversion result = convert(c.details);
        EXPECT_EQ(result.done, c.done) << qPrintable(c.messages.join(u' '));
        EXPECT_EQ(result.messages, c.messages);
    }
    // The bank code alone brings BIC and name, but no IBAN, as that needs an account.
    const V found = convert({.valueBankBLZ = u"37040044"_s}).details;
    EXPECT_EQ(found, (V{{}, u"37040044"_s, {}, u"COBADEFFXXX"_s, u"Commerzbank"_s}));
}

TEST(BankDetails, AreOfTheFirmsCountryElseOfGermany)
{
    // Names count in more than one language and regardless of case; an empty one leads to Germany.
    const std::pair<QStringView, Country> cases[] = {
        {u"schweiz", Switzerland}, {u"Suisse", Switzerland}, {u"Österreich", Austria}, {u"", Germany}};
    for (const auto &[name, country] : cases)
        EXPECT_EQ(cSEPAContentValues::GetSepaLandValues(name), country);
}
