#include "print/pdfcreator.h"

#include "core/files.h"
#include "core/openfile.h"
#include "core/pdffolder.h"
#include "core/session.h"
#include "core/settings.h"
#include "ui/filechoice.h"

#include <QDir>

using Documents = std::span<const cQJPrintDokument>;

static QString pdfFileName(const QString &name)
{
    QString plain = mStringUtils::ErsetzeAlleZeichen(name, u"\"/\\:|", u"_"_s);
    mString::DeleteControlChars(plain);
    return plain;
}

static QString pdfFileName(const cQJPrintDokument &document)
{
    return pdfFileName(document.metaData.LookupMetaData(u"DOC_FILENAME"_s, u"Neue Datei"_s) + u".pdf"_s);
}

static Job jobFor(Documents documents)
{
    return {.title = u"PDF-Dokumente schreiben..."_s,
            .statistic = u"Noch zu schreibende Seiten: "_s,
            .maximum = cQJPrintDokument::pageCount(documents),
            .showFrom = 50};
}

// These answer the written files: all, or none when the user stopped or one failed.
static QStringList writeTogether(Documents documents, const QString &name, const cQJMetaData &metaData,
                                 ErrorList &errors)
{
    const QString file = chooseFile({FileQuestion::Save,
                                     u"Dokument sichern ..."_s,
                                     QDir(GetPDFExportFolder()).filePath(name),
                                     {u"PDF-Dokument (*.pdf)"_s}});
    const bool isWritten = !file.isEmpty() && runWithProgress(jobFor(documents), [&](Progress &progress) {
        return writePdf(documents, file, metaData, progress, errors);
    });
    return isWritten ? QStringList{file} : QStringList();
}

static QStringList writeEach(Documents documents, const std::function<QString()> &nextFolder,
                             ErrorList &errors)
{
    return runWithProgress(jobFor(documents), [&](Progress &progress) {
        QStringList files;
        for (const cQJPrintDokument &document : documents) {
            files << mFileSystem::CreateFolderItem(pdfFileName(document), nextFolder());
            if (!writePdf({&document, 1}, files.last(), document.metaData, progress, errors))
                return QStringList();
        }
        return files;
    });
}

static QStringList writeIntoFolder(Documents documents, ErrorList &errors)
{
    const QString folder =
        chooseFile({FileQuestion::Folder, u"Dokumente sichern ..."_s, GetPDFExportFolder()});
    return folder.isEmpty() ? QStringList()
                            : writeEach(
                                  documents, [&] { return folder; }, errors);
}

// Many windows at once would help nobody: then their folder opens.
static void showWritten(const QStringList &files, ErrorList &errors)
{
    constexpr int most = 10;
    const QString folder = QFileInfo(files.first()).path();
    SetPDFExportFolder(folder);
    if (!Settings::PDFSofortAnzeige())
        return;
    ErrorList unseen;
    for (const QString &file : files.size() > most ? QStringList{folder} : files)
        openFile(file, unseen);
    if (!unseen.isEmpty())
        fail(errors, u"Gesichert wurde im Ordner '%1'. PDF-Dokumente lassen sich auf diesem Computer nicht "
                     "anzeigen."_s.arg(folder));
}

bool cQJPDFCreator::CreateSave(Documents documents, const QString &multiDokDateiName)
{
    if (documents.empty())
        return false;
    ErrorList errors;
    QStringList files;
    if (documents.size() == 1) {
        files = writeTogether(documents, pdfFileName(documents[0]), documents[0].metaData, errors);
    } else {
        const Answer answer = Session::current().ask(
            {.message = u"Wie möchten Sie die ausgewählten Dokumente als PDF ausgeben ?"_s,
             .ok = u"Jedes Einzeln"_s,
             .other = u"Ein Dokument"_s});
        if (answer == Answer::Ok)
            files = writeIntoFolder(documents, errors);
        if (answer == Answer::Other)
            files = writeTogether(documents, pdfFileName(multiDokDateiName),
                                  cQJMetaData({}, u"Dokumentliste"_s), errors);
    }
    if (!files.isEmpty())
        showWritten(files, errors);
    Session::current().showErrors(errors);
    return !files.isEmpty();
}

std::vector<cQJPDFCreator::MailAttachment> cQJPDFCreator::CreateMailAttachments(Documents documents)
{
    ErrorList errors;
    std::vector<MailAttachment> attachments;
    const auto nextFolder = [&] {
        attachments.push_back(
            {documents[attachments.size()].metaData, {}, std::make_shared<QTemporaryDir>()});
        return attachments.back().folder->path();
    };
    const QStringList files = writeEach(documents, nextFolder, errors);
    Session::current().showErrors(errors);
    if (files.isEmpty())
        return {};
    for (size_t i = 0; i < attachments.size(); ++i)
        attachments[i].file = files[i];
    return attachments;
}
