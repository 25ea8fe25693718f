#include "business/trips/reise.h"

const FieldTable &cReise::fields() const
{
    using R = cReise;
    using S = Strecke;
    using A = cAdresse;
    using U = Uebersteuerung;
    constexpr auto way = &R::strecke;
    static const FieldTable table("REISE", "",
                                  {field<&R::reise_id>("Reise_id"),
                                   field<&R::reiseNr>("ReiseNr"),
                                   field<&R::entwurf>("Entwurf"),
                                   field<&R::status>("Status"),
                                   field<&R::fahrzeug>("Fahrzeug_id"),
                                   field<&R::kennzeichen>("Kennzeichen"),
                                   field<&R::fahrer>("PersNr_id"),
                                   field<&R::fahrerName>("PersName"),
                                   field<&R::fahrerStatus>("PersStatus"),
                                   field<&R::mitfahrer>("Mitfahrer"),
                                   field<&R::art>("Art"),
                                   field<&R::fahrzeugStatus>("Fahrzeugstatus"),
                                   field<&R::fahrzeugart>("Fahrzeugart"),
                                   field<&R::auswahlfahrzeug>("AuswahlFahrzeug"),
                                   field<&R::vorlagetext>("Vorlagetext"),
                                   field<&R::kostenstelle>("Kostenstelle"),
                                   field<&R::datumvon>("DatumVon"),
                                   field<&R::datumbis>("DatumBis"),
                                   field<&R::kmreiseabfahrt>("KmStandAbfahrt"),
                                   field<&R::kmreiseankunft>("KmStandAnkunft"),
                                   field<&R::kmreiseges>("KmGefahren"),
                                   field<&R::kmPrivat>("KmPrivat"),
                                   field<&R::kmArbeit>("KmArbeit"),
                                   field<way, &S::start, &A::plz>("StartPlz"),
                                   field<way, &S::start, &A::ort>("StartOrt"),
                                   field<way, &S::start, &A::strasse>("StartStrasse"),
                                   field<way, &S::ziel, &A::plz>("ZielPlz"),
                                   field<way, &S::ziel, &A::ort>("ZielOrt"),
                                   field<way, &S::ziel, &A::strasse>("ZielStrasse"),
                                   field<&R::ziellandID>("ZielLandID"),
                                   field<way, &S::zwischenziel>("Zwischenziel"),
                                   field<&R::grundderreise>("GrundDerReise"),
                                   field<&R::notizen>("Notizen"),
                                   field<&R::modusUEKosten>("UEAbrechnung"),
                                   field<&R::modusSachbezug>("SBAbrechnung"),
                                   field<&R::kilometergeld, &U::satz>("UebersteuerungKMP"),
                                   field<&R::kilometergeld, &U::erlauben>("UebersteuerungKMP_erlauben"),
                                   field<&R::uebernachtung, &U::satz>("UebersteuerungUEP"),
                                   field<&R::uebernachtung, &U::erlauben>("UebersteuerungUEP_erlauben"),
                                   field<&R::verpflegung, &U::satz>("UebersteuerungVP"),
                                   field<&R::verpflegung, &U::erlauben>("UebersteuerungVP_erlauben")});
    return table;
}

static const QStringList ofTrip{u"Firma_id"_s, u"Reise_id"_s};

const ChildTable<cTagespauschale> &cTagespauschale::table()
{
    using T = cTagespauschale;
    static const ChildTable<T> table(
        "TAGESPAUSCHALE", ofTrip,
        {child<&T::datum>("Datum"), child<&T::abwesenheit>("Abwesenheit"),
         child<&T::verpflegung>("Verpflegung"), child<&T::kuerzungPauschal>("KuerzungPauschal"),
         child<&T::vPauschale>("VPauschale"), child<&T::uePauschale>("UEPauschale"),
         child<&T::vLand>("VLand"), child<&T::ueLand>("UELand"), child<&T::uePrivat>("UEPrivat"),
         child<&T::grenzeHin>("GrenzeHin"), child<&T::grenzeZurueck>("GrenzeZurueck")});
    return table;
}

const ChildTable<cReiseFahrt> &cReiseFahrt::table()
{
    using F = cReiseFahrt;
    static const ChildTable<F> table(
        "REISEFAHRT", ofTrip, {child<&F::fahrt_id>("Fahrt_id"), child<&F::fahrzeug_id>("Fahrzeug_id")});
    return table;
}

const ChildTable<cVorschuss> &cVorschuss::table()
{
    using V = cVorschuss;
    using S = V::Seite;
    static const ChildTable<V> table(
        "VORSCHUSS", ofTrip,
        {child<&V::erhalten, &S::datum>("DatumErhalten"),
         child<&V::erhalten, &S::betragSW>("BetragErhaltenSW"),
         child<&V::erhalten, &S::betragFW>("BetragErhaltenFW"),
         child<&V::erhalten, &S::waehrung>("WaehrungErhalten"), child<&V::erhalten, &S::kurs>("KursErhalten"),
         child<&V::erhalten, &S::faktor>("FaktorErhalten"), child<&V::zurueck, &S::datum>("DatumZurueck"),
         child<&V::zurueck, &S::betragSW>("BetragZurueckSW"),
         child<&V::zurueck, &S::betragFW>("BetragZurueckFW"),
         child<&V::zurueck, &S::waehrung>("WaehrungZurueck"), child<&V::zurueck, &S::kurs>("KursZurueck"),
         child<&V::zurueck, &S::faktor>("FaktorZurueck"), child<&V::notiz>("Notizen")});
    return table;
}
