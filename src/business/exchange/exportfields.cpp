#include "business/exchange/exportfields.h"

#include "core/numbers.h"
#include "core/text.h"

#include <algorithm>
#include <array>
#include <map>

namespace {

struct Exportbereich {
    QString name, fields;
};

const std::array exportbereiche{
    Exportbereich{u"Buchungen"_s,
                  u"Firma_id Datum Gruppe GruppeNr BelegNr Nummernkreis Referenz Währung Text KontoSoll "
                  u"KontoHaben Betrag Kurs Steuersatz Kostenstelle1 Kostenstelle2 Bemerkung"_s},
    Exportbereich{u"Fahrten"_s,
                  u"Firma_id Art Fahrzeug_id Kennzeichen FahrerMatchcode FahrerName FahrerVorname "
                  u"Kostenstelle DatumVon UhrzeitVon DatumBis UhrzeitBis KmStandAbfahrt KmStandAnkunft "
                  u"KmGefahren FahrstrStartPlz FahrstrStartOrt FahrstrStartStrasse FahrstrZielPlz "
                  u"FahrstrZielOrt FahrstrZielStrasse Zwischenziel GrundDerFahrt Notizen LetzteAenderung"_s},
    Exportbereich{u"Fahrer"_s,
                  u"Firma_id Gruppe GruppeNr PersNr_id Matchcode Status Anrede Geschlecht Vorname Name "
                  u"Zusatz Strasse Strasse_Nr Plz Ort Land Postfach_Plz Postfach_Nr PfVerwenden Telefon "
                  u"Telefax Email Notizen BankName BankKonto BankBlz BankIban BankBic BankInhaber"_s},
    Exportbereich{u"Fahrzeuge"_s,
                  u"Firma_id FahrgstNr_id Kennzeichen Historisch Art Status AnfangKmStand Typ "
                  u"Typengenehmigung Leistung Kraftstoff Brief Hubraum Reifendruck Gesamtgewicht Nutzlast "
                  u"Tuev LetzterTuev Notizen"_s},
    Exportbereich{u"Fahrtvorlagen"_s,
                  u"Firma_id Vorlagetext Fahrzeug_id PersNr_id Art Kostenstelle KmGefahren FahrstrStartPlz "
                  u"FahrstrStartOrt FahrstrStartStrasse FahrstrZielPlz FahrstrZielOrt FahrstrZielStrasse "
                  u"Zwischenziel GrundDerFahrt"_s},
    Exportbereich{u"Reisevorlagen"_s,
                  u"Firma_id Vorlagetext Fahrzeug_id PersNr_id Art Kostenstelle KmGefahren ReiseStartPlz "
                  u"ReiseStartOrt ReiseStartStrasse ReiseZielPlz ReiseZielOrt ReiseZielStrasse ReiseZielLand "
                  u"Zwischenziel GrundDerReise"_s},
    Exportbereich{u"Länder"_s, u"Firma_id Name ISOCode Gruppe GueltigAb GueltigBis Status"_s},
    Exportbereich{u"Belege"_s,
                  u"Firma_id Datum Gruppe GruppeNr BelegNr Belegtext Steuersatz Betrag Abzug Währung Kurs "
                  u"Zahlungsart Kostenstelle Notiz TankenMenge TankenEinheit MitBahncard BewPersonen"_s},
    Exportbereich{u"Pauschalen"_s, u"Firma_id Ausland Art Typ Name Beschreibung Datum Satz Einheit"_s},
};

} // namespace

QStringList exportAreas()
{
    QStringList names;
    for (const Exportbereich &area : exportbereiche)
        names << area.name;
    return names;
}

QStringList exportFields(const QString &bereich)
{
    const auto area = std::ranges::find_if(
        exportbereiche, [&](const Exportbereich &area) { return sameText(area.name, bereich); });
    return area == exportbereiche.end() ? QStringList() : area->fields.split(u' ');
}

static std::multimap<int, QString> storedColumns(const cExport &definition)
{
    const QStringList stored = definition.zuordnung.split(u'\\');
    std::multimap<int, QString> columns;
    for (const QString &field : exportFields(definition.bereich)) {
        int column = -1;
        for (qsizetype i = 0; i + 1 < stored.size(); i += 2) {
            if (sameText(field, stored[i]))
                column = mString::iCDbl(stored[i + 1]);
        }
        if (column >= 0)
            columns.emplace(column, field);
    }
    return columns;
}

QStringList exportedFields(const cExport &definition)
{
    QStringList fields;
    for (const auto &[column, field] : storedColumns(definition))
        fields << field;
    return fields;
}

bool hasAllColumns(const cExport &definition)
{
    int next = 0;
    for (const auto &[column, field] : storedColumns(definition)) {
        if (column != next++)
            return false;
    }
    return next > 0;
}

void setExportedFields(cExport &definition, const QStringList &fields)
{
    QStringList stored;
    for (const QString &field : exportFields(definition.bereich))
        stored << field << QString::number(fields.indexOf(field));
    definition.zuordnung = stored.join(u'\\');
}
