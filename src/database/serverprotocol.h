// What goes to and from a cubeSQL server: a request, and an answer to each. Both sides are made of this.
#pragma once

#include "database/servercipher.h"

#include <QList>
#include <QStringList>
#include <vector>

namespace serverProtocol {

constexpr int defaultPort = 4430;
constexpr int headerSize = 32;
constexpr int mostBeforeLogIn = 1000, most = 1000 * 1000 * 1000; // bytes of a body
constexpr int pieceSize = 102400;                                // of a whole database

// Error numbers besides those of SQLite. The client sets the second group itself.
enum Error {
    End = 777, // of parts or pieces
    Refused = 7056,
    NotConnected = 802,
    TimedOut = 810,
    NotWritten = 820,
    NotRead = 830,
};

enum Flag : quint8 {
    UnderstandsPacked = 0x01, // always set
    FirstIsRowId = 0x04,      // of the columns
    Packed = 0x08,
    OnePart = 0x20,
    TableNames = 0x80, // behind those of the columns
};

enum ValueType : quint8 {
    None = 0,
    Integer = 1,
    Float = 2,
    Text = 3,
    Blob = 4,
    // Of bound values only:
    Null = 5,
    LongInteger = 8,
    ZeroBlob = 9,
};

// A row of "SHOW INFO" by which the program's own server says that it needn't be tried.
inline const QString takesManyAtOnce = u"takes_many_at_once"_s;

QByteArray exactText(double number); // the shortest that is read as the same number again

enum ColumnType : quint32 { Boolean = 5, Currency = 9 }; // and those above up to Blob

} // namespace serverProtocol

struct ServerRequest {
    enum Command : quint8 {
        LogIn = 1,
        Query = 2,
        Run = 3,
        Close = 7,
        Ping = 8,
        Piece = 9, // or an acknowledgement
        EndOfPieces = 10,
        Prepare = 50,
        Bind = 51,
        RunPrepared = 52,
        QueryPrepared = 53,
        ClosePrepared = 54,
    };
    enum Step : quint8 {
        Name = 20, // of a log-in in clear
        Proof = 21,
        EncryptedName = 22,
        EncryptedProof = 23,
        NextPart = 25,
        GiveUp = 26,
    };

    quint8 command = 0;
    quint8 step = 0;
    QList<QByteArray> fields = {};
    quint8 flags = serverProtocol::UnderstandsPacked;
    quint8 valueType = serverProtocol::None;
    ServerCipher::Kind encryption = ServerCipher::Clear;
    quint32 size = 0; // once unpacked; of a blob of zeros: its length
    quint32 timeout = 0;
    quint16 parameter = 0;
    quint32 fieldCount = 0; // as a received header says

    static ServerRequest ofText(Command command, const QString &sql)
    {
        return {.command = command, .fields = {sql.toUtf8() + '\0'}};
    }
    static ServerRequest ofPiece(const QByteArray &piece);
    QString text() const; // of the first field, up to its 0 byte

    // Header, list of sizes and fields: real servers want each on its own.
    QList<QByteArray> packets(const ServerCipher &cipher) const;
    // From a header, with the size of its body; then from the body.
    static std::optional<ServerRequest> fromHeader(const QByteArray &header, qint64 &bodySize);
    bool takeBody(const QByteArray &body, const ServerCipher &cipher);
};

struct ServerAnswer {
    quint16 error = 0;
    QByteArray body = {}; // of an error: its message
    quint8 flags = serverProtocol::UnderstandsPacked;
    quint32 rows = 0, columns = 0;
    quint32 fieldCount = 0;
    quint32 size = 0;         // as a received header says
    bool isEncrypted = false; // likewise

    static ServerAnswer ofError(int code, const QString &message)
    {
        return {.error = quint16(code), .body = message.toUtf8() + '\0'};
    }
    QString message() const { return QString::fromUtf8(body.constData()); }

    QByteArray packet(const ServerCipher &cipher) const;
    static std::optional<ServerAnswer> fromHeader(const QByteArray &header, qint64 &bodySize);
    bool takeBody(const QByteArray &body, const ServerCipher &cipher);
};

// Makes the answers to a query: as many parts as its rows need.
class ServerRowsWriter {
public:
    explicit ServerRowsWriter(const QList<QByteArray> &names) : m_names(names), m_types(names.size()) {}

    void add(int column, serverProtocol::ValueType type, QByteArrayView cell);
    void addNull() { addSize(-1); }
    bool isFull() const { return m_cells.size() + m_sizes.size() > 1000 * 1000; }
    // The rows since the last part. One that is not alone has to say so.
    ServerAnswer take(bool isAlone);

private:
    void addSize(int size);

    QList<QByteArray> m_names;
    std::vector<quint32> m_types;
    QByteArray m_sizes, m_cells;
    bool m_isFirst = true;
};

// The rows of an answer, walked once. Cells are texts, also those of numbers.
class ServerRows {
public:
    bool add(const ServerAnswer &part); // false: it is not what a server sends
    bool next();

    int columnCount() const { return int(m_names.size()); }
    QByteArray name(int column) const { return m_names[column]; }
    quint32 type(int column) const { return m_types[column + m_hidden]; }
    bool isNull(int column) const { return !cell(column).data(); }
    QByteArrayView cell(int column) const { return m_cells[column + m_hidden]; }

private:
    struct Part {
        QByteArray body;
        qsizetype sizes, cells;
        quint32 rows;
    };

    QList<QByteArray> m_names;
    std::vector<quint32> m_types;
    std::vector<Part> m_parts;
    size_t m_part = 0;
    quint32 m_row = 0; // of the part, the next one
    int m_hidden = 0;  // columns before those that were asked for
    std::vector<QByteArrayView> m_cells;
};
