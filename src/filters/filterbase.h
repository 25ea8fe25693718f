// What a page shows: values by name, which editors change, the user's settings keep and the page reads.
#pragma once

#include "core/event.h"
#include "core/propertylist.h"
#include "database/context.h"
#include "filters/period.h"

#include <functional>
#include <memory>

class cFSegEditor; // content/fsegeditor.h

// Something to filter by: a row in the table of a page's filter.
struct Criterion {
    enum Shown { Always, OnRequest };
    enum Place { InPalette, InHead };

    struct Editor {
        Dictionary values; // those that it changes, as they are in a new filter
        std::function<std::unique_ptr<cFSegEditor>(Place)> make;
        bool fitsHead = false; // the head of the window shows the first one of these
    };

    QString tag; // in the stored sets
    QString caption;
    Shown shown; // in the palette
    Editor editor;
    int group = 0; // of those with the same number the palette shows one
};

class cFilterBase {
public:
    explicit cFilterBase(const iQueryContext &context);
    cFilterBase(const cFilterBase &) = delete;
    virtual ~cFilterBase() = default;

    const iQueryContext &CreateQueryContext() const { return m_context; }
    virtual bool isZeitRaumWJahr() const { return true; } // else its years are those of the calendar
    virtual cWirtschaftsJahre GetWirtschaftsJahre() const = 0;

    // Names are equal without regard to letter case. A value keeps the type that it was declared with.
    QVariant GetValue4Tag(const QString &tag) const { return m_values.value(tag); }
    bool SetValue4Tag(const QString &tag, const QVariant &value); // true: it is another one now
    Event<void(const QString &tag)> ValueChange;

    // All of them, with the days of its periods as they are today; see persistence/conditions.h.
    virtual Dictionary current() const;

    // For the page that declared them.
    bool flag(const QString &tag) const { return declared(tag).toBool(); }
    int number(const QString &tag) const { return declared(tag).toInt(); }
    double amount(const QString &tag) const { return declared(tag).toDouble(); }
    QString text(const QString &tag) const { return declared(tag).toString(); }
    QStringList texts(const QString &tag) const { return declared(tag).toStringList(); }

    // The first period is "p1", the second one "p2"; a filter has those that it declares.
    Period GetPeriod(const QString &prefix = u"p1"_s) const;               // with its days as they are today
    bool SetPeriod(const Period &period, const QString &prefix = u"p1"_s); // true: it is another one now
    void SetP1ToMonth(QDate day);                                          // and nothing else is filtered
    bool ShowYearOf(QDate day); // where the first period hides it; everything else stays. true: it did

    void ResetFilter();
    int IsResetStatus() const; // how many values differ from those after a reset

    // The values with which the list was loaded last.
    bool FreezeValues();         // false: they are the same as before
    bool CheckAenderung() const; // other ones were set since
    int UndoCount() const { return int(m_undo.size()); }
    bool UndoFilter(bool remove); // brings them back

    void PrefsSave(cPropertyList &list) const;
    void PrefsLoad(const cPropertyList &list);

    // Pages of one window can share the first period, as long as it belongs to a business year.
    bool isSyncFilterSource() const;
    bool SyncFilterTo(const cPropertyList &list); // true: this filter has another period now

    const QList<Criterion> &criteria() const { return m_criteria; }
    const Criterion *criterion(const QString &tag) const;
    QStringList shownTags() const; // in the palette, from top to bottom: at first the default ones
    void showTags(const QStringList &tags) { m_shown = tags; }
    bool addTag(const QString &tag); // at the bottom, or for another of its group; true: that one was set
    int paletteHeight = 0;           // as the user made it; 0: as high as they are
    bool ResetCriterion(const QString &tag);          // true: it was set
    virtual bool isEditable(const QString &tag) const // at present
    {
        return criterion(tag) != nullptr;
    }

    virtual QString GetFilterText() const { return {}; } // what it lets through, for the user

protected:
    using enum Criterion::Shown; // for the tables

    void declare(const Dictionary &values);
    void add(const QList<Criterion> &criteria);
    virtual void reset() {} // sets what does not start as it was declared

private:
    QVariant declared(const QString &tag) const; // throws for a name that there isn't
    bool excludes(const QString &shown, const Criterion &other) const;

    iQueryContext m_context;
    QList<Criterion> m_criteria;
    QStringList m_shown;
    Dictionary m_declared, m_reset, m_values;
    QList<Dictionary> m_undo; // the last one is the newest
};
