#include "ui/filechoice.h"

#include "core/filekind.h"

#include <QApplication>
#include <QFileDialog>
#include <QFileSystemModel>
#include <QStyledItemDelegate>

namespace {

// The toolkit shows sizes and days as the desktop does, whatever the program speaks.
class FileDetails : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override
    {
        enum { Size = 1, Modified = 3 };
        QStyledItemDelegate::initStyleOption(option, index);
        if (index.column() != Size && index.column() != Modified)
            return;
        const QFileInfo file(index.data(QFileSystemModel::FilePathRole).toString());
        if (index.column() == Modified)
            option->text = QLocale().toString(file.lastModified(), QLocale::ShortFormat);
        else if (file.isFile())
            option->text = CalculateFileSize(file.size());
    }
};

} // namespace

// The first one of a kind such as "Text (*.txt *.csv)".
static QString suffixOf(const QString &kind)
{
    return kind.section(u"*."_s, 1, 1).section(u' ', 0, 0).remove(u')');
}

static QString askForFile(const FileQuestion &question)
{
    QFileDialog dialog(QApplication::activeWindow(), question.title);
    dialog.setItemDelegate(new FileDetails(&dialog));
    const QFileInfo start(question.start);
    if (!question.start.isEmpty()) {
        const QDir folder(start.isDir() ? start.filePath() : start.path());
        dialog.setDirectory(start.isAbsolute() && folder.exists() ? folder : QDir::home());
    }
    if (!question.kinds.isEmpty()) { // before the file, which would else get the suffix of the first kind
        const auto suffixFollows = [&dialog](const QString &kind) {
            dialog.setDefaultSuffix(suffixOf(kind));
        };
        QObject::connect(&dialog, &QFileDialog::filterSelected, suffixFollows);
        dialog.setNameFilters(question.kinds);
        dialog.selectNameFilter(question.kinds.filter(u"*."_s + start.suffix() + u')').value(0));
        suffixFollows(dialog.selectedNameFilter());
    }
    if (question.kind != FileQuestion::Folder && !start.isDir()) { // a missing folder can't be chosen
        dialog.selectFile(start.fileName());
        if (question.kinds.isEmpty())
            dialog.setDefaultSuffix(start.suffix());
    }
    const bool isNew = question.kind == FileQuestion::Save || question.kind == FileQuestion::Create;
    if (isNew)
        dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setOption(QFileDialog::DontConfirmOverwrite, question.kind == FileQuestion::Create);
    dialog.setFileMode(isNew                                 ? QFileDialog::AnyFile
                       : question.kind == FileQuestion::Open ? QFileDialog::ExistingFile
                                                             : QFileDialog::Directory);
    return dialog.exec() ? dialog.selectedFiles().value(0) : QString();
}

std::function<QString(const FileQuestion &)> chooseFile = askForFile;
