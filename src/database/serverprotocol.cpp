#include "database/serverprotocol.h"

#include <QtEndian>
#include <algorithm>
#include <array>
#include <charconv>
#include <zlib.h>

using namespace serverProtocol;

static const QByteArray magic = "SQLS";

template <typename Number>
static void put(QByteArray &bytes, qsizetype place, Number number)
{
    qToBigEndian(number, bytes.data() + place);
}

template <typename Number>
static Number numberAt(const QByteArray &bytes, qsizetype place)
{
    return qFromBigEndian<Number>(bytes.constData() + place);
}

static void append(QByteArray &bytes, quint32 number)
{
    bytes.resize(bytes.size() + 4);
    put(bytes, bytes.size() - 4, number);
}

static std::optional<qint64> bodySizeIn(const QByteArray &header)
{
    if (header.size() != headerSize || !header.startsWith(magic))
        return {};
    return numberAt<quint32>(header, 4);
}

static QByteArray pack(const QByteArray &bytes)
{
    uLongf size = compressBound(uLong(bytes.size()));
    QByteArray packed(qsizetype(size), '\0');
    if (compress2(reinterpret_cast<Bytef *>(packed.data()), &size,
                  reinterpret_cast<const Bytef *>(bytes.constData()), uLong(bytes.size()),
                  Z_BEST_SPEED) != Z_OK)
        qFatal("Nothing can be packed.");
    packed.truncate(qsizetype(size));
    return packed;
}

// Only as much as it claims, and that no more than what has come can hold.
static std::optional<QByteArray> unpack(const QByteArray &bytes, quint32 size)
{
    constexpr qsizetype strongest = 1100;
    if (size > most || size / strongest > bytes.size())
        return {};
    QByteArray unpacked(size, '\0');
    uLongf done = size;
    const int code = uncompress(reinterpret_cast<Bytef *>(unpacked.data()), &done,
                                reinterpret_cast<const Bytef *>(bytes.constData()), uLong(bytes.size()));
    return code == Z_OK && done == size ? std::optional(unpacked) : std::nullopt;
}

QByteArray serverProtocol::exactText(double number)
{
    std::array<char, 32> text;
    const char *end = std::to_chars(text.begin(), text.end(), number).ptr;
    const QByteArray result(text.data(), end - text.data());
    const bool isWhole =
        std::ranges::all_of(result, [](char c) { return c == '-' || (c >= '0' && c <= '9'); });
    return isWhole ? result + ".0" : result;
}

// --- Requests

static bool isPiece(const ServerRequest &request)
{
    return request.command == ServerRequest::Piece && request.flags & OnePart;
}

ServerRequest ServerRequest::ofPiece(const QByteArray &piece)
{
    return {.command = Piece,
            .fields = {pack(piece)},
            .flags = UnderstandsPacked | Packed | OnePart,
            .size = quint32(piece.size())};
}

QString ServerRequest::text() const
{
    return fields.isEmpty() ? QString() : QString::fromUtf8(fields.first().constData());
}

QList<QByteArray> ServerRequest::packets(const ServerCipher &cipher) const
{
    QByteArray sizes;
    if (!isPiece(*this)) {
        for (const QByteArray &field : fields)
            append(sizes, quint32(field.size()));
    }
    const QByteArray content = fields.isEmpty() ? QByteArray() : cipher.encrypt(fields.join());
    QByteArray header(headerSize, '\0');
    header.replace(0, magic.size(), magic);
    put(header, 4, quint32(sizes.size() + content.size()));
    header[8] = char(command);
    header[9] = char(step);
    header[10] = char(flags);
    header[12] = char(valueType);
    header[13] = char(encryption ? encryption : cipher.kind());
    header[14] = 4; // the protocol's version
    put(header, 16, quint32(fields.size()));
    put(header, 20, size);
    put(header, 24, timeout);
    put(header, 28, parameter);
    QList<QByteArray> result{header, sizes, content};
    result.removeAll(QByteArray());
    return result;
}

std::optional<ServerRequest> ServerRequest::fromHeader(const QByteArray &header, qint64 &bodySize)
{
    const auto size = bodySizeIn(header);
    if (!size)
        return {};
    bodySize = *size;
    ServerRequest request{.command = quint8(header[8]), .step = quint8(header[9])};
    request.flags = quint8(header[10]);
    request.valueType = quint8(header[12]);
    request.encryption = ServerCipher::Kind(header[13]);
    request.fieldCount = numberAt<quint32>(header, 16);
    request.size = numberAt<quint32>(header, 20);
    request.timeout = numberAt<quint32>(header, 24);
    request.parameter = numberAt<quint16>(header, 28);
    return request;
}

bool ServerRequest::takeBody(const QByteArray &body, const ServerCipher &cipher)
{
    const bool whole = isPiece(*this);
    const qint64 listSize = whole ? 0 : 4 * qint64(fieldCount);
    if (listSize > body.size())
        return false;
    const auto content = body.size() == listSize ? QByteArray() : cipher.decrypt(body.mid(listSize));
    if (!content)
        return false;
    if (whole) {
        const auto piece = flags & Packed ? unpack(*content, size) : content;
        fields = {piece.value_or(QByteArray())};
        return piece.has_value();
    }
    qint64 place = 0;
    for (quint32 i = 0; i < fieldCount; ++i) {
        const quint32 fieldSize = numberAt<quint32>(body, 4 * i);
        if (fieldSize > content->size() - place)
            return false;
        fields << content->mid(place, fieldSize);
        place += fieldSize;
    }
    return place == content->size();
}

// --- Answers

QByteArray ServerAnswer::packet(const ServerCipher &cipher) const
{
    constexpr int worthPacking = 1000;
    const bool packs = error == 0 && (body.size() >= worthPacking || flags & Packed);
    const QByteArray content = body.isEmpty() ? body : cipher.encrypt(packs ? pack(body) : body);
    QByteArray header(headerSize, '\0');
    header.replace(0, magic.size(), magic);
    put(header, 4, quint32(content.size()));
    put(header, 8, error);
    header[10] = char(packs ? flags | Packed : flags);
    header[11] = char(body.isEmpty() ? ServerCipher::Clear : cipher.kind());
    put(header, 12, packs ? quint32(body.size()) : 0);
    put(header, 16, rows);
    put(header, 20, columns);
    put(header, 24, fieldCount);
    return header + content;
}

std::optional<ServerAnswer> ServerAnswer::fromHeader(const QByteArray &header, qint64 &bodySize)
{
    const auto size = bodySizeIn(header);
    if (!size)
        return {};
    bodySize = *size;
    ServerAnswer answer{.error = numberAt<quint16>(header, 8)};
    answer.flags = quint8(header[10]);
    answer.isEncrypted = header[11] != ServerCipher::Clear;
    answer.size = numberAt<quint32>(header, 12);
    answer.rows = numberAt<quint32>(header, 16);
    answer.columns = numberAt<quint32>(header, 20);
    answer.fieldCount = numberAt<quint32>(header, 24);
    return answer;
}

bool ServerAnswer::takeBody(const QByteArray &received, const ServerCipher &cipher)
{
    auto content = isEncrypted && !received.isEmpty() ? cipher.decrypt(received) : received;
    if (content && flags & Packed)
        content = unpack(*content, size);
    body = content.value_or(QByteArray());
    return content.has_value();
}

// --- Rows

void ServerRowsWriter::addSize(int size)
{
    append(m_sizes, quint32(size));
}

// A column has one type: of mixed ones, that which all can be read as.
void ServerRowsWriter::add(int column, ValueType type, QByteArrayView cell)
{
    quint32 &known = m_types[column];
    if (m_isFirst && known != type)
        known = known == None ? type : known == Blob || type == Blob ? Blob : Text;
    m_cells += cell;
    addSize(int(cell.size()));
}

ServerAnswer ServerRowsWriter::take(bool isAlone)
{
    ServerAnswer answer;
    answer.columns = quint32(m_names.size());
    answer.rows = m_names.isEmpty() ? 0 : quint32(m_sizes.size() / 4 / m_names.size());
    answer.fieldCount = 1;
    if (!isAlone)
        answer.flags |= OnePart;
    if (std::exchange(m_isFirst, false)) {
        for (const quint32 type : m_types) // of the other parts nothing is known yet
            append(answer.body, type == None && !isAlone ? quint32(Blob) : type);
    }
    const bool isFirst = !answer.body.isEmpty();
    answer.body += std::exchange(m_sizes, {});
    for (const QByteArray &name : m_names) {
        if (isFirst)
            answer.body += name + '\0';
    }
    answer.body += std::exchange(m_cells, {});
    return answer;
}

bool ServerRows::add(const ServerAnswer &part)
{
    const QByteArray &body = part.body;
    const bool isFirst = m_types.empty();
    const qint64 columns = isFirst ? part.columns : qint64(m_types.size());
    qint64 place = isFirst ? 4 * columns : 0;
    const qint64 sizes = place, count = columns * part.rows;
    if (columns > 100000 || place + 4 * count > body.size())
        return false;
    place += 4 * count;
    if (isFirst) {
        for (qint64 i = 0; i < columns; ++i)
            m_types.push_back(numberAt<quint32>(body, 4 * i));
        const qint64 names = part.flags & TableNames ? 2 * columns : columns;
        for (qint64 i = 0; i < names; ++i) {
            const qsizetype end = body.indexOf('\0', place);
            if (end < 0)
                return false;
            if (i < columns)
                m_names << body.mid(place, end - place);
            place = end + 1;
        }
        m_hidden = part.flags & FirstIsRowId && columns > 0;
        m_names.remove(0, m_hidden);
        m_cells.resize(size_t(columns));
    }
    qint64 end = place;
    for (qint64 i = 0; i < count; ++i) {
        const qint32 size = numberAt<qint32>(body, sizes + 4 * i);
        if (size < -1 || size > body.size() - end)
            return false;
        end += std::max(size, 0);
    }
    m_parts.push_back({body, sizes, place, part.rows});
    return end == body.size() && (columns > 0 || part.rows == 0);
}

bool ServerRows::next()
{
    while (m_part < m_parts.size() && m_row == m_parts[m_part].rows) {
        m_parts[m_part++].body.clear();
        m_row = 0;
    }
    if (m_part == m_parts.size())
        return false;
    Part &part = m_parts[m_part];
    for (QByteArrayView &cell : m_cells) {
        const qint32 size = numberAt<qint32>(part.body, part.sizes);
        part.sizes += 4;
        cell = size < 0 ? QByteArrayView() : QByteArrayView(part.body.constData() + part.cells, size);
        part.cells += std::max(size, 0);
    }
    ++m_row;
    return true;
}
