/*
 * Lists the pictures with a preview and their measures, both painted here and not by the list.
 * Cells come to paintCell(), which draws the columns Vorschau and Name and hands back the others.
 * A preview is loaded when its row is first painted and stays in m_previews until records() reads
 * the list again.
 */
#include "views/masterdata/bildverwaltung.h"

#include "ui/dialogparams.h"
#include "ui/style.h"

#include <QPainter>

constexpr int previewMargin = 5; // around the previews, which are 100 wide and high

wBildVerwaltung::wBildVerwaltung(const PageCall &call)
    : ListPage(call,
               {.columns = {{.name = u"Vorschau"_s,
                             .width = 109,
                             .cell = [](const cMedia &) { return Cell(); },
                             .maxWidth = 109,
                             .firstDirection = 0,
                             .resizable = false},
                            {u"Name"_s, u"5*"_s, &cMedia::name},
                            {.name = u"Alle Firmen"_s,
                             .width = u"2*"_s,
                             .cell = [](const cMedia &media) { return Cell::tick(media.firma_id == 0); },
                             .alignment = Align::Center,
                             .isOptional = true,
                             .maxWidth = u"40%"_s}}})
{
    // Leaves the margin above and below the preview: 100 + 2 * 5 = 110.
    LBBrowser.setRowHeight(100 + 2 * previewMargin);
    LBBrowser.NewCellTextPaint = [this](QPainter &painter, QRect place, int row, int column) {
        return paintCell(painter, place, row, column);
    };
}

std::vector<cMedia> wBildVerwaltung::records(ErrorList &errors)
{
    // A picture that was replaced keeps its row id, so its old preview would go on being shown.
    m_previews.clear();
    return ListPage::records(errors);
}

// Who copies a picture still has the first one selected.
void wBildVerwaltung::selectSaved(const SavedRecord &saved)
{
    if (saved.editMode == cDialogParams::New)
        LBBrowser.SelectNone();
    else if (saved.editMode == cDialogParams::Edit)
        ListPage::selectSaved(saved);
}

const QPixmap &wBildVerwaltung::preview(RowId id)
{
    // The cache owns the pixmaps and drops those unused for longest once it holds 500. The
    // returned reference is therefore good just until the next insertion or clearing: draw it at
    // once, don't keep it.
    if (!m_previews.contains(id))
        m_previews.insert(id, new QPixmap(QPixmap::fromImage(cMedia::GetVorschau(CreateQueryContext(), id))));
    return *m_previews.object(id);
}

static QStringList measures(const cMedia &media)
{
    QStringList lines{
        u"%1 x %2 Pixel"_s.arg(media.breite).arg(media.hoehe),
        u"%1 x %2 mm"_s.arg(cMedia::inMillimeters(media.breite), cMedia::inMillimeters(media.hoehe))};
    // A depth of 0 has no line.
    if (media.farbtiefe > 0)
        lines << u"%1 Bit Farbtiefe"_s.arg(media.farbtiefe);
    return lines;
}

bool wBildVerwaltung::paintCell(QPainter &painter, QRect place, int row, int column)
{
    const cMedia &media = rows()[row];
    // Column starts with Id, so Vorschau is 1 and Name is 2, although the constructor names them
    // first and second.
    if (column == Vorschau)
        painter.drawPixmap(place.topLeft() + QPoint(previewMargin, previewMargin), preview(media.GetRowID()));
    // True means that the cell is finished; false leaves it to the list, as for the tick of "Alle
    // Firmen".
    if (column != Name)
        return column == Vorschau;

    const QFontMetrics font = painter.fontMetrics();
    QPoint baseline = place.topLeft() + QPoint(previewMargin, 30);
    // Each call moves the baseline down by one line, so the order of the calls is the order on the
    // screen. Text too long for the cell is shortened.
    const auto write = [&](const QString &line) {
        painter.drawText(baseline, elidedText(font, line, place.right() - baseline.x()));
        baseline.ry() += font.ascent() + 4;
    };
    write(media.name);
    // The name above is already written in the normal colour; the measures are fainter, except in
    // a marked row, which keeps its pen.
    if (!LBBrowser.isMarked(row))
        painter.setPen(faintColour());
    for (const QString &line : measures(media))
        write(line);
    return true;
}
