#include "content/fsegment.h"

// An editor may have several rows.
static Item besideFirst(Item item)
{
    item.alignment = Qt::AlignTop;
    return item;
}

cFSegment::cFSegment(const Criterion &criterion)
    : editor(CreateSegEditor(criterion, Criterion::InPalette)),
      LName(criterion.caption + u':')
{
    LName.setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    LName.setMinimumHeight(CBDeleteItem.sizeHint().height());
    LName.setToolTip(criterion.caption);
    CBDeleteItem.NewAction = [this] {
        editor->FiltersegmentClose();
        NewClose();
    };
    setLayout(row({besideFirst(atLeast(LName, 16)), fill(*editor), besideFirst(CBDeleteItem)}));
    QSizePolicy kept = CBDeleteItem.sizePolicy();
    kept.setRetainSizeWhenHidden(true); // so that the editors end below each other
    CBDeleteItem.setSizePolicy(kept);
    CBDeleteItem.setVisible(criterion.shown == Criterion::OnRequest);
}
