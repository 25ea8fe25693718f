#include "print/textstyle.h"

#include "print/placeholders.h"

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
        families.append(family);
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
