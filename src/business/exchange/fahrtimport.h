// Makes journeys of the rows of a text file. Each goes on where the vehicle's last one ended, and brings
// along the driver, the vehicle and the receipt types that the firm lacks.
#pragma once

#include "business/exchange/recordimport.h"
#include "business/journeys/fahrt.h"

class FahrtImport : public RecordImport {
public:
    FahrtImport(const iQueryContext &context, const cImport &definition,
                const std::vector<TextFieldName> &fields, Decimals decimals);

    bool confirm(const cImportRow &row, ErrorList &errors) override;
    bool save(const cImportRow &row, ErrorList &errors) override;
    std::vector<Belegkonto> accounts(const cImportRow &row) const override;
    const cImportRow *refusedBefore(const cImportRow &row) override;
    ImportNotes notes() const override;

    // What a row says of its journey. A vehicle that the firm lacks is a new one, the same for all rows.
    struct Readings {
        std::optional<double> departure, arrival, distance;
    };
    std::shared_ptr<cFahrzeug> vehicle(const cImportRow &row, ErrorList &errors);
    bool hasDay(const cImportRow &row) const; // if only a mistyped one; titles and sums have none
    std::optional<QDateTime> start(const cImportRow &row, ErrorList &errors) const;
    std::optional<Readings> readings(const cImportRow &row, ErrorList &errors) const;

private:
    std::shared_ptr<cFahrzeug> findVehicle(RowId number, const QString &plate, ErrorList &errors) const;
    std::shared_ptr<cFahrer> driver(const cImportRow &row, ErrorList &errors);
    std::shared_ptr<cFahrer> findDriver(const QString &matchcode, QString vorname, QString name,
                                        ErrorList &errors) const;
    bool isReadable(const cImportRow &row, int place, bool isRead, TextKind kind, ErrorList &errors) const;
    std::optional<QDateTime> moment(const cImportRow &row, int day, int time, QDate withoutDay,
                                    ErrorList &errors) const;
    bool setTimes(cFahrt &journey, const cImportRow &row, ErrorList &errors) const;
    double setReadings(cFahrt &journey, const cFahrzeug *vehicle, const cImportRow &row,
                       ErrorList &errors) const;
    void addStop(cFahrt &journey, const cImportRow &row) const;
    void setNamed(cFahrt &journey, const std::shared_ptr<cFahrzeug> &vehicle,
                  const std::shared_ptr<cFahrer> &driver) const;
    bool saveWithBelegarten(cFahrt &journey, ErrorList &errors);
    bool saveJourney(const cImportRow &row, const std::shared_ptr<cFahrzeug> &named, ErrorList &errors);
    bool leavesGap(const cFahrzeug &vehicle, const cImportRow &row) const;

    const int m_fahrzeug, m_kennzeichen, m_matchcode, m_vorname, m_name;
    const int m_datumVon, m_uhrzeitVon, m_datumBis, m_uhrzeitBis, m_letzteAenderung;
    const int m_abfahrt, m_ankunft, m_gefahren;
    const int m_zwPlz, m_zwOrt, m_zwStrasse;
    // By what the rows call them.
    QHash<std::pair<RowId, QString>, std::shared_ptr<cFahrzeug>> m_vehicles;
    QHash<QStringList, std::shared_ptr<cFahrer>> m_drivers;
    QHash<const cFahrzeug *, double> m_leftOver;         // of the distances, behind the last reading
    QHash<const cFahrzeug *, const cImportRow *> m_gaps; // the first of their journeys that was refused
    QHash<const cFahrzeug *, ErrorList> m_refused;       // what the user said of new ones
    int m_withoutArrival = 0;                            // journeys that have lost their time of departure
};
