#include "core/appdefines.h"

#include "core/edition.h"
#include "core/installation.h"

namespace {

struct EditionText {
    AppText key;
    QString tollwick, zephon;
    QString setting; // of the installation, which replaces it
};

const QString tollwick = u"Tollwick Reisekosten"_s, zephon = u"Zephon Reisekosten"_s;
const QString zephonWithYear = u"Zephon Reisekosten 2017"_s;

const EditionText editionTexts[] = {
    {AppText::Product, tollwick, zephon},
    {AppText::OtherProduct, zephon, tollwick},
    {AppText::ProductWithYear, u"Tollwick Reisekosten 2017"_s, zephonWithYear},
    {AppText::ProductOnForms, zephonWithYear, zephonWithYear},
    {AppText::Maker, u"Tollwick"_s, u"Verdanix"_s},
    {AppText::ChartOfAccounts, u"Kontenplan"_s, {}},
    {AppText::HomeCountry, u"Schweiz"_s, {}},
    {AppText::TaxAuthority, u"Steuerbehörde"_s, {}},
    {AppText::VatNumber, u"UID-Nr"_s, {}},
    {AppText::Copyright, u"© 2017 Tollwick"_s, u"© 2017 Verdanix"_s},
    {AppText::HomePage, u"https://www.tollwick.example"_s, u"www.verdanix.example"_s, u"Webseite"_s},
    {AppText::SupportPage, u"https://support.tollwick.example"_s, u"https://support.verdanix.example"_s,
     u"Support"_s},
    {AppText::FeedbackPage, u"https://www.tollwick.example/de/contact/form.html"_s,
     u"https://feedback.verdanix.example"_s, u"Feedback"_s},
    {AppText::NewsletterPage, u"https://www.tollwick.example/de/newsletter/index.html"_s,
     u"https://newsletter.verdanix.example"_s, u"Newsletter"_s},
    {AppText::OnlineManual, u"https://doc.tollwick.example/de/anwenderhandbuch/index.html"_s,
     u"https://doc.verdanix.example"_s, u"Handbuch"_s},
    {AppText::UpdateInformation, u"https://update.tollwick.example/version/vInfo_TK2017"_s,
     u"https://www.verdanix.example/version/vInfo_ZR2017"_s, u"Aktualisierung"_s},
    {AppText::Map, u"https://www.google.com"_s, u"https://www.google.com"_s, u"Karte"_s},
    {AppText::Timetable, u"https://fahrplan.sbb.ch"_s, u"https://fahrplan.sbb.ch"_s, u"Fahrplan"_s},
    {AppText::Directions, {}, {}, u"Entfernungen"_s},
    {AppText::SupportMail, u"support@tollwick.example"_s, u"support@verdanix.example"_s, u"EMail"_s},
};

} // namespace

QString mAppDefinesGlobal::GetVersionString(AppText key)
{
    if (key == AppText::LongCopyright) {
        return GetVersionString(AppText::Copyright) + u". Alle Rechte vorbehalten.\n\n"_s +
               u"Weitere Informationen unter: "_s + GetVersionString(AppText::HomePage);
    }
    const auto row = std::ranges::find(editionTexts, key, &EditionText::key);
    QString text = row->setting.isEmpty() ? QString() : installation::address(row->setting);
    if (text.isEmpty())
        text = edition() == Edition::Tollwick ? row->tollwick : row->zephon;
    if (key == AppText::UpdateInformation)
        text += appVersion().stage == AppVersion::Final ? u"_fr.xml"_s : u"_dr.xml"_s;
    return text;
}

QString mAppDefinesGlobal::GetAppIdentString()
{
    return GetVersionString(AppText::Product).replace(u' ', u'_');
}

const AppVersion &appVersion()
{
    static const AppVersion version{BUILD_VERSION};
    return version;
}

QString GetAppVersionString()
{
    static const QString stages[] = {u", Development"_s, u", Alpha"_s, u", Beta"_s, {}};
    const auto &[major, minor, bug, build, stage] = appVersion();
    return u"Version %1.%2.%3 (%4%5)"_s.arg(major).arg(minor).arg(bug).arg(build).arg(stages[stage]);
}
