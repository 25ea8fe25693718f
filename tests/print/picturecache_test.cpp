#include "print/picturecache.h"

#include "business/masterdata/media.h"
#include "core/programfolders.h"
#include "testdatabase.h"

#include <QCoreApplication>
#include <QDir>

namespace {

struct FormPictures : BusinessDatabase {
    ~FormPictures() override { ResetPictureCache(); }

    static QImage square(int size)
    {
        QImage image(size, size, QImage::Format_RGB32);
        image.fill(Qt::red);
        return image;
    }
    void save(const QString &name, int size, RowId firm = 1)
    {
        cMedia media(context);
        media.name = name + QString::number(firm);
        media.SetGrafik(square(size));
        ASSERT_TRUE(media.Save(errors));
        execute(u"UPDATE MEDIA SET Name = ?, Firma_id = ? WHERE _rowid = ?"_s,
                {name, firm, media.GetRowID()});
    }
    int widthOf(const QString &name, RowId firm = 1)
    {
        return GetPictureViaCache(context.withFirma(firm), name).width();
    }
};

} // namespace

TEST_F(FormPictures, ComeFromTheLibraryOrAnAttachment)
{
    save(u"Logo"_s, 20, 2);
    save(u"Logo"_s, 10);
    execute(u"INSERT INTO ATTACHMENT (_rowid, Data) VALUES (17, ?)"_s,
            {mGlobalFunctions::PictureToString(square(30))});
    EXPECT_EQ(widthOf(u"Logo"_s), 10);
    EXPECT_EQ(widthOf(u"Logo"_s, 2), 20);
    EXPECT_EQ(widthOf(u"*17"_s), 30);
    for (const QString &none : {u""_s, u"*"_s, u"*18"_s, u"*x"_s, u"Siegel"_s})
        EXPECT_EQ(widthOf(none), 0) << none.toStdString();
}

TEST_F(FormPictures, AreLoadedOnceForAForm)
{
    save(u"Logo"_s, 10);
    EXPECT_EQ(widthOf(u"Logo"_s), 10);
    execute(u"DELETE FROM MEDIA"_s);
    EXPECT_EQ(widthOf(u"Logo"_s), 10);
    ResetPictureCache();
    EXPECT_EQ(widthOf(u"Logo"_s), 0);
    save(u"Logo"_s, 40);
    EXPECT_EQ(widthOf(u"Logo"_s), 40);
}

TEST_F(FormPictures, AlsoLieInTheFolderOfThePictures)
{
    const QString program = QCoreApplication::applicationDirPath();
    const bool isNew = QDir(program).mkdir(u"Bilder"_s);
    const QString file = pictureFolder() + u"/Stempel.png"_s;
    ASSERT_TRUE(square(50).save(file));
    EXPECT_EQ(widthOf(u"Stempel.png"_s), 50);
    EXPECT_EQ(widthOf(u"../Bilder/Stempel.png"_s), 0); // no way out of it
    save(u"Stempel.png"_s, 60);
    ResetPictureCache();
    EXPECT_EQ(widthOf(u"Stempel.png"_s), 60);
    QFile::remove(file);
    if (isNew)
        QDir(program).rmdir(u"Bilder"_s);
}
