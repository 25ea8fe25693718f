#include "ui/style.h"

#include <QApplication>
#include <QFile>
#include <QGroupBox>
#include <QIconEngine>
#include <QLibraryInfo>
#include <QPainter>
#include <QProxyStyle>
#include <QStyleOption>
#include <QSvgRenderer>
#include <QTranslator>

namespace {

struct Colours {
    QColor window, base, readOnly, text, faint, button, border, accent, onAccent, link;
};

const Colours light{0xf5f6f7, 0xffffff, 0xf2f2f2, 0x232629, 0x8a9096,
                    0xffffff, 0xc3c8cd, 0x2c6ea6, 0xffffff, 0x1f5f96};
const Colours dark{0x272a2d, 0x1c1e21, 0x2d3134, 0xe6e8ea, 0x858c92,
                   0x363a3f, 0x53595f, 0x3d87c4, 0xffffff, 0x7db8e8};

QPalette paletteOf(const Colours &c)
{
    QPalette palette(c.text, c.button, c.base, c.border, c.border, c.text, c.text, c.base, c.window);
    palette.setColor(QPalette::AlternateBase, c.readOnly);
    palette.setColor(QPalette::Highlight, c.accent);
    palette.setColor(QPalette::HighlightedText, c.onAccent);
    palette.setColor(QPalette::Link, c.link);
    palette.setColor(QPalette::ToolTipBase, c.base);
    palette.setColor(QPalette::ToolTipText, c.text);
    palette.setColor(QPalette::PlaceholderText, c.faint);
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
        palette.setColor(QPalette::Disabled, role, c.faint);
    return palette;
}

bool isDark(const QPalette &palette)
{
    return palette.color(QPalette::Window).lightness() < palette.color(QPalette::WindowText).lightness();
}

class CalmStyle : public QProxyStyle {
public:
    CalmStyle() : QProxyStyle(u"Fusion"_s) {}

    int pixelMetric(PixelMetric metric, const QStyleOption *option, const QWidget *widget) const override
    {
        switch (metric) {
        case PM_LayoutLeftMargin:
        case PM_LayoutTopMargin:
        case PM_LayoutRightMargin:
        case PM_LayoutBottomMargin:
            return !widget || widget->isWindow() ? 16 : dynamic_cast<const QGroupBox *>(widget) ? 10 : 0;
        case PM_LayoutHorizontalSpacing:
        case PM_LayoutVerticalSpacing:
            return 8;
        default:
            return QProxyStyle::pixelMetric(metric, option, widget);
        }
    }

    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *painter,
                       const QWidget *widget) const override
    {
        if (element == PE_PanelButtonCommand)
            return drawButton(*option, *painter);
        if (element == PE_PanelLineEdit && (option->state & State_ReadOnly)) {
            QStyleOptionFrame frame(*static_cast<const QStyleOptionFrame *>(option));
            frame.palette.setBrush(QPalette::Base, frame.palette.alternateBase());
            return QProxyStyle::drawPrimitive(element, &frame, painter, widget);
        }
        QProxyStyle::drawPrimitive(element, option, painter, widget);
    }

private:
    static void drawButton(const QStyleOption &option, QPainter &painter)
    {
        const QPalette &colours = option.palette;
        const auto *button = static_cast<const QStyleOptionButton *>(&option);
        const bool enabled = option.state & State_Enabled;
        const bool isDefault = option.type == QStyleOption::SO_Button && enabled &&
                               (button->features & QStyleOptionButton::DefaultButton);
        const bool focused = enabled && (option.state & State_HasFocus);
        QColor face = colours.color(QPalette::Button);
        if (!enabled)
            face = colours.color(QPalette::Window);
        else if (option.state & (State_Sunken | State_On))
            face = isDark(colours) ? face.lighter(130) : face.darker(112);
        else if (option.state & State_MouseOver)
            face = isDark(colours) ? face.lighter(112) : face.darker(103);
        const bool marked = isDefault || focused;
        painter.save();
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(colours.color(marked ? QPalette::Highlight : QPalette::Mid), focused ? 2 : 1));
        painter.setBrush(face);
        const double inset = focused ? 1 : .5;
        painter.drawRoundedRect(QRectF(option.rect).adjusted(inset, inset, -inset, -inset), 3, 3);
        painter.restore();
    }
};

// A drawing of our own in the colour of the text, as the theme's are.
class Drawing : public QIconEngine {
public:
    explicit Drawing(const QByteArray &svg) : m_svg(svg) {}

    void paint(QPainter *painter, const QRect &place, QIcon::Mode mode, QIcon::State) override
    {
        const auto group = mode == QIcon::Disabled ? QPalette::Disabled : QPalette::Active;
        const auto role = mode == QIcon::Selected ? QPalette::HighlightedText : QPalette::WindowText;
        const QColor colour = QGuiApplication::palette().color(group, role);
        QSvgRenderer(QByteArray(m_svg).replace("#232629", colour.name().toLatin1())).render(painter, place);
    }

    QPixmap pixmap(const QSize &size, QIcon::Mode mode, QIcon::State state) override
    {
        QPixmap pixmap(size);
        pixmap.fill(Qt::transparent);
        QPainter painter(&pixmap);
        paint(&painter, QRect(QPoint(), size), mode, state);
        return pixmap;
    }

    QIconEngine *clone() const override { return new Drawing(m_svg); }

private:
    QByteArray m_svg;
};

void translate(QApplication &application)
{
    auto *german = new QTranslator(&application);
    if (german->load(u"qtbase_de"_s, QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        application.installTranslator(german);
}

} // namespace

bool systemIsDark()
{
    return isDark(QGuiApplication::palette());
}

void useStyle(QApplication &application, bool useDark)
{
    QApplication::setStyle(new CalmStyle);
    QApplication::setPalette(paletteOf(useDark ? dark : light));
    QIcon::setThemeSearchPaths(QIcon::themeSearchPaths() << u"/usr/share/icons"_s);
    QIcon::setThemeName(useDark ? u"breeze-dark"_s : u"breeze"_s);
    translate(application);
}

QIcon icon(const QString &name)
{
    if (QIcon::hasThemeIcon(name))
        return QIcon::fromTheme(name);
    QFile drawing(u":/icons/"_s + name + u".svg"_s);
    return drawing.open(QFile::ReadOnly) ? QIcon(new Drawing(drawing.readAll())) : QIcon();
}
