// Invites the user to the maker's newsletter: some time after the login, when he goes to another page.
#pragma once

#include "ui/controls.h"
#include "ui/window.h"

#include <chrono>

class wNewsletterReminder : public cWindow {
public:
    wNewsletterReminder();

    bLabel CVSLogo, STInfo;
    bPushButton PBRemindNever{u"Nicht mehr erinnern"_s}, PBRemindLater{u"Später erinnern"_s},
        PBAboNow{u"Newsletter abonnieren"_s};
};

void remindOfNewsletter(std::chrono::milliseconds later = std::chrono::minutes(1)); // unless he has answered
