#include "content/fsegment.h"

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
    // An editor may have several rows.
    setLayout(
        row({aligned(atLeast(LName, 16), Qt::AlignTop), fill(*editor), aligned(CBDeleteItem, Qt::AlignTop)}));
    QSizePolicy kept = CBDeleteItem.sizePolicy();
    kept.setRetainSizeWhenHidden(true); // so that the editors end below each other
    CBDeleteItem.setSizePolicy(kept);
    CBDeleteItem.setVisible(criterion.shown == Criterion::OnRequest);
}
