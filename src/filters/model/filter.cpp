/*
 * Keeps a filter's values by name in three dictionaries: m_defaults fixes their types, m_reset is
 * the state after the last reset, m_values the present one. Setting, loading and undoing go
 * through SetValue4Tag(), which converts a value, ignores it if nothing changes and else fires
 * ValueChange. ResetFilter() and CheckDateValues() write to m_values directly and fire nothing.
 * m_undo holds snapshots of m_values to compare with and to return to.
 */
#include "filters/model/filter.h"

#include "core/text.h"

namespace {

// The type of the default decides, not that of the new value: with an int default, 3.0 becomes 3.
// For types without a case, such as text, the value passes unchanged.
QVariant likeDefault(const QVariant &value, const QVariant &initial)
{
    switch (initial.typeId()) {
    case QMetaType::Bool:
        return valueBool(value);
    case QMetaType::Int:
        return int(valueNumber(value));
    case QMetaType::Double:
        return valueNumber(value);
    case QMetaType::QDate:
        return valueDate(value);
    default:
        return value;
    }
}

} // namespace

cFilterBase::cFilterBase(const iQueryContext &context) : m_context(context)
{
    for (const QString &period : {u"p1"_s, u"p2"_s}) {
        declare(period + u"activ"_s, period == u"p1"_s);
        declare(period + u"ZeitraumArt"_s, int(JAHR));
        declare(period + u"WJahr"_s, QString());
        declare(period + u"Period"_s, 19); // the whole year
        declare(period + u"TageZurueckAktiv"_s, false);
        declare(period + u"TageZurueck"_s, 0);
        for (const QString &day : {u"Von"_s, u"Bis"_s, u"VonFrei"_s, u"BisFrei"_s})
            declare(period + day, QDate());
    }
    for (const QString &number : {u"limit"_s, u"sortDir"_s, u"subArt"_s, u"PaletteHeight"_s})
        declare(number, 0);
    for (const QString &text : {u"sortField"_s, u"status"_s, u"subSearch"_s})
        declare(text, QString());
    declare(u"periodenvergleich"_s, false);
    // Virtual calls from a constructor stay in this class, so reset() and CheckDateValues() of a
    // derived filter don't run yet. They take part from the next ResetFilter() on, such as the one
    // in PrefsLoad().
    ResetFilter();
}

void cFilterBase::declare(const QString &tag, const QVariant &initial)
{
    m_defaults.set(tag, initial);
    m_reset.set(tag, initial);
    m_values.set(tag, initial);
}

bool cFilterBase::SetValue4Tag(const QString &tag, const QVariant &value)
{
    // An invalid variant means that there is no value; an empty QDate within a variant is valid
    // and gets through.
    if (!value.isValid() || !m_values.has(tag))
        return false;
    const QVariant wanted = likeDefault(value, m_defaults.value(tag));
    if (wanted == m_values.value(tag))
        return false;
    m_values.set(tag, wanted);
    ValueChange(tag);
    return true;
}

bool cFilterBase::Reset4Tag(const QString &tag)
{
    return SetValue4Tag(tag, m_reset.value(tag));
}

void cFilterBase::ResetFilter()
{
    const QVariant paletteHeight = m_values.value(u"PaletteHeight"_s);
    m_values = m_defaults;
    m_values.set(u"PaletteHeight"_s, paletteHeight);
    for (const QString &day : {u"p1Von"_s, u"p1Bis"_s, u"p1VonFrei"_s, u"p1BisFrei"_s})
        m_values.set(day, QDate::currentDate());
    reset();
    CheckDateValues();
    // Taken last, with today's days and what reset() has set, so that IsResetStatus() is 0 right
    // after a reset.
    m_reset = m_values;
}

void cFilterBase::CheckDateValues()
{
    for (const QString &period : {u"p1"_s, u"p2"_s}) {
        QDate from = day(period + u"Von"_s), to = day(period + u"Bis"_s);
        // A missing day becomes today, then both are put in order: 5 May to 1 March turns into 1
        // March to 5 May.
        from = from.isValid() ? from : QDate::currentDate();
        to = to.isValid() ? to : QDate::currentDate();
        m_values.set(period + u"Von"_s, std::min(from, to));
        m_values.set(period + u"Bis"_s, std::max(from, to));
    }
}

int cFilterBase::IsResetStatus() const
{
    int changed = 0;
    for (const auto &[tag, initial] : m_reset)
        changed += m_values.value(tag) != initial;
    return changed;
}

bool cFilterBase::FreezeValues()
{
    if (!m_undo.isEmpty() && !CheckAenderung())
        return false;
    m_undo.append(m_values);
    return true;
}

bool cFilterBase::CheckAenderung() const
{
    return !m_undo.isEmpty() && !(m_undo.last() == m_values);
}

bool cFilterBase::UndoFilter(bool remove)
{
    if (m_undo.isEmpty())
        return false;
    // A copy, since removeLast() destroys the original and listeners are called while the loop
    // runs.
    const Dictionary before = m_undo.last();
    if (remove)
        m_undo.removeLast();
    for (const auto &[tag, value] : before)
        SetValue4Tag(tag, value);
    return true;
}

void cFilterBase::PrefsSave(cPropertyList &list) const
{
    if (!persistent)
        return;
    for (const auto &[tag, value] : m_values)
        list.SetVariant(tag, value);
}

void cFilterBase::PrefsLoad(const cPropertyList &list)
{
    // A value that SetValue4Tag() refuses keeps its state from this reset. The names come from
    // m_defaults, so others in the list are not read.
    ResetFilter();
    if (persistent)
        for (const auto &[tag, initial] : m_defaults)
            SetValue4Tag(tag, list.Value(tag));
    CheckDateValues();
}

bool cFilterBase::isSyncFilterSource() const
{
    return number(u"p1ZeitraumArt"_s) == JAHR && canSyncOtherFilter;
}

bool cFilterBase::SyncFilterTo(const cPropertyList &list)
{
    if (number(u"p1ZeitraumArt"_s) != JAHR || list.GetInteger(u"p1ZeitraumArt"_s, -1) != JAHR)
        return false;
    bool changed = false;
    for (const QString &tag : {u"p1Von"_s, u"p1Bis"_s, u"p1WJahr"_s})
        changed |= SetValue4Tag(tag, list.Value(tag));
    constexpr int bookingPeriod = 21;
    // The booking period is neither taken over nor replaced. Without a period in the list, this
    // filter's own is compared with itself and stays.
    const int theirs = list.GetInteger(u"p1Period"_s, number(u"p1Period"_s));
    if (theirs != bookingPeriod && number(u"p1Period"_s) != bookingPeriod)
        changed |= SetValue4Tag(u"p1Period"_s, theirs);
    return changed;
}

void cFilterBase::addEditTag(const EditTag &tag)
{
    m_editTags.append(tag);
}

// The result points into m_editTags, so a later addEditTag() may make it invalid.
const cFilterBase::EditTag *cFilterBase::editTag(const QString &tag) const
{
    for (const EditTag &known : m_editTags)
        if (sameText(known.tag, tag))
            return &known;
    return nullptr;
}

bool cFilterBase::isEditable(const QString &tag) const
{
    return editTag(tag) != nullptr;
}
