#include "business/trips/buchungsliste.h"

const ChildTable<cBuchungsliste> &cBuchungsliste::table()
{
    using B = cBuchungsliste;
    static const ChildTable<B> table("BUCHUNGSLISTE", {u"Firma_id"_s, u"Reise_id"_s},
                                     {child<&B::konto_id>("Konto_id"),
                                      child<&B::kostenArt>("KostenArt"),
                                      child<&B::zeilenArt>("ZeilenArt"),
                                      child<&B::art>("Art"),
                                      child<&B::buchungID>("BuchungID"),
                                      child<&B::buchungExport>("BuchungExport"),
                                      child<&B::datum>("Datum"),
                                      child<&B::gruppe>("Gruppe"),
                                      child<&B::gruppeNr>("GruppeNr"),
                                      child<&B::belegNr>("BelegNr"),
                                      child<&B::referenz>("Referenz"),
                                      child<&B::buchungstext>("Text"),
                                      child<&B::konto>("Konto"),
                                      child<&B::steuerSatz>("Steuersatz"),
                                      child<&B::summeSW>("SummeSW"),
                                      child<&B::summeFW>("SummeFW"),
                                      child<&B::waehrung>("Waehrung"),
                                      child<&B::kurs>("Kurs"),
                                      child<&B::faktor>("Faktor"),
                                      child<&B::kostenstelle1>("Kostenstelle1"),
                                      child<&B::kostenstelle2>("Kostenstelle2"),
                                      child<&B::bemerkung>("Notizen")});
    return table;
}
