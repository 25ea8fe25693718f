#include "business/receipts/beleg.h"

const FieldTable &cBeleg::fields() const
{
    using B = cBeleg;
    static const FieldTable table("BELEG", "",
                                  {field<&B::reise_id>("Reise_id"),
                                   field<&B::source_id>("Source_id"),
                                   field<&B::source>("Source"),
                                   field<&B::datum>("Datum"),
                                   field<&B::gruppe>("Gruppe"),
                                   field<&B::gruppeNr>("GruppeNr"),
                                   field<&B::belegNr>("BelegNr"),
                                   field<&B::referenz>("Referenz"),
                                   field<&B::belegtext>("Text"),
                                   field<&B::bewPersonen>("BewPersonen"),
                                   field<&B::menge>("TankMenge"),
                                   field<&B::einheit>("TankEinheit"),
                                   field<&B::bahnCard>("BahnCard"),
                                   field<&B::hotelAnkunft>("HotelAnkunft"),
                                   field<&B::hotelTage>("HotelTage"),
                                   field<&B::zahlungsart>("Zahlungsart"),
                                   field<&B::steuersatz>("Steuersatz"),
                                   field<&B::betrag>("Betrag"),
                                   field<&B::summeSW>("SummeSW"),
                                   field<&B::summeFW>("SummeFW"),
                                   field<&B::waehrung>("Waehrung"),
                                   field<&B::kurs>("Kurs"),
                                   field<&B::faktor>("Faktor"),
                                   field<&B::kostenstelle>("Kostenstelle"),
                                   field<&B::notiz>("Notizen"),
                                   field<&B::keinBeleg>("KeinBeleg"),
                                   field<&B::keinePauschale>("KeinePauschale"),
                                   field<&B::belegArt>("Beleg_Art")});
    return table;
}
