#include "business/exchange/offeneuebergabe.h"

#include "core/json.h"
#include "core/transferrecords.h"
#include "database/apppreferences.h"

// By which markAsExported() finds a line again.
template <typename Line>
static auto keptOf(Line &line)
{
    return std::tie(line.buchungID, line.belegNr, line.konto, line.steuerSatz, line.summeSW, line.summeFW,
                    line.kurs, line.faktor, line.waehrung, line.kostenstelle1, line.kostenstelle2,
                    line.bemerkung, line.buchungExport);
}

static QVariantList toList(RowId trip, const cBuchungsliste &line)
{
    return std::apply([trip](const auto &...values) { return QVariantList{trip, values...}; }, keptOf(line));
}

static cBuchungsliste fromList(const QVariantList &list)
{
    cBuchungsliste line;
    qsizetype place = 0;
    std::apply(
        [&](auto &...values) {
            ((values = list.value(++place).value<std::remove_cvref_t<decltype(values)>>()), ...);
        },
        keptOf(line));
    return line;
}

std::optional<QString> OffeneUebergabe::stored(ErrorList &errors) const
{
    const QString text = appPreference(m_context.GetDB(), key());
    if (!text.isEmpty() || m_context.GetDB().errorMessage().isEmpty())
        return text;
    m_context.GetDB().addError(errors);
    return {};
}

bool OffeneUebergabe::load(ErrorList &errors)
{
    const std::optional<QString> text = stored(errors);
    if (!text)
        return false;
    const Dictionary content = objectFromJson(*text).value_or(Dictionary());
    m_text = *text;
    m_seit = mString::ConvertSQLStringToDateTime(content.text(u"seit"_s));
    m_buchungen.clear();
    for (const QVariant &line : content.value(u"buchungen"_s).toList())
        m_buchungen[line.toList().value(0).toLongLong()].push_back(fromList(line.toList()));
    return true;
}

QString OffeneUebergabe::reisen(ErrorList &errors) const
{
    Selection trips;
    trips.among(u"Reise_id"_s, m_buchungen.keys());
    return reisenamen(m_context, trips, errors);
}

// Each text is another one, also without bookings: so it shows that somebody has handed over meanwhile.
bool OffeneUebergabe::store(const ExportierteBuchungen &bookings, ErrorList &errors)
{
    QVariantList lines;
    for (auto trip = bookings.cbegin(); trip != bookings.cend(); ++trip)
        for (const cBuchungsliste &line : *trip)
            lines << QVariant(toList(trip.key(), line));
    const QDateTime now = mDateTime::GetCurrentDateTime();
    const QString text = toJson(QVariant::fromValue(Dictionary{{u"nummer"_s, newTransferId()},
                                                               {u"seit"_s, mDateTime::GetSQLDateTime(now)},
                                                               {u"buchungen"_s, lines}}));

    Transaction transaction(m_context.GetDB(), errors);
    if (!transaction.isOpen())
        return false;
    const std::optional<QString> before = stored(errors);
    if (!before)
        return false;
    if (*before != m_text)
        return fail(errors, u"Inzwischen hat jemand anders Buchungen übermittelt. Bitte exportieren Sie noch "
                            "einmal!"_s);
    if (!setAppPreference(m_context.GetDB(), key(), text))
        return m_context.GetDB().addError(errors);
    if (!transaction.commit())
        return false;
    m_text = text;
    m_seit = now;
    m_buchungen = bookings;
    return true;
}

// Both at once: a program that ends in between would ask about bookings that are marked, or forget the
// others.
bool OffeneUebergabe::settle(const ExportierteBuchungen &taken, const ExportierteBuchungen &others,
                             ErrorList &errors)
{
    Transaction transaction(m_context.GetDB(), errors);
    if (!transaction.isOpen() || !markAsExported(m_context, taken, errors))
        return false;
    ErrorList ignored; // who has handed over since was asked about the others
    store(others, ignored);
    return transaction.commit();
}
