// Objects as JSON: their class under "JSON_KLASSENNAME" and their members by name. A class says what travels:
//
//     static constexpr const char *className = "cTransferLog";
//     static constexpr auto members = std::tuple(member("status", &cTransferLog::status), …);
#pragma once

#include "core/json.h"
#include "core/numbers.h"
#include "core/value.h"

#include <tuple>

template <typename Object, typename T>
struct Member {
    const char *name;
    T Object::*place;
};

template <typename Object, typename T>
constexpr Member<Object, T> member(const char *name, T Object::*place)
{
    return {name, place};
}

template <typename Object>
Dictionary Serialize2JSON(const Object &object);
template <typename Object>
bool LoadFromJSON(Object &object, const Dictionary &json);

inline const QString classNameKey = u"JSON_KLASSENNAME"_s;

namespace detail {

template <typename T>
struct Transferred {
    static QVariant write(const T &value) { return QVariant::fromValue(value); }
    static T read(const QVariant &value)
    {
        if constexpr (std::is_same_v<T, QString>)
            return valueText(value);
        else if constexpr (std::is_same_v<T, bool>)
            return valueBool(value);
        else
            return T(valueNumber(value));
    }
};

template <typename T>
struct Transferred<QList<T>> {
    // The receivers know an empty list as an empty object.
    static QVariant write(const QList<T> &list)
    {
        QVariantList items;
        for (const T &item : list)
            items << QVariant::fromValue(Serialize2JSON(item));
        return items.isEmpty() ? QVariant::fromValue(Dictionary()) : items;
    }
    static QList<T> read(const QVariant &value)
    {
        QList<T> list;
        for (const QVariant &json : value.toList()) {
            T item;
            if (LoadFromJSON(item, json.value<Dictionary>()))
                list << item;
        }
        return list;
    }
};

template <typename Object, typename T>
void load(Object &object, const Member<Object, T> &member, const Dictionary &json)
{
    const QVariant value = json.value(QString::fromLatin1(member.name));
    if (value.isValid())
        object.*member.place = Transferred<T>::read(value);
}

} // namespace detail

template <typename Object>
Dictionary Serialize2JSON(const Object &object)
{
    Dictionary json{{classNameKey, QString::fromLatin1(Object::className)}};
    const auto write = [&]<typename T>(const Member<Object, T> &member) {
        json.set(QString::fromLatin1(member.name), detail::Transferred<T>::write(object.*member.place));
    };
    std::apply([&](const auto &...member) { (write(member), ...); }, Object::members);
    return json;
}

// False, and the object unchanged, unless the JSON is of its class. Members that are missing keep their
// values.
template <typename Object>
bool LoadFromJSON(Object &object, const Dictionary &json)
{
    if (!sameText(json.text(classNameKey), QString::fromLatin1(Object::className)))
        return false;
    std::apply([&](const auto &...member) { (detail::load(object, member, json), ...); }, Object::members);
    return true;
}
