#include "business/firm/firmdata.h"

#include "business/firm/bankverbindung.h"
#include "business/firm/currentfirm.h"
#include "business/firm/firma.h"
#include "business/firm/waehrung.h"
#include "business/users/currentuser.h"
#include "core/amounts.h"
#include "core/appdefines.h"
#include "core/settings.h"
#include "core/userpreferences.h"
#include "database/opendatabase.h"
#include "rules/bundesland.h"

void cCurrentFirmInfo::GetFirmData(Dictionary &values) const
{
    const std::shared_ptr<const cFirma> loaded = GetObject();
    const cFirma &firm = loaded ? *loaded : cFirma(m_context);
    // An IBAN has 22 characters in Germany, up to 34 elsewhere.
    QString ibanMask = u"#### #### #### #### #### ##"_s;
    if (QString(firm.bankIBAN).remove(u' ').size() > 22)
        ibanMask += u"## #### #### ##"_s;
    const std::shared_ptr<const cWaehrung> currency = GetStandardWaehrung();
    const Dictionary::Entry entries[] = {
        {u"Firma_Name"_s, firm.name},
        {u"Firma_Zusatz"_s, firm.zusatz},
        {u"Firma_Geschaeftsfuehrer"_s, firm.geschaeftsfuehrer},
        {u"Firma_Strasse"_s, firm.strasse},
        {u"Firma_Plz"_s, firm.plz},
        {u"Firma_Ort"_s, firm.ort},
        {u"Firma_Telefon"_s, firm.telefon},
        {u"Firma_Telefax"_s, firm.telefax},
        {u"Firma_Email"_s, firm.email},
        {u"Firma_Internet"_s, firm.internet},
        {u"Firma_RegisterGericht"_s, firm.registerGericht},
        {u"Firma_RegisterNummer"_s, firm.registerNummer},
        {u"Firma_BankKonto"_s, firm.bankKonto},
        {u"Firma_BankBlz"_s, firm.bankBlz},
        {u"Firma_BankIBAN_Digital"_s, firm.bankIBAN},
        {u"Firma_BankBIC_Digital"_s, firm.bankBIC},
        {u"Firma_BankIBAN"_s, mString::SeparatString(firm.bankIBAN, ibanMask, u' ')},
        {u"Firma_BankBIC"_s, groupedBic(firm.bankBIC)},
        {u"Firma_BankName"_s, firm.bankName},
        {u"Firma_UStPflicht"_s, firm.ustPflicht},
        {u"Firma_UStIDNummer"_s, firm.ustIDNummer},
        {u"Firma_Kontenplan"_s, firm.kontenplan},
        {u"Firma_FALand"_s, firm.faLand},
        {u"Firma_FABundesland"_s, firm.faBundesland},
        {u"Firma_FAStNrPrefix"_s, mLookupAndFormat::LookupBundeslandStNrPrefix(firm.faBundesland)},
        {u"Firma_FAStNrPostfix"_s, mLookupAndFormat::LookupBundeslandStNrPostfix(firm.faBundesland)},
        {u"Firma_StdCurrencyISO"_s, currency ? currency->isoCode : QString()},
        {u"Firma_StdCurrencyName"_s, currency ? currency->name : QString()},
        {u"Firma_StdCurrencySymbol"_s, currency ? currency->zeichen : QString()},
    };
    for (const Dictionary::Entry &entry : entries)
        values.set(entry.key, entry.value);
}

QString mPrint::GetFormatBetrag(bool emptyZero)
{
    const QString pattern = mLookupAndFormat::BetragsMuster(
        pListUser()->GetInteger(Settings::BetragsFormat.key), u"###,###,###,###,###.00"_s);
    if (pattern.isEmpty())
        return u"-#.00"_s;
    return pattern + (emptyZero ? QString() : u"0,00\\ \\ "_s);
}

Dictionary GetFirmData(const iQueryContext &context)
{
    Dictionary values;
    if (!context.IsContextOK())
        return values;
    iCurrentFirm(context).GetFirmData(values);
    const AppVersion &version = appVersion();
    const cBenutzer &user = currentUser();
    const Dictionary::Entry entries[] = {
        {u"App_Name"_s, mAppDefinesGlobal::GetVersionString(AppText::ProductOnForms)},
        {u"App_Homepage"_s, mAppDefinesGlobal::GetVersionString(AppText::HomePage)},
        {u"App_Email"_s, mAppDefinesGlobal::GetVersionString(AppText::SupportMail)},
        {u"App_MajorVersion"_s, version.major},
        {u"App_MinorVersion"_s, version.minor},
        {u"App_BugVersion"_s, version.bug},
        {u"App_CopyRight"_s, mAppDefinesGlobal::GetVersionString(AppText::Copyright)},
        {u"App_Datenbank"_s, mOpenDatabase::GetBusinessDBIdent()},
        {u"User_Name"_s, user.benutzername},
        {u"User_Namenszeichen"_s, user.namenszeichen},
        {u"User_Geschlecht"_s, user.geschlecht},
        {u"User_Abteilung"_s, user.abteilung},
        {u"User_Funktion"_s, user.funktion},
        {u"User_ListFormat"_s, mPrint::GetFormatBetrag(true)},
        {u"User_Telefon"_s, user.telefon},
        {u"User_Email"_s, user.email},
        {u"User_SignaturText"_s, user.signaturText},
    };
    for (const Dictionary::Entry &entry : entries)
        values.set(entry.key, entry.value);
    return values;
}
