#include "core/userpreferences.h"
#include "formtest.h"

#include <QScopeGuard>

TEST_F(FormTest, ItsPaperIsAskedForOnceUnlessTheUserWantsToChoose)
{
    int asked = 0;
    bool confirms = false;
    const auto dialog = std::exchange(PageSetupDialog, [&](PrinterSetup &) { return ++asked, confirms; });
    const auto restore = qScopeGuard([&] {
        PageSetupDialog = dialog;
        pListUser()->SetBoolean(u"DirectPrinterSetup"_s, false);
        mPrint::DeletePrinterSetups();
    });
    form.name = u"Liste"_s;
    form.ausrichtung = cFormularNT::Quer;
    form.source = u"#BeginDocument\nSetDocument(100, 100, 100, 100)"_s;
    const auto pageSize = [&] {
        result = run({.form = form, .data = data});
        return result.documents.empty() ? QSize() : result.documents[0].seitenBox().size();
    };

    EXPECT_EQ(pageSize(), QSize());
    EXPECT_TRUE(errors().isEmpty()) << "the user knows that he has cancelled it";
    confirms = true;
    const QSize wide = pageSize();
    EXPECT_GT(wide.width(), wide.height());
    EXPECT_EQ(pageSize(), wide);
    form.name = u"Andere Liste"_s;
    EXPECT_EQ(pageSize(), wide);
    form.ausrichtung = cFormularNT::Hoch;
    EXPECT_EQ(pageSize(), wide.transposed());
    form.ausrichtung = cFormularNT::Quer;
    EXPECT_EQ(asked, 2);
    pListUser()->SetBoolean(u"DirectPrinterSetup"_s, true);
    EXPECT_EQ(pageSize(), wide);
    EXPECT_EQ(asked, 3);
}
