#include "print/textstyle.h"

#include "core/text.h"
#include "print/placeholders.h"

#include <QFontDatabase>
#include <QHash>

// Empty when there is none of that name. Some characters of names don't count.
static QString installedFont(const QString &name, QStringView without)
{
    static const auto plain = [](const QString &name, QStringView without) {
        return mStringUtils::Remove(name, without).toLower();
    };
    static const QHash<QString, QString> installed = [] {
        QHash<QString, QString> families;
        for (const QString &family : QFontDatabase::families())
            families.insert(plain(family, u"- "), family);
        return families;
    }();
    // They are as wide as the fonts that forms ask for and that are seldom installed.
    static const std::pair<QString, QString> standIns[] = {
        {u"arial"_s, u"Liberation Sans"_s},
        {u"helvetica"_s, u"Liberation Sans"_s},
        {u"times"_s, u"Liberation Serif"_s},
        {u"courier"_s, u"Liberation Mono"_s},
    };
    const QString wanted = plain(name, without);
    if (const auto found = installed.find(wanted); found != installed.end())
        return *found;
    for (const auto &[missing, standIn] : standIns)
        if (wanted.startsWith(missing))
            return standIn;
    return {};
}

// Others write a font's name with hyphens, without blanks, or with the number of a weight.
static QString GetFontName(const TextStyle &style)
{
    for (const QStringView without : {u"- ", u"- 0123456789"})
        for (const QString &name : {style.textFont, style.textFontPDF})
            if (const QString found = installedFont(name, without); !found.isEmpty())
                return found;
    return style.textFont;
}

QFont fontOf(const TextStyle &style)
{
    QFont font(QStringList{GetFontName(style), u"Liberation Sans"_s});
    font.setPixelSize(fontDots);
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setBold(style.textBold);
    font.setItalic(style.textItalic);
    font.setUnderline(style.textUnderline);
    return font;
}

TextMeasure::TextMeasure(const TextStyle &style, double size)
    : m_metrics(fontOf(style)),
      m_scale(size / fontDots)
{
}

double TextMeasure::StringWidth(const QString &text) const
{
    constexpr int likely = 9; // pages and copies
    return m_metrics.horizontalAdvance(PostProzess(text, likely, likely, likely)) * m_scale;
}
