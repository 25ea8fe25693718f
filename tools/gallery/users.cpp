#include "business/users/currentuser.h"
#include "core/session.h"
#include "database/schema.h"
#include "gallery/gallery.h"
#include "views/settings/benutzerbearbeiten.h"
#include "views/settings/benutzerlogin.h"
#include "views/settings/benutzerverwaltung.h"
#include "views/settings/systemkennwort.h"

namespace {

std::vector<cBenutzer> people()
{
    std::vector<cBenutzer> users;
    for (const auto &[name, sign, department] : {std::tuple{u"Administrator", u"admin", u"Geschäftsleitung"},
                                                 {u"Anna Müller", u"am", u"Buchhaltung"},
                                                 {u"Jürg Ötiker", u"jö", u"Aussendienst"}}) {
        cBenutzer &user = users.emplace_back(iQueryContext());
        user.benutzername = QString::fromUtf16(name);
        user.namenszeichen = QString::fromUtf16(sign);
        user.abteilung = QString::fromUtf16(department);
        user.kennwort = u"x"_s;
        user.kennwortLogin = true;
    }
    return users;
}

// A small database with firms and users.
void useDatabase()
{
    ErrorList errors;
    const iQueryContext context;
    Session::current().business = Database::open(u":memory:"_s, {}, Database::Create, errors);
    Transaction transaction(context.GetDB(), errors);
    mOpenDatabase::CreateTablesSQLite(context.GetDB(), errors);
    for (const QString &name : {u"Alpenblick Treuhand AG"_s, u"Musterfirma"_s, u"Seetal Bau GmbH"_s})
        context.GetDB().execute(u"INSERT INTO FIRMA (Name) VALUES (?)"_s, {name});
    for (cBenutzer &user : people()) {
        user.LoadZugriff(errors);
        user.zugriff[1].status = cBenutzerZugriff::Eingeschraenkt;
        user.zugriff[1].recht = {{Access::Reisen, {Right::Zugriff, Right::Drucken, Right::Neu}},
                                 {Access::Belege, {Right::Zugriff}}};
        user.zugriff[2].status = cBenutzerZugriff::VollerZugriff;
        user.Save(errors);
    }
    transaction.commit();
    logIn(*byId<cBenutzer>(context, errors, 1));
}

const Kind users{.content = Content::Benutzer,
                 .noun = {Noun::Der, u"Benutzer"_s},
                 .editor = runEditor<wBenutzerBearbeiten>};

const GalleryPage usersPage(u"users"_s, [] {
    useDatabase();
    setKinds({users});
    auto window = std::make_unique<wBenutzerverwaltung>();
    window->LoadUserList(2);
    return window;
});

// The editor of the second user, as it opens.
std::unique_ptr<QWidget> editor(int page)
{
    useDatabase();
    auto window = std::make_unique<wBenutzerBearbeiten>(
        EditorCall{users, iQueryContext(), std::make_shared<cDialogParams>(2, cDialogParams::Edit)});
    cWindowModal::whenShown = [](cWindowModal &shown) { shown.dismiss(); };
    window->run();
    window->show();
    window->TPBereiche.setCurrentIndex(page);
    window->Zugriffsrechte.LBFirmen.setListIndex(1);
    return window;
}

const GalleryPage userPage(u"user"_s, [] { return editor(0); });
const GalleryPage rightsPage(u"user-rights"_s, [] { return editor(1); });
const GalleryPage systemPage(u"system-password"_s, [] { return std::make_unique<wSystemKennwort>(); });
const GalleryPage loginPage(u"login"_s, [] {
    auto window = std::make_unique<wBenutzerLogin>(people(), u"am"_s);
    window->EFKennwort.setText(u"geheim"_s);
    return window;
});
const GalleryPage refusedPage(u"login-refused"_s, [] {
    auto window = std::make_unique<wBenutzerLogin>(people(), u"am"_s);
    window->EFKennwort.setText(u"falsch"_s);
    window->PBAnmelden.click();
    return window;
});

} // namespace
