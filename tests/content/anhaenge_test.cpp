#include "content/anhaenge.h"

#include "business/mail/mail.h"
#include "core/files.h"
#include "core/programfolders.h"
#include "support/answers.h"
#include "support/drive.h"
#include "testdatabase.h"
#include "ui/filechoice.h"

#include <QDir>
#include <QMimeData>
#include <QTemporaryDir>
#include <QUrl>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct AttachmentWindow : BusinessDatabase, Answers {
    QTemporaryDir folder;
    cMail record{context};

    AttachmentWindow()
    {
        record.firma_id = 1;
        record.attachments().AddFiles({file(u"b.txt"_s), file(u"a.txt"_s)}, errors);
        EXPECT_TRUE(record.Save(errors)) << said();
    }
    QString file(const QString &name)
    {
        EXPECT_TRUE(mFileSystem::WriteFile(folder.filePath(name), name.toUtf8(), errors)) << said();
        return folder.filePath(name);
    }
    void open(const std::function<void(wAttachment &)> &act)
    {
        const InModal<wAttachment> window(act);
        OpenAttachments(record);
    }
    QStringList names()
    {
        QStringList result;
        for (const cAttachmentItem &item : record.attachments().items)
            result << item.name + (item.notizen.isEmpty() ? QString() : u": "_s + item.notizen);
        return result;
    }
    static QStringList in(const QString &place) { return QDir(place).entryList(QDir::Files, QDir::Name); }
};

} // namespace

TEST_F(AttachmentWindow, EachFileKeepsItsNameWhenTheListIsSorted)
{
    record.attachments().items[0].notizen = u"Beleg"_s;
    open([](wAttachment &window) {
        window.LBBrowser.sortBy(1);
        EXPECT_THAT(texts(window.LBBrowser, 1), ElementsAre(u"a.txt"_s, u"b.txt"_s));
        window.PBOK.click();
    });
    EXPECT_THAT(names(), ElementsAre(u"b.txt: Beleg"_s, u"a.txt"_s));
}

TEST_F(AttachmentWindow, TakesManyFilesAndNoneTwice)
{
    chooseFiles = [&](const FileQuestion &) { return QStringList{file(u"c.txt"_s), file(u"a.txt"_s)}; };
    open([&](wAttachment &window) {
        window.CVBAdd.click(); // whom the user chooses he wants
        QMimeData data;
        data.setUrls({QUrl::fromLocalFile(file(u"d.txt"_s)), QUrl::fromLocalFile(file(u"B.TXT"_s)),
                      QUrl(u"https://example.com/e.txt"_s)});
        EXPECT_TRUE(window.LBBrowser.NewDragEnter(data));
        window.LBBrowser.NewDropObject(data);
        window.PBOK.click();
    });
    EXPECT_THAT(names(), ElementsAre(u"b.txt"_s, u"a.txt"_s, u"c.txt"_s, u"a.txt"_s, u"d.txt"_s));
    ASSERT_EQ(questions.size(), 1);
    EXPECT_EQ(questions[0].explanation, u"B.TXT"_s);
}

// Mail programs clear away what they have handed over.
TEST_F(AttachmentWindow, KeepsDroppedFilesThatAreTemporary)
{
    open([&](wAttachment &window) {
        const QString dropped = file(u"Rechnung.txt"_s);
        QMimeData data;
        data.setUrls({QUrl::fromLocalFile(dropped)});
        window.LBBrowser.NewDropObject(data);
        EXPECT_TRUE(QFile::remove(dropped));
        window.PBOK.click();
    });
    EXPECT_TRUE(record.Save(errors)) << said();
    EXPECT_THAT(selected(u"SELECT Name FROM ATTACHMENTITEM"_s),
                ElementsAre(u"b.txt"_s, u"a.txt"_s, u"Rechnung.txt"_s));
}

TEST_F(AttachmentWindow, HandsOutCopies)
{
    const QTemporaryDir home, target;
    const QByteArray before = qgetenv("HOME");
    qputenv("HOME", home.path().toUtf8());
    QStringList asked;
    chooseFile = [&](const FileQuestion &question) {
        asked << question.title;
        return question.kind == FileQuestion::Folder ? target.path() : target.filePath(u"one"_s);
    };
    record.attachments().AddFiles({file(u"new.txt"_s)}, errors);
    open([&](wAttachment &window) {
        window.LBBrowser.setListIndex(1);
        window.CVBSaveAs.click();
        window.CVBSaveOnDesktop.click(); // which has no folder yet
        ASSERT_TRUE(mFileSystem::WriteFile(desktopFolder() + u"/a.txt"_s, "old", errors));
        window.LBBrowser.SelectAll();
        window.CVBSaveAs.click();
        window.CVBSaveOnDesktop.click();

        QMimeData data;
        ASSERT_TRUE(window.LBBrowser.NewDragRow(data));
        QStringList dragged;
        for (const QUrl &url : data.urls())
            dragged << QString::fromUtf8(*mFileSystem::ReadFile(url.toLocalFile(), errors));
        EXPECT_THAT(dragged, ElementsAre(u"b.txt"_s, u"a.txt"_s, u"new.txt"_s));
        EXPECT_FALSE(window.LBBrowser.NewDragEnter(data));
        window.PBCancel.click();
    });
    EXPECT_THAT(asked, ElementsAre(u"Anhang sichern unter ..."_s, u"Anhang sichern unter..."_s));
    EXPECT_THAT(in(target.path()), ElementsAre(u"a.txt"_s, u"b.txt"_s, u"new.txt"_s, u"one"_s));
    EXPECT_THAT(in(desktopFolder()), ElementsAre(u"a 1.txt"_s, u"a.txt"_s, u"b.txt"_s, u"new.txt"_s));
    EXPECT_EQ(*mFileSystem::ReadFile(desktopFolder() + u"/a.txt"_s, errors), "old");
    qputenv("HOME", before);
}

TEST_F(AttachmentWindow, StaysOpenWhenSavingFails)
{
    const QString fresh = file(u"c.txt"_s);
    const InModal<wAttachment> window([&](wAttachment &window) {
        window.add({fresh});
        window.LBBrowser.setListIndex(2);
        window.TFName.setText(u"Neu.txt"_s);
        execute(
            u"CREATE TRIGGER busy BEFORE INSERT ON ATTACHMENTITEM BEGIN SELECT RAISE(ABORT, 'busy'); END"_s);
        window.PBOK.click();
        ASSERT_TRUE(window.isVisible());
        EXPECT_THAT(messages(), testing::Contains(u"Das Sichern der Datei Neu.txt ist fehlgeschlagen. Der "
                                                  "Vorgang wurde abgebrochen."_s));
        EXPECT_THAT(texts(window.LBBrowser, 1), ElementsAre(u"b.txt"_s, u"a.txt"_s, u"Neu.txt"_s));
        execute(u"DROP TRIGGER busy"_s);
        window.PBOK.click();
    });
    EXPECT_TRUE(EditStoredAttachments(record, false, errors));
    EXPECT_THAT(messages(), IsEmpty());
    EXPECT_THAT(selected(u"SELECT Name FROM ATTACHMENTITEM"_s),
                ElementsAre(u"b.txt"_s, u"a.txt"_s, u"Neu.txt"_s));
}
