#include "core/transfer.h"

#include "core/datetime.h"
#include "core/log.h"
#include "core/text.h"
#include "core/value.h"

#include <cmath>
#include <limits>
#include <typeinfo>

static const QString classNameKey = u"JSON_KLASSENNAME"_s;

static QString classNameIn(const QVariant &json)
{
    return json.value<Dictionary>().value(classNameKey, u"unbekannt"_s).toString();
}

static bool isObject(const QVariant &json)
{
    return json.metaType() == QMetaType::fromType<Dictionary>();
}

QString iQJTransferJSON::className() const
{
    return demangled(typeid(*this).name());
}

const TransferForm &iQJTransferJSON::transferForm() const
{
    static const TransferForm form{.name = u"JSONItem"_s, .noObjects = QVariant::fromValue(Dictionary())};
    return form;
}

// Writing

// Nothing for what doesn't travel, such as dates and colours.
static QVariant written(const QVariant &value, const TransferForm &form)
{
    if (value.metaType() == QMetaType::fromType<TransferObject>()) {
        const auto object = value.value<TransferObject>();
        return object ? QVariant::fromValue(object->Serialize2JSON()) : QVariant();
    }
    if (value.metaType() == QMetaType::fromType<TransferObjects>()) {
        QVariantList items;
        for (const TransferObject &object : value.value<TransferObjects>()) {
            if (object)
                items << QVariant::fromValue(object->Serialize2JSON());
        }
        return items.isEmpty() ? form.noObjects : items;
    }
    if (value.metaType() == QMetaType::fromType<QStringList>() ||
        value.metaType() == QMetaType::fromType<QList<int>>() ||
        value.metaType() == QMetaType::fromType<QList<double>>())
        return form.valueLists ? value.toList() : form.noObjects;
    switch (value.typeId()) {
    case QMetaType::Bool:
    case QMetaType::Int:
    case QMetaType::LongLong:
    case QMetaType::Double:
    case QMetaType::QString:
        return value;
    default:
        return {};
    }
}

Dictionary iQJTransferJSON::Serialize2JSON() const
{
    Dictionary json{{classNameKey, className()}};
    for (const Property &property : properties()) {
        if (const QVariant value = written(property.get(*this), transferForm()); value.isValid())
            json.set(QString::fromLatin1(property.name), value);
    }
    return json;
}

// Reading: each answers nothing when the property keeps its value.

// What lies beyond the largest whole number is that one.
template <typename T>
static T numberOf(const QVariant &json)
{
    const double value = valueNumber(json);
    constexpr auto largest = std::numeric_limits<T>::max();
    if (std::is_floating_point_v<T> || std::abs(value) < double(largest))
        return T(value);
    return std::isnan(value) ? 0 : value > 0 ? largest : -largest;
}

template <typename T>
static QVariant numbersOf(const QVariantList &json)
{
    QList<T> numbers;
    for (const QVariant &item : json)
        numbers << numberOf<T>(item);
    return QVariant::fromValue(numbers);
}

static QVariant readList(const QVariantList &json, const QVariant &current, const TransferForm &form)
{
    if (current.metaType() == QMetaType::fromType<TransferObjects>())
        return QVariant::fromValue(cJSONObjectFactory::CreateArrayFrom(json, form));
    if (current.metaType() == QMetaType::fromType<QList<int>>())
        return numbersOf<int>(json);
    if (current.metaType() == QMetaType::fromType<QList<double>>())
        return numbersOf<double>(json);
    if (current.typeId() != QMetaType::QStringList)
        return {};
    QStringList texts;
    for (const QVariant &item : json)
        texts << valueText(item);
    return texts;
}

static QVariant readValue(const QVariant &json, const QVariant &current, const TransferForm &form)
{
    switch (current.typeId()) {
    case QMetaType::Bool:
        return valueBool(json);
    case QMetaType::Int:
        return numberOf<int>(json);
    case QMetaType::LongLong:
        return numberOf<qint64>(json);
    case QMetaType::Double:
        return valueNumber(json);
    case QMetaType::QString:
        return form.keepsSameText && sameValue(json, current) ? QVariant() : valueText(json);
    case QMetaType::QDate:
        return mString::ConvertSQLStringToDate(valueText(json));
    case QMetaType::QDateTime:
        return mString::ConvertSQLStringToDateTime(valueText(json));
    default:
        break;
    }
    if (!form.takesOtherKinds)
        return {};
    if (current.typeId() == QMetaType::QStringList)
        return mString::CLOBToArray(valueText(json));
    QVariant value = json;
    return value.convert(current.metaType()) ? value : QVariant();
}

static QVariant readObject(const Dictionary &json, const TransferForm &form)
{
    const TransferObject object = cJSONObjectFactory::CreateObjectFrom(json, form);
    if (!object)
        return {};
    object->LoadFromJSON(json);
    return QVariant::fromValue(object);
}

bool iQJTransferJSON::LoadFromJSON(const Dictionary &json)
{
    if (!sameText(json.text(classNameKey), className()))
        return false;
    const TransferForm &form = transferForm();
    for (const Property &property : properties()) {
        const QVariant item = json.value(QString::fromLatin1(property.name));
        if (!item.isValid())
            continue;
        const QVariant current = property.get(*this);
        const QVariant value = isObject(item) ? readObject(item.value<Dictionary>(), form)
                               : item.typeId() == QMetaType::QVariantList
                                   ? readList(item.toList(), current, form)
                                   : readValue(item, current, form);
        if (value.isValid())
            property.set(*this, value);
    }
    return true;
}

// Making objects

static const TransferForm::Class *classFor(const QVariant &json, const TransferForm &form)
{
    const auto known = std::ranges::find_if(form.classes, [name = classNameIn(json)](const auto &candidate) {
        return sameText(candidate.name, name);
    });
    return known == form.classes.end() ? nullptr : &*known;
}

TransferObject cJSONObjectFactory::CreateObjectFrom(const Dictionary &json, const TransferForm &form)
{
    const QVariant object = QVariant::fromValue(json);
    if (const TransferForm::Class *known = classFor(object, form))
        return known->create();
    diagnostic(u"cJSONObjectFactory_CreateObjectFromClassName: Eine Klasse mit dem Namen %1 wurde nicht "
               "erzeugt."_s.arg(classNameIn(object)));
    return {};
}

TransferObjects cJSONObjectFactory::CreateArrayFrom(const QVariantList &json, const TransferForm &form)
{
    TransferObjects objects;
    if (json.isEmpty())
        return objects;
    if (!classFor(json.first(), form)) {
        diagnostic(
            u"cJSONObjectFactory_CreateArrayFrom%1 Eine Array mit dem Namen %2() wurde nicht erzeugt."_s.arg(
                form.name, classNameIn(json.first())));
        return objects;
    }
    for (const QVariant &item : json) {
        const Dictionary members = item.value<Dictionary>();
        if (const TransferObject object = CreateObjectFrom(members, form)) {
            object->LoadFromJSON(members);
            objects << object;
        }
    }
    return objects;
}
