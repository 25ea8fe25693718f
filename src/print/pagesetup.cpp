#include "print/pagesetup.h"

#include "core/json.h"
#include "print/pagesetupdialog.h"

QString PrinterSetup::SetupString() const
{
    const QSizeF paper = layout.pageSize().size(QPageSize::Millimeter);
    const QMarginsF margins = layout.margins(QPageLayout::Millimeter);
    return toJson(QVariant::fromValue(Dictionary{
        {u"Breite"_s, paper.width()},
        {u"Hoehe"_s, paper.height()},
        {u"Quer"_s, isLandscape()},
        {u"Raender"_s, QVariantList{margins.left(), margins.top(), margins.right(), margins.bottom()}},
        {u"Aufloesung"_s, resolution},
    }));
}

void PrinterSetup::setSetupString(const QString &text)
{
    const Dictionary stored = objectFromJson(text).value_or(Dictionary());
    const QSizeF paper(stored.value(u"Breite"_s).toDouble(), stored.value(u"Hoehe"_s).toDouble());
    const QVariantList margins = stored.value(u"Raender"_s).toList();
    if (paper.isEmpty() || margins.size() != 4 || stored.value(u"Aufloesung"_s).toInt() <= 0)
        return;
    const auto margin = [&](int side) { return margins[side].toDouble(); };
    layout = QPageLayout(QPageSize(paper, QPageSize::Millimeter),
                         stored.value(u"Quer"_s).toBool() ? QPageLayout::Landscape : QPageLayout::Portrait,
                         {margin(0), margin(1), margin(2), margin(3)}, QPageLayout::Millimeter);
    resolution = stored.value(u"Aufloesung"_s).toInt();
}

std::function<bool(PrinterSetup &)> PageSetupDialog = [](PrinterSetup &setup) {
    wPageSetup dialog(setup.layout);
    dialog.runModal();
    setup.layout = dialog.chosen.value_or(setup.layout);
    return dialog.chosen.has_value();
};
