#include "core/amounts.h"

#include "core/numbers.h"
#include "core/settings.h"

#include <cmath>

static const QString grouped = u"###,###,###,###,###"_s;

QString mLookupAndFormat::BetragsMuster(int format, const QString &digits)
{
    switch (format) {
    case SollHaben:
        return digits + u"\\S;"_s + digits + u"\\H;"_s;
    case ZeichenHinten:
        return digits + u"+;"_s + digits + u"-;"_s;
    case ZeichenVorn:
        return digits + u";-"_s + digits + u';';
    case SollHabenFern:
        return digits + u"\\ \\S;"_s + digits + u"\\ \\H;"_s;
    default:
        return {};
    }
}

static QString formatSigned(double amount, int format, const QString &decimals, const QString &zero)
{
    const QString pattern = mLookupAndFormat::BetragsMuster(format, grouped + decimals);
    return formatNumber(amount, pattern.isEmpty() ? u"-#"_s + decimals : pattern + zero);
}

QString mLookupAndFormat::FormatBetrag(double amount)
{
    return FormatBetrag(amount, Settings::BetragsFormat());
}

QString mLookupAndFormat::FormatBetrag(double amount, int format, bool emptyZero)
{
    // As wide as the sign of the others.
    const int blanks = format == ZeichenVorn ? 0 : format == SollHabenFern ? 4 : 3;
    return formatSigned(amount, format, u".00"_s,
                        emptyZero ? QString() : u"0.00"_s + u"\\ "_s.repeated(blanks));
}

QString mLookupAndFormat::FormatBetragGanzzahl(double amount, int format, bool emptyZero)
{
    return formatSigned(amount, format, {}, emptyZero ? QString() : u"0\\ \\ "_s);
}

QString mLookupAndFormat::DezimalFormatString(int decimals, bool emptyZero)
{
    const int places = qBound(0, decimals, 8);
    const QString fraction = places == 0 ? QString() : u'.' + u"0"_s.repeated(places);
    return BetragsMuster(ZeichenVorn, u"###,###"_s + fraction) + (emptyZero ? QString() : u'0' + fraction);
}

QString mLookupAndFormat::FormatProzentPositiv(double value, int decimals)
{
    return formatNumber(std::abs(value), decimals == 0 ? u"0"_s : decimals == 1 ? u"0.0"_s : u"0.00"_s);
}
