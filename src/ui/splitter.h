// Two areas with a bar between them that the user moves.
#pragma once

#include "ui/controls.h"

#include <QSplitter>

class cSplitter : public Controlled<QSplitter> {
public:
    explicit cSplitter(Qt::Orientation direction = Qt::Horizontal); // Horizontal: side by side

    Event<void()> NewSplitterMoved; // by the user or by code

    // The area that grows with the window is the second one, unless told otherwise.
    void setAreas(QWidget &before, QWidget &after, bool firstGrows = false);
    void setMinimumAreas(int before, int after);
    enum SplitterStyle { None, Line, Handle, HandleEdges }; // Handle: a grip in the middle
    void SetSplitterStyle(SplitterStyle style);
    SplitterStyle splitterStyle() const { return m_style; }
    // The first of two areas side by side can be hidden: by the arrow at the top of the bar, or by dragging
    // the bar to the edge.
    void setFoldable();

    int Position() const; // the size of the first area; 0 while it is hidden
    void setPosition(int position);
    void fold();                     // hides the first area, or shows it as wide as it was
    void LivePosition(QPoint moved); // dragged by a grip

protected:
    QSplitterHandle *createHandle() override;

private:
    SplitterStyle m_style = Line;
    int m_unfolded = 0;
};

// Three small lines by which the bar of a splitter is dragged from another place.
class cGrip : public bCanvas {
public:
    explicit cGrip(Qt::Orientation movesAlong);
    Event<void(QPoint moved)> NewMouseDragDelta; // since it was last told
    QSize sizeHint() const override { return {16, 18}; }

protected:
    void paint(QPainter &painter) override;
    bool mouseDown(const Mouse &mouse) override;
    void mouseDrag(const Mouse &mouse) override;

private:
    const Qt::Orientation m_direction;
    QPoint m_last;
};
