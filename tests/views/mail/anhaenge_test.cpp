/*
 * Works the page of predefined attachments and its editor as a user would, then compares what the
 * list, the messages and the database hold. The fixture stores two attachments before a test
 * starts, and the tests put further records in place before they open the page, so the first
 * listing already reflects them. What should happen in an editor is handed to InModal before the
 * command that opens it, and the checks after that command run once the editor has closed. File
 * choices are answered by replacing chooseFile before the button is clicked.
 */
#include "business/mail/mail.h"
#include "core/files.h"
#include "support/page.h"
#include "ui/filechoice.h"
#include "views/mail/vordefinierteanhaenge.h"

#include <QTemporaryDir>

using testing::ElementsAre;
using Editor = wVordefinierteAnhaengeBearbeiten;

namespace {

struct Anhaenge : PageOf<BusinessDatabase, wVordefinierteAnhaenge, Content::Anhaenge> {
    QTemporaryDir folder;

    Anhaenge()
    {
        // The order counts: Preise.pdf is at index 0 of the list and AGB.pdf at index 1, so the
        // rows aren't sorted by name.
        for (const QString &name : {u"Preise.pdf"_s, u"AGB.pdf"_s})
            add(name);
    }

    QString file(const QString &name)
    {
        EXPECT_TRUE(mFileSystem::WriteFile(folder.filePath(name), "%PDF", errors)) << said();
        return folder.filePath(name);
    }
    RowId add(const QString &name)
    {
        cAttachmentAlias alias(context);
        alias.firma_id = 1;
        // No name is set here; the file's own name becomes the key by which stored() finds the
        // record.
        EXPECT_TRUE(alias.CreateDataFromFile(file(name), errors) && alias.Save(errors)) << said();
        return alias.GetRowID();
    }
    void attachToMail(RowId alias)
    {
        cMail mail(context);
        mail.firma_id = 1;
        // The link is kept at the mail, so an attachment counts as used once a mail with its
        // identifier is saved.
        mail.attachmentAlias_ids = {int(alias)};
        EXPECT_TRUE(mail.Save(errors)) << said();
    }
    std::shared_ptr<cAttachmentAlias> stored(const QString &name)
    {
        return byKey<cAttachmentAlias>(context, errors, name);
    }
    const bListBrowser &list() { return page().LBBrowser; }
};

} // namespace

TEST_F(Anhaenge, AreListedWithTheirUse)
{
    attachToMail(stored(u"AGB.pdf"_s)->GetRowID());
    open();
    EXPECT_THAT(texts(list(), 1), ElementsAre(u"Preise.pdf"_s, u"AGB.pdf"_s));
    EXPECT_THAT(texts(list(), 3), ElementsAre(u""_s, u"✓"_s));
    EXPECT_THAT(menu(), ElementsAre(u"Neu..."_s, u"-"_s, u"Aktualisieren"_s));
    page().LBBrowser.setListIndex(0);
    EXPECT_THAT(menu(), ElementsAre(u"Neu..."_s, u"Bearbeiten..."_s, u"-"_s, u"Löschen..."_s, u"Ansehen..."_s,
                                    u"-"_s, u"Aktualisieren"_s));
    picture(*window, u"anhaenge"_s);

    // Lower case has to find AGB.pdf too, and the list is read again by the update command that
    // follows.
    page().filter.SetValue4Tag(u"name"_s, u"agb"_s);
    page().CmdAction(cmd_update);
    EXPECT_THAT(texts(list(), 1), ElementsAre(u"AGB.pdf"_s));
}

// What a mail has stays, and the others go.
TEST_F(Anhaenge, AreDeletedWhenNoMailHasThem)
{
    attachToMail(stored(u"Preise.pdf"_s)->GetRowID());
    open();
    // Both are put to the deletion together: Preise.pdf is refused with a message of its own,
    // AGB.pdf goes, and a closing message sums up the failure.
    page().LBBrowser.SelectAll();
    command(u"RecordDelete"_s);
    EXPECT_THAT(asked(),
                ElementsAre(u"Möchten Sie die ausgewählten automatischen Anhänge endgültig löschen?"_s));
    const QStringList said = messages();
    ASSERT_EQ(said.size(), 2);
    EXPECT_TRUE(
        said[0].endsWith(u"'Preise.pdf' kann nicht gelöscht werden, da er bereits verwendet wird!"_s));
    EXPECT_EQ(said[1], u"Ein oder mehrere Datensätze konnten nicht gelöscht werden!"_s);
    EXPECT_THAT(texts(list(), 1), ElementsAre(u"Preise.pdf"_s));
}

TEST_F(Anhaenge, ANewOneBeginsWithItsFile)
{
    open();
    {
        const InModal<Editor> editor([&](Editor &editor) {
            EXPECT_EQ(editor.windowTitle(), u"Neuer Anhang"_s);
            EXPECT_FALSE(editor.PBOK.isEnabled() || editor.TFName.isEnabled() || editor.PBView.isVisible());
            picture(editor, u"anhang-neu"_s);
            // An empty path stands for a file dialog that was cancelled.
            chooseFile = [](const FileQuestion &) { return QString(); };
            editor.PBOpen.click();
            EXPECT_FALSE(editor.PBOK.isEnabled());
            // A path with no file behind it must give a message, and OK stays disabled as there is
            // still nothing to save.
            chooseFile = [&](const FileQuestion &) { return folder.filePath(u"fehlt.pdf"_s); };
            editor.PBOpen.click();
            EXPECT_FALSE(messages().isEmpty() || editor.PBOK.isEnabled());

            chooseFile = [&](const FileQuestion &) { return file(u"Anfahrt.pdf"_s); };
            editor.PBOpen.click();
            EXPECT_EQ(editor.TFName.text(), u"Anfahrt.pdf"_s);
            EXPECT_TRUE(editor.PBView.isVisible() && !editor.PBOpen.isVisible());
            picture(editor, u"anhang"_s);
            // The failed save leaves the editor open, so the name can be put back and the same
            // button used again.
            editor.TFName.setText({});
            editor.PBOK.click();
            EXPECT_EQ(messages().last(), u"Der automatische Anhang konnte nicht gesichert werden!"_s);
            editor.TFName.setText(u"Anfahrt.pdf"_s);
            editor.TFBeschreibung.setText(u"So finden Sie uns"_s);
            // This click takes the tick away: reopened, the editor shows CBEinkauf off and
            // CBVerkauf on.
            editor.CBEinkauf.click();
            editor.PBOK.click();
        });
        command(u"RecordNew"_s);
    }
    EXPECT_THAT(texts(list(), 1), ElementsAre(u"Preise.pdf"_s, u"AGB.pdf"_s, u"Anfahrt.pdf"_s));
    // The new record is selected, and RecordEdit further down relies on that to open it.
    EXPECT_EQ(list().ListIndex(), 2);
    EXPECT_EQ(stored(u"Anfahrt.pdf"_s)->rawData, "%PDF");

    const InModal<Editor> again([&](Editor &editor) {
        EXPECT_EQ(editor.windowTitle(), u"Anhang bearbeiten"_s);
        EXPECT_TRUE(editor.CBVerkauf.isChecked() && !editor.CBEinkauf.isChecked());
        editor.TFName.setText(u"Anreise.pdf"_s);
        editor.PBOK.click();
    });
    command(u"RecordEdit"_s);
    EXPECT_EQ(stored(u"Anreise.pdf"_s)->dbEntity_art, QList({cAttachmentAliasArt{cDBEntity::AUFTRAG, 0}}));
}
