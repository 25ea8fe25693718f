#include "core/pdffolder.h"

#include "core/programfolders.h"
#include "core/savedlocation.h"
#include "core/userpreferences.h"

static const QString pdfFolderKey = u"PDFAblagePfad_MAC"_s;

QString GetPDFExportFolder()
{
    const QString chosen = mFileSystem::FromSaveInfoText(pListUser()->GetString(pdfFolderKey));
    return chosen.isEmpty() ? desktopFolder() : chosen;
}

void SetPDFExportFolder(const QString &folder)
{
    pListUser()->SetString(pdfFolderKey, mFileSystem::GetSaveInfoText(folder));
}
