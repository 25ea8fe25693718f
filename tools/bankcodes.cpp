// Makes the directory of banks "Blz.sdb" from tables, and replaces an older one:
//
//     bankcodes FILE TABLE...
//
// A table is a text in UTF-8 with tabs between its columns, as every spreadsheet writes it. Its first line
// names the columns "Land" (DE, AT or CH), "Blz", "Bezeichnung", "Plz", "Ort" and "BIC", in any order; others
// don't matter, nor do lines that begin with "#". The programs look for the file in
// "/usr/local/share/Verdanix", or "~/.local/share/Verdanix" for one user, and then in their own folder
// "Vorlagen", which belongs to the package.
#include "core/numbers.h"
#include "newdatabase.h"
#include "rules/rules.h"
#include "table.h"

#include <QCoreApplication>

static void addBank(Database &directory, const Dictionary &row)
{
    const Country country = countryOf(row.text(u"Land"_s));
    const qsizetype digits = country == Country::Germany ? 8 : 5;
    const QString code = row.text(u"Blz"_s).rightJustified(digits, u'0'); // spreadsheets drop leading zeros
    if (country == Country::None || code.size() != digits || !mString::IsStringNumeric(code))
        throw SystemException(u"%1 %2?"_s.arg(row.text(u"Land"_s), code));
    if (!directory.execute(
            u"INSERT INTO BLZ (Blz, Bezeichnung, Plz, Ort, BIC, LdrKz) VALUES (?, ?, ?, ?, ?, ?)"_s,
            {code, row.text(u"Bezeichnung"_s), row.text(u"Plz"_s), row.text(u"Ort"_s), row.text(u"BIC"_s),
             int(country)}))
        throw SystemException(directory.errorMessage());
}

static void addBanks(Database &directory, const QStringList &tables)
{
    directory.execute(u"CREATE TABLE BLZ (_rowid INTEGER PRIMARY KEY, Blz VARCHAR, Bezeichnung VARCHAR, "
                      "Plz VARCHAR, Ort VARCHAR, BIC VARCHAR, LdrKz INTEGER)"_s);
    directory.execute(u"CREATE INDEX idx_blz ON BLZ (Blz)"_s);
    const QStringList columns{u"Land"_s, u"Blz"_s, u"Bezeichnung"_s, u"Plz"_s, u"Ort"_s, u"BIC"_s};
    for (const QString &table : tables) {
        for (const Dictionary &row : readTable(table, columns))
            addBank(directory, row);
    }
}

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() < 3) {
        qInfo("bankcodes FILE TABLE...");
        return 2;
    }
    return makeDatabase(arguments[1], [&](const std::shared_ptr<Database> &directory) {
        addBanks(*directory, arguments.mid(2));
    });
}
