#include "print/textstyle.h"

#include "core/text.h"
#include "print/placeholders.h"

#include <QFontDatabase>
#include <QHash>

// As it is installed: others write its name with hyphens, without blanks, or with the number of a weight.
static QString installedFamily(const QString &name)
{
    const auto plain = [](const QString &name, QStringView without) {
        return mStringUtils::Remove(name, without).toLower();
    };
    static const QHash<QString, QString> installed = [&] {
        QHash<QString, QString> families;
        for (const QString &family : QFontDatabase::families())
            families.insert(plain(family, u"- "), family);
        return families;
    }();
    const QString found = installed.value(plain(name, u"- "));
    return found.isEmpty() ? installed.value(plain(name, u"- 0123456789"), name) : found;
}

QFont fontOf(const TextStyle &style)
{
    // They are as wide as the fonts that forms ask for and that are seldom installed.
    static const std::pair<QString, QString> standIns[] = {
        {u"Arial"_s, u"Liberation Sans"_s},
        {u"Helvetica"_s, u"Liberation Sans"_s},
        {u"Times"_s, u"Liberation Serif"_s},
        {u"Courier"_s, u"Liberation Mono"_s},
    };
    QStringList families;
    for (const QString &family : {style.textFont, style.textFontPDF}) {
        families.append(installedFamily(family));
        for (const auto &[missing, standIn] : standIns)
            if (family.startsWith(missing, Qt::CaseInsensitive))
                families.append(standIn);
    }
    QFont font(families << u"Liberation Sans"_s);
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
