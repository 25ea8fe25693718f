// The firm's first report year, from which it records trips and journeys.
#pragma once

#include "business/firm/firma.h"
#include "content/paneeditor.h"

// The first day of a year, typed as 2024 or 24. What is no year keeps the cursor there.
class cTextFieldYear : public cTextFieldDate {
protected:
    QString GetFormattedValue() const override;
    std::optional<QDate> read(const QString &typed) const override;
    QString refusal() const override { return u"'%1' ist kein Jahr!"_s; }
    bool accepts(const Key &character) override;
    void settle() override { TypedField::settle(); }
    std::optional<QDate> step(const QDate &day, int size, int direction) const override;
};

class cFirmPaneFahrtenbuch : public EditorPane<cFirma> {
public:
    explicit cFirmPaneFahrtenbuch(const RecordEditor<cFirma> &editor);

    bTabPanel TPFahrtenbuch;
    cTextFieldYear EFErstesGeschJahr;
};
