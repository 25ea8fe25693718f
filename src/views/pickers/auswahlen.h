// The windows in which one record of a kind is chosen.
#pragma once

#include "business/journeys/fahrtvorlage.h"
#include "business/masterdata/land.h"
#include "business/trips/reise.h"
#include "business/trips/reisevorlage.h"
#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "content/pickerwindow.h"

// A driver or traveller.
class wAssistFahrer : public PickerWindow<cFahrer> {
public:
    explicit wAssistFahrer(const PickerCall &call);
};

// A vehicle in use.
class wAssistFahrzeug : public PickerWindow<cFahrzeug> {
public:
    explicit wAssistFahrzeug(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};

// The trips that a receipt can still go into: they are not exported, and end on its day, "Datum", or later.
class wAssistReisen : public PickerWindow<cReise> {
public:
    explicit wAssistReisen(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};

// A template for journeys: of one vehicle, whose number stands in the parameter "Fahrzeug", or of all.
class wAssistFahrtvorlage : public PickerWindow<cFahrtVorlage> {
public:
    explicit wAssistFahrtvorlage(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};

// A template for trips.
class wAssistReisevorlage : public PickerWindow<cReiseVorlage> {
public:
    explicit wAssistReisevorlage(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};

// A country that the menus don't offer, since it is deactivated; the caller activates the chosen one. The
// parameters "von" and "bis" ask for those valid in between, "ohne" names countries that it has already.
class wAssistLand : public PickerWindow<cLand> {
public:
    explicit wAssistLand(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};
