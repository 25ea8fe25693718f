#include "core/pdffolder.h"
#include "core/userpreferences.h"
#include "print/pdfcreator.h"
#include "ui/filechoice.h"

#include "sampledocument.h"
#include "support/answers.h"
#include "support/run.h"

#include <QDir>

namespace {

struct PdfCreator : testing::Test {
    const Session before = Session::current();
    Answers answers;
    const QTemporaryDir folder;
    std::optional<QString> chosen = folder.path(); // nothing: the user cancels
    QList<FileQuestion> choices;
    QStringList opened;

    PdfCreator()
    {
        chooseFile = [this](const FileQuestion &question) {
            choices << question;
            return chosen.value_or(QString());
        };
        Session::current().openFile = [this](const QString &file) {
            opened << QDir(folder.path()).relativeFilePath(file);
            return true;
        };
    }
    ~PdfCreator() override
    {
        Session::current() = before;
        userPref().clear();
    }

    static std::vector<cQJPrintDokument> documents(const QStringList &names)
    {
        std::vector<cQJPrintDokument> result;
        for (const QString &name : names) {
            result.push_back(sampleDocument());
            if (!name.isEmpty())
                result.back().metaData = cQJMetaData(name, u"Bericht "_s + name);
        }
        return result;
    }
    QStringList files() const { return QDir(folder.path()).entryList(QDir::Files, QDir::Name); }
};

} // namespace

TEST_F(PdfCreator, SavesEachDocumentUnderAFreeName)
{
    EXPECT_TRUE(cQJPDFCreator::CreateSave(documents({u"Reise"_s, u"Reise"_s, u"A/B:C"_s, {}})));
    const QStringList written{u"Reise.pdf"_s, u"Reise 1.pdf"_s, u"A_B_C.pdf"_s, u"Neue Datei.pdf"_s};
    EXPECT_EQ(opened, written);
    EXPECT_EQ(GetPDFExportFolder(), folder.path());

    pListUser()->SetBoolean(u"PDFSofortAnzeige"_s, false);
    EXPECT_TRUE(cQJPDFCreator::CreateSave(documents({u"Reise"_s, u"Reise"_s})));
    EXPECT_EQ(choices.last().start, folder.path());
    EXPECT_EQ(opened, written);
    EXPECT_TRUE(files().contains(u"Reise 3.pdf"_s));
}

TEST_F(PdfCreator, SavesAllInOneFile)
{
    answers.answer = Answer::Other;
    chosen = folder.filePath(u"Alle.pdf"_s);
    EXPECT_TRUE(cQJPDFCreator::CreateSave(documents({u"A"_s, u"B"_s})));
    EXPECT_TRUE(choices.last().start.endsWith(u"/dokumentliste.pdf"_s));
    EXPECT_EQ(opened, QStringList{u"Alle.pdf"_s});
    const QString info = outputOf(u"pdfinfo"_s, {*chosen});
    EXPECT_TRUE(info.contains(u"Title:           Dokumentliste\n"_s) &&
                info.contains(u"Pages:           2\n"_s));

    answers.questions.clear(); // a single document needs none
    EXPECT_TRUE(cQJPDFCreator::CreateSave(documents({u"A"_s})));
    EXPECT_TRUE(answers.questions.isEmpty());
    EXPECT_TRUE(outputOf(u"pdfinfo"_s, {*chosen}).contains(u"Title:           Bericht A\n"_s));
}

TEST_F(PdfCreator, WritesNothingWhenTheUserCancels)
{
    answers.answer = Answer::Cancel;
    EXPECT_FALSE(cQJPDFCreator::CreateSave(documents({u"A"_s, u"B"_s})));
    EXPECT_TRUE(choices.isEmpty());
    chosen.reset();
    for (const Answer answer : {Answer::Ok, Answer::Other}) {
        answers.answer = answer;
        EXPECT_FALSE(cQJPDFCreator::CreateSave(documents({u"A"_s, u"B"_s})));
    }
    EXPECT_FALSE(cQJPDFCreator::CreateSave({}));
    EXPECT_TRUE(files().isEmpty() && opened.isEmpty() && answers.shown.isEmpty());
}

TEST_F(PdfCreator, TellsOnceWhatItCouldNotWrite)
{
    chosen = folder.filePath(u"missing"_s);
    EXPECT_FALSE(cQJPDFCreator::CreateSave(documents({u"A"_s, u"B"_s})));
    EXPECT_EQ(answers.messages().filter(u"PDF-Export"_s).size(), 1);
    EXPECT_TRUE(opened.isEmpty());
}

TEST_F(PdfCreator, TellsWhereTheFilesAreThatItCannotShow)
{
    Session::current().openFile = [](const QString &) { return false; };
    EXPECT_TRUE(cQJPDFCreator::CreateSave(documents({u"A"_s, u"B"_s})));
    EXPECT_EQ(answers.messages().filter(folder.path()).size(), 1);
}

TEST_F(PdfCreator, KeepsAttachmentsWithTheirDocuments)
{
    QStringList paths;
    {
        const auto attachments =
            cQJPDFCreator::CreateMailAttachments(documents({u"Reise"_s, u"Reise"_s, u"C"_s}));
        ASSERT_EQ(attachments.size(), 3);
        for (const auto &attachment : attachments) {
            paths << attachment.file;
            EXPECT_TRUE(outputOf(u"pdfinfo"_s, {attachment.file}).contains(attachment.metaData.jobtitle()));
            EXPECT_EQ(QFileInfo(attachment.file).fileName(), attachment.metaData.dateiName() + u".pdf"_s);
            EXPECT_FALSE(QFile::permissions(attachment.folder->path()) &
                         (QFile::ReadGroup | QFile::ReadOther));
        }
    }
    for (const QString &path : paths)
        EXPECT_FALSE(QFile::exists(path));

    auto failing = documents({u"A"_s, u"B"_s});
    failing[1].seiten.clear();
    EXPECT_TRUE(cQJPDFCreator::CreateMailAttachments(failing).empty());
    EXPECT_EQ(answers.messages().size(), 1);
}
