#include "filters/filterbase.h"

#include "core/numbers.h"

#include <algorithm>
#include <stdexcept>

namespace {

const QString periods[] = {u"p1"_s, u"p2"_s};
const QString shownKey = u"FilterSegments"_s, heightKey = u"PaletteHeight"_s;

QVariant sameKind(const QVariant &value, const QVariant &declared)
{
    switch (declared.typeId()) {
    case QMetaType::Bool:
        return valueBool(value);
    case QMetaType::Int:
        return mDouble::DblToInt(valueNumber(value));
    case QMetaType::Double:
        return valueNumber(value);
    case QMetaType::QDate:
        return valueDate(value);
    case QMetaType::QStringList:
        return value.typeId() == QMetaType::QString ? mString::CLOBToArray(value.toString())
                                                    : value.toStringList();
    default:
        return valueText(value);
    }
}

} // namespace

cFilterBase::cFilterBase(const iQueryContext &context) : m_context(context)
{
    declare({
        {u"limit"_s, 0},             // rows; 0: all
        {u"sortField"_s, QString()}, // the key of a column, never an expression
        {u"sortDir"_s, 0},
        {u"subSearch"_s, QString()},
    });
}

void cFilterBase::declare(const Dictionary &values)
{
    for (const auto &[tag, value] : values) {
        for (Dictionary *set : {&m_declared, &m_reset, &m_values})
            set->set(tag, value);
    }
}

void cFilterBase::add(const QList<Criterion> &criteria)
{
    for (const Criterion &criterion : criteria) {
        m_criteria.append(criterion);
        declare(criterion.editor.values);
    }
}

QVariant cFilterBase::declared(const QString &tag) const
{
    if (!m_declared.has(tag))
        throw std::out_of_range("No such filter value: " + tag.toStdString());
    return m_values.value(tag);
}

bool cFilterBase::SetValue4Tag(const QString &tag, const QVariant &value)
{
    if (!value.isValid() || !m_declared.has(tag))
        return false;
    const QVariant wanted = sameKind(value, m_declared.value(tag));
    if (sameValue(wanted, m_values.value(tag)))
        return false;
    m_values.set(tag, wanted);
    ValueChange(tag);
    return true;
}

Period cFilterBase::GetPeriod(const QString &prefix) const
{
    Period period = Period::fromValues(prefix, m_values);
    period.resolve(GetWirtschaftsJahre());
    return period;
}

bool cFilterBase::SetPeriod(const Period &period, const QString &prefix)
{
    Period resolved = period;
    resolved.resolve(GetWirtschaftsJahre());
    bool changed = false;
    for (const auto &[tag, value] : resolved.values(prefix))
        changed |= SetValue4Tag(tag, value);
    return changed;
}

Dictionary cFilterBase::current() const
{
    Dictionary values = m_values;
    for (const QString &prefix : periods) {
        for (const auto &[tag, value] : GetPeriod(prefix).values(prefix)) {
            if (m_declared.has(tag))
                values.set(tag, value);
        }
    }
    return values;
}

void cFilterBase::SetP1ToMonth(QDate day)
{
    ResetFilter();
    SetPeriod(Period::ofMonth(day));
}

bool cFilterBase::ShowYearOf(QDate day)
{
    Period period = GetPeriod();
    const DaySpan shown = period.tage;
    if (!day.isValid() || !shown.bis.isValid() || (day >= shown.von && day <= shown.bis))
        return false;
    period.showYearOf(day, GetWirtschaftsJahre());
    return SetPeriod(period);
}

void cFilterBase::ResetFilter()
{
    m_values = m_declared;
    Period present;
    present.resolve(GetWirtschaftsJahre());
    present.frei = present.tage;
    for (const QString &prefix : periods)
        SetPeriod(present, prefix);
    reset();
    m_reset = m_values;
}

int cFilterBase::IsResetStatus() const
{
    int changed = 0;
    for (const auto &[tag, value] : m_reset)
        changed += !sameValue(m_values.value(tag), value);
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
    return !m_undo.isEmpty() && m_undo.last() != m_values;
}

bool cFilterBase::UndoFilter(bool remove)
{
    if (m_undo.isEmpty())
        return false;
    const Dictionary before = m_undo.last();
    if (remove)
        m_undo.removeLast();
    for (const auto &[tag, value] : before)
        SetValue4Tag(tag, value);
    return true;
}

void cFilterBase::PrefsSave(cPropertyList &list) const
{
    for (const auto &[tag, value] : m_values)
        list.SetVariant(tag, value);
    list.SetString(shownKey, m_shown.join(u';'));
    list.SetInteger(heightKey, paletteHeight);
}

void cFilterBase::PrefsLoad(const cPropertyList &list)
{
    ResetFilter();
    for (const auto &[tag, value] : m_declared)
        SetValue4Tag(tag, list.Value(tag));
    for (const QString &prefix : periods)
        SetPeriod(GetPeriod(prefix), prefix);
    m_shown = list.GetString(shownKey).split(u';', Qt::SkipEmptyParts);
    paletteHeight = list.GetInteger(heightKey);
}

bool cFilterBase::isSyncFilterSource() const
{
    return m_declared.has(u"p1ZeitraumArt"_s) && GetPeriod().art == Period::JAHR;
}

bool cFilterBase::SyncFilterTo(const cPropertyList &list)
{
    const Period theirs = Period::fromValues(u"p1"_s, list.propertys);
    Period ours = GetPeriod();
    if (ours.art != Period::JAHR || theirs.art != Period::JAHR || !theirs.jahr)
        return false;
    ours.jahr = theirs.jahr;
    const int periods[] = {ours.period, theirs.period};
    if (std::ranges::count(periods, cWirtschaftsJahr::Buchungsperiode) == 0) // others don't have it
        ours.period = theirs.period;
    return SetPeriod(ours);
}

const Criterion *cFilterBase::criterion(const QString &tag) const
{
    for (const Criterion &known : m_criteria) {
        if (sameText(known.tag, tag))
            return &known;
    }
    return nullptr;
}

// Those that are always shown have their place before the others until the user's order is stored.
QStringList cFilterBase::shownTags() const
{
    QStringList defaults, others;
    const auto add = [&](QStringList &tags, const Criterion &one) {
        const auto excluded = [&](const QString &shown) { return excludes(shown, one); };
        if (std::ranges::none_of(defaults + others, excluded))
            tags += one.tag;
    };
    for (const QString &tag : m_shown) {
        if (const Criterion *one = criterion(tag))
            add(others, *one);
    }
    for (const Criterion &one : m_criteria) {
        if (one.shown == Always)
            add(defaults, one);
    }
    if (defaults.isEmpty() && others.isEmpty()) {
        for (const Criterion &one : m_criteria)
            add(defaults, one);
    }
    return defaults + others;
}

bool cFilterBase::excludes(const QString &shown, const Criterion &other) const
{
    const Criterion *one = criterion(shown);
    return one == &other || (other.group && one->group == other.group);
}

bool cFilterBase::addTag(const QString &tag)
{
    QStringList tags = shownTags();
    const auto before =
        std::ranges::find_if(tags, [&](const QString &shown) { return excludes(shown, *criterion(tag)); });
    const bool wasSet = before != tags.end() && ResetCriterion(*before);
    if (before == tags.end())
        tags += tag;
    else
        *before = tag;
    showTags(tags);
    return wasSet;
}

bool cFilterBase::ResetCriterion(const QString &tag)
{
    bool changed = false;
    if (const Criterion *known = criterion(tag))
        for (const auto &[name, value] : known->editor.values)
            changed |= SetValue4Tag(name, m_reset.value(name));
    return changed;
}
