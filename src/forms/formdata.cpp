#include "forms/formdata.h"

#include "business/firm/firmdata.h"
#include "core/datetime.h"

#include <algorithm>

QDateTime mPrint::GetEmptyDate()
{
    return mDateTime::moment(QDate(1904, 1, 1));
}

FormValue::FormValue(QDate day) : FormValue(mDateTime::moment(day)) {}

FormValue::FormValue(const QDateTime &moment)
    : ScriptValue(moment.isValid() ? moment : mPrint::GetEmptyDate())
{
}

cFormData::cFormData(const iQueryContext &context, const cQJMetaData &metaData) : metaData(metaData)
{
    for (const auto &[name, value] : GetFirmData(context))
        firmData.define(name, ScriptValue::fromVariant(value));
}

ScriptValue cFormData::LookUpDocumentValue(const QString &name, const FormValue &missing) const
{
    const ScriptValue *const value = documentData.find(name);
    return value ? *value : missing;
}

const cFormDataTable *cFormData::Table(const QString &name) const
{
    const auto found = std::ranges::find_if(
        tableData, [&](const cFormDataTable &table) { return sameText(table.Name, name); });
    return found == tableData.end() ? nullptr : &*found;
}

QStringList cFormData::GetListGlobalData() const
{
    QStringList names = documentData.list();
    if (!names.isEmpty())
        names << u"--"_s;
    return names + firmData.list();
}

QStringList cFormData::GetListTableData(const QString &name) const
{
    NamedValues columns; // sorted
    if (const cFormDataTable *const table = Table(name)) {
        for (const auto &[column, place] : table->columns)
            columns.define(column, table->rows.front()[place.toInt()]);
    }
    return columns.list();
}
