#include "print/pagesetupdialog.h"

wPageSetup::wPageSetup(const QPageLayout &now) : cWindowModal(u"Papierformat"_s)
{
    QList<QPageSize::PageSizeId> sizes{QPageSize::A3, QPageSize::A4,     QPageSize::A5,
                                       QPageSize::B5, QPageSize::Letter, QPageSize::Legal};
    const QPageSize paper = now.pageSize();
    for (const QPageSize::PageSizeId size : sizes)
        PMPapier.AddRow(QPageSize::name(size), size);
    if (!sizes.contains(paper.id()))
        PMPapier.AddRow(paper.name(), paper.id());
    PMPapier.SelectItemViaRowTag(paper.id());
    (now.orientation() == QPageLayout::Landscape ? RBQuerformat : RBHochformat).setChecked(true);

    returnIsTab = false;
    PBOK.setDefault(true);
    PBCancel.setCancel(true);
    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this, now] { choose(now); };
    setLayout(column({form({{u"Papier:"_s, fill(PMPapier)}, {u"Ausrichtung:"_s, RBHochformat, RBQuerformat}}),
                      space(), row({stretch(), PBCancel, PBOK})}));
}

void wPageSetup::choose(QPageLayout layout)
{
    const auto size = QPageSize::PageSizeId(PMPapier.RowTagAsString().toInt());
    if (size != layout.pageSize().id()) // a size of its own stays
        layout.setPageSize(QPageSize(size));
    layout.setOrientation(RBQuerformat.isChecked() ? QPageLayout::Landscape : QPageLayout::Portrait);
    chosen = layout;
    close();
}
