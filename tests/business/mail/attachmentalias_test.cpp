#include "business/mail/attachmentalias.h"

#include "business/mail/mail.h"
#include "core/files.h"
#include "testdatabase.h"

#include <QTemporaryDir>

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

struct PredefinedAttachments : BusinessDatabase {
    QTemporaryDir folder;

    cAttachmentAlias added(const QString &name, const QByteArray &content)
    {
        cAttachmentAlias result(context);
        result.firma_id = 1;
        EXPECT_TRUE(mFileSystem::WriteFile(folder.filePath(name), content, errors) &&
                    result.CreateDataFromFile(folder.filePath(name), errors) && result.Save(errors))
            << said();
        return result;
    }
    cMail mailWith(const QList<int> &aliases)
    {
        cMail mail(context);
        mail.firma_id = 1;
        mail.attachmentAlias_ids = aliases;
        EXPECT_TRUE(mail.Save(errors)) << said();
        return mail;
    }
    QStringList names(const Dictionary &filter)
    {
        QStringList result;
        for (const cAttachmentAlias &alias : list<cAttachmentAlias>(
                 context, errors, matching(cAttachmentAlias::conditions(), filter, u"Name"_s)))
            result << alias.name;
        EXPECT_TRUE(errors.isEmpty()) << said();
        return result;
    }
};

} // namespace

TEST_F(PredefinedAttachments, KeepTheirContentAndKinds)
{
    const QByteArray content("\0\xff%PDF", 6);
    cAttachmentAlias agb = added(u"AGB.pdf"_s, content);
    EXPECT_EQ(agb.groesse, 6);
    for (const int art : {4, 4, 5})
        agb.SetDokumentArt(cDBEntity::AUFTRAG, art);
    ASSERT_TRUE(agb.Save(errors)) << said();
    cMail mail(context);
    mail.LoadAttachmentAliasIds(cDBEntity::AUFTRAG, 4);
    EXPECT_THAT(mail.attachmentAlias_ids, ElementsAre(agb.GetRowID()));

    // From a list it comes without both, and saving it there leaves them as they are.
    std::vector<cAttachmentAlias> listed = cAttachmentAlias::GetList(context, errors);
    ASSERT_EQ(listed.size(), 1);
    EXPECT_TRUE(listed[0].rawData.isEmpty());
    listed[0].notizen = u"neu"_s;
    ASSERT_TRUE(listed[0].Save(errors)) << said();
    cAttachmentAlias loaded(context);
    ASSERT_TRUE(loaded.Load(agb.GetRowID(), errors));
    EXPECT_EQ(loaded.rawData, content);
    EXPECT_EQ(loaded.dbEntity_art, agb.dbEntity_art);
    EXPECT_EQ(loaded.dbEntity_art.size(), 2);

    const QString target = folder.filePath(u"target"_s);
    ASSERT_TRUE(listed[0].LoadInFile(target, errors)) << said();
    EXPECT_EQ(mFileSystem::ReadFile(target, errors), content);
    EXPECT_FALSE(loaded.LoadInFile(folder.filePath(u"fehlt/target"_s), errors));
    EXPECT_EQ(errors.last().msg, u"Beim Laden eines Alias aus der Datenbank ist ein Fehler aufgetreten!"_s);
    EXPECT_FALSE(loaded.CreateDataFromFile(folder.path(), errors));
    EXPECT_EQ(loaded.rawData, content);
}

TEST_F(PredefinedAttachments, AreNotDeletedWhileMailsHaveThem)
{
    cAttachmentAlias agb = added(u"AGB.pdf"_s, "a");
    cAttachmentAlias other = added(u"Preise.pdf"_s, "b");
    const int id = int(agb.GetRowID());
    cMail mail = mailWith({id, 7, id});
    EXPECT_THAT(cAttachmentAlias::GetVerwendete(context, errors), UnorderedElementsAre(id, 7));
    EXPECT_TRUE(other.Delete(errors)) << said();
    EXPECT_FALSE(agb.Delete(errors));
    EXPECT_EQ(errors.last().msg,
              u"Datensatzprüfung (Tabelle ATTACHMENTALIAS, Zeile 1): Der automatische Anhang 'AGB.pdf' kann "
              "nicht gelöscht werden, da er bereits verwendet wird!"_s);

    ASSERT_TRUE(agb.Delete(errors, false)) << said();
    ASSERT_TRUE(mail.Load(mail.GetRowID(), errors));
    EXPECT_THAT(mail.attachmentAlias_ids, ElementsAre(7));
}

TEST_F(PredefinedAttachments, AreFoundByWhatIsAskedFor)
{
    for (const auto &[name, day] : {std::pair{u"b.pdf"_s, 2}, {u"a.txt"_s, 3}, {u"Übersicht.pdf"_s, 1}}) {
        cAttachmentAlias alias = added(name, "x");
        alias.hinzugefuegt = QDateTime(QDate(2024, 4, day), QTime(23, 59, 59), Qt::UTC);
        alias.notizen = name.left(1);
        alias.SetDokumentArt(day, 1);
        ASSERT_TRUE(alias.Save(errors));
    }
    const QDate day(2024, 4, 2);
    const std::pair<Dictionary, QStringList> cases[] = {
        {{}, {u"a.txt"_s, u"b.pdf"_s, u"Übersicht.pdf"_s}},
        {{{u"name"_s, u"übersicht"_s}}, {u"Übersicht.pdf"_s}},
        {{{u"notizen"_s, u"B"_s}}, {u"b.pdf"_s}},
        {{{u"p1Von"_s, day}, {u"p1Bis"_s, day}}, {u"b.pdf"_s}},
        {{{u"bereich"_s, -1}}, {u"a.txt"_s, u"b.pdf"_s, u"Übersicht.pdf"_s}},
        {{{u"bereich"_s, 3}}, {u"a.txt"_s}},
    };
    int number = 0;
    for (const auto &[filter, expected] : cases)
        EXPECT_EQ(names(filter), expected) << "case " << number++;
    EXPECT_EQ(cAttachmentAlias::GetList(context, errors, u"pdf"_s).front().name, u"Übersicht.pdf"_s);
    EXPECT_TRUE(cAttachmentAlias::GetList(context.withFirma(2), errors).empty());
}
