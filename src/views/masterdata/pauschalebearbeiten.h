// Edits a flat rate and its rates through the years. Of one that comes with the system only these and the
// description can be changed.
#pragma once

#include "content/recordeditor.h"
#include "ui/buttons.h"
#include "views/masterdata/pauschalsatzliste.h"

#include <map>

struct Reisesaetze;

class wPauschaleBearbeiten : public RecordEditor<cPauschale> {
public:
    explicit wPauschaleBearbeiten(const EditorCall &call);

    bTextField EFName;
    bTextArea EFBeschreibung;
    bPopupMenu PMPauschaleTyp, PMAusland;
    cPSCanvasButton CVBLandNeu{u"Neues Land..."_s}, CVBLandBearbeiten{u"Land bearbeiten..."_s};
    cPauschalsatzListe LBPauschalsatz;
    bCheckBox CBSystem{u"System"_s};

protected:
    bool loadRecord(RowId id, ErrorList &errors) override;
    void GetFields() override;
    void SetFields() override;
    bool confirmSave() override;
    RowId saveRecord(ErrorList &errors) override;
    void opened() override;

private:
    void placeFields();
    void EnableEditFields();
    bool isForAllCountries() const;
    void loadCountries(const QString &chosen);
    void EditLand(RowId id);
    std::map<QDate, QDate> zeiten() const;
    bool isMoved() const;
    QDate firstChangedDay() const; // of trips that were paid by it
    void tellExported(const std::shared_ptr<const Reisesaetze> &before) const;

    const Country m_land;
    cPauschale m_stored; // as it was before, blank for a new one
};
