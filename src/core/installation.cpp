#include "core/installation.h"

#include "core/files.h"
#include "core/json.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>

static const QString keyEntry = u"Schluessel"_s;
static const QString serverEntry = u"Server"_s; // of older versions
static const QString addressEntry = u"Adressen"_s;
static const QStringList entries{keyEntry, serverEntry, addressEntry};

QString installation::settingsFile()
{
    const QString other = qEnvironmentVariable("REISEKOSTEN_INSTALLATION");
    const QString folder =
        QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + u"/Verdanix"_s;
    return other.isEmpty() ? folder + u"/Installation.json"_s : other;
}

static std::optional<Dictionary> installationSettings(ErrorList &errors)
{
    const QString path = installation::settingsFile();
    if (!QFile::exists(path))
        return Dictionary();
    constexpr auto onlyOwner = QFile::ReadOwner | QFile::WriteOwner;
    constexpr auto others = QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther;
    if (QFile::permissions(path) & others)
        QFile::setPermissions(path, onlyOwner);
    const auto content = mFileSystem::ReadFile(path, errors);
    auto settings = content ? objectFromJson(QString::fromUtf8(*content)) : std::nullopt;
    if (!settings) {
        fail(errors, u"Die Einstellungen der Installation in '%1' sind nicht lesbar!"_s.arg(path));
        return {};
    }
    // With a misspelt name, new databases would lie there without their key.
    for (const auto &[name, value] : *settings) {
        if (!entries.contains(name, Qt::CaseInsensitive)) {
            fail(errors,
                 u"Die Einstellungen der Installation in '%1' enthalten den unbekannten Eintrag '%2'!"_s.arg(
                     path, name));
            return {};
        }
    }
    return settings;
}

std::optional<QString> installation::GetDBKey(ErrorList &errors)
{
    const auto settings = installationSettings(errors);
    return settings ? std::optional(settings->text(keyEntry)) : std::nullopt;
}

QString installation::address(const QString &name)
{
    ErrorList unread; // the edition's own address will do
    const auto settings = installationSettings(unread);
    return settings ? settings->value(addressEntry).value<Dictionary>().text(name) : QString();
}

bool installation::setDBKey(const QString &key, ErrorList &errors)
{
    auto settings = installationSettings(errors);
    if (!settings)
        return false;
    settings->set(keyEntry, key);
    QDir().mkpath(QFileInfo(settingsFile()).path());
    return mFileSystem::WriteFile(settingsFile(), toJson(QVariant::fromValue(*settings)).toUtf8(), errors,
                                  mFileSystem::OnlyOwner);
}
