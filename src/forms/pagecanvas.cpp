#include "forms/pagecanvas.h"

#include "core/log.h"
#include "core/userpreferences.h"

#include <QPainter>
#include <QScrollBar>

static const QString scalingKey = u"VORSCHAU_SKALIERUNG"_s;

PageCanvas::PageCanvas()
{
    // A bar that comes and goes would change the width that the page is to fill.
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    viewport()->setMouseTracking(true);

    BBScale.rows.AddRow(u"Ganze Breite"_s, GanzeBreite);
    BBScale.rows.AddRow(u"Groß"_s, Gross);
    BBScale.rows.AddRow(u"Größer"_s, Groesser);
    BBScale.rows.AddSeparator();
    BBScale.rows.AddRow(u"Ganze Seite"_s, GanzeSeite);
    BBScale.NewAction = [this] { ScaleMedia(Scaling(BBScale.rows[BBScale.MenuValue()].tag.toInt())); };
    BBScale.setCaption(BBScale.rows[0].name);
    BBScale.setMinimumWidth(BBScale.sizeHint().width()); // what stands beside it doesn't move
    const int stored = pListUser()->GetInteger(scalingKey);
    ScaleMedia(stored == Groesser ? GanzeBreite : Scaling(qBound(0, stored, int(GanzeSeite))));
}

void PageCanvas::show(const cQJPrintDokument *document, int page)
{
    m_document = document;
    m_page = page;
    if (document && m_scale == 0)
        ScaleMedia(m_scaling);
    redraw();
    horizontalScrollBar()->setValue(0);
    verticalScrollBar()->setValue(0);
}

void PageCanvas::redraw()
{
    m_picture = {};
    fitScrollBars();
    viewport()->update();
}

QSizeF PageCanvas::sheet() const
{
    return m_document->sheetSize(m_document->seiten[m_page]);
}

double PageCanvas::scale() const
{
    const double fitsWidth = viewport()->width() / sheet().width();
    switch (m_scaling) {
    case GanzeBreite:
        return fitsWidth;
    case GanzeSeite:
        return qMin(fitsWidth, viewport()->height() / sheet().height());
    default:
        return m_scale;
    }
}

void PageCanvas::ScaleMedia(Scaling scaling)
{
    constexpr double most = 4000; // points on the longer side
    if (m_document) {
        const double step = .1 * 300 / m_document->resolution().dpi;
        const double wanted =
            scaling == Groesser ? scale() + step : 1.5 * viewport()->width() / sheet().width();
        m_scale = qMin(wanted, most / qMax(sheet().width(), sheet().height()));
    }
    m_scaling = scaling;
    BBScale.setCaption(BBScale.rows.Name4Tag(QString::number(scaling)));
    pListUser()->SetInteger(scalingKey, scaling);
    redraw();
}

void PageCanvas::NextScaling(bool larger)
{
    static const QList<Scaling> sizes{GanzeSeite, GanzeBreite, Gross, Groesser};
    ScaleMedia(sizes[qBound(0, int(sizes.indexOf(m_scaling)) + (larger ? 1 : -1), 3)]);
}

void PageCanvas::fitScrollBars()
{
    const QSizeF page = m_document ? sheet() * scale() : QSizeF();
    const auto fit = [](QScrollBar &bar, double length, int room) {
        bar.setRange(0, qMax(0, qRound(length) - room));
        bar.setPageStep(qRound(room * .8));
        bar.setSingleStep(20);
    };
    fit(*horizontalScrollBar(), page.width(), viewport()->width());
    fit(*verticalScrollBar(), page.height(), viewport()->height());
}

bool PageCanvas::scrollOn(bool down)
{
    QScrollBar &bar = *verticalScrollBar();
    const int before = bar.value();
    bar.triggerAction(down ? QScrollBar::SliderPageStepAdd : QScrollBar::SliderPageStepSub);
    return bar.value() != before;
}

QPoint PageCanvas::corner() const
{
    const QSize free = viewport()->size() - (sheet() * scale()).toSize();
    return QPoint(qMax(free.width() / 2, 0), qMax(free.height() / 2, 0)) -
           QPoint(horizontalScrollBar()->value(), verticalScrollBar()->value());
}

QPointF PageCanvas::placeOnPage(QPoint place) const
{
    return QPointF(place - corner()) * m_document->resolution().PixelToCmm(1) / scale();
}

void PageCanvas::resizeEvent(QResizeEvent *)
{
    redraw();
}

void PageCanvas::paintEvent(QPaintEvent *)
{
    QPainter painter(viewport());
    painter.fillRect(viewport()->rect(), palette().mid());
    if (!m_document)
        return;
    if (m_picture.isNull()) {
        mDebugFunctions::crashInfo = u"Seitenansicht.ZeigeSeite:10scale:%1 B:%2 H:%3\r%4"_s.arg(scale())
                                         .arg(sheet().width())
                                         .arg(sheet().height())
                                         .arg(m_document->formatString());
        m_picture = m_document->picture(m_document->seiten[m_page], scale() * devicePixelRatioF());
        m_picture.setDevicePixelRatio(devicePixelRatioF());
        mDebugFunctions::crashInfo.clear();
    }
    painter.drawImage(corner(), m_picture);
}
