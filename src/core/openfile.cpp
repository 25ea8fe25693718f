#include "core/openfile.h"

#include "core/session.h"

#include <QFileInfo>

bool openFile(const QString &file, ErrorList &errors)
{
    return Session::current().openFile(file) ||
           fail(errors, u"Die Datei '%1' konnte nicht geöffnet werden!"_s.arg(QFileInfo(file).fileName()));
}

bool openCopy(const QString &file, ErrorList &errors)
{
    QFile::setPermissions(file, QFile::ReadOwner);
    return openFile(file, errors);
}
