// Edits a picture of the library, which comes from a file or is dropped here.
#pragma once

#include "business/masterdata/media.h"
#include "content/recordeditor.h"
#include "views/masterdata/bildansicht.h"

class wBildBearbeiten : public RecordEditor<cMedia> {
public:
    explicit wBildBearbeiten(const EditorCall &call);

    cBildAnsicht Ansicht;
    bTextField EFName;
    bCheckBox CBAlleFirmen{u"In allen Firmen sichtbar"_s};
    bTextField EFBreite, EFHoehe, EFFarbtiefe;
    bTextArea EFNotizen;
    bPushButton PBLoad{u"Bild angeben ..."_s};

protected:
    void GetFields() override;
    void SetFields() override;
    RowId concernedFirma() const override { return 0; } // pages of other firms may list it too

private:
    void choosePicture();
    void drop(const QMimeData &data);
    void take(const QImage &picture, const QString &file);
    void ShowParameter();
};
