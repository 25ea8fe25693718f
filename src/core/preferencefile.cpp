#include "core/preferencefile.h"

#include "core/files.h"

#include <QFileInfo>

void cPList::SetBooleanValue(const QString &key, bool value)
{
    if (!key.isEmpty())
        m_entries.SetBoolean(key, value);
}

void cPList::SetStringValue(const QString &key, const QString &value)
{
    if (!key.isEmpty())
        m_entries.SetString(key, value);
}

bool cPList::Load(const QString &path, ErrorList &errors)
{
    const QFileInfo file(path);
    if (file.isDir())
        return fail(errors, u"Die Datei '"_s + file.fileName() + u"' ist ein Ordner!"_s);
    if (file.exists() && !file.isReadable()) {
        return fail(errors, u"Für die Datei '"_s + file.fileName() + u"' existieren keine Leserechte!"_s);
    }
    const auto content = mFileSystem::ReadFile(path, errors);
    if (!content)
        return false;
    if (!content->isEmpty())
        return m_entries.LoadXML(QString::fromUtf8(*content));
    Clear();
    return true;
}

bool cPList::Save(const QString &path, ErrorList &errors) const
{
    return mFileSystem::WriteFile(path, m_entries.SaveXML().toUtf8(), errors);
}
