// Edits a currency. Below the fields stands what they mean: "1,071234 USD = 1 CHF".
#pragma once

#include "business/firm/waehrung.h"
#include "content/recordeditor.h"
#include "ui/buttons.h"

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
