#include "app/about.h"
#include "app/checkversion.h"
#include "app/connectserver.h"
#include "app/opendatabasent.h"
#include "core/datetime.h"
#include "gallery/gallery.h"

namespace {

const GalleryPage startPage(u"start"_s, [] {
    const QDateTime now = mDateTime::GetCurrentDateTime();
    mOpenDatabase::recentItemLocal = {
        {.name = u"Travel.sdb"_s, .lastOpened = now, .absPath = u"/home/anna/Dokumente/Verdanix"_s},
        {.name = u"Archiv 2016.sdb"_s,
         .lastOpened = now.addDays(-30),
         .absPath = u"/media/Sicherungen/Buchhaltung/Reisekosten/Abgeschlossene Jahre/2016"_s},
    };
    return std::make_unique<wOpenDatabaseNT>(true);
});

const GalleryPage serverPage(u"server"_s, [] { return std::make_unique<wConnectServer>(); });

const GalleryPage aboutPage(u"about"_s, [] { return std::make_unique<wAbout>(); });
const GalleryPage updatePage(u"update"_s, [] {
    UpdateInformation update;
    update.ReadXML("<v><majorversion>17</majorversion><minorversion>2</minorversion>"
                   "<bugversion>0</bugversion><headline>Neue Version</headline>"
                   "<shortinfo>Tollwick Reisekosten 17.2 ist da.</shortinfo>"
                   "<updateinfo>Neue Pauschalen</updateinfo></v>");
    return std::make_unique<wCheckVersion>(update);
});

} // namespace
