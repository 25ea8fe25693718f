// The currencies of a firm: their page and their editor.
#pragma once

#include "business/firm/waehrung.h"
#include "content/listpage.h"
#include "content/recordeditor.h"
#include "ui/buttons.h"

// The currencies of a firm with their rates, which can all be brought up to date at once.
class wWaehrungenVerwaltung : public ListPage<cWaehrung> {
public:
    explicit wWaehrungenVerwaltung(const PageCall &call);

protected:
    std::vector<cWaehrung> records(ErrorList &errors) override;
    Question deleteQuestion(int count) const override;
    void beforeDelete(std::vector<RowId> &ids) override;

private:
    void updateRates();

    RowId m_standard = 0;
};

// Edits a currency. Below the fields stands what they mean: "1,071234 USD = 1 CHF".
class wWaehrungBearbeiten : public RecordEditor<cWaehrung> {
public:
    explicit wWaehrungBearbeiten(const EditorCall &call);

    bTextField EFISOCode, EFName, EFZeichen;
    cTextFieldNum EFKursFaktor, EFKurs;
    cPSCanvasButton CVBUpdateKurs{u"view-refresh"_s, u"Aktuellen Tageskurs abrufen"_s};
    bLabel STInfo;

protected:
    void GetFields() override;

private:
    void SetInfo();
    void UpdateWaehrung();

    const QString m_standard;
};
