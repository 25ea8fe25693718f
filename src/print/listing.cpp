#include "core/numbers.h"
#include "print/commands.h"
#include "print/document.h"

QString cQJPrintDokument::PapierFormatTxt() const
{
    const auto mm = [this](int dots) { return int(resolution().PixelToCmm(qAbs(dots)) / 10); };
    return u"Papierformat Auflösung H:%1 V:%2 dpi"_s.arg(pSetup.horizontalRes).arg(pSetup.verticalRes) +
           u" Druckbereich Links: %1mm Oben: %2mm"_s.arg(mm(pSetup.pageLeft)).arg(mm(pSetup.pageTop)) +
           u" Breite:%1 mm Höhe:%2 mm"_s.arg(mm(pSetup.pageWidth)).arg(mm(pSetup.pageHeight));
}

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

QString detailsOf(const cQJPrintElement &element)
{
    if (const auto *text = std::get_if<TextElement>(&element.content)) {
        const QList<TextLine> &lines = text->text.lines;
        const bool isEmpty = lines.isEmpty() || lines[0].pieces.isEmpty();
        const int alignment = isEmpty ? element.style.textAlignment : lines[0].pieces[0].style.textAlignment;
        return u" align=%1 "_s.arg(alignment) + text->text.toString(element.box.height());
    }
    if (const auto *picture = std::get_if<PictureElement>(&element.content))
        return u" sx=%1, sy=%2, w2=%3, h2=%4, bildname="_s.arg(picture->source.x())
                   .arg(picture->source.y())
                   .arg(picture->source.width())
                   .arg(picture->source.height()) +
               picture->bildname;
    return {};
}

QString textOf(const QRect &box)
{
    return u"%1,%2,%3,%4"_s.arg(box.x()).arg(box.y()).arg(box.width()).arg(box.height());
}

} // namespace

QStringList cQJPrintElement::toStrings(const cQJDrawStyle &before) const
{
    QStringList lines;
    for (const PrintCommand &command : printCommands())
        if (command.style && command.style(style) != command.style(before))
            lines << u"    "_s + CmdName(command.id) + u" = "_s + command.style(style);
    if (!lines.isEmpty())
        lines.prepend(u"StilElement-Gruppe: "_s);
    const QString place = u"  [BoundBox x:%1( x2:%2), y:%3( y2:%4), b:%5, h:%6]"_s.arg(box.left())
                              .arg(box.right())
                              .arg(box.top())
                              .arg(box.bottom())
                              .arg(box.width())
                              .arg(box.height());
    return lines << CmdName(cmd_id) + detailsOf(*this) + place;
}

QString cQJPrintArea::toString() const
{
    QStringList lines{AreaName(area) +
                      u" AreaTop:%1 AreaLeft:%2    AreaHeight:%3    areaAusgabeHoehe:%4"_s.arg(areatop)
                          .arg(areaLeft)
                          .arg(areaHeight)
                          .arg(areaAusgabeHoehe()) +
                      u"    elementMindestHoehe:%1    absolutMindestHoehe:%2    userMindestHoehe:%3"_s
                          .arg(elementMindestHoehe())
                          .arg(absolutMindestHoehe())
                          .arg(userMindestHoehe) +
                      u"    Autosize:"_s + mBoolean::ConvertBoolToString(areaAutoSize)};
    const cQJDrawStyle atFirst;
    const cQJDrawStyle *before = &atFirst;
    for (const cQJPrintElement &element : cmd) {
        for (const QString &line : element.toStrings(*before))
            lines << u"  "_s + line;
        before = &element.style;
    }
    return lines.join(u'\n');
}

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
    if (!hinweise.isEmpty())
        lines << hinweise << rule;
    for (const cQJPrintSeite &seite : seiten) {
        lines << u"-------------------------- Seite: %1    PBox%2 %3"_s.arg(seite.seitennr)
                     .arg(textOf(randBox()), QString(62, u'-'))
              << QString();
        for (const cQJPrintArea &area : seite.areas)
            lines << area.toString();
    }
    if (pSetup.setup)
        lines << u"================printerSetup============="_s << pSetup.setup->SetupString();
    return lines.join(u'\n');
}
