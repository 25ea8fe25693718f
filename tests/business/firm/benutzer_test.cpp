#include "business/firm/firma.h"
#include "core/password.h"
#include "support/users.h"
#include "testdatabase.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Users : BusinessDatabase {
    ErrorList shown;
    std::function<void(const ErrorList &)> show =
        std::exchange(Session::current().showErrors, [this](const ErrorList &errors) { shown += errors; });
    ~Users() override
    {
        logOut();
        Session::current().showErrors = show;
    }

    RowId firm(const QString &name)
    {
        cFirma firm(context);
        firm.name = name;
        EXPECT_TRUE(firm.Save(errors)) << said();
        return firm.GetRowID();
    }
};

} // namespace

TEST_F(Users, KeepTheirRightsForEachFirm)
{
    const RowId zoo = firm(u"Zoo"_s);
    const RowId amt = firm(u"Amt"_s);
    storedUser(u"admin"_s); // who makes the firms
    cBenutzer saved = storedUser(u"ab"_s, cBenutzerZugriff::Eingeschraenkt,
                                 {{Access::Reisen, {Right::Zugriff, Right::Neu}}});
    ASSERT_EQ(saved.zugriff.size(), 3u);
    saved.zugriff[0].status = cBenutzerZugriff::KeinZugriff;
    saved.zugriff[1].status = cBenutzerZugriff::VollerZugriff;
    ASSERT_TRUE(saved.Save(errors)) << said();

    const RowId later = firm(u"Bau"_s);
    saved.telefon = u"1"_s;
    ASSERT_TRUE(saved.Save(errors)) << said(); // without the entry of the new firm

    cBenutzer loaded(context);
    ASSERT_TRUE(loaded.Load(saved.GetRowID(), errors)) << said();
    QList<std::pair<RowId, int>> entries;
    for (const cBenutzerZugriff &entry : loaded.zugriff)
        entries.append({entry.firma_id, entry.status});
    EXPECT_THAT(entries,
                ElementsAre(std::pair{0, 2}, std::pair{amt, 0}, std::pair{later, 2}, std::pair{zoo, 1}));
    EXPECT_EQ(loaded.zugriff[3].recht, saved.zugriff[2].recht);
    EXPECT_EQ(loaded.zugriff[3].firma, u"Zoo"_s);
    EXPECT_THAT(
        selected(u"SELECT Zugriff FROM BENUTZERZUGRIFF WHERE Zugriff <> ''"_s),
        ElementsAre(u"{\"bereich\":8,\"zugriff\":1,\"drucken\":0,\"neu\":1,\"aendern\":0,\"loeschen\":0}"_s));

    cBenutzer fromList = cBenutzer::GetList(context, errors).at(0);
    ASSERT_EQ(fromList.GetRowID(), saved.GetRowID());
    fromList.abteilung = u"Büro"_s;
    ASSERT_TRUE(fromList.Save(errors)) << said();
    EXPECT_THAT(selected(u"SELECT Status FROM BENUTZERZUGRIFF WHERE Benutzer_id = 2 ORDER BY Firma_id"_s),
                ElementsAre(u"2"_s, u"1"_s, u"0"_s, u"2"_s));
}

// The next firm may get its number.
TEST_F(Users, KeepNoRightsInAFirmThatIsGone)
{
    const RowId gone = firm(u"Weg"_s);
    cBenutzer user = storedUser(u"ab"_s, cBenutzerZugriff::VollerZugriff);
    execute(u"DELETE FROM FIRMA"_s);
    execute(u"DELETE FROM BENUTZERZUGRIFF WHERE Firma_id = ?"_s, {gone});
    ASSERT_TRUE(user.Save(errors)) << said();
    EXPECT_THAT(selected(u"SELECT Firma_id FROM BENUTZERZUGRIFF"_s), ElementsAre(u"0"_s));
}

TEST_F(Users, MayDoWhatTheirRightsSay)
{
    const RowId open = firm(u"Offen"_s), some = firm(u"Teils"_s), closed = firm(u"Zu"_s);
    cBenutzer user = storedUser(u"ab"_s, cBenutzerZugriff::Eingeschraenkt,
                                {{Access::Reisen, {Right::Zugriff, Right::Neu}},
                                 {Access::Textbausteine, {Right::Zugriff}},
                                 {Access::Firmen, {Right::Neu}},
                                 {Access::MailAccounts, {Right::Zugriff}}});
    user.zugriff[1].status = cBenutzerZugriff::VollerZugriff;
    user.zugriff[3].status = cBenutzerZugriff::KeinZugriff;
    const struct {
        Access area;
        RowId firma;
        Right right;
        bool granted;
    } cases[] = {
        {Access::Reisen, open, Right::Loeschen, true},
        {Access::Reisen, some, Right::Neu, true},
        {Access::Reisen, some, Right::Loeschen, false},
        {Access::Fahrten, some, Right::Zugriff, false},
        {Access::Reisen, closed, Right::Zugriff, false},
        {Access::Reisen, 99, Right::Zugriff, false},
        {Access::FirmaOeffnen, some, Right::Zugriff, true},
        {Access::FirmaOeffnen, closed, Right::Zugriff, false},
        {Access::Textbausteine, some, Right::Drucken, true}, // can't be granted on its own
        {Access::Firmen, 0, Right::Neu, true},
        {Access::Firmen, some, Right::Neu, true},
        {Access::Firmen, some, Right::Loeschen, false},
        {Access::Firmen, open, Right::Loeschen, true},
        {Access::MailAccounts, closed, Right::Zugriff, true}, // of all firms
        {Access::MailAccounts, open, Right::Neu, false},
        {Access::Reorganisieren, open, Right::Zugriff, false},
    };
    for (const auto &[area, firma, right, granted] : cases) {
        EXPECT_EQ(user.GrantAccess(errors, area, firma, right), granted)
            << int(area) << " in " << firma << " right " << int(right);
    }
    user.namenszeichen = u"sys"_s; // in a database that somebody has changed
    EXPECT_FALSE(user.GrantAccess(errors, Access::Reorganisieren, closed));
    user.namenszeichen = u"ADMIN"_s;
    EXPECT_TRUE(user.GrantAccess(errors, Access::Reorganisieren, closed));
    logInAsSystem();
    EXPECT_TRUE(currentUser().GrantAccess(errors, Access::Reorganisieren, closed));
    logOut();
    EXPECT_FALSE(currentUser().GrantAccess(errors, Access::Reorganisieren, closed));
}

TEST_F(Users, LearnOfARefusalWhenTheyAskedForSomething)
{
    const RowId firma = firm(u"Eins"_s);
    EXPECT_TRUE(grantAccess(Access::Frei, firma));
    EXPECT_FALSE(grantAccess(Access::Reisen, firma, Right::Zugriff, true)); // nobody is there
    logIn(storedUser(u"ab"_s, cBenutzerZugriff::KeinZugriff));
    EXPECT_FALSE(grantAccess(Access::FirmaOeffnen, firma));
    EXPECT_TRUE(shown.isEmpty());
    EXPECT_FALSE(grantAccess(Access::FirmaOeffnen, firma, Right::Zugriff, true));
    ASSERT_EQ(shown.size(), 2);
    EXPECT_EQ(shown[0].msg, u"Zugriff nicht möglich: Firma öffnen."_s);
    EXPECT_EQ(shown[1].msg, u"Für die angeforderte Funktion sind Ihre Benutzerrechte nicht ausreichend!"_s);

    const RowId own = firm(u"Eigene"_s); // its creator has all rights in it, at once
    EXPECT_FALSE(grantAccess(Access::Reisen, firma));
    EXPECT_TRUE(grantAccess(Access::Reisen, own, Right::Loeschen));

    const cBenutzer user = currentUser();
    logInAsSystem();
    EXPECT_TRUE(grantAccess(Access::Reorganisieren, firma));
    EXPECT_EQ(currentUser().benutzername, u"System"_s);
    EXPECT_FALSE(currentUser().IsAdmin());
    logIn(user);
    EXPECT_FALSE(Session::current().isSystemUser);
    logInAsSystem();
    logOut();
    EXPECT_FALSE(Session::current().isLoggedIn());
    logIn(user);
    logOut();
    EXPECT_FALSE(Session::current().isLoggedIn());
    EXPECT_FALSE(grantAccess(Access::Reisen, firma));
    EXPECT_EQ(currentUser().benutzername, QString());
}

TEST_F(Users, AreToldApartByNameAndSign)
{
    cBenutzer admin = storedUser(u"admin"_s);
    cBenutzer other(context);
    const std::tuple<const char16_t *, const char16_t *, const char *> refused[] = {
        {u"", u"ab", "Der Benutzername ist nicht vorhanden!"},
        {u"Anna", u"", "Das Zeichen ist nicht vorhanden!"},
        {u"Anna", u"Admin", "Das Zeichen ist nicht eindeutig"},
        {u"ADMIN muster", u"ab", "Der Benutzername ist nicht eindeutig"},
        {u"Anna", u"Sys", "eingebauten Benutzer"},
        {u"system", u"ab", "eingebauten Benutzer"},
    };
    for (const auto &[name, sign, message] : refused) {
        other.benutzername = QString::fromUtf16(name);
        other.namenszeichen = QString::fromUtf16(sign);
        errors.clear();
        EXPECT_FALSE(other.Save(errors));
        EXPECT_THAT(said(), HasSubstr(message));
    }
    // The next start would make another administrator, without a password.
    admin.namenszeichen = u"ab"_s;
    EXPECT_FALSE(admin.Save(errors));
    admin.namenszeichen = u"Admin"_s;
    EXPECT_TRUE(admin.Save(errors)) << said();

    EXPECT_EQ(cBenutzer::GetValueRowID(context, u"admin"_s), admin.GetRowID());
    EXPECT_EQ(cBenutzer::GetValueRowID(context, u"admin Muster"_s), admin.GetRowID());
    EXPECT_EQ(cBenutzer::GetValueRowID(context, u"' OR 1"_s), 0);
}

TEST_F(Users, LeaveNothingBehind)
{
    firm(u"Eins"_s);
    cBenutzer admin = storedUser(u"admin"_s);
    cBenutzer gone = storedUser(u"ab"_s);
    cBenutzer own = storedUser(u"me"_s);
    logIn(own);
    execute(u"INSERT INTO PREF (User_ID) VALUES (-1), (1), (2)"_s);
    execute(u"INSERT INTO SMTPSERVER (Benutzer_id, GlobalUserScope) VALUES (2, 0), (2, 1), (3, 0)"_s);
    execute(u"INSERT INTO MAIL (MailServer_ID) VALUES (1), (2), (3)"_s);

    EXPECT_FALSE(admin.Delete(errors));
    EXPECT_THAT(said(), HasSubstr("Der Administrator kann nicht gelöscht werden!"));
    EXPECT_FALSE(own.Delete(errors));
    EXPECT_THAT(said(), HasSubstr("Der aktuelle Benutzer kann nicht gelöscht werden!"));
    ASSERT_TRUE(gone.Delete(errors)) << said();
    EXPECT_THAT(selected(u"SELECT DISTINCT Benutzer_id FROM BENUTZERZUGRIFF"_s), ElementsAre(u"1"_s, u"3"_s));
    EXPECT_THAT(selected(u"SELECT User_ID FROM PREF"_s), ElementsAre(u"-1"_s, u"1"_s));
    EXPECT_THAT(selected(u"SELECT Benutzer_id FROM SMTPSERVER"_s), ElementsAre(u"1"_s, u"3"_s));
    EXPECT_THAT(selected(u"SELECT MailServer_ID FROM MAIL"_s), ElementsAre(u"0"_s, u"2"_s, u"3"_s));
}

TEST_F(Users, AreCopiedWithoutWhatIsTheirOwn)
{
    cBenutzer first = storedUser(u"ab"_s, cBenutzerZugriff::VollerZugriff);
    first.SetKennwort(u"geheim"_s);
    ASSERT_TRUE(first.Save(errors));
    EXPECT_TRUE(isPassword(u"geheim"_s, first.GetKennwortLogin()));

    cBenutzer copy(context);
    ASSERT_TRUE(copy.Duplicate(first.GetRowID(), errors));
    EXPECT_EQ(copy.GetKennwortLogin(), QString());
    EXPECT_EQ(copy.kennwort, QString());
    copy.benutzername = copy.namenszeichen = u"cd"_s;
    ASSERT_TRUE(copy.Save(errors)) << said();
    EXPECT_TRUE(copy.GrantAccess(errors, Access::Reorganisieren, 0));
    EXPECT_EQ(cBenutzer::GetSignatur(context, u"cd"_s).kurzname, u"cd"_s);
    EXPECT_EQ(cBenutzer::GetSignatur(context, 99).name, QString());
}

TEST_F(Users, MayHaveAPasswordForTheBuiltInOne)
{
    EXPECT_EQ(mBenutzer::SystemKennwort(context), QString());
    for (const QString &password : {u"alt"_s, u"neu"_s}) {
        ASSERT_TRUE(mBenutzer::SetSystemKennwort(context, password, errors)) << said();
        EXPECT_TRUE(isPassword(password, mBenutzer::SystemKennwort(context)));
    }
    ASSERT_TRUE(mBenutzer::SetSystemKennwort(context, {}, errors)) << said();
    EXPECT_EQ(mBenutzer::SystemKennwort(context), QString());
}
