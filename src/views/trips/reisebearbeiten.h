// Edits a trip. Each pane is an EditorPane<cReise>, which reads and writes the window's own trip:
//
//     cEditReiseGrundlagen::cEditReiseGrundlagen(const RecordEditor<cReise> &editor) : EditorPane(editor) …
//
// It becomes a member here and gets a row in setPanes().
//
// A trip that was made from journeys is handed over as a new one:
//
//     openEditor(Content::Reisen, toEdit(Access::Reisen, 0), context, 0, this,
//                {{reiseKey, QVariant::fromValue(trip)}}); // a std::shared_ptr<cReise>
#pragma once

#include "business/trips/doppeltebelege.h"
#include "views/trips/editreisebelege.h"
#include "views/trips/editreisebericht.h"
#include "views/trips/editreisedaten.h"
#include "views/trips/editreisefahrzeugdaten.h"
#include "views/trips/editreisegrundlagen.h"
#include "views/trips/editreisetagesangaben.h"
#include "views/trips/editreisevorschuss.h"

#include <QTimer>

class Pauschalen;
struct Reisesaetze;

class wReiseBearbeiten : public PaneEditor<cReise> {
public:
    explicit wReiseBearbeiten(const EditorCall &call);

    cEditReiseDaten Daten{*this};
    cEditReiseFahrzeugdaten Fahrzeugdaten{*this};
    cEditReiseTagesangaben Tagesangaben{*this};
    cEditReiseBelege Belege{*this};
    cEditReiseVorschuss Vorschuss{*this};
    cEditReiseGrundlagen Grundlagen{*this};
    cEditReiseBericht Bericht{*this};
    using PaneEditor::panes;
    bLabel STAuszahlung, STHinweise; // of the trip as it is entered
    bPushButton PBAttachment{u"Anhänge..."_s};

protected:
    void newRecord() override;
    bool loadRecord(RowId id, ErrorList &errors) override;
    bool confirmSave() override;
    RowId saveRecord(ErrorList &errors) override;
    QWidget *missing() override { return Daten.missing(); }
    void saved(RowId id) override;
    void GetFields() override;
    void entered() override;

private:
    void showAuszahlung();
    double bekannteAuszahlung(const cReise &trip, Reisesaetze rates) const;
    bool confirmAuszahlung();

    QTimer m_pause; // in typing
    DoppelteBelege m_doppelt;
    std::shared_ptr<const Pauschalen> m_bekannt; // by which the user knows the payout
};
