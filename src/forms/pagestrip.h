// The pages of a document as small pictures below each other, each with its number.
#pragma once

#include "print/document.h"
#include "ui/control.h"

#include <QAbstractScrollArea>
#include <QBasicTimer>
#include <QCache>

class cQJSeitenVorschau : public ControlledView<QAbstractScrollArea> {
public:
    cQJSeitenVorschau();
    Event<void(int page)> AktiviereItem; // the user clicked on it

    void show(cQJPrintDokument *document); // or none
    void SelektItem(int page);             // and scrolls to it

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void timerEvent(QTimerEvent *event) override;
    bool mouseDown(const Mouse &mouse) override;

private:
    int count() const { return m_document ? int(m_document->seiten.size()) : 0; }
    int pageAt(int y) const; // in the whole strip
    QList<int> seenPages() const;
    QRect placeOf(int page) const;
    void placePages();
    void draw(int page);
    void paintPage(QPainter &painter, int page);

    cQJPrintDokument *m_document = nullptr;
    std::vector<int> m_tops; // of the pages, and the end of the last one
    QCache<int, QPixmap> m_pictures{200};
    QBasicTimer m_drawing; // of those that are seen, when the scrolling pauses
    int m_selected = 0;
};
