#include "business/masterdata/media.h"
#include "testdatabase.h"

namespace {
struct Pictures : BusinessDatabase {
    cMedia picture(const QString &name, int width, int height)
    {
        QImage image(width, height, QImage::Format_RGB32);
        image.fill(Qt::red);
        cMedia result(context);
        result.name = name;
        result.SetGrafik(image);
        EXPECT_TRUE(result.Save(errors)) << said();
        return result;
    }
};
} // namespace

TEST_F(Pictures, HaveAPreviewAndKeepWhatAListDidNotLoad)
{
    const cMedia saved = picture(u"Logo"_s, 400, 200);
    EXPECT_EQ(saved.breite, 400);
    EXPECT_EQ(saved.vorschau.size(), QSize(100, 100));
    EXPECT_EQ(saved.vorschau.pixelColor(50, 25), QColor(Qt::red));
    EXPECT_EQ(saved.vorschau.pixelColor(50, 75).alpha(), 0);

    std::vector<cMedia> all = list<cMedia>(context, errors, {.order = u"Name"_s});
    EXPECT_EQ(cMedia::GetVorschau(context, all[0].GetRowID()).pixelColor(50, 25), QColor(Qt::red));
    EXPECT_TRUE(all[0].GetGrafik().isNull());
    all[0].notizen = u"neu"_s;
    ASSERT_TRUE(all[0].Save(errors)) << said();
    const auto loaded = byKey<cMedia>(context, errors, u"logo"_s);
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->GetGrafik().size(), QSize(400, 200));

    cMedia copy(context);
    ASSERT_TRUE(copy.Duplicate(saved.GetRowID(), errors)) << said();
    copy.name = u"Kopie"_s;
    ASSERT_TRUE(copy.Save(errors)) << said();
    EXPECT_EQ(byKey<cMedia>(context, errors, u"Kopie"_s)->GetGrafik().size(), QSize(400, 200));
    EXPECT_FALSE(copy.SetGrafik(QImage(1'000'001, 1, QImage::Format_Mono))); // too wide for a PNG
    EXPECT_EQ(copy.breite, 400);

    all[0].SetGrafik(QImage());
    ASSERT_TRUE(all[0].Save(errors)) << said();
    EXPECT_TRUE(byKey<cMedia>(context, errors, u"Logo"_s)->GetGrafik().isNull());
}

TEST_F(Pictures, AreCheckedAndSeenByTheirFirm)
{
    picture(u"Für alle"_s, 1, 1);
    cMedia other(context.withFirma(2));
    other.firma_id = 2;
    other.name = u"Für alle"_s;
    EXPECT_FALSE(other.Save(errors));
    other.name = u"Nur '2'"_s;
    EXPECT_TRUE(other.Save(errors));
    EXPECT_TRUE(byKey<cMedia>(context.withFirma(2), errors, u"Nur '2'"_s));
    EXPECT_FALSE(byKey<cMedia>(context, errors, u"Nur '2'"_s));
    EXPECT_TRUE(byKey<cMedia>(context, errors, u"Für alle"_s));

    errors.clear();
    cMedia wrong(context);
    wrong.firma_id = 2;
    wrong.art = 2;
    EXPECT_FALSE(wrong.Save(errors));
    EXPECT_EQ(errors.size(), 4);
    EXPECT_TRUE(cMedia::AttachmentGetPicture(context, 1).isNull());
}
