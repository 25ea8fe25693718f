#include "business/vehicles/exportline.h"

#include "core/datetime.h"
#include "core/numbers.h"
#include "persistence/record.h"

static QString exportedText(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::QDate:
        return mDateTime::GetSQLDate(value.toDate());
    case QMetaType::Bool:
        return mBoolean::ConvertBoolToString(value.toBool());
    case QMetaType::Double:
        return mInteger::ConvertIntegerToString(value.toDouble());
    default:
        return value.toString();
    }
}

Dictionary exportLine(const cDatabaseTable &record)
{
    Dictionary line{{u"Firma_id"_s, QString::number(record.firma_id)}};
    for (const Field &field : record.fields().fields)
        line.set(QString::fromLatin1(field.column), exportedText(field.get(record)));
    return line;
}
