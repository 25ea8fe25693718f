#include "business/masterdata/blz.h"

#include "core/programfolders.h"
#include "database/database.h"

#include <QStandardPaths>
#include <algorithm>

// One that the office has made comes first: an update replaces what came with the program.
static QString directoryFile()
{
    const QString own = QStandardPaths::locate(QStandardPaths::GenericDataLocation, u"Verdanix/Blz.sdb"_s);
    return own.isEmpty() ? templateFolder() + u"/Blz.sdb"_s : own;
}

static std::vector<cBlz> selectBanks(ErrorList &errors, const QString &clauses, const QVariantList &values)
{
    ErrorList causes;
    const auto directory = Database::open(directoryFile(), {}, Database::ReadOnly, causes);
    const Rows rows = directory ? directory->select(u"SELECT _rowid, Blz, Bezeichnung, Plz, Ort, BIC "
                                                    "FROM BLZ WHERE "_s +
                                                        clauses,
                                                    values)
                                : Rows();
    if (!rows.ok())
        fail(errors, u"Das Verzeichnis der Banken 'Blz.sdb' konnte nicht gelesen werden!"_s);
    std::vector<cBlz> banks;
    for (const Rows::Row row : rows) {
        banks.push_back({row.value(0).toLongLong(), row.value(1).toString(), row.value(2).toString(),
                         row.value(3).toString(), row.value(4).toString(), row.value(5).toString()});
    }
    return banks;
}

std::vector<cBlz> cBlz::GetList(ErrorList &errors, const QString &text, Country country)
{
    QString where = u"LdrKz = ?1"_s;
    QVariantList values{int(country)};
    if (!text.isEmpty()) {
        where = u"(LdrKz = ?1 OR ?1 = 0) AND "
                "(Blz LIKE ?2 OR Plz LIKE ?2 OR Bezeichnung LIKE ?3 OR Ort LIKE ?3)"_s;
        values << text + u'%' << u'%' + text + u'%';
    }
    return selectBanks(errors, where + u" ORDER BY Blz"_s, values);
}

std::optional<cBlz> cBlz::GetObject(ErrorList &errors, const QString &blzOrBic, Country country)
{
    // Of eight characters a BIC names the whole bank, whatever its branches add.
    const qsizetype before = errors.size();
    const auto found = selectBanks(
        errors,
        u"(LdrKz = ?1 OR ?1 = 0) AND (Blz = ?2 OR SUBSTR(BIC, 1, MAX(8, LENGTH(?2))) = UPPER(?2)) "
        "ORDER BY Blz = ?2 DESC, _rowid"_s,
        {int(country), blzOrBic});
    if (found.empty()) {
        if (errors.size() == before)
            fail(errors, u"Die Bank '%1' ist im Verzeichnis der Banken nicht vorhanden!"_s.arg(blzOrBic));
        return {};
    }
    const QString &code = found.front().blz;
    if (code != blzOrBic && std::ranges::any_of(found, [&](const cBlz &bank) { return bank.blz != code; })) {
        fail(errors, u"Zur BIC '%1' gehören mehrere Bankleitzahlen!"_s.arg(blzOrBic));
        return {};
    }
    return found.front();
}
