// The logbook: at the left its vehicles, beside them the journeys of those that are chosen, or of all, and
// below what belongs to the selected journey. The filter can show how each journey was before its
// corrections.
#pragma once

#include "business/masterdata/formularnt.h"
#include "business/vehicles/fahrzeug.h"
#include "content/listpage.h"
#include "views/journeys/fahrtenhistorie.h"
#include "views/journeys/filterfahrt.h"

class wFahrtenVerwaltung : public LongListPage<FahrtZeile> {
public:
    explicit wFahrtenVerwaltung(const PageCall &call);

    void ContentInit() override;
    QString GetHeadText() const override;
    cFilterBase *GetFilter() override { return &filter; }

    cFilterFahrt filter;
    RecordRows<cFahrzeug> fahrzeuge;
    bListbox LBAuswahlFahrzeug{fahrzeuge};
    cFahrtenHistorie FH1;

protected:
    Selection selectionFor(const Dictionary &values) const override;
    QList<RowId> keys(ErrorList &errors) override;
    std::vector<FahrtZeile> records(const QList<RowId> &keys, ErrorList &errors) override;
    void showDetails() override;
    std::unique_ptr<SelectionSum> newSum() override;
    QDate dayOf(const FahrtZeile &journey) const override { return journey.datumvon.date(); }
    void showMonthOf(const FahrtZeile &journey) override;
    void updateContent() override;
    void ChangeViewStatus() override;

private:
    void addCommands();
    void addPrintCommands();
    void addOtherCommands();
    void addVehicleCommands();
    Question deleteQuestion(int count) const override; // says how many receipts go with them
    void deleteRows(const std::vector<RowId> &ids) override;
    void editAttachments(RowId id) override;
    bool isClosed(RowId id) const override;

    // Its vehicles, in fahrtenverwaltung_fahrzeuge.cpp.
    const cFahrzeug *vehicle() const; // when exactly one is chosen
    void loadVehicles();
    void selectVehicles();
    void vehiclesChosen();
    void editVehicle(RowId id);

    void followFilter();
    void paintGroup(QPainter &painter, QRect place, int row);
    bool leaveProtokoll();
    bool canMakeTrip() const;

    void BatchChange();
    void EditKmStand();
    std::vector<std::shared_ptr<cFahrt>> selectedJourneys(ErrorList &errors);
    void MarkAsPrinted(bool printed);
    void Print(cFormularNT::Gruppe forms);
    bool hasBelege(); // the journeys that are listed
    void ReiseErstellen();
    void ShowReise();
    void ShowLetzteFahrt();

    struct View {
        bool protokoll = false, chronologisch = true, historisch = false;
        bool operator==(const View &) const = default;
    };
    View m_view; // as the filter was when the list was loaded
    bool m_loadsVehicles = false;
    std::vector<int> m_groups; // where each ends; none when every other row is shaded
};
