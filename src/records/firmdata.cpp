#include "records/firmdata.h"

#include "core/amounts.h"
#include "core/appdefines.h"
#include "core/userpreferences.h"
#include "database/opendatabase.h"
#include "database/serverconnection.h"
#include "records/currentfirm.h"
#include "records/currentuser.h"

QString mPrint::GetFormatBetrag(bool emptyZero)
{
    const QString pattern = mLookupAndFormat::BetragsMuster(pListUser()->GetInteger(u"BetragsFormat"_s),
                                                            u"###,###,###,###,###.00"_s);
    if (pattern.isEmpty())
        return u"-#.00"_s;
    return pattern + (emptyZero ? QString() : u"0,00\\ \\ "_s);
}

static QString nameOfDatabase()
{
    const auto *server = mOpenDatabase::databaseConnectionInfo();
    return server ? server->GetShortConnectionStringWithDB() : mOpenDatabase::databaseFile();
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
        {u"App_Datenbank"_s, nameOfDatabase()},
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
