#include "forms/pagestrip.h"

#include <QPainter>
#include <QScrollBar>

constexpr int stripMargin = 10, numberHeight = 20;

cQJSeitenVorschau::cQJSeitenVorschau()
{
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    setFixedWidth(150);
    setFocusPolicy(Qt::NoFocus);
    verticalScrollBar()->setSingleStep(20);
}

void cQJSeitenVorschau::show(cQJPrintDokument *document)
{
    constexpr int atOnce = 9;
    m_document = document;
    m_selected = 0;
    m_pictures.clear();
    placePages();
    for (int page = 0; page < qMin(count(), atOnce); ++page)
        draw(page);
}

void cQJSeitenVorschau::placePages()
{
    const int width = viewport()->width() - 2 * stripMargin;
    m_tops.assign(1, stripMargin);
    for (int page = 0; page < count(); ++page) {
        const QSizeF sheet = m_document->sheetSize(m_document->seiten[page]);
        m_tops.push_back(m_tops.back() + int(width * sheet.height() / sheet.width()) + numberHeight);
    }
    verticalScrollBar()->setRange(0, qMax(0, m_tops.back() + stripMargin - viewport()->height()));
    verticalScrollBar()->setPageStep(viewport()->height());
    viewport()->update();
}

QRect cQJSeitenVorschau::placeOf(int page) const
{
    return {stripMargin, m_tops[page], viewport()->width() - 2 * stripMargin,
            m_tops[page + 1] - m_tops[page] - numberHeight};
}

void cQJSeitenVorschau::SelektItem(int page)
{
    m_selected = page;
    QScrollBar &bar = *verticalScrollBar();
    if (page < count())
        bar.setValue(
            qMin(qMax(bar.value(), m_tops[page + 1] - viewport()->height()), m_tops[page] - stripMargin));
    viewport()->update();
}

// Without the marks that the page itself shows.
void cQJSeitenVorschau::draw(int page)
{
    const cQJPrintSeite &seite = m_document->seiten[page];
    const LayoutMarks marks = std::exchange(m_document->marks, {});
    const double density = devicePixelRatioF();
    auto *picture = new QPixmap(QPixmap::fromImage(
        m_document->picture(seite, placeOf(page).width() * density / m_document->sheetSize(seite).width())));
    m_document->marks = marks;
    picture->setDevicePixelRatio(density);
    m_pictures.insert(page, picture);
}

int cQJSeitenVorschau::pageAt(int y) const
{
    return int(std::ranges::upper_bound(m_tops, y) - m_tops.begin()) - 1;
}

QList<int> cQJSeitenVorschau::seenPages() const
{
    const int top = verticalScrollBar()->value();
    QList<int> pages;
    for (int page = qMax(pageAt(top), 0); page < count() && m_tops[page] < top + viewport()->height(); ++page)
        pages << page;
    return pages;
}

bool cQJSeitenVorschau::mouseDown(const Mouse &mouse)
{
    const int page = pageAt(mouse.y() + verticalScrollBar()->value());
    if (page >= 0 && page < count())
        AktiviereItem(page);
    return true;
}

void cQJSeitenVorschau::paintEvent(QPaintEvent *)
{
    constexpr int pause = 50; // ms
    QPainter painter(viewport());
    painter.fillRect(viewport()->rect(), palette().window());
    painter.translate(0, -verticalScrollBar()->value());
    for (const int page : seenPages()) {
        paintPage(painter, page);
        if (!m_pictures.contains(page))
            m_drawing.start(pause, this);
    }
}

void cQJSeitenVorschau::paintPage(QPainter &painter, int page)
{
    const QRect place = placeOf(page);
    const bool isSelected = page == m_selected;
    painter.fillRect(place, Qt::white);
    if (const QPixmap *picture = m_pictures.object(page))
        painter.drawPixmap(place, *picture);
    painter.setPen(palette().color(isSelected ? QPalette::Highlight : QPalette::Mid));
    painter.drawRect(place.adjusted(-1, -1, 0, 0));
    if (isSelected)
        painter.drawRect(place.adjusted(-2, -2, 1, 1));
    painter.setPen(palette().color(isSelected ? QPalette::Highlight : QPalette::WindowText));
    painter.drawText(QRect(place.left(), place.bottom(), place.width(), numberHeight), Qt::AlignCenter,
                     QString::number(page + 1));
}

void cQJSeitenVorschau::timerEvent(QTimerEvent *)
{
    m_drawing.stop();
    for (const int page : seenPages())
        if (!m_pictures.contains(page))
            draw(page);
    viewport()->update();
}

void cQJSeitenVorschau::resizeEvent(QResizeEvent *)
{
    placePages();
}
