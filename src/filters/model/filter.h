// What a list page shows: values by name, which editors change, the user's settings keep and the page reads.
//
// A filter declares its values with their defaults, and its edit tags: what a user can add an editor for.
#pragma once

#include "core/event.h"
#include "core/propertylist.h"
#include "database/context.h"

#include <optional>

class cFilterBase {
public:
    enum ZEITRAUM_ART { JAHR, FREIE_EINGABE, ZURUECKLIEGEND, ALLE_JAHRE };

    explicit cFilterBase(const iQueryContext &context = iQueryContext());
    cFilterBase(const cFilterBase &) = delete;
    virtual ~cFilterBase() = default;

    Event<void(const QString &tag)> ValueChange;

    // Names are equal without regard to letter case. A value keeps the type of its default; no day and no
    // text are values too.
    QVariant GetValue4Tag(const QString &tag) const { return m_values.value(tag); }
    bool SetValue4Tag(const QString &tag, const QVariant &value); // true: it is another value now
    bool Reset4Tag(const QString &tag);
    const Dictionary &CreateValueSet() const { return m_values; }

    bool flag(const QString &tag) const { return m_values.value(tag).toBool(); }
    int number(const QString &tag) const { return m_values.value(tag).toInt(); }
    QString text(const QString &tag) const { return m_values.value(tag).toString(); }
    QDate day(const QString &tag) const { return m_values.value(tag).toDate(); }

    void ResetFilter();
    virtual void CheckDateValues(); // a period has both days, the earlier one first
    int IsResetStatus() const;      // how many values differ from those of a new filter

    // The values with which the list was loaded.
    bool FreezeValues(); // false: they are the same as before
    bool CheckAenderung() const;
    int UndoCount() const { return int(m_undo.size()); }
    bool UndoFilter(bool remove);
    void ClearUndo() { m_undo.clear(); }

    void PrefsSave(cPropertyList &list) const;
    void PrefsLoad(const cPropertyList &list);
    bool persistent = true; // else neither of both does anything to the values

    // The first period goes along to other pages.
    bool isSyncFilterSource() const;
    bool SyncFilterTo(const cPropertyList &list); // true: this filter has another period now

    bool CanFire() const { return m_canFire; }
    void SetCanFire(bool can) { m_canFire = can; }

    virtual QString GetFilterText() const { return {}; } // what it lets through, for the user
    virtual QString GetFilterKlasse() const { return {}; }

    struct EditTag {
        QString tag;
        QString caption;
        bool isDefault = false; // stands in the palette from the beginning
        bool inHead = false;    // stands in the head of the window
        int group = 0;          // of these only one stands in the palette
    };
    const QList<EditTag> &editTags() const { return m_editTags; }
    const EditTag *editTag(const QString &tag) const;
    virtual bool isEditable(const QString &tag) const;

    const iQueryContext &CreateQueryContext() const { return m_context; }

protected:
    void declare(const QString &tag, const QVariant &initial);
    void addEditTag(const EditTag &tag);
    virtual void reset() {} // sets what doesn't start with its default
    bool canSyncOtherFilter = true;

private:
    iQueryContext m_context;
    Dictionary m_defaults, m_reset, m_values;
    QList<Dictionary> m_undo; // the last one is the newest
    QList<EditTag> m_editTags;
    bool m_canFire = false;
};
