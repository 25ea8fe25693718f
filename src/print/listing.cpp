#include "print/document.h"

QString cQJPrintDokument::formatString() const
{
    const auto mm = [this](int dots) { return mDouble::DblToInt(resolution().PixelToCmm(qAbs(dots)) / 10); };
    return u"Papierformat    %1 * %2 (%3*%4 Px)"_s.arg(mm(pSetup.pageWidth))
               .arg(mm(pSetup.pageHeight))
               .arg(pSetup.pageWidth)
               .arg(pSetup.pageHeight) +
           u"         Rand Links %1 Oben %2"_s.arg(mm(pSetup.pageLeft)).arg(mm(pSetup.pageTop)) +
           u"         Seitenrand Links %1 Oben %2 Rechts %3 Unten %4"_s.arg(pSetup.links_cmm / 10.0)
               .arg(pSetup.oben_cmm / 10.0)
               .arg(pSetup.rechts_cmm / 10.0)
               .arg(pSetup.unten_cmm / 10.0) +
           u" (alles mm)  Auflösung Horizontal %1 Vertikal %2 dpi "_s.arg(pSetup.horizontalRes)
               .arg(pSetup.verticalRes);
}

namespace {

struct ElementName {
    QString operator()(const LineElement &line) const
    {
        return line.kind == LineElement::Across ? u"DRAW_HORIZONTALLINE"_s
               : line.kind == LineElement::Down ? u"DRAW_VERTICALLINE"_s
                                                : u"DRAW_LINE"_s;
    }
    QString operator()(const ShapeElement &shape) const
    {
        const QString forms[] = {u"RECT"_s, u"ROUNDRECT"_s, u"OVAL"_s};
        return (shape.filled ? u"FILL_"_s : u"DRAW_"_s) + forms[shape.form];
    }
    QString operator()(const BandElement &) const { return u"FILL_AREA"_s; }
    QString operator()(const PictureElement &picture) const { return u"DRAW_PICTURE "_s + picture.bildname; }
    QString operator()(const BarcodeElement &) const { return u"DRAW_BARCODE"_s; }
    QString operator()(const TextElement &element) const
    {
        QString text;
        for (const TextLine &line : element.text.lines.first(qMin(element.text.lines.size(), 1)))
            for (const TextPiece &piece : line.pieces)
                text += piece.text;
        return u"DRAW_TEXT text=\"%1...\" Zeilen:%2"_s.arg(text).arg(element.text.lines.size());
    }
};

QString textOf(const QRect &box)
{
    return u"%1,%2,%3,%4"_s.arg(box.x()).arg(box.y()).arg(box.width()).arg(box.height());
}

} // namespace

QString cQJPrintDokument::seitenString() const
{
    const QString rule = u"-----------------------"_s;
    QStringList lines{
        u"Dokument: Exemplare: %1"_s.arg(exemplaranzahl),
        u" Job:%1    Datei:%2"_s.arg(metaData.jobtitle(), metaData.dateiName()),
        u"Setup w:%1 h:%2 hres:%3 vres:%4"_s.arg(pSetup.width)
            .arg(pSetup.height)
            .arg(pSetup.horizontalRes)
            .arg(pSetup.verticalRes),
        u"Page x:%1 y:%2  w:%3 h:%4"_s.arg(pSetup.pageLeft)
            .arg(pSetup.pageTop)
            .arg(pSetup.pageWidth)
            .arg(pSetup.pageHeight),
        rule,
        formatString(),
        rule,
    };
    for (const cQJPrintSeite &seite : seiten) {
        lines
            << u"-------------------------- Seite: %1    PBox%2"_s.arg(seite.seitennr).arg(textOf(randBox()));
        for (const cQJPrintArea &area : seite.areas) {
            lines << u"%1 AreaTop:%2 AreaLeft:%3    AreaHeight:%4    areaAusgabeHoehe:%5"_s
                             .arg(AreaName(area.area))
                             .arg(area.areatop)
                             .arg(area.areaLeft)
                             .arg(area.areaHeight)
                             .arg(area.areaAusgabeHoehe()) +
                         u"    absolutMindestHoehe:%1    userMindestHoehe:%2    Autosize:%3"_s
                             .arg(area.absolutMindestHoehe())
                             .arg(area.userMindestHoehe)
                             .arg(mBoolean::ConvertBoolToString(area.areaAutoSize));
            for (const cQJPrintElement &element : area.cmd)
                lines << u"  CMD_"_s + std::visit(ElementName(), element.content) + u"  [BoundBox "_s +
                             textOf(element.box) + u']';
        }
    }
    if (pSetup.setup)
        lines << u"================printerSetup============="_s << pSetup.setup->SetupString();
    return lines.join(u'\n');
}
