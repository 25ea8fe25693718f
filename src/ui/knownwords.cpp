#include "ui/knownwords.h"

#include "core/text.h"

#include <QRegularExpression>
#include <algorithm>

QString standardCase(const QString &text, const QStringList &known)
{
    const auto same =
        std::find_if(known.rbegin(), known.rend(), [&](const QString &one) { return sameText(one, text); });
    return same == known.rend() ? text : *same;
}

static bool begins(const QString &known, const QString &typed)
{
    return sameText(known.left(typed.size()), typed);
}

static bool isWithinWord(const QString &text, qsizetype place)
{
    return text.at(place - 1).isLetterOrNumber() && text.at(place).isLetterOrNumber();
}

QString completed(const QString &typed, const QStringList &known, bool onlyKnown)
{
    static const QRegularExpression endsWithNumber(u"\\D\\d+$"_s);
    const QString standard = standardCase(typed, known);
    if (typed.isEmpty() || known.contains(standard) || endsWithNumber.match(typed).hasMatch())
        return standard;
    QString longer;
    for (const QString &one : known) {
        if (!begins(one, typed))
            continue;
        if (!onlyKnown && !isWithinWord(one, typed.size()))
            return typed;
        if (longer.isEmpty())
            longer = one;
    }
    return longer.isEmpty() ? typed : longer;
}

QStringList proposed(const QString &typed, const QStringList &known)
{
    QStringList found;
    std::ranges::copy_if(known, std::back_inserter(found), [&](const QString &one) {
        return !one.isEmpty() && containsText(one, typed);
    });
    std::ranges::stable_partition(found, [&](const QString &one) { return begins(one, typed); });
    return found;
}
