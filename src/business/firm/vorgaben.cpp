#include "business/firm/vorgaben.h"

#include "core/numbers.h"

QList<bool> cVorgabenBericht::GetBerichtAuswahl() const
{
    QList<bool> reports;
    if (!standardBericht.isEmpty()) {
        for (const QString &report : standardBericht.split(u';'))
            reports << mString::ConvertStringToBool(report);
    }
    return reports;
}

void cVorgabenBericht::SetBerichtAuswahl(const QList<bool> &reports)
{
    QStringList texts;
    for (const bool report : reports)
        texts << mBoolean::ConvertBoolToDBString(report);
    standardBericht = texts.join(u';');
}

const FieldTable &cVorgaben::fields() const
{
    constexpr auto journeys = &cVorgaben::fahrtenbuchAllg;
    constexpr auto logbook = &cVorgaben::fahrtenbuchBericht;
    constexpr auto trips = &cVorgaben::reisekostenAllg;
    using A = cVorgabenAllgemein;
    using B = cVorgabenBericht;
    static const FieldTable table(
        "VORGABEN", "",
        {field<journeys, &A::fahrerPersNr>("AL_FB_StandardFahrer"),
         field<journeys, &A::vorlageText>("AL_FB_StandardFahrt"),
         field<logbook, &B::standardBericht>("AL_FB_StandardBericht"),
         field<logbook, &B::druckMark>("AL_FB_DruckMark"),
         field<logbook, &B::frageDruckMark>("AL_FB_FrageDruckMark"),
         field<journeys, &A::reiseBearbeiten>("AL_FB_ReiseBearbeiten"),
         field<journeys, &A::frageReiseBearbeiten>("AL_FB_FrageReiseBearbeiten"),
         field<journeys, &A::startpunktSetzen>("AL_FB_StartpunktSetzen"),
         field<journeys, &A::startAdresse>("AL_FB_StartAdresse"),
         field<journeys, &A::startDatum>("AL_FB_StartDatum"),
         field<trips, &A::fahrerPersNr>("AL_RK_StandardFahrer"),
         field<trips, &A::vorlageText>("AL_RK_StandardReise"),
         field<&cVorgaben::reisekostenBericht, &B::standardBericht>("AL_RK_StandardBericht"),
         field<trips, &A::standardBerechnung>("AL_RK_StandardBerechnung"),
         field<trips, &A::startAdresse>("AL_RK_StartAdresse"),
         field<trips, &A::startDatum>("AL_RK_StartDatum"), field<trips, &A::brummiRegel>("AL_RK_BrummiRegel"),
         field<trips, &A::exportMark>("AL_RK_ExportMark"),
         field<trips, &A::frageExportMark>("AL_RK_FrageExportMark")});
    return table;
}

// A name that the firm doesn't know, as after a takeover, would one day mean somebody else.
bool cVorgaben::NewBeforeCheckSave(ErrorList &errors, bool)
{
    const Check c(*this, errors);
    const auto keepKnown = [&](QString &name, const char *table, const char *column) {
        if (!c.used(table, column, name))
            name.clear();
    };
    keepKnown(fahrtenbuchAllg.fahrerPersNr, "FAHRER", "PersNr_id");
    keepKnown(fahrtenbuchAllg.vorlageText, "FAHRTVORLAGE", "Vorlagetext");
    keepKnown(reisekostenAllg.fahrerPersNr, "FAHRER", "PersNr_id");
    keepKnown(reisekostenAllg.vorlageText, "REISEVORLAGE", "Vorlagetext");
    return true;
}
