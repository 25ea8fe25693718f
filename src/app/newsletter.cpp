#include "app/newsletter.h"

#include "app/desktop.h"
#include "app/quitting.h"
#include "core/userpreferences.h"
#include "mainwindow/contentobserver.h"
#include "ui/messagedialog.h"

#include <QDeadlineTimer>
#include <QTimer>

namespace {

const QString answeredKey = u"NoNewsletterReminder"_s;

class cNewsletterReminder : ContentObserver {
public:
    QDeadlineTimer due{QDeadlineTimer::Forever};

private:
    // Not when a dialog was closed: then the user is in the middle of his work.
    void pageChanged(wContentWindow &) override
    {
        if (!due.hasExpired() || isQuitting() || pListUser()->GetBoolean(answeredKey))
            return;
        due = QDeadlineTimer(QDeadlineTimer::Forever);
        QTimer::singleShot(0, qApp, [] { openOnce<wNewsletterReminder>(); }); // when the page is there
    }
};

} // namespace

wNewsletterReminder::wNewsletterReminder()
    : cWindow(u"Immer aktuell per Newsletter"_s),
      STInfo(
          u"Setzen Sie bei Ihrer Reisekostenabrechnung auf Sicherheit!\n\n"
          u"Gesetzliche Änderungen, Anpassungen an benötigten Schnittstellen oder bekannt gewordene Fehler "
          u"erfordern schnelle Aktualisierungen.\n\n"
          u"Überlassen Sie hier nichts dem Zufall und abonnieren Sie den kostenlosen %1-Newsletter. "
          u"Aktuelle Informationen rund um %2."_s.arg(
              mAppDefinesGlobal::GetVersionString(AppText::Maker),
              mAppDefinesGlobal::GetVersionString(AppText::ProductWithYear)))
{
    showApplicationIcon(CVSLogo);
    STInfo.setWrapping(true);
    const auto answer = [this](bool forGood) {
        return [this, forGood] {
            pListUser()->SetBoolean(answeredKey, forGood);
            close();
        };
    };
    PBRemindNever.NewAction = answer(true);
    PBRemindLater.setCancel(true);
    PBRemindLater.NewAction = answer(false);
    PBAboNow.setDefault(true);
    PBAboNow.NewAction = [subscribed = answer(true)] {
        openAddress(AppText::NewsletterPage);
        subscribed();
    };
    setLayout(column({
        row({column({CVSLogo, stretch()}), space(), fill(STInfo)}),
        space(),
        row({PBRemindNever, stretch(), PBRemindLater, PBAboNow}),
    }));
    setFixedSize(560, 270);
    CenterWindowIntoRealScreens();
    PBRemindLater.setFocus(); // whoever was typing elsewhere decides nothing
}

void remindOfNewsletter(std::chrono::milliseconds later)
{
    static auto *reminder = new cNewsletterReminder; // lives as long as the program
    reminder->due = QDeadlineTimer(later);
}
