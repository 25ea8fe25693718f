#include "core/badge.h"

#include <QGuiApplication>
#include <QIconEngine>
#include <QPainter>
#include <QPalette>

namespace {

// Painted anew in every size, so that it is sharp on any screen.
class BadgeEngine : public QIconEngine {
public:
    BadgeEngine(const QString &letter, const QColor &colour) : m_letter(letter), m_colour(colour) {}

    QIconEngine *clone() const override { return new BadgeEngine(*this); }

    void paint(QPainter *painter, const QRect &rect, QIcon::Mode mode, QIcon::State) override
    {
        const QPalette colours = QGuiApplication::palette();
        painter->save();
        QRect inside = rect;
        inside.setHeight(rect.height() * 15 / 16);
        painter->fillRect(inside, colours.color(QPalette::Base));
        painter->setPen(mode == QIcon::Selected ? colours.color(QPalette::HighlightedText) : m_colour);
        painter->drawRect(inside.adjusted(0, 0, -1, -1));
        const int strip = rect.width() / 5;
        painter->fillRect(QRect(inside.topLeft(), QSize(strip, inside.height())), m_colour);
        QFont font = painter->font();
        font.setPixelSize(inside.height() * 4 / 5);
        painter->setFont(font);
        painter->setPen(colours.color(QPalette::Text));
        painter->drawText(inside.adjusted(strip, 0, 0, 0), Qt::AlignCenter, m_letter);
        painter->restore();
    }

    QPixmap pixmap(const QSize &size, QIcon::Mode mode, QIcon::State state) override
    {
        QPixmap result(size);
        result.fill(Qt::transparent);
        QPainter painter(&result);
        paint(&painter, QRect({}, size), mode, state);
        return result;
    }

private:
    const QString m_letter;
    const QColor m_colour;
};

} // namespace

QIcon badge(const QString &letter, const QColor &colour)
{
    return letter.isEmpty() ? QIcon() : QIcon(new BadgeEngine(letter, colour));
}
