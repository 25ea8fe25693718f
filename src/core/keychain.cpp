#include "core/keychain.h"

#include "core/files.h"
#include "core/json.h"
#include "core/security.h"

#include <QEventLoop>
#include <QStandardPaths>
#include <QTimer>
#ifdef HAS_KEYCHAIN
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <qt6keychain/keychain.h>
#endif

namespace {

// The file holds an entry only while the desktop's keychain doesn't, so it is asked first.
QString fallbackFile()
{
    return mFileSystem::supportFolder() + u"/Kennwort.json"_s;
}

QString entryName(const QString &service, const QString &account)
{
    return service + u'\n' + account;
}

Dictionary fallbackEntries()
{
    ErrorList none;
    const auto content = mFileSystem::ReadFile(fallbackFile(), none);
    return objectFromJson(QString::fromUtf8(content.value_or(QByteArray()))).value_or(Dictionary());
}

bool writeFallback(const Dictionary &entries, ErrorList &errors)
{
    return mFileSystem::WriteFile(fallbackFile(), toJson(QVariant::fromValue(entries)).toUtf8(), errors,
                                  mFileSystem::OnlyOwner);
}

void removeFallback(const QString &name)
{
    Dictionary entries = fallbackEntries();
    if (!entries.has(name))
        return;
    entries.remove(name);
    ErrorList errors;
    writeFallback(entries, errors);
}

bool refuses = false; // until the program starts again

#ifdef HAS_KEYCHAIN
// Each reading of a locked keychain asks the user to unlock it.
QHash<QString, QString> alreadyRead;

// False when the keychain has no such entry or can't be used. It may first ask the user to unlock it.
bool ask(QKeychain::Job *job, const QString &account, QString *password = nullptr)
{
    static bool silent = QStandardPaths::isTestModeEnabled();
    if (silent || refuses) {
        delete job;
        return false;
    }
    constexpr int patience = 60000;
    std::optional<QKeychain::Error> result;
    QEventLoop loop;
    job->setKey(account);
    QObject::connect(job, &QKeychain::Job::finished, &loop, [&](QKeychain::Job *finished) {
        result = finished->error();
        if (password)
            *password = static_cast<QKeychain::ReadPasswordJob *>(finished)->textData();
        loop.quit();
    });
    QTimer::singleShot(patience, &loop, &QEventLoop::quit);
    job->start();
    if (!result)
        loop.exec(QEventLoop::ExcludeUserInputEvents);
    silent = result == QKeychain::NoBackendAvailable || result == QKeychain::NotImplemented;
    refuses = !result || result == QKeychain::AccessDenied || result == QKeychain::AccessDeniedByUser;
    return result == QKeychain::NoError;
}

// A reading that the user has refused says only that there is no such entry.
bool isLocked(const QString &service, const QString &account)
{
    using Attributes = QMap<QString, QString>;
    qDBusRegisterMetaType<Attributes>();
    QDBusMessage search =
        QDBusMessage::createMethodCall(u"org.freedesktop.secrets"_s, u"/org/freedesktop/secrets"_s,
                                       u"org.freedesktop.Secret.Service"_s, u"SearchItems"_s);
    search.setAutoStartService(false);
    search << QVariant::fromValue(Attributes{{u"server"_s, service}, {u"user"_s, account}});
    constexpr int patience = 2000;
    const QVariantList found = QDBusConnection::sessionBus().call(search, QDBus::Block, patience).arguments();
    return found.size() == 2 &&
           !qdbus_cast<QList<QDBusObjectPath>>(found[1]).isEmpty(); // behind the open ones
}
#endif

} // namespace

QString keychain::read(const QString &service, const QString &account)
{
    const QString name = entryName(service, account), kept = fallbackEntries().text(name);
    if (!kept.isEmpty()) {
        ErrorList errors;
        return cSecurity::DecryptAndBase64(kept, errors).value_or(QString());
    }
#ifdef HAS_KEYCHAIN
    if (!alreadyRead.contains(name)) {
        QString password;
        if (!ask(new QKeychain::ReadPasswordJob(service), account, &password))
            refuses = refuses || isLocked(service, account);
        alreadyRead[name] = password;
    }
    return alreadyRead[name];
#else
    return {};
#endif
}

bool keychain::write(const QString &service, const QString &account, const QString &password,
                     ErrorList &errors)
{
    const QString name = entryName(service, account);
#ifdef HAS_KEYCHAIN
    auto *job = new QKeychain::WritePasswordJob(service);
    job->setTextData(password);
    if (ask(job, account)) {
        alreadyRead[name] = password;
        removeFallback(name);
        return true;
    }
#endif
    if (refuses)
        return fail(errors, u"Der Schlüsselbund ist gesperrt. Das Kennwort wurde nicht abgelegt."_s);
    const auto encrypted = cSecurity::EncryptAndBase64(password, errors);
    if (!encrypted)
        return false;
    Dictionary entries = fallbackEntries();
    entries.set(name, *encrypted);
    return writeFallback(entries, errors);
}

void keychain::remove(const QString &service, const QString &account)
{
    const QString name = entryName(service, account);
    removeFallback(name);
#ifdef HAS_KEYCHAIN
    if (!read(service, account).isEmpty() && ask(new QKeychain::DeletePasswordJob(service), account))
        alreadyRead.remove(name);
#endif
}

bool keychain::isRefused()
{
    return refuses;
}
