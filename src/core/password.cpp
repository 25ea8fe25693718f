#include "core/password.h"

#include <QPasswordDigestor>
#include <QRandomGenerator>

static QString hashed(const QString &password, const QByteArray &salt)
{
    constexpr int rounds = 100000;
    constexpr int size = 32;
    const QByteArray key =
        QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, password.toUtf8(), salt, rounds, size);
    return QString::fromLatin1(salt.toHex() + ':' + key.toHex());
}

QString hashPassword(const QString &password)
{
    QByteArray salt(16, '\0');
    QRandomGenerator::system()->generate(salt.begin(), salt.end());
    return hashed(password, salt);
}

bool isPassword(const QString &password, const QString &hash)
{
    const QByteArray salt = QByteArray::fromHex(hash.section(u':', 0, 0).toLatin1());
    return !salt.isEmpty() && hashed(password, salt) == hash;
}
