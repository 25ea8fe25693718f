// The library of pictures that forms draw: those of the firm and those for all firms.
#pragma once

#include "business/masterdata/media.h"
#include "content/listpage.h"

#include <QCache>

class wBildVerwaltung : public ListPage<cMedia> {
public:
    explicit wBildVerwaltung(const PageCall &call);

private:
    enum Column { Id, Vorschau, Name };

    std::vector<cMedia> records(ErrorList &errors) override;
    void selectSaved(const SavedRecord &saved) override;
    RowId concernedFirma() const override { return 0; } // pages of other firms may list them too

    bool paintCell(QPainter &painter, QRect place, int row, int column);
    const QPixmap &preview(RowId id);

    QCache<RowId, QPixmap> m_previews{500}; // of those that were seen last
};
