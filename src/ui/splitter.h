// Two areas with a bar between them that the user moves.
#pragma once

#include "ui/control.h"

#include <QSplitter>

class cSplitter : public Controlled<QSplitter> {
public:
    explicit cSplitter(Qt::Orientation direction = Qt::Horizontal); // Horizontal: side by side

    Event<void()> NewSplitterMoved; // by the user or by code

    // The area that grows with the window is the second one, unless told otherwise.
    void setAreas(QWidget &before, QWidget &after, bool firstGrows = false);
    void setMinimumAreas(int before, int after);

    int Position() const; // the size of the first area
    void setPosition(int position);
    void LivePosition(QPoint moved); // dragged at another place

protected:
    QSplitterHandle *createHandle() override;
};
