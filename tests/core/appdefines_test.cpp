#include "core/appdefines.h"
#include "core/edition.h"
#include "core/installation.h"

#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

using mAppDefinesGlobal::GetVersionString;

TEST(AppDefines, AddressesCanBeSetForAnInstallation)
{
    const QTemporaryDir folder;
    QFile settings(folder.filePath(u"i.json"_s));
    ASSERT_TRUE(settings.open(QFile::WriteOnly));
    settings.write(R"({"Adressen": {"Support": "https://hilfe.firma.example"}})");
    settings.close();
    qputenv("REISEKOSTEN_INSTALLATION", settings.fileName().toUtf8());
    EXPECT_EQ(GetVersionString(AppText::SupportPage), u"https://hilfe.firma.example"_s);
    EXPECT_TRUE(GetVersionString(AppText::UpdateInformation).startsWith(u"https://"));
    qunsetenv("REISEKOSTEN_INSTALLATION");
    EXPECT_NE(GetVersionString(AppText::SupportPage), u"https://hilfe.firma.example"_s);
}

TEST(AppDefines, FormsNameTheSameProductInBothEditions)
{
    setEdition(Edition::Zephon);
    const QString zephon = GetVersionString(AppText::ProductOnForms);
    EXPECT_EQ(zephon, GetVersionString(AppText::ProductWithYear));
    EXPECT_EQ(mAppDefinesGlobal::GetAppIdentString(), u"Zephon_Reisekosten"_s);
    setEdition(Edition::Tollwick);
    EXPECT_EQ(zephon, GetVersionString(AppText::ProductOnForms));
    EXPECT_NE(zephon, GetVersionString(AppText::ProductWithYear));
}
