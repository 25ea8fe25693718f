// The settings of one user on one machine that are needed before a database is open: "preferences.xml".
#pragma once

#include "core/errors.h"
#include "core/propertylist.h"

class cPList {
public:
    bool GetBooleanValue(const QString &key) const { return m_entries.GetBoolean(key); }
    QString GetStringValue(const QString &key) const { return m_entries.GetString(key); }
    void SetBooleanValue(const QString &key, bool value);
    void SetStringValue(const QString &key, const QString &value);

    bool HasKey(const QString &key) const { return m_entries.HasKey(key); }
    void DeleteKey(const QString &key) { m_entries.Clear(key); }
    void Clear() { m_entries.ClearAll(); }

    bool Load(const QString &path, ErrorList &errors); // unchanged after a failure
    bool Save(const QString &path, ErrorList &errors) const;

private:
    cPropertyList m_entries;
};
