// The settings of an installation, as long as the object lives.
#pragma once

#include "core/types.h"

#include <QFile>
#include <QTemporaryDir>

class InstallationSettings {
public:
    explicit InstallationSettings(const QByteArray &json)
    {
        QFile file(m_folder.filePath(u"i.json"_s));
        if (file.open(QFile::WriteOnly))
            file.write(json);
        qputenv("REISEKOSTEN_INSTALLATION", file.fileName().toUtf8());
    }
    ~InstallationSettings() { qunsetenv("REISEKOSTEN_INSTALLATION"); }

private:
    const QTemporaryDir m_folder;
};
