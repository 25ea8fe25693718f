#include "business/conversion/migrations.h"
#include "business/conversion/olddatabase.h"
#include "core/text.h"

// The settings of a definition stand in one column and are known by their places.
static void rewriteDefinitions(OldDatabase &database, const QString &column,
                               const std::function<void(QStringList &items)> &change)
{
    database.rewrite(column.toUpper(), column, [&](const QString &text) {
        constexpr qsizetype most = 100; // else it is something that was never a definition
        QStringList items = mString::CLOBToArray(text);
        if (items.isEmpty() || items.size() > most)
            return text;
        change(items);
        return mString::ArrayToCLOB(items);
    });
}

static const QString off = u"false"_s;

void mConvertDatabase::UpdateExportdefinitionen_12to13(OldDatabase &database)
{
    rewriteDefinitions(database, u"Export"_s, [](QStringList &items) {
        if (items.size() >= 14 && items.size() != 23)
            items.insert(14, off);
    });
}

void mConvertDatabase::UpdateImportdefinitionen_13to14(OldDatabase &database)
{
    rewriteDefinitions(database, u"Import"_s, [](QStringList &items) {
        if (items.size() >= 15 && items.size() != 21)
            items.insert(15, off);
    });
}

// The number and the text of bookings.
static void addBookingItems(QStringList &items)
{
    items.insert(22, off);
    items.insert(23, QString());
}

void mConvertDatabase::UpdateExportdefinitionen_20to21(OldDatabase &database)
{
    rewriteDefinitions(database, u"Export"_s, [](QStringList &items) {
        if (items.size() < 23)
            return;
        for (const int place : {10, 15}) {
            if (sameText(items[place], u"Berichtsjahr"))
                items[place + 1] = u"Jahr"_s;
        }
        addBookingItems(items);
    });
}

// Definitions of 23 items were left out when those two came.
void mConvertDatabase::UpdateExportdefinitionen_23to24(OldDatabase &database)
{
    rewriteDefinitions(database, u"Export"_s, [](QStringList &items) {
        if (items.size() == 23)
            addBookingItems(items);
        if (items.size() < 25)
            return;
        int place = 10;
        for (const int from : {14, 19, 20, 21, 22, 23}) {
            if (!items[from].isEmpty())
                items[place] = items[from];
            ++place;
        }
        items.resize(16);
    });
}

// They were references of another system, and are paths now.
void mConvertDatabase::UpdateOrdner(OldDatabase &database)
{
    for (const QString &column : {u"Export"_s, u"Import"_s}) {
        rewriteDefinitions(database, column, [](QStringList &items) {
            if (items.size() > 3)
                items[3].clear();
        });
    }
}
