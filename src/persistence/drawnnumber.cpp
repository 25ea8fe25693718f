#include "persistence/drawnnumber.h"

#include "persistence/convertnummer.h"

static std::optional<bool> isTaken(const cDatabaseTable &record, const QString &column, const QString &number)
{
    const auto others =
        count(record.CreateQuery(), record.fields(),
              {.where = column + u" = ? AND _rowid <> ?"_s, .values = {number, record.GetRowID()}});
    return others ? std::optional(*others > 0) : std::nullopt;
}

// Older files lack the group of some numbers.
bool DrawnNumber::draw(const cDatabaseTable &record, const QString &column, QString &number,
                       ErrorList &errors)
{
    auto next = cConvertNummer::Next(record.CreateQuery(), record.fields(), number);
    std::optional<bool> taken = next ? isTaken(record, column, next->Join()) : std::nullopt;
    while (taken.value_or(false)) {
        ++next->gruppeNr;
        taken = isTaken(record, column, next->Join());
    }
    if (!taken)
        return record.GetDB().addError(errors);
    number = m_number = next->Join();
    return true;
}

bool DrawnNumber::renew(const cDatabaseTable &record, const QString &column, QString &number,
                        ErrorList &errors)
{
    if (number.isEmpty() || number != m_number)
        return true;
    const auto taken = isTaken(record, column, number);
    if (!taken)
        return record.GetDB().addError(errors);
    return !*taken || draw(record, column, number, errors);
}
