#include "core/appdefines.h"
#include "core/edition.h"
#include "support/installation.h"

#include <gtest/gtest.h>

using mAppDefinesGlobal::GetVersionString;

TEST(AppDefines, AddressesCanBeSetForAnInstallation)
{
    {
        const InstallationSettings settings(R"({"Adressen": {"Support": "https://hilfe.firma.example"}})");
        EXPECT_EQ(GetVersionString(AppText::SupportPage), u"https://hilfe.firma.example"_s);
        EXPECT_TRUE(GetVersionString(AppText::UpdateInformation).startsWith(u"https://"));
    }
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
