// What is named differently in the two editions, where their makers are found, and the version of this build.
#pragma once

#include "core/types.h"

enum class AppText {
    Product, // also the name of the folder with the user's settings
    ProductWithYear,
    ProductOnForms, // the same in both editions
    OtherProduct,   // that of the other edition
    Maker,
    // Only the Swiss edition has words of its own for these.
    ChartOfAccounts,
    HomeCountry,
    TaxAuthority,
    VatNumber,
    Copyright,
    LongCopyright, // for the About window
    // These can be set for an installation; see core/installation.h.
    HomePage,
    SupportPage,
    FeedbackPage,
    NewsletterPage,
    OnlineManual,
    UpdateInformation, // what the newest version is
    Map,               // that shows ways
    Timetable,         // of Swiss public transport
    Directions,        // how long ways are; none at first, as it would be told all addresses
    SupportMail,
};

namespace mAppDefinesGlobal {
QString GetVersionString(AppText text);
QString GetAppIdentString(); // stands before the names of passwords in the keychain
} // namespace mAppDefinesGlobal

struct AppVersion {
    enum Stage { Development, Alpha, Beta, Final };
    int major, minor, bug, build;
    Stage stage;
};
const AppVersion &appVersion();
QString GetAppVersionString(); // "Version 1.2.0 (3, Beta)"
