// A new type of receipts or payments, made while receipts are entered.
#pragma once

#include "business/masterdata/konto.h"
#include "content/recordeditor.h"

class wKontoArtBearbeiten : public RecordEditor<cKonto> {
public:
    wKontoArtBearbeiten(const EditorCall &call, const cKonto &proposed, const cMenuList &gruppen);

    // Nothing when the user has given up, or may not do it.
    static std::shared_ptr<const cKonto> create(const iQueryContext &context, cKonto::Typ typ,
                                                const QString &name, const cMenuList &gruppen,
                                                QWidget *parent);

    bTextField EFArt, EFBeschreibung;
    bComboBox CBXSteuer;
    bPopupMenu PMArt;

protected:
    bool loadRecord(RowId id, ErrorList &errors) override;

private:
    const cKonto m_proposed;
};
