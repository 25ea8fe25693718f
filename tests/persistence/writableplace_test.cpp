#include "persistence/writableplace.h"

#include "core/files.h"
#include "core/text.h"
#include "database/localfiles.h"
#include "support/answers.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <gmock/gmock.h>

namespace {

struct WritablePlaces : testing::Test, Answers {
    const Session before = Session::current();
    QTemporaryDir home;

    WritablePlaces()
    {
        for (const QString &name : {u"Exporte"_s, u".config/autostart"_s})
            QDir(home.path()).mkpath(name);
        QFile::link(home.filePath(u".config"_s), home.filePath(u"Link"_s));
        QFile::link(home.filePath(u".profile"_s), home.filePath(u"Exporte/profil.txt"_s)); // not there yet
    }
    ~WritablePlaces() override
    {
        localPref().Clear();
        Session::current() = before;
    }
    bool may(const QString &file) const { return mayWriteTo(home.filePath(file)); }
};

} // namespace

TEST_F(WritablePlaces, AreNeverHidden)
{
    for (const QString &file :
         {u".bashrc"_s, u".config/autostart/x.desktop"_s, u"Exporte/../.config/x.txt"_s, u"Link/x.txt"_s,
          u"Link/autostart/x.desktop"_s, u"Exporte/profil.txt"_s, u"fehlt/x.txt"_s})
        EXPECT_FALSE(may(file)) << file.toStdString();
    EXPECT_TRUE(questions.isEmpty());
}

TEST_F(WritablePlaces, AreAskedForOnceOnEachComputer)
{
    answer = Answer::Cancel;
    EXPECT_FALSE(may(u"Exporte/a.txt"_s));
    answer = Answer::Ok;
    EXPECT_TRUE(may(u"Exporte/a.txt"_s));
    EXPECT_TRUE(may(u"Exporte/../Exporte/b.txt"_s));
    EXPECT_EQ(questions.size(), 2);

    const QString key = u"ExportOrdner"_s, file = mFileSystem::supportFolder() + u"/preferences.xml"_s;
    cPList other; // of another program of this user
    ASSERT_TRUE(other.Load(file, shown));
    const QStringList known = mString::CLOBToArray(other.GetStringValue(key));
    other.SetStringValue(key, mString::ArrayToCLOB(known + QStringList{home.filePath(u"Neu"_s)}));
    ASSERT_TRUE(QDir(home.path()).mkdir(u"Neu"_s) && other.Save(file, shown));
    trustFolder(home.path());
    for (const QString &place : {u"c.txt"_s, u"Neu/d.txt"_s, u"Exporte/e.txt"_s})
        EXPECT_TRUE(may(place)) << place.toStdString();
    EXPECT_EQ(questions.size(), 2);
}
