// Areas that only show something: bars, headings and frames. They may hold a layout.
#pragma once

#include "ui/controls.h"

class cBackgroundPanel : public bCanvas {
public:
    explicit cBackgroundPanel(Qt::Edges borders = {}, bool filled = true);

protected:
    void paint(QPainter &painter) override;

private:
    const Qt::Edges m_borders;
    const bool m_filled;
};

// Heads a group of lines.
class cPanelSeparator : public cBackgroundPanel {
public:
    explicit cPanelSeparator(const QString &text, Qt::Edges borders = Qt::BottomEdge);
    QSize sizeHint() const override;

protected:
    void paint(QPainter &painter) override;

private:
    const QString m_text;
};

// A frame around what lies in it.
class cTransparentRectangle : public cBackgroundPanel {
public:
    explicit cTransparentRectangle(Qt::Edges borders = Qt::TopEdge | Qt::LeftEdge | Qt::RightEdge |
                                                       Qt::BottomEdge)
        : cBackgroundPanel(borders, false)
    {
    }
};
