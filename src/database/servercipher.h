// How a cubeSQL server knows its users, and how what goes to and from it is encrypted where there is no TLS.
#pragma once

#include "core/types.h"

#include <QByteArray>
#include <functional>
#include <optional>

// Tests put their own numbers here.
extern std::function<QByteArray(int size)> randomBytes;

QByteArray sha1(const QByteArray &bytes);
bool areSame(const QByteArray &secret, const QByteArray &given); // takes as long for each of one length

// What the server stores of a password.
inline QByteArray storedPassword(const QString &password)
{
    return sha1(sha1(password.toUtf8()));
}

// AES in CBC mode, the result as long as the text behind 16 random bytes.
class ServerCipher {
public:
    enum Kind : quint8 { Clear = 0, Aes128 = 2, Aes192 = 3, Aes256 = 4 };

    ServerCipher() = default; // changes nothing
    ServerCipher(Kind kind, const QByteArray &key) : m_kind(kind), m_key(key) {}

    // For the log-in: its key is that of 128 bits, whatever the session takes.
    static ServerCipher forLogIn(const QByteArray &stored) { return {Aes128, stored.left(16)}; }
    // From the random numbers of both sides.
    static ServerCipher forSession(Kind kind, const QByteArray &stored, const QByteArray &ofClient,
                                   const QByteArray &ofServer);

    Kind kind() const { return m_kind; }
    QByteArray key() const { return m_key; }
    QByteArray encrypt(const QByteArray &text) const;
    std::optional<QByteArray> decrypt(const QByteArray &bytes) const;

private:
    QByteArray blocks(const QByteArray &start, const QByteArray &text, bool encrypting) const;

    Kind m_kind = Clear;
    QByteArray m_key;
};
