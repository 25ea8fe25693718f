// What steps do to the rows of a database, where one statement doesn't do. Each works on all firms.
#pragma once

class OldDatabase;

namespace mConvertDatabase {

using Migration = void(OldDatabase &);

Migration UpdateFirmen; // accounts
Migration UpdateKonten_1to2;
Migration UpdateKontenplan_6to7;
Migration UpdateKontenplan_8to9;
Migration UpdateHotelkonten_11to12;
Migration UpdateBelege_23to24;
Migration UpdateKonten_23to24;

Migration UpdateLand_12to13; // countries
Migration UpdateLand_13to14;
Migration UpdateReisen_13to14;
Migration UpdateLand_23to24;
Migration UpdateLand_24to25;

Migration SetPauschalen; // flat rates
Migration UpdatePauschalNamen;
Migration UpdatePauschaleAusland_12to13;
Migration UpdatePauschaleAusland_13to14;

Migration UpdateFahrten; // journeys and trips
Migration UpdateZwischenziele;
Migration UpdateKuerzungMahlzeiten;
Migration UpdateBuchungsliste_13to14;
Migration UpdateBuchungsliste_26to27;

Migration UpdateExportdefinitionen_12to13; // definitions of text files
Migration UpdateImportdefinitionen_13to14;
Migration UpdateExportdefinitionen_20to21;
Migration UpdateExportdefinitionen_23to24;
Migration UpdateOrdner;

} // namespace mConvertDatabase
