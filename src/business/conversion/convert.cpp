#include "business/conversion/convert.h"

#include "business/conversion/delivered.h"
#include "business/conversion/olddatabase.h"
#include "business/conversion/steps.h"
#include "core/log.h"
#include "core/progress.h"
#include "core/session.h"
#include "database/convertdatabase.h"
#include "database/copy.h"
#include "database/maintenance.h"
#include "database/opendatabase.h"
#include "database/schema.h"
#include "database/serverconnection.h"
#include "database/transaction.h"
#include "persistence/firmcache.h"

#include <QFileInfo>
#include <QScopeGuard>

namespace {

void logStep(const QString &step)
{
    systemLog(LogNotice, step);
}

// Within the display of the whole conversion, for what has one of its own.
struct Share : Progress {
    explicit Share(Progress &whole) : whole(whole) {}
    void refresh() override { whole.goOn(); }

    Progress &whole;
};

bool backUp(Database &business, const QString &target, ErrorList &errors, Progress &progress)
{
    if (const auto *server = mOpenDatabase::databaseConnectionInfo()) {
        if (business.execute(u"BACKUP NOW "_s + quotedText(server->database)))
            return true;
        business.addError(errors);
        return fail(errors, u"Fehler beim Erstellen der Sicherheitskopie:"_s);
    }
    if (target.isEmpty())
        return true;
    logStep(u"  backup"_s);
    Share share(progress);
    return copyDatabase(business, target, errors, share);
}

// Many tables of earlier versions have the columns of a new one in another order, or mind letter case.
void adoptNewLayout(OldDatabase &database, ErrorList &errors)
{
    const auto created = Database::open(u":memory:"_s, {}, Database::Create, errors);
    if (!created || !mOpenDatabase::CreateTablesSQLite(*created, errors))
        throw DatabaseException(DatabaseException::Load);
    for (const Rows::Row table : created->select(
             u"SELECT name, sql FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'"_s))
        database.adoptLayout(table.text(u"name"_s), table.text(u"sql"_s));
}

bool changeTables(Database &business, int version, ErrorList &errors, Progress &progress)
try {
    OldDatabase database(business, errors);
    database.makePlain();
    for (; version < schemaVersion; ++version) {
        mConvertDatabase::RunStep(database, version);
        progress.step();
    }
    adoptNewLayout(database, errors);
    return true;
} catch (const DatabaseException &) {
    return false;
}

bool renewDelivered(ErrorList &errors, Progress &progress)
{
    if (!Session::current().templates)
        return true;
    logStep(u"  update system defaults"_s);
    auto &newProgress = Session::current().newProgress;
    const auto restore = qScopeGuard([&, before = newProgress] { newProgress = before; });
    newProgress = [&] { return std::make_unique<Share>(progress); };
    return mConvertDatabase::RenewDelivered(errors);
}

bool convertWithin(Database &business, ErrorList &errors, Progress &progress)
{
    const int version = mConvertDatabase::SchemaVersion(business);
    if (version == schemaVersion)
        return true; // another program was faster
    if (version < 1 || version > schemaVersion)
        return fail(errors, u"Fehler beim Aktualisieren der Datenbankstruktur!"_s);
    logStep(u"  drop indices"_s);
    if (!mOpenDatabase::DropAllIndicesSQLite(business, errors) ||
        !changeTables(business, version, errors, progress))
        return false;
    logStep(u"  create indices"_s);
    if (!mOpenDatabase::CreateIndizesSQLite(business, errors))
        return false;
    firmsChanged();
    return renewDelivered(errors, progress) && mConvertDatabase::SetAbwesenheiten(errors);
}

bool convert(Database &business, const QString &backup, ErrorList &errors, Progress &progress)
{
    if (!backUp(business, backup, errors, progress))
        return false;
    logStep(u"  start transaction"_s);
    Transaction transaction(business, errors);
    if (!transaction.isOpen())
        return false;
    if (!convertWithin(business, errors, progress)) {
        logStep(u"  rollback transaction"_s);
        return false;
    }
    logStep(u"  commit transaction"_s);
    if (!transaction.commit())
        return false;
    logStep(u"  vacuum database"_s);
    ErrorList unseen; // the file is larger than need be then
    if (business.execute(u"VACUUM"_s))
        mDatabaseZephon::SQLiteDoCheckpoint(business, unseen);
    return true;
}

} // namespace

// Without the delivered database, what came with the program stays as it is.
bool mConvertDatabase::Convert_Travel(ErrorList &errors, const QString &backup)
{
    const auto close = qScopeGuard([] { mOpenDatabase::Close_Template(); });
    if (!mOpenDatabase::Open_Local_Template(errors)) {
        mOpenDatabase::Close_Template();
        Session::current().showAlert(u"Die Vorlagendatenbank konnte nicht geöffnet werden!"_s,
                                     u"Die Druckformulare sowie Import- und Exportdefinitionen können nicht "
                                     "aktualisiert werden."_s);
    }
    Database &business = *Session::current().business;
    const QString name = QFileInfo(business.path()).fileName();
    logStep(u"begin database update (%1) ..."_s.arg(name));
    const bool done =
        runWithProgress({.title = u"Datenbank aktualisieren..."_s,
                         .statistic = u"Noch verbleibende Aktionen: "_s,
                         .maximum = 40,
                         .canStop = false},
                        [&](Progress &progress) { return convert(business, backup, errors, progress); });
    logStep(u"... end database update (%1)"_s.arg(name));
    return done;
}
