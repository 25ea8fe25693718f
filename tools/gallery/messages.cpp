#include "ui/messages.h"
#include "gallery/gallery.h"
#include "ui/copy.h"
#include "ui/crashlog.h"
#include "ui/debugruntimeinfo.h"
#include "ui/messagedialog.h"
#include "ui/progressinfo.h"
#include "ui/statusinfo.h"

#include <QThread>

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
    QThread::msleep(60);
    window->step(45);
    return window;
});
const GalleryPage panelPage(u"progress-panel"_s, [] {
    auto panel = std::make_unique<cProgressInfo>();
    panel->start({u"Fahrer importieren..."_s, {}, 120});
    QThread::msleep(60);
    panel->step(45);
    return panel;
});
const GalleryPage copyPage(u"copy"_s, [] {
    return std::make_unique<wCopy>(
        u"Es existiert bereits ein Formular mit dem Namen 'Reisekosten'. Möchten Sie es durch das Formular "
        u"ersetzen, das Sie importieren?"_s,
        true);
});
const GalleryPage crashPage(u"crash"_s, [] {
    return std::make_unique<wCrashLog>(u"Date/Time : 2026-12-31 13:00:00\nAppVersion: 1.0"_s,
                                       u"support@example.com"_s);
});
const GalleryPage runtimePage(u"runtime-info"_s, [] { return std::make_unique<DebugRuntimeInfo>(); });

} // namespace
