#include "core/appdefines.h"
#include "print/metadata.h"
#include "script/zbscript.h"

#include <gtest/gtest.h>

TEST(MetaData, FallsBackFromSubjectToTitleToFileName)
{
    cQJMetaData data;
    EXPECT_EQ(data.mailTitle(), u"dateiname"_s);
    data.setDateiName(u"Reise 17"_s);
    EXPECT_EQ(data.mailTitle(), u"Reise 17"_s);
    data.setJobtitle(u"Reisebericht"_s);
    data.setJobtitle({});
    EXPECT_EQ(data.mailTitle(), u"Reisebericht"_s);
    data.SetMetaData(u"DOC_TITLE"_s, {});
    data.SetMetaData({}, u"x"_s);
    EXPECT_EQ(data.jobtitle(), QString());
    EXPECT_EQ(data.LookupMetaData({}, u"y"_s), u"y"_s);

    const cQJMetaData unnamed({}, {});
    EXPECT_EQ(unnamed.mailTitle(), QString());
}

TEST(MetaData, OfADocumentIsItsOwn)
{
    cQJMetaData record(u"Reise"_s, {});
    record.mailNoScript = true;
    cQJMetaData document = record.Clone();
    record.setDateiName(u"Andere"_s);
    EXPECT_EQ(record.jobtitle(), u"Andere"_s);
    document.setDateiName(u"Neu"_s);
    EXPECT_EQ(document.jobtitle(), u"Reise"_s);
    EXPECT_EQ(document.mailTitle(), u"Reise"_s);
    EXPECT_TRUE(document.mailNoScript);
}

TEST(MetaData, NamesTheProgram)
{
    const QString product = mAppDefinesGlobal::GetVersionString(AppText::ProductWithYear);
    EXPECT_EQ(cQJMetaData().LookupMetaData(u"DOC_CREATOR"_s), product);
    EXPECT_TRUE(cQJMetaData().LookupMetaData(u"DOC_PRODUCER"_s).startsWith(product + u" Version 1."_s));
    cZBScript script;
    cQJMetaData::DefineConstant(script);
    EXPECT_EQ(script.ep.Calculate(u"DOC_MAILBLINDCOPY"_s).text(), u"DOC_MAILBLINDCOPY"_s);
}
