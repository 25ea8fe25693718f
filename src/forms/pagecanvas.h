// Shows a page of a document in the size that the user chooses.
#pragma once

#include "print/document.h"
#include "ui/buttons.h"

#include <QAbstractScrollArea>

class PageCanvas : public ControlledView<QAbstractScrollArea> {
public:
    PageCanvas();

    void show(const cQJPrintDokument *document, int page = 0); // from its top; no document: nothing
    void redraw();

    enum Scaling { GanzeBreite, Gross, Groesser, GanzeSeite }; // as the user's settings hold it
    void ScaleMedia(Scaling scaling);
    void NextScaling(bool larger);
    double scale() const; // points of the screen for a dot of the document

    // Only by what fits into the window; false at the end of the page.
    bool scrollOn(bool down);

    QPointF placeOnPage(QPoint place) const; // in tenths of a millimetre

    bBevelButton BBScale; // chooses the size; the holder places it

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    QSizeF sheet() const;
    QPoint corner() const; // of the page, which stands in the middle where there is room
    void fitScrollBars();

    const cQJPrintDokument *m_document = nullptr;
    int m_page = 0;
    Scaling m_scaling = GanzeBreite;
    double m_scale = 0; // of the sizes that don't follow the window
    QImage m_picture;   // of the page; none until it is seen
};
