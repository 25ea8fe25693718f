#include "core/security.h"

#include "core/files.h"

#include <QLockFile>
#include <memory>
#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>
#include <vector>

namespace {

template <auto Free>
struct Freed {
    void operator()(auto *object) const { Free(object); }
};
using Key = std::unique_ptr<EVP_PKEY, Freed<EVP_PKEY_free>>;
using Buffer = std::unique_ptr<BIO, Freed<BIO_free>>;
using Cipher = std::unique_ptr<EVP_PKEY_CTX, Freed<EVP_PKEY_CTX_free>>;

const QString encryptedMark = u"rsa:"_s;

QString keyFile()
{
    return mFileSystem::supportFolder() + u"/Kennwort.key"_s;
}

std::vector<Key> keysIn(const QByteArray &text)
{
    std::vector<Key> keys;
    const Buffer buffer(BIO_new_mem_buf(text.constData(), int(text.size())));
    char noPassphrase[] = "";
    while (Key key{PEM_read_bio_PrivateKey(buffer.get(), nullptr, nullptr, noPassphrase)})
        keys.push_back(std::move(key));
    ERR_clear_error(); // the end of the file is one
    return keys;
}

QByteArray newKey()
{
    constexpr int bits = 2048;
    const Key key(EVP_RSA_gen(bits));
    const Buffer buffer(BIO_new(BIO_s_mem()));
    if (!key || !PEM_write_bio_PrivateKey(buffer.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr))
        return {};
    char *text = nullptr;
    const long size = BIO_get_mem_data(buffer.get(), &text);
    return QByteArray(text, size);
}

// The first key encrypts; each may have encrypted something.
std::vector<Key> ownKeys(ErrorList &errors)
{
    QLockFile alone(keyFile() + u".lock"_s);
    if (!QFile::exists(keyFile()))
        alone.lock(); // another program of the same user may be making the first key
    const bool exists = QFile::exists(keyFile());
    const QByteArray text =
        exists ? mFileSystem::ReadFile(keyFile(), errors).value_or(QByteArray()) : newKey();
    std::vector<Key> keys = keysIn(text);
    if (keys.empty())
        fail(errors, u"Die Schlüsseldatei '"_s + keyFile() + u"' ist nicht lesbar!"_s);
    else if (!exists && !mFileSystem::WriteFile(keyFile(), text, errors, mFileSystem::OnlyOwner))
        keys.clear();
    return keys;
}

using Step = int (*)(EVP_PKEY_CTX *, unsigned char *, size_t *, const unsigned char *, size_t);

std::optional<QByteArray> crypt(EVP_PKEY *key, int (*begin)(EVP_PKEY_CTX *), Step step,
                                const QByteArray &input)
{
    const Cipher cipher(EVP_PKEY_CTX_new(key, nullptr));
    const auto *bytes = reinterpret_cast<const unsigned char *>(input.constData());
    size_t size = 0;
    QByteArray output;
    const bool ok =
        begin(cipher.get()) > 0 && EVP_PKEY_CTX_set_rsa_padding(cipher.get(), RSA_PKCS1_OAEP_PADDING) > 0 &&
        EVP_PKEY_CTX_set_rsa_oaep_md(cipher.get(), EVP_sha256()) > 0 &&
        step(cipher.get(), nullptr, &size, bytes, input.size()) > 0 && (output.resize(size), true) &&
        step(cipher.get(), reinterpret_cast<unsigned char *>(output.data()), &size, bytes, input.size()) > 0;
    ERR_clear_error();
    output.truncate(size);
    return ok ? std::optional(output) : std::nullopt;
}

// What an older version encrypted with a key of its own: whole blocks and nothing else.
bool isForeignCipher(const QString &stored)
{
    constexpr int smallestBlock = 128;
    const auto bytes = QByteArray::fromBase64Encoding(stored.toLatin1().simplified().replace(' ', ""),
                                                      QByteArray::AbortOnBase64DecodingErrors);
    return bytes && bytes.decoded.size() >= smallestBlock && bytes.decoded.size() % smallestBlock == 0;
}

} // namespace

std::optional<QString> cSecurity::EncryptAndBase64(const QString &text, ErrorList &errors)
{
    if (text.isEmpty())
        return QString();
    const std::vector<Key> keys = ownKeys(errors);
    if (keys.empty())
        return {};
    const auto bytes = crypt(keys.front().get(), EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, text.toUtf8());
    if (bytes)
        return encryptedMark + QString::fromLatin1(bytes->toBase64());
    fail(errors, u"Das Kennwort ist zu lang!"_s);
    return {};
}

std::optional<QString> cSecurity::DecryptAndBase64(const QString &stored, ErrorList &errors)
{
    if (stored.startsWith(encryptedMark)) {
        const QByteArray bytes = QByteArray::fromBase64(stored.mid(encryptedMark.size()).toLatin1());
        for (const Key &key : ownKeys(errors)) {
            if (const auto text = crypt(key.get(), EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, bytes))
                return QString::fromUtf8(*text);
        }
    } else if (!isForeignCipher(stored)) {
        return stored;
    }
    fail(errors,
         u"Das gespeicherte Kennwort kann auf diesem Computer nicht gelesen werden, da der Schlüssel fehlt. "
         u"Importieren Sie den Schlüssel auf der Seite 'E-Mail-Accounts' oder geben Sie das Kennwort neu "
         u"ein."_s);
    return {};
}

bool cSecurity::ExportKeys(const QString &path, ErrorList &errors)
{
    if (ownKeys(errors).empty())
        return false;
    const auto text = mFileSystem::ReadFile(keyFile(), errors);
    return text && mFileSystem::WriteFile(path, *text, errors, mFileSystem::OnlyOwner);
}

bool cSecurity::ImportKeys(const QString &path, ErrorList &errors)
{
    const auto imported = mFileSystem::ReadFile(path, errors);
    if (!imported)
        return false;
    if (keysIn(*imported).empty()) {
        return fail(errors, u"Die Datei '"_s + path.section(u'/', -1) + u"' enthält keinen Schlüssel!"_s);
    }
    QByteArray own;
    if (QFile::exists(keyFile())) {
        const auto text = mFileSystem::ReadFile(keyFile(), errors);
        if (!text)
            return false;
        own = *text;
    }
    return mFileSystem::WriteFile(keyFile(), *imported + own.replace(*imported, ""), errors,
                                  mFileSystem::OnlyOwner);
}
