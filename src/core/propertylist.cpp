#include "core/propertylist.h"

#include "core/datetime.h"
#include "core/log.h"
#include "core/numbers.h"

#include <QRegularExpression>
#include <QXmlStreamReader>

TypedText toTypedText(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::QStringList:
        return {u"stringarray"_s, valueText(value)};
    case QMetaType::QDate:
    case QMetaType::QDateTime:
        return {u"date"_s, mDateTime::GetSQLDate(value.toDate())};
    case QMetaType::Int:
        return {u"integer"_s, valueText(value)};
    case QMetaType::Double:
        return {u"double"_s,
                QString::fromLatin1(mDouble::ConvertDoubleToBinStr(value.toDouble()).toBase64())};
    case QMetaType::QString:
        return {u"string"_s, value.toString()};
    case QMetaType::Bool:
        return {u"boolean"_s, valueText(value)};
    case QMetaType::QColor: {
        const QColor color = value.value<QColor>();
        return {u"color"_s, u"%1,%2,%3"_s.arg(color.red()).arg(color.green()).arg(color.blue())};
    }
    default:
        return {};
    }
}

QVariant fromTypedText(const TypedText &typed)
{
    const auto is = [&](QStringView type) { return sameText(typed.type, type); };
    if (is(u"string"))
        return typed.text;
    if (is(u"boolean"))
        return mString::ConvertStringToBool(typed.text);
    if (is(u"integer"))
        return mString::iCDbl(typed.text);
    if (is(u"double"))
        return mString::ConvertBinStrToDouble(QByteArray::fromBase64(typed.text.toLatin1()));
    if (is(u"date"))
        return mString::ConvertSQLStringToDate(typed.text);
    if (is(u"stringarray"))
        return mString::CLOBToArray(typed.text);
    if (is(u"color")) {
        const QStringList parts = typed.text.split(u',') + QStringList{u""_s, u""_s};
        const auto part = [&](int i) { return qBound(0, mString::iCDbl(parts[i]), 255); };
        return QColor(part(0), part(1), part(2));
    }
    return {};
}

bool cPropertyList::GetBoolean(const QString &key, bool missing) const
{
    return HasKey(key) ? valueBool(Value(key)) : missing;
}

int cPropertyList::GetInteger(const QString &key, int missing) const
{
    return HasKey(key) ? mDouble::DblToInt(valueNumber(Value(key))) : missing;
}

double cPropertyList::GetDouble(const QString &key, double missing) const
{
    return HasKey(key) ? valueNumber(Value(key)) : missing;
}

QString cPropertyList::GetString(const QString &key, const QString &missing) const
{
    return HasKey(key) ? valueText(Value(key)) : missing;
}

QDate cPropertyList::GetDate(const QString &key, QDate missing) const
{
    return HasKey(key) ? valueDate(Value(key)) : missing;
}

QColor cPropertyList::GetColor(const QString &key, const QColor &missing) const
{
    return HasKey(key) ? Value(key).value<QColor>() : missing;
}

cPropertyList cPropertyList::Clone() const
{
    cPropertyList copy(u'_' + name);
    for (const auto &[key, value] : propertys) {
        if (value.isValid())
            copy.SetVariant(key, value);
    }
    return copy;
}

QString cPropertyList::toString() const
{
    QStringList pairs;
    for (const auto &[key, value] : propertys)
        pairs << key + u'=' + valueText(value);
    return pairs.join(u", "_s);
}

QString cPropertyList::CreateDataHash() const
{
    QString text = name + QString::number(propertys.size() - 1);
    for (const auto &[key, value] : propertys) {
        const TypedText typed = toTypedText(value);
        if (!key.isEmpty() && !typed.type.isEmpty())
            text += key + typed.type + typed.text;
    }
    return text;
}

QString cPropertyList::SaveXML() const
{
    // A key that is no element name would make the whole document unreadable.
    static const QRegularExpression elementName(u"^[A-Za-z_À-ÖØ-öø-ÿ][A-Za-z0-9_À-ÖØ-öø-ÿ.-]*$"_s);
    QString xml;
    QXmlStreamWriter writer(&xml);
    writer.writeStartDocument();
    writer.writeStartElement(u"root"_s);
    for (const auto &[key, value] : propertys) {
        if (!elementName.match(key).hasMatch()) {
            systemLog(LogWarning, u"The setting '%1' can't be stored under this name."_s.arg(key));
            continue;
        }
        writer.writeStartElement(key);
        // A plain carriage return would be read as a line feed.
        const QStringList lines = valueText(value).split(u'\r');
        for (qsizetype i = 0; i < lines.size(); ++i) {
            if (i > 0)
                writer.writeEntityReference(u"#13"_s);
            writer.writeCharacters(lines[i]);
        }
        writer.writeEndElement();
    }
    writer.writeEndDocument();
    return xml;
}

bool cPropertyList::LoadXML(QStringView xml)
{
    Dictionary entries;
    QXmlStreamReader reader(xml.toString());
    if (reader.readNextStartElement() && sameText(reader.name(), u"root")) {
        while (reader.readNextStartElement()) {
            const QString key = reader.name().toString();
            const QString text = reader.readElementText(QXmlStreamReader::SkipChildElements);
            if (!text.isEmpty())
                entries.set(key, text);
        }
    }
    while (!reader.atEnd())
        reader.readNext();
    if (reader.hasError())
        return false;
    propertys = entries;
    return true;
}

Dictionary cPropertyList::CreateJSONItem()
{
    if (!name.isEmpty())
        SetString(u"PROPLIST_NAME"_s, name);
    return propertys;
}

void cPropertyList::LoadJSONItem(const Dictionary &item)
{
    for (const auto &[key, value] : item)
        SetVariant(key, value);
}
