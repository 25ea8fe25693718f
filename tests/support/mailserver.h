// A mail server on this computer, for tests without a network.
#pragma once

#include <QMap>
#include <QSslConfiguration>
#include <QSslKey>
#include <QSslSocket>
#include <QTcpServer>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <string>
#include <vector>

// For 127.0.0.1, signed by itself. The program trusts it as long as the object lives.
class Certificate {
public:
    Certificate() : m_before(QSslConfiguration::defaultConfiguration())
    {
        EVP_PKEY *const pair = EVP_EC_gen("P-256");
        X509 *const own = X509_new();
        X509_set_version(own, X509_VERSION_3);
        ASN1_INTEGER_set(X509_get_serialNumber(own), 1);
        X509_gmtime_adj(X509_getm_notBefore(own), -3600);
        X509_gmtime_adj(X509_getm_notAfter(own), 3600);
        X509_set_pubkey(own, pair);
        X509_NAME_add_entry_by_txt(X509_get_subject_name(own), "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char *>("Test"), -1, -1, 0);
        X509_set_issuer_name(own, X509_get_subject_name(own));
        X509_EXTENSION *const name =
            X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
        X509_add_ext(own, name, -1);
        X509_sign(own, pair, EVP_sha256());
        const auto text = [](auto write) {
            BIO *const buffer = BIO_new(BIO_s_mem());
            write(buffer);
            char *bytes = nullptr;
            const long size = BIO_get_mem_data(buffer, &bytes);
            const QByteArray result(bytes, size);
            BIO_free(buffer);
            return result;
        };
        certificate = QSslCertificate(text([&](BIO *to) { PEM_write_bio_X509(to, own); }));
        key = QSslKey(
            text([&](BIO *to) { PEM_write_bio_PrivateKey(to, pair, nullptr, nullptr, 0, nullptr, nullptr); }),
            QSsl::Ec);
        X509_EXTENSION_free(name);
        X509_free(own);
        EVP_PKEY_free(pair);
        QSslConfiguration trusting = m_before;
        trusting.addCaCertificate(certificate);
        QSslConfiguration::setDefaultConfiguration(trusting);
    }
    ~Certificate() { distrust(); }
    void distrust() { QSslConfiguration::setDefaultConfiguration(m_before); }

    QSslCertificate certificate;
    QSslKey key;

private:
    QSslConfiguration m_before;
};

class MailServer : public QTcpServer {
public:
    enum Kind { Plain, StartTls, Tls };

    explicit MailServer(Kind kind = Plain) : m_kind(kind) { listen(QHostAddress::LocalHost); }

    Certificate certificate;
    // By a whole command or its first word, "220" for the greeting and "." for the end of a message. An empty
    // one hangs up, "-" leaves the client waiting.
    QMap<QByteArray, QByteArray> answers{
        {"220", "220-Willkommen\r\n220 bereit"},
        {"EHLO", "250-localhost\r\n250-SIZE 1000000\r\n250-STARTTLS\r\n250 AUTH LOGIN PLAIN"},
        {"AUTH", "235 angemeldet"},
        {"DATA", "354 weiter"},
        {"QUIT", "221 Ende"},
        {"STARTTLS", "220 los"},
    };
    std::vector<std::string> commands; // "*" before those that came encrypted
    QByteArrayList messages;           // without the points that were added
    int received = 0;                  // those that came to their end

protected:
    void incomingConnection(qintptr descriptor) override
    {
        auto *const socket = new QSslSocket(this);
        socket->setSocketDescriptor(descriptor);
        socket->setLocalCertificate(certificate.certificate);
        socket->setPrivateKey(certificate.key);
        connect(socket, &QSslSocket::readyRead, this, [this, socket] {
            while (socket->canReadLine())
                take(*socket, socket->readLine().chopped(2));
        });
        if (m_kind == Tls) {
            connect(socket, &QSslSocket::encrypted, this, [this, socket] { answer(*socket, "220"); });
            socket->startServerEncryption();
        } else {
            answer(*socket, "220");
        }
    }

private:
    void take(QSslSocket &socket, const QByteArray &line)
    {
        if (!m_inMessage) {
            commands.push_back((socket.isEncrypted() ? "*" : "") + line.toStdString());
            answer(socket, answers.contains(line) ? line : line.split(' ').first());
        } else if (line == ".") {
            m_inMessage = false;
            ++received;
            answer(socket, line);
        } else {
            messages.last() += line.mid(line.startsWith('.')) + "\r\n";
        }
    }

    void answer(QSslSocket &socket, const QByteArray &word)
    {
        const QByteArray reply = answers.value(word, "250 gut");
        if (reply.isEmpty())
            return socket.abort();
        if (reply != "-")
            socket.write(reply + "\r\n");
        m_inMessage = reply.startsWith("354");
        if (m_inMessage)
            messages << QByteArray();
        if (word == "STARTTLS" && m_kind == StartTls)
            socket.startServerEncryption();
    }

    const Kind m_kind;
    bool m_inMessage = false;
};
