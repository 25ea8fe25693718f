#include "database/servercipher.h"

#include <QCryptographicHash>
#include <memory>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

constexpr int blockSize = 16;

std::function<QByteArray(int size)> randomBytes = [](int size) {
    QByteArray bytes(size, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char *>(bytes.data()), size) != 1)
        qFatal("No random numbers for a connection.");
    return bytes;
};

QByteArray sha1(const QByteArray &bytes)
{
    return QCryptographicHash::hash(bytes, QCryptographicHash::Sha1);
}

bool areSame(const QByteArray &secret, const QByteArray &given)
{
    return secret.size() == given.size() &&
           CRYPTO_memcmp(secret.constData(), given.constData(), size_t(secret.size())) == 0;
}

// The zeros at the end of the longer keys are a mistake that all clients and servers share.
ServerCipher ServerCipher::forSession(Kind kind, const QByteArray &stored, const QByteArray &ofClient,
                                      const QByteArray &ofServer)
{
    QByteArray mixed = ofClient;
    for (qsizetype i = 0; i < mixed.size(); ++i)
        mixed[i] = char(mixed[i] ^ ofServer[i]);
    const QByteArray all = sha1(stored + ofClient + ofServer), difference = sha1(mixed);
    if (kind == Aes192)
        return {kind, difference.left(4) + all.mid(4, 16) + QByteArray(4, '\0')};
    if (kind == Aes256)
        return {kind, difference.left(12) + all.mid(12, 8) + QByteArray(12, '\0')};
    return {kind, all.left(16)};
}

// Whole blocks, each mixed with the one before.
QByteArray ServerCipher::blocks(const QByteArray &start, const QByteArray &text, bool encrypting) const
{
    const auto bytes = [](const QByteArray &of) {
        return reinterpret_cast<const unsigned char *>(of.constData());
    };
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    const EVP_CIPHER *cipher = m_kind == Aes128   ? EVP_aes_128_cbc()
                               : m_kind == Aes192 ? EVP_aes_192_cbc()
                                                  : EVP_aes_256_cbc();
    QByteArray result(text.size(), '\0');
    int size = 0;
    if (!context ||
        !EVP_CipherInit_ex(context.get(), cipher, nullptr, bytes(m_key), bytes(start), encrypting) ||
        !EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
        !EVP_CipherUpdate(context.get(), reinterpret_cast<unsigned char *>(result.data()), &size, bytes(text),
                          int(text.size())))
        qFatal("Nothing can be encrypted.");
    return result;
}

static QByteArray mixed(QByteArray text, const QByteArray &with)
{
    for (qsizetype i = 0; i < text.size(); ++i)
        text[i] = char(text[i] ^ with[i]);
    return text;
}

QByteArray ServerCipher::encrypt(const QByteArray &text) const
{
    if (m_kind == Clear)
        return text;
    const QByteArray start = randomBytes(blockSize), none(blockSize, '\0');
    const qsizetype rest = text.size() % blockSize;
    if (text.size() < blockSize) { // the last block reaches back into the random bytes
        const QByteArray all = start + mixed(text, start);
        return all.chopped(blockSize) + blocks(none, all.last(blockSize), true);
    }
    if (rest == 0)
        return start + blocks(start, text, true);
    const QByteArray full = blocks(start, text + QByteArray(blockSize - rest, '\0'), true);
    const qsizetype before = full.size() - 2 * blockSize;
    return start + full.left(before) + full.last(blockSize) + full.mid(before, rest);
}

std::optional<QByteArray> ServerCipher::decrypt(const QByteArray &bytes) const
{
    if (m_kind == Clear)
        return bytes;
    const qsizetype size = bytes.size() - blockSize, rest = size % blockSize;
    const QByteArray none(blockSize, '\0');
    if (size < 0)
        return {};
    if (size < blockSize) {
        const QByteArray all = bytes.chopped(blockSize) + blocks(none, bytes.last(blockSize), false);
        return mixed(all.mid(blockSize), all);
    }
    const QByteArray start = bytes.left(blockSize);
    if (rest == 0)
        return blocks(start, bytes.mid(blockSize), false);
    // The last full block was encrypted with zeros at its end: they show what the cut one ended with.
    const qsizetype before = size - rest - blockSize;
    const QByteArray last = bytes.mid(blockSize + before, blockSize), cut = bytes.last(rest);
    const QByteArray full = bytes.mid(blockSize, before) + cut + blocks(none, last, false).mid(rest) + last;
    return blocks(start, full, false).left(size);
}
