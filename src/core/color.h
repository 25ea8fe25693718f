// A colour is a QColor.
#pragma once

#include "core/types.h"

#include <QColor>
#include <array>

class QPaintDevice;

namespace mColor {

QColor ColorBright(const QColor &color, int amount); // a negative amount darkens; the result is opaque
std::array<QColor, 4> GetFocusColors();              // the outlines of a focus ring, the innermost first

} // namespace mColor

namespace mGlobalToolbox {

QColor ToolboxGetThemeColor(); // the background of selected rows
bool ToolboxIsGraphite();      // the desktop's accent colour is a grey
double ToolboxScalingFactor(const QPaintDevice *window);

} // namespace mGlobalToolbox

// A colour that may be unset.
class cColor {
public:
    bool HasValue() const { return m_hasValue; }
    QColor Value() const { return m_value; } // black when it is unset
    void setValue(const QColor &color);
    void Clear() { *this = {}; }

    void Load(QStringView text);
    QString ToString() const;

    bool operator==(const cColor &) const = default;

private:
    QColor m_value = Qt::black;
    bool m_hasValue = false;
};
