// The databases that were opened last: at most 16 files and 16 of servers, each newest first.
#pragma once

#include "core/errors.h"

#include <optional>

namespace mOpenDatabase {

enum class RecentItemType { Local, Remote };

struct cRecentItem {
    RecentItemType type = RecentItemType::Local;
    QString name;
    QString id; // its path, or its connection without the password
    QDateTime lastOpened;
    QString absPath;        // of a file: the folder
    QByteArray saveInfo;    // of a file: how it is found again after it was renamed
    QString connectionInfo; // of a server's: without the password, which the keychain holds
};

// Both are filled while a database is chosen and opened.
extern QList<cRecentItem> recentItemLocal, recentItemRemote;
void ReadRecentItems();

QList<cRecentItem> GetRecentItems(RecentItemType type); // as they are stored
std::optional<cRecentItem> GetNewestRecentItem();       // of both lists

// Opens it as the business database; that is closed when it fails.
bool Open_Database_RecentItem(const cRecentItem &item, ErrorList &errors);

// Puts the business database in front, and stores the lists.
void AddToRecentItems();

} // namespace mOpenDatabase
