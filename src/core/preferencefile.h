// The settings of one user on one machine that are needed before a database is open: "preferences.xml".
#pragma once

#include "core/errors.h"
#include "core/propertylist.h"

#include <QSet>

class cPList {
public:
    bool GetBooleanValue(const QString &key) const { return m_entries.GetBoolean(key); }
    QString GetStringValue(const QString &key) const { return m_entries.GetString(key); }
    void SetBooleanValue(const QString &key, bool value);
    void SetStringValue(const QString &key, const QString &value);

    bool HasKey(const QString &key) const { return m_entries.HasKey(key); }
    void DeleteKey(const QString &key);
    void Clear();

    bool Load(const QString &path, ErrorList &errors); // unchanged after a failure

    // Another program of this user may write there too: only what was changed here replaces what it wrote.
    void CatchUp(const QString &path);
    bool Save(const QString &path, ErrorList &errors);

private:
    cPropertyList m_entries;
    QSet<QString> m_changed; // keys, since the file was read or written
};
