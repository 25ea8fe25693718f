// What a trip costs and pays, as it would be settled now: its reports, one at a time.
#pragma once

#include "content/detaillist.h"
#include "content/paneeditor.h"
#include "views/trips/reiseberichte.h"

class BerichtRows : public ListRows {
public:
    Bericht bericht;
    std::vector<cListboxColumn> columns() const override { return bericht.columns; }
    int size() const override { return int(bericht.rows.size()); }
    Cell cell(int row, int column) const override { return bericht.rows[row][column]; }
};

class cEditReiseBericht : public EditorPane<cReise> {
public:
    explicit cEditReiseBericht(const RecordEditor<cReise> &editor);

    bLabel FLTitel;
    DetailList Reisender, Fahrzeug;
    bPopupMenu PMBerichtart;
    BerichtRows rows;
    bListbox LBBericht{rows};

protected:
    void GetFields() override;
    bool SetFields() override { return true; }

private:
    void compute();
    void offerReports();
    void showReport();
    bool paintDay(QPainter &painter, QRect place, int row) const;

    const QString m_lastKey;
    Reisekostenabrechnung m_result;
};
