#include "core/value.h"

#include "core/datetime.h"
#include "core/numbers.h"
#include "core/text.h"

#include <QColor>
#include <cmath>

// The shortest form of a round number would be 1e+05.
static QString digitsOf(double value)
{
    const double size = std::abs(value);
    const bool isPlain = size == 0 || (size >= 1e-4 && size < 1e15);
    return QString::number(value, isPlain ? 'f' : 'g', QLocale::FloatingPointShortest);
}

QString valueText(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::Bool:
        return value.toBool() ? u"True"_s : u"False"_s;
    case QMetaType::Double:
        return digitsOf(value.toDouble());
    case QMetaType::QDate:
        return mDateTime::GetSQLDateTime(mDateTime::moment(value.toDate()));
    case QMetaType::QDateTime:
        return mDateTime::GetSQLDateTime(value.toDateTime());
    case QMetaType::QColor:
        return value.value<QColor>().name(QColor::HexArgb);
    case QMetaType::QStringList:
        return mString::ArrayToCLOB(value.toStringList());
    default:
        return value.toString();
    }
}

bool valueBool(const QVariant &value)
{
    return isNumber(value) ? value.toDouble() != 0 : mString::ConvertStringToBool(valueText(value));
}

double valueNumber(const QVariant &value)
{
    return isNumber(value) || value.typeId() == QMetaType::Bool ? value.toDouble()
                                                                : mString::Val(value.toString());
}

QDate valueDate(const QVariant &value)
{
    return value.typeId() == QMetaType::QString ? mString::ConvertSQLStringToDate(value.toString())
                                                : value.toDate();
}

bool isNumber(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
    case QMetaType::Double:
    case QMetaType::Float:
        return true;
    default:
        return false;
    }
}

bool sameValue(const QVariant &a, const QVariant &b)
{
    if (isNumber(a) && isNumber(b))
        return a.toDouble() == b.toDouble();
    if (a.typeId() == QMetaType::QString && b.typeId() == QMetaType::QString)
        return sameText(a.toString(), b.toString());
    return a == b;
}
