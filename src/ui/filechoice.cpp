#include "ui/filechoice.h"

#include <QApplication>
#include <QFileDialog>

static QString askForFile(const FileQuestion &question)
{
    QFileDialog dialog(QApplication::activeWindow(), question.title);
    const QFileInfo start(question.start);
    if (start.isDir())
        dialog.setDirectory(start.filePath());
    else if (!question.start.isEmpty())
        dialog.setDirectory(start.path());
    if (question.kind != FileQuestion::Folder && !start.isDir()) { // a missing folder can't be chosen
        dialog.selectFile(start.fileName());
        dialog.setDefaultSuffix(start.suffix());
    }
    const bool isNew = question.kind == FileQuestion::Save || question.kind == FileQuestion::Create;
    if (isNew)
        dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setOption(QFileDialog::DontConfirmOverwrite, question.kind == FileQuestion::Create);
    dialog.setFileMode(isNew                                 ? QFileDialog::AnyFile
                       : question.kind == FileQuestion::Open ? QFileDialog::ExistingFile
                                                             : QFileDialog::Directory);
    if (!question.kinds.isEmpty())
        dialog.setNameFilters(question.kinds);
    return dialog.exec() ? dialog.selectedFiles().value(0) : QString();
}

std::function<QString(const FileQuestion &)> chooseFile = askForFile;
