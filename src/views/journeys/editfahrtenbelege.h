// The receipts of a journey.
#pragma once

#include "business/journeys/fahrt.h"
#include "content/paneeditor.h"
#include "views/receipts/belegpanel.h"

class cEditFahrtenBelege : public EditorPane<cFahrt>, private BelegHost {
public:
    explicit cEditFahrtenBelege(const RecordEditor<cFahrt> &editor);

    cBelegPanel CCBeleg{context(), *this, u"cEditFahrtenBelege"_s};

protected:
    void GetFields() override;
    void SetFields() override;

private:
    Belegartwahl GetBelegarten() const override;
    QDate GetDatumVon() const override;
    void PreCheckBeleg(cBeleg &beleg) const override;
};
