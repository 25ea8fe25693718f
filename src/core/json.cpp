#include "core/json.h"

#include "core/value.h"

#include <cmath>
#include <limits>

namespace {

QString quoted(const QString &text)
{
    QString result = u"\""_s;
    for (const QChar c : text) {
        if (c == u'"' || c == u'\\')
            result += u'\\' + QString(c);
        else if (c == u'\n')
            result += u"\\n"_s;
        else if (c < u' ')
            result += u"\\u%1"_s.arg(c.unicode(), 4, 16, QChar(u'0'));
        else
            result += c;
    }
    return result + u'"';
}

template <typename List, typename Write>
QString joined(const List &list, QChar open, QChar close, Write write)
{
    QString result(open);
    for (const auto &item : list) {
        if (result.size() > 1)
            result += u',';
        result += write(item);
    }
    return result + close;
}

class JsonReader {
public:
    explicit JsonReader(QStringView text) : m_rest(text) {}

    std::optional<QVariant> document()
    {
        QVariant value;
        if (!read(value))
            return {};
        m_rest = m_rest.trimmed();
        return m_rest.isEmpty() ? std::optional(value) : std::nullopt;
    }

private:
    bool take(QStringView word)
    {
        m_rest = m_rest.trimmed();
        if (!m_rest.startsWith(word))
            return false;
        m_rest = m_rest.mid(word.size());
        return true;
    }

    bool read(QVariant &value)
    {
        constexpr int deepest = 500;
        if (m_depth > deepest)
            return false;
        if (take(u"{"))
            return object(value);
        if (take(u"["))
            return array(value);
        if (take(u"\"")) {
            QString text;
            const bool ok = string(text);
            value = text;
            return ok;
        }
        if (take(u"null")) {
            value = {};
            return true;
        }
        if (take(u"true")) {
            value = true;
            return true;
        }
        if (take(u"false")) {
            value = false;
            return true;
        }
        return number(value);
    }

    bool object(QVariant &value)
    {
        ++m_depth;
        Dictionary members;
        if (!take(u"}")) {
            do {
                QString name;
                QVariant member;
                if (!take(u"\"") || !string(name) || !take(u":") || !read(member))
                    return false;
                members.set(name, member);
            } while (take(u","));
            if (!take(u"}"))
                return false;
        }
        --m_depth;
        value = QVariant::fromValue(members);
        return true;
    }

    bool array(QVariant &value)
    {
        ++m_depth;
        QVariantList items;
        if (!take(u"]")) {
            do {
                items.append(QVariant());
                if (!read(items.last()))
                    return false;
            } while (take(u","));
            if (!take(u"]"))
                return false;
        }
        --m_depth;
        value = items;
        return true;
    }

    bool string(QString &text)
    {
        for (qsizetype i = 0; i < m_rest.size(); ++i) {
            const QChar c = m_rest[i];
            if (c == u'"') {
                m_rest = m_rest.mid(i + 1);
                return true;
            }
            if (c != u'\\') {
                text += c;
                continue;
            }
            if (++i == m_rest.size())
                return false;
            static constexpr QStringView letters = u"\"\\/bfnrt";
            static constexpr QStringView meanings = u"\"\\/\b\f\n\r\t";
            const qsizetype place = letters.indexOf(m_rest[i]);
            bool ok = place >= 0;
            if (ok) {
                text += meanings[place];
            } else if (m_rest[i] == u'u' && i + 4 < m_rest.size()) {
                text += QChar(m_rest.mid(i + 1, 4).toString().toUShort(&ok, 16));
                i += 4;
            }
            if (!ok)
                return false;
        }
        return false;
    }

    bool number(QVariant &value)
    {
        qsizetype end = 0;
        while (end < m_rest.size() && QStringView(u"+-.0123456789eE").contains(m_rest[end]))
            ++end;
        const QStringView digits = m_rest.left(end);
        m_rest = m_rest.mid(end);
        bool ok = false;
        const qint64 whole = digits.toLongLong(&ok);
        if (!ok)
            value = digits.toDouble(&ok);
        else if (whole >= std::numeric_limits<int>::min() && whole <= std::numeric_limits<int>::max())
            value = int(whole);
        else
            value = whole;
        return ok;
    }

    QStringView m_rest;
    int m_depth = 0;
};

} // namespace

QString toJson(const QVariant &value)
{
    const auto write = [](const QVariant &item) { return toJson(item); };
    switch (value.typeId()) {
    case QMetaType::UnknownType:
        return u"null"_s;
    case QMetaType::Bool:
        return value.toBool() ? u"true"_s : u"false"_s;
    case QMetaType::QVariantList:
    case QMetaType::QStringList:
        return joined(value.toList(), u'[', u']', write);
    case QMetaType::Double: {
        if (!std::isfinite(value.toDouble()))
            return u"null"_s;
        const QString text = valueText(value);
        return text.contains(u'.') || text.contains(u'e') ? text : text + u".0"_s;
    }
    default:
        break;
    }
    if (value.metaType() == QMetaType::fromType<Dictionary>()) {
        return joined(value.value<Dictionary>(), u'{', u'}', [](const Dictionary::Entry &entry) {
            return quoted(entry.key) + u':' + toJson(entry.value);
        });
    }
    return isNumber(value) ? value.toString() : quoted(valueText(value));
}

std::optional<QVariant> fromJson(QStringView text)
{
    return JsonReader(text).document();
}

std::optional<Dictionary> objectFromJson(QStringView text)
{
    const std::optional<QVariant> value = fromJson(text);
    if (!value || value->metaType() != QMetaType::fromType<Dictionary>())
        return {};
    return value->value<Dictionary>();
}
