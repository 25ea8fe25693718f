#include "persistence/writableplace.h"

#include "core/session.h"
#include "core/text.h"
#include "database/localfiles.h"

#include <QDir>
#include <QFileInfo>

static const QString trustedKey = u"ExportOrdner"_s;

// As the disk has it, without links and "..".
static QString placeOf(const QString &folder)
{
    return QFileInfo(folder).canonicalFilePath();
}

bool isHiddenPlace(const QString &path)
{
    const QFileInfo file(path);
    const QString place =
        file.exists() ? file.canonicalFilePath() : placeOf(file.path()) + u'/' + file.fileName();
    return place.contains(u"/."_s) || (file.isSymLink() && !file.exists()); // which would create its target
}

static QStringList trustedFolders()
{
    return mString::CLOBToArray(latestLocalPref().GetStringValue(trustedKey));
}

void trustFolder(const QString &folder)
{
    QStringList trusted = trustedFolders();
    const QString place = placeOf(folder);
    if (place.isEmpty() || trusted.contains(place))
        return;
    localPref().SetStringValue(trustedKey, mString::ArrayToCLOB(trusted << place));
    SaveLocalPreferences();
}

bool isTrustedPlace(const QString &file)
{
    return !isHiddenPlace(file) && trustedFolders().contains(placeOf(QFileInfo(file).path()));
}

bool mayWriteTo(const QString &path)
{
    const QString folder = placeOf(QFileInfo(path).path());
    if (folder.isEmpty() || isHiddenPlace(path))
        return false;
    if (isTrustedPlace(path))
        return true;
    const Question question{
        .message =
            u"Sollen Dateien in den Ordner '%1' geschrieben werden?"_s.arg(QDir::toNativeSeparators(folder)),
        .explanation = u"Er steht in der Datenbank und wurde auf diesem Computer noch nicht ausgewählt."_s,
        .ok = u"In diesen Ordner"_s,
        .cancel = u"Anderer Ordner..."_s,
        .icon = Question::Caution};
    if (Session::current().ask(question) != Answer::Ok)
        return false;
    trustFolder(folder);
    return true;
}
