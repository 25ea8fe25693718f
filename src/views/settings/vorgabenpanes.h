// The panes of the defaults that a firm sets for its trips and its logbook.
#pragma once

#include "business/firm/vorgaben.h"
#include "business/journeys/fahrtvorlage.h"
#include "business/masterdata/formularnt.h"
#include "business/trips/reisevorlage.h"
#include "content/fahrerfeld.h"
#include "content/paneeditor.h"

#include <deque>

using VorgabenOwner = RecordOwner<cVorgaben>;

// What a new trip and a new journey start with, as far as it is the same for both.
template <class Vorlage>
class EditAllgemein : public EditorPane<cVorgaben> {
public:
    bLabel EditPaneName;
    cFahrerFeld EFFahrer{u""_s};
    PickerField<Vorlage> EFVorlage{&Vorlage::vorlagetext};
    bRadioButton RBAktuellerTag{u"Aktueller Tag"_s}, RBNaechsterTag{u"Nächster Tag"_s}, RBAnkunftLetzte;
    bCheckBox CBStartAdresse;

protected:
    EditAllgemein(const VorgabenOwner &owner, cVorgabenAllgemein cVorgaben::*part);

    template <class Value>
    auto member(Value cVorgabenAllgemein::*value) const
    {
        return [part = m_part, value](cVorgaben &defaults) -> Value & { return defaults.*part.*value; };
    }
    void GetFields() override;

private:
    cVorgabenAllgemein cVorgaben::*const m_part;
    RadioGroup m_startDatum{{RBNaechsterTag, cVorgabenAllgemein::Morgen},
                            {RBAnkunftLetzte, cVorgabenAllgemein::AnkunftDerLetzten},
                            {RBAktuellerTag, cVorgabenAllgemein::Heute}};
};

class cEditAllgemeinRK : public EditAllgemein<cReiseVorlage> {
public:
    explicit cEditAllgemeinRK(const VorgabenOwner &owner);

    bPopupMenu PMUebernachtung;
    bCheckBox CBExportMark{u"Reise automatisch als exportiert markieren"_s};
    bCheckBox CBFrageExportMark{u"Aktion erfragen"_s};
    bCheckBox CBFrageBrummiRegel{u"Brummi-Regel anwenden (für Reisen ab 01.01.2014)"_s};

protected:
    void GetFields() override;
};

class cEditAllgemeinFB : public EditAllgemein<cFahrtVorlage> {
public:
    explicit cEditAllgemeinFB(const VorgabenOwner &owner);

    bCheckBox CBStartSetzen{u"Letztes Ziel als neuen Startpunkt übernehmen"_s};
    bCheckBox CBReiseBearbeiten{u"Bei gesetzter Option \"Reise erstellen\" die angelegte Reise bearbeiten"_s};
    bCheckBox CBFrageReiseBearbeiten{u"Aktion erfragen"_s};
};

// Which parts of a report are ticked when it is printed.
class EditBericht : public EditorPane<cVorgaben> {
public:
    bLabel EditPaneName;
    std::deque<bCheckBox> CBBericht;

protected:
    EditBericht(const VorgabenOwner &owner, const QString &title, cFormularNT::Gruppe forms,
                cVorgabenBericht cVorgaben::*part);
    void GetFields() override;
    bool SetFields() override;

private:
    cVorgabenBericht cVorgaben::*const m_part;
};

class cEditBerichtRK : public EditBericht {
public:
    explicit cEditBerichtRK(const VorgabenOwner &owner);
};

class cEditBerichtFB : public EditBericht {
public:
    explicit cEditBerichtFB(const VorgabenOwner &owner);

    bCheckBox CBDruckMark{u"Fahrten automatisch als gedruckt markieren"_s};
    bCheckBox CBFrageDruckMark{u"Aktion erfragen"_s};
};

// A firm that has not chosen yet wants all parts of its reports.
void completeReports(cVorgaben &defaults);
