#include "ui/messages.h"
#include "gallery/gallery.h"
#include "ui/messagedialog.h"
#include "ui/statusinfo.h"

namespace {

const GalleryPage deletePage(u"question-delete"_s,
                             [] { return std::make_unique<cMessageDialog>(DeleteConfirm()); });
const GalleryPage savePage(u"question-save"_s,
                           [] { return std::make_unique<cMessageDialog>(SaveConfirm()); });
const GalleryPage errorPage(u"error"_s, [] {
    return std::make_unique<wErrorDialog>(ErrorList{cErrorLog(u"Der Name ist nicht vorhanden!"_s)});
});
const GalleryPage errorsPage(u"errors"_s, [] {
    return std::make_unique<wErrorDialog>(
        ErrorList{cErrorLog(u"Fahrt 12: Das Fahrzeug ist nicht vorhanden!"_s),
                  cErrorLog(u"Fahrt 14: Der Kilometerstand ist kleiner als der vorherige!"_s),
                  cErrorLog(u"Ein oder mehrere Datensätze konnten nicht geändert werden!"_s)});
});
const GalleryPage longPage(u"error-long"_s, [] {
    return std::make_unique<wErrorDialog>(ErrorList{cErrorLog(
        u"Die Datei konnte nicht gelesen werden, weil sie in einem anderen Format ist. "_s.repeated(20))});
});
const GalleryPage progressPage(u"progress-window"_s, [] {
    auto window = std::make_unique<wStatusInfo>();
    window->start({u"Reisen löschen..."_s, u"Noch zu löschende Objekte: "_s, 120});
    window->step(45);
    return window;
});

} // namespace
