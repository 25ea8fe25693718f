#include "core/color.h"

#include "core/json.h"
#include "core/numbers.h"
#include "core/value.h"

#include <QGuiApplication>
#include <QPalette>

QColor mColor::ColorBright(const QColor &color, int amount)
{
    const auto part = [amount](int value) { return qBound(0, value + amount, 255); };
    return QColor(part(color.red()), part(color.green()), part(color.blue()));
}

std::array<QColor, 4> mColor::GetFocusColors()
{
    const bool grey = mGlobalToolbox::ToolboxIsGraphite();
    const QColor outer = grey ? QColor(0xc2c1c4) : QColor(0x93c2f3);
    return {grey ? QColor(0xaaa9ac) : QColor(0x7baadb), outer, outer, outer};
}

QColor mGlobalToolbox::ToolboxGetThemeColor()
{
    return QGuiApplication::palette().color(QPalette::Active, QPalette::Highlight);
}

bool mGlobalToolbox::ToolboxIsGraphite()
{
    constexpr int faint = 26; // a tenth
    return ToolboxGetThemeColor().hsvSaturation() < faint;
}

double mGlobalToolbox::ToolboxScalingFactor(const QPaintDevice *window)
{
    return window ? window->devicePixelRatioF() : 1.0;
}

void cColor::setValue(const QColor &color)
{
    m_value = color;
    m_hasValue = true;
}

void cColor::Load(QStringView text)
{
    const Dictionary parts = objectFromJson(text).value_or(Dictionary());
    const auto part = [&](const QString &name) {
        return qBound(0, mDouble::DblToInt(valueNumber(parts.value(name))), 255);
    };
    m_value = QColor(part(u"R"_s), part(u"G"_s), part(u"B"_s), 255 - part(u"A"_s));
    m_hasValue = valueBool(parts.value(u"V"_s));
}

QString cColor::ToString() const
{
    return toJson(QVariant::fromValue(Dictionary{{u"R"_s, m_value.red()},
                                                 {u"G"_s, m_value.green()},
                                                 {u"B"_s, m_value.blue()},
                                                 {u"A"_s, 255 - m_value.alpha()},
                                                 {u"V"_s, m_hasValue}}));
}
