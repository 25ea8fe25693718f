// Parts a stream of JSON arrays that follow one another without a mark between them, however it is cut into
// pieces.
//
//     texts.add(socket.readAll());
//     while (const auto text = texts.next())
//         take(fromJson(QString::fromUtf8(*text)));
#pragma once

#include <QByteArray>
#include <optional>

class JsonTexts {
public:
    void add(const QByteArray &bytes) { m_bytes += bytes; }
    void clear() { *this = {}; }

    // An array as soon as it is whole. What belongs to none comes as it is.
    std::optional<QByteArray> next();

private:
    bool isEnd(char byte); // of the array that it stands in

    QByteArray m_bytes;
    qsizetype m_seen = 0;
    int m_depth = 0;
    bool m_isText = false, m_isEscaped = false;
};
