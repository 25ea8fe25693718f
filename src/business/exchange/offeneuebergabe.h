// The bookings that accounting was given and hasn't answered yet. They stand in the database: after a lost
// connection, the end of the program or on another computer the next one learns of them before they go out
// twice.
//
//     OffeneUebergabe open(context);
//     if (open.load(errors) && !open.buchungen().isEmpty())
//         ask(open.seit());
//     …
//     if (open.store(bookings, errors))
//         send(bookings);
#pragma once

#include "business/trips/buchungsauswahl.h"

class OffeneUebergabe {
public:
    explicit OffeneUebergabe(const iQueryContext &context) : m_context(context) {}

    bool load(ErrorList &errors);
    const QDateTime &seit() const { return m_seit; }
    const ExportierteBuchungen &buchungen() const { return m_buchungen; }
    QString reisen(ErrorList &errors) const; // of these, as accounting shows them

    // In place of those that were loaded or stored last. False also when somebody else has handed over since.
    bool store(const ExportierteBuchungen &bookings, ErrorList &errors);

    // Marks what accounting has taken; only the others stay open.
    bool settle(const ExportierteBuchungen &taken, const ExportierteBuchungen &others, ErrorList &errors);

private:
    std::optional<QString> stored(ErrorList &errors) const;
    QString key() const { return u"Uebergabe_%1"_s.arg(m_context.GetFirmaID()); }

    const iQueryContext m_context;
    QString m_text; // as it stands in the database
    QDateTime m_seit;
    ExportierteBuchungen m_buchungen;
};
