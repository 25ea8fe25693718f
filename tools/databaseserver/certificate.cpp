#include "databaseserver/certificate.h"

#include "core/files.h"

#include <QSslCertificate>
#include <QSslKey>
#include <memory>
#include <openssl/bio.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509.h>

template <typename Write>
static QByteArray asText(Write write)
{
    const std::unique_ptr<BIO, decltype(&BIO_free)> buffer(BIO_new(BIO_s_mem()), BIO_free);
    char *text = nullptr;
    if (!write(buffer.get()))
        return {};
    const long size = BIO_get_mem_data(buffer.get(), &text);
    return QByteArray(text, size);
}

// The key and, behind it, the certificate; nothing when they can't be made.
static QByteArray newCertificate()
{
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    if (!key || !certificate)
        return {};
    constexpr long years = 50L * 365 * 24 * 60 * 60;
    X509 *made = certificate.get();
    X509_set_version(made, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(made), 1);
    X509_gmtime_adj(X509_getm_notBefore(made), 0);
    X509_gmtime_adj(X509_getm_notAfter(made), years);
    X509_set_pubkey(made, key.get());
    X509_NAME *name = X509_get_subject_name(made);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char *>("databaseserver"), -1, -1, 0);
    X509_set_issuer_name(made, name);
    if (!X509_sign(made, key.get(), EVP_sha256()))
        return {};
    return asText([&](BIO *text) {
        return PEM_write_bio_PrivateKey(text, key.get(), nullptr, nullptr, 0, nullptr, nullptr) &&
               PEM_write_bio_X509(text, made);
    });
}

std::optional<QSslConfiguration> ownCertificate(const QString &folder, ErrorList &errors)
{
    const QString path = folder + u"/Zertifikat.pem"_s;
    if (!QFile::exists(path) &&
        !mFileSystem::WriteFile(path, newCertificate(), errors, mFileSystem::OnlyOwner))
        return {};
    const auto text = mFileSystem::ReadFile(path, errors);
    const QSslKey key(text.value_or(QByteArray()), QSsl::Ec);
    const QSslCertificate certificate(text.value_or(QByteArray()));
    if (key.isNull() || certificate.isNull()) {
        fail(errors, u"Die Datei '%1' ist nicht lesbar!"_s.arg(path));
        return {};
    }
    QSslConfiguration configuration = QSslConfiguration::defaultConfiguration();
    configuration.setPrivateKey(key);
    configuration.setLocalCertificate(certificate);
    configuration.setPeerVerifyMode(QSslSocket::VerifyNone);
    // Some clients take what they didn't ask for as an answer. Later versions always send such tickets.
    configuration.setProtocol(QSsl::TlsV1_2);
    configuration.setSslOption(QSsl::SslOptionDisableSessionTickets, true);
    return configuration;
}
