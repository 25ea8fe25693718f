#include "core/pdffolder.h"
#include "core/userpreferences.h"

#include <QStandardPaths>
#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(PdfFolder, IsTheDesktopWhileThereIsNoOther)
{
    const QString desktop = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
    userPref().clear();
    EXPECT_EQ(GetPDFExportFolder(), desktop);
    {
        const QTemporaryDir chosen;
        SetPDFExportFolder(chosen.path());
        EXPECT_EQ(GetPDFExportFolder(), chosen.path());
    }
    EXPECT_EQ(GetPDFExportFolder(), desktop);
    userPref().clear();
}
