#include "business/journeys/fahrtprotokoll.h"

#include "core/datetime.h"
#include "persistence/idcache.h"

const FieldTable &cFahrtProtokoll::fields() const
{
    static const FieldTable table("FAHRTPROTOKOLL", "", [] {
        std::vector<Field> fields = commonFields();
        fields.push_back(field<&cFahrtProtokoll::zaehler>("Zaehler"));
        return fields;
    }());
    return table;
}

bool cFahrtProtokoll::refuse(ErrorList &errors)
{
    return fail(errors, u"Das Fahrtprotokoll kann nicht geändert werden!"_s);
}

bool cFahrtProtokoll::SaveProtokoll(Database &database, ErrorList &errors, const QString &where,
                                    const QVariantList &values)
{
    static const QString copy = [] {
        QStringList columns{u"Firma_id"_s};
        for (const Field &field : commonFields()) {
            if (field.column != "Status"_L1)
                columns << QString::fromLatin1(field.column);
        }
        return u"INSERT INTO FAHRTPROTOKOLL (_timestamp, _version, Status, Zaehler, %1) SELECT ?%3, 1, %2, "
               "(SELECT IFNULL(MAX(Zaehler), 0) + 1 FROM FAHRTPROTOKOLL p WHERE p.Fahrt_id = f.Fahrt_id AND "
               "p.Fahrzeug_id = f.Fahrzeug_id AND p.Firma_id = f.Firma_id), %1 FROM FAHRT f WHERE "_s.arg(
                   columns.join(u", "_s), QString::number(Protokoll));
    }();
    const QVariantList all = values + QVariantList{mDateTime::GetCurrentDateTime()};
    if (!database.execute(copy.arg(all.size()) + where, all))
        database.addError(errors);
    else if (database.changedRows() > 0)
        return true;
    return fail(errors, u"Das Fahrt-Protokoll konnte nicht angelegt werden!"_s);
}

std::vector<std::shared_ptr<cFahrt>> cFahrtProtokoll::GetListFahrtProtokoll(const iQueryContext &context,
                                                                            ErrorList &errors,
                                                                            const Dictionary &search)
{
    const QList<RowId> rows = GetZeilen(context, errors, search);
    QList<RowId> journeyRows, versionRows;
    for (const RowId row : rows)
        (row > 0 ? journeyRows : versionRows) << std::abs(row);
    const auto journeys = CreateIDCache(list<cFahrt>(context, errors, withIds(journeyRows)));
    const auto versions = CreateIDCache(list<cFahrtProtokoll>(context, errors, withIds(versionRows)));
    std::vector<std::shared_ptr<cFahrt>> result;
    for (const RowId row : rows) {
        if (const auto journey = journeys.find(row); journey != journeys.end())
            result.push_back(std::make_shared<cFahrt>(journey->second));
        else if (const auto version = versions.find(-row); version != versions.end())
            result.push_back(std::make_shared<cFahrtProtokoll>(version->second));
    }
    return result;
}

static QList<RowId> fittingVersions(const iQueryContext &context, ErrorList &errors, Dictionary search)
{
    search.set(u"auswahltext"_s, search.value(u"subSearch"_s));
    search.remove(u"subSearch"_s);
    const Selection selection = matching(cFahrt::conditions(), search, u"Fahrzeug_id Fahrt_id Zaehler"_s);
    QList<RowId> found;
    for (const RowId row : rowIds(context, errors, tableOf<cFahrtProtokoll>(context), selection))
        found << -row;
    return found;
}

QList<RowId> cFahrtProtokoll::GetZeilen(const iQueryContext &context, ErrorList &errors, Dictionary search)
{
    search.set(u"protokoll"_s, true);
    Selection journeys = matching(conditions(), search);
    journeys.narrow(u"Firma_id = ?"_s, {context.GetFirmaID()});
    Database &database = context.GetDB();
    Statement rows = database.prepare(
        u"WITH gefunden AS (SELECT _rowid AS Zeile, Fahrzeug_id, Fahrt_id FROM FAHRT WHERE %1) "
        "SELECT Zeile FROM (SELECT Zeile, Fahrzeug_id, Fahrt_id, 1 AS Aktuell, 0 AS Zaehler "
        "FROM gefunden UNION ALL SELECT -p._rowid, p.Fahrzeug_id, p.Fahrt_id, 0, p.Zaehler FROM gefunden g "
        "JOIN FAHRTPROTOKOLL p ON p.Fahrzeug_id = g.Fahrzeug_id AND p.Fahrt_id = g.Fahrt_id AND "
        "p.Firma_id = ?) ORDER BY Fahrzeug_id, Fahrt_id, Aktuell, Zaehler"_s.arg(journeys.where));
    if (rows.ok())
        rows.bindAll(journeys.values + QVariantList{context.GetFirmaID()});
    QList<RowId> found;
    while (rows.next())
        found << rows.integer(0);
    if (!rows.ok())
        database.addError(errors);
    return rows.ok() && found.isEmpty() ? fittingVersions(context, errors, search) : found;
}
