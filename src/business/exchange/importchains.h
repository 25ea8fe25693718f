// The journeys of a file by their vehicles and their start, as the logbook takes them: each departs at the
// reading at which the one before arrived.
#pragma once

#include "business/exchange/fahrtimport.h"

class ImportChains {
public:
    ImportChains(std::unique_ptr<FahrtImport> journeys, std::vector<cImportRow> &rows);

    // The user has changed a text or the mark of the row. What he entered of the readings decides on the
    // third one.
    void change(std::vector<cImportRow> &rows, int row);

    // Marks the readings anew, when nothing else than marks has changed; else it answers false.
    bool renew(std::vector<cImportRow> &rows) const;

    std::vector<int> order() const; // vehicle by vehicle

private:
    struct Journey {
        QStringList texts; // that it was read from
        QString vehicle;
        QDateTime start;
        FahrtImport::Readings readings;
    };
    using Chain = std::vector<int>;

    Journey journeyOf(const cImportRow &row);
    void keepPlaces(const std::vector<cImportRow> &rows, const Chain &chain);
    bool isBefore(int row, int other) const;
    void compute(cImportRow &row, const FahrtImport::Readings &before, FahrtImport::Readings &readings) const;
    void mark(std::vector<cImportRow> &rows, const Chain &chain) const;

    const std::unique_ptr<FahrtImport> m_import;
    const int m_departure, m_arrival;
    std::vector<Journey> m_journeys; // one for each row
    std::map<QString, Chain> m_chains;
};
