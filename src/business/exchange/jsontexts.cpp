#include "business/exchange/jsontexts.h"

#include <algorithm>
#include <utility>

bool JsonTexts::isEnd(char byte)
{
    if (std::exchange(m_isEscaped, false))
        return false;
    if (byte == '"')
        m_isText = !m_isText;
    else if (m_isText)
        m_isEscaped = byte == '\\';
    else if (byte == '[' || byte == '{')
        ++m_depth;
    else if (byte == ']' || byte == '}')
        return --m_depth == 0;
    return false;
}

static bool notSpace(char byte)
{
    return !QByteArrayView(" \t\r\n").contains(byte);
}

std::optional<QByteArray> JsonTexts::next()
{
    if (m_seen == 0) {
        m_bytes.remove(0, std::ranges::find_if(m_bytes, notSpace) - m_bytes.begin());
        if (m_bytes.isEmpty())
            return {};
        if (const qsizetype begin = m_bytes.indexOf('['); begin != 0) {
            const QByteArray other = begin < 0 ? m_bytes : m_bytes.left(begin);
            m_bytes.remove(0, other.size());
            return other;
        }
    }
    while (m_seen < m_bytes.size()) {
        if (isEnd(m_bytes[m_seen++])) {
            const QByteArray array = m_bytes.left(m_seen);
            m_bytes.remove(0, std::exchange(m_seen, 0));
            return array;
        }
    }
    return {};
}
