/*
 * Plays a user at the mail editor, from writing and saving to sending, then reads the MAIL table
 * and the messages that reached the test's own mail server. The steps for a window are registered
 * first, the window opens modally, and the checks behind it see the state after it has closed.
 * Questions are answered with whatever answer holds at that moment and gather in a list, which has
 * to be cleared where a later stage is judged alone. Sending goes on after the click returns, so a
 * test waits for it or lets the editor close by itself.
 */
#include "views/mail/mail.h"

#include "business/mail/attachmentalias.h"
#include "content/anhaenge.h"
#include "core/files.h"
#include "support/mailaccount.h"
#include "support/page.h"
#include "views/mail/assistalias.h"
#include "views/mail/printedmail.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

namespace {

struct Mails : PagesOf<> {
    // Must stand before account, which is built from it: members are initialised in the order of
    // their declaration.
    MailServer server;
    cSMTPServer account = accountAt(server, context);

    Mails()
    {
        // CHAR(13) is the line break as stored; the editor's text shows it as \n, and a saved mail
        // has \r again in SignatureText.
        execute(u"UPDATE BENUTZER SET SignaturText = 'Eva' || CHAR(13) || 'Muster AG' WHERE _rowid = 1"_s);
        account.SenderEMailAddress = u"eva@example.com"_s;
        EXPECT_TRUE(account.Save(errors)) << said();
    }

    // What becomes of the mail stands in the answer.
    std::shared_ptr<cDialogParams> edit(RowId id, const std::function<void(wMail &)> &act)
    {
        // A positive identifier opens that mail, 0 a new one, and a negative one a copy of the
        // mail with the positive number.
        const InModal<wMail> editor(act);
        return openEditor(Content::Mailversand, toEdit(Access::Mailversand, id), context, id, nullptr);
    }
    // Puts a mail into the table without the editor, so even the status Gesendet doesn't mean that
    // anything went out. It has no signature, and with the fixture's account it can be sent as it
    // is.
    RowId storedMail(cMail::MAIL_STATUS status = cMail::Postausgang, const QString &subject = u"Rechnung"_s)
    {
        cMail mail(context);
        mail.firma_id = 1;
        mail.recipient = u"urs@example.com"_s;
        mail.subject = subject;
        mail.body = u"Guten Tag"_s;
        mail.mailServer_Id = account.GetRowID();
        mail.mailStatus = status;
        EXPECT_TRUE(mail.Save(errors)) << said();
        return mail.GetRowID();
    }
    QStringList mails(const QString &columns)
    {
        // One string for each mail, oldest first. Columns joined in SQL run together, so status 3
        // and subject Mahnung come back as 3Mahnung.
        return selected(u"SELECT %1 FROM MAIL ORDER BY _rowid"_s.arg(columns));
    }
};

} // namespace

TEST_F(Mails, AreWrittenByKeyboardAndWaitInTheOutbox)
{
    edit(0, [](wMail &window) {
        EXPECT_EQ(window.windowTitle(), u"Neue E-Mail"_s);
        EXPECT_FALSE(window.PBSend.isEnabled()) << "to nobody";
        EXPECT_EQ(window.TABody.text(), u"\nEva\nMuster AG"_s);
        // Off now and on again later: the signature is added behind whatever text is there by
        // then.
        window.CBSignatur.click();
        window.TFTo.setFocus();
        type(window, u"a@b.ch"_s);
        EXPECT_TRUE(window.PBSend.isEnabled());
        window.TFSubject.setFocus();
        type(window, u"Reise"_s);
        // Tab moves the focus from the subject to the text, and keys typed at the window go to the
        // field with the focus.
        press(window, Qt::Key_Tab);
        type(window, u"Hallo"_s);
        window.CBSignatur.click();
        EXPECT_EQ(window.TABody.text(), u"Hallo\nEva\nMuster AG"_s);
        picture(window, u"mail"_s);
        window.PBOK.click();
    });
    // The one text of the editor is split on saving: Body holds only Hallo, the signature has its
    // own column, and Signature is 1. The 3 is the status of a mail in the outbox.
    EXPECT_THAT(
        mails(u"Recipient || '|' || Subject || '|' || Body || '|' || SignatureText || '|' || Signature || "
              "'|' || FromAddress || '|' || MailStatus || '|' || Creator_id"_s),
        ElementsAre(u"a@b.ch|Reise|Hallo|Eva\rMuster AG|1|eva@example.com|3|1"_s));
    EXPECT_THAT(asked(), ElementsAre());
}

// What the user sees is what goes out.
TEST_F(Mails, KeepASignatureThatWasChangedInTheText)
{
    const RowId id = storedMail();
    // Each call opens the same mail again, so a step starts from what the one before it saved.
    const auto text = [&](const std::function<void(wMail &)> &change) {
        edit(id, [&](wMail &window) {
            change(window);
            window.PBOK.click();
        });
        return mails(u"Signature || '|' || Body"_s);
    };
    const auto sign = [](wMail &window) { window.CBSignatur.click(); };
    // An unchanged signature isn't part of the body: the flag goes from 0 to 1 and back while Body
    // stays the same.
    EXPECT_THAT(text(sign), ElementsAre(u"1|Guten Tag"_s));
    EXPECT_THAT(text(sign), ElementsAre(u"0|Guten Tag"_s));
    // The full stop is typed after Muster AG, so the signature to be removed stands in the middle
    // of the text. Just its lines go, and the stop closes up to Guten Tag.
    EXPECT_THAT(text([&](wMail &window) {
                    sign(window);
                    window.TABody.SetCursorToEnd();
                    type(window, u"."_s);
                    sign(window);
                }),
                ElementsAre(u"0|Guten Tag."_s));
    // Here the signature stays, but "Muster AG!" no longer equals it. The flag couldn't bring the
    // change back, so the whole text is saved as Body with Signature 0.
    EXPECT_THAT(text([&](wMail &window) {
                    sign(window);
                    window.TABody.SetCursorToEnd();
                    type(window, u"!"_s);
                }),
                ElementsAre(u"0|Guten Tag.\nEva\nMuster AG!"_s));
}

TEST_F(Mails, AskBeforeTheyAreLost)
{
    const auto close = [](wMail &window) {
        window.TFSubject.setFocus();
        type(window, u"X"_s);
        window.PBCancel.click();
    };
    // Cancel keeps the window open, while Other lets it go without saving and leaves the table
    // empty.
    answer = Answer::Cancel;
    edit(0, [&](wMail &window) {
        close(window);
        EXPECT_TRUE(window.isVisible());
        answer = Answer::Other;
        window.close();
    });
    EXPECT_THAT(mails(u"Subject"_s), ElementsAre());
    answer = Answer::Ok;
    // Ok saves, so the result is Ok though the Cancel button was clicked. The discarded mail left
    // no row, so this one has identifier 1; the next line opens it, and a second X makes XX.
    EXPECT_EQ(edit(0, close)->resultButton, cDialogParams::Ok);
    EXPECT_EQ(edit(1, close)->resultButton, cDialogParams::Ok);
    EXPECT_THAT(mails(u"Subject"_s), ElementsAre(u"XX"_s));
    // The questions from above are still in the list and would spoil the check that these two
    // closings ask nothing.
    questions.clear();
    for (const RowId id : {0, 1})
        edit(id, [](wMail &window) { window.PBCancel.click(); });
    EXPECT_THAT(asked(), ElementsAre()) << "nothing was changed";
}

TEST_F(Mails, StayWhenSomebodyElseSendsThemMeanwhile)
{
    edit(storedMail(), [this](wMail &window) {
        window.TFSubject.SelectAll();
        type(window, u"Mahnung"_s);
        // Does to the row what another user's sending would: status 1 and a higher _version, while
        // the editor still holds the old one. There is a single mail, so no WHERE is needed.
        execute(u"UPDATE MAIL SET MailStatus = 1, _version = _version + 1"_s);
        window.PBOK.click();
    });
    EXPECT_THAT(asked(), SizeIs(1));
    // The sent mail keeps its old subject, and the changes become a second mail in the outbox.
    EXPECT_THAT(mails(u"MailStatus || Subject"_s), ElementsAre(u"1Rechnung"_s, u"3Mahnung"_s));
}

TEST_F(Mails, GoOutAndCloseTheEditor)
{
    const auto params = edit(storedMail(cMail::Fehler), [](wMail &window) {
        EXPECT_TRUE(window.LMailInfo.isVisible());
        // The click returns while the mail is still on its way, so the locked fields can be seen
        // here. No step closes the window: it closes itself after the sending, and that ends
        // edit().
        window.PBSend.click();
        EXPECT_FALSE(window.TFTo.IsEnabled());
        EXPECT_FALSE(window.PBOK.isEnabled());
        picture(window, u"mailsending"_s);
    });
    EXPECT_EQ(params->resultButton, cDialogParams::Ok);
    ASSERT_EQ(server.messages.size(), 1);
    EXPECT_THAT(server.messages.first().toStdString(), HasSubstr("Guten Tag"));
    EXPECT_THAT(mails(u"MailStatus || Send"_s), ElementsAre(u"11"_s));
    EXPECT_THAT(messages(), ElementsAre());
}

TEST_F(Mails, StayWithTheReasonWhenTheyCantBeSent)
{
    // The repeats make the reason long enough for the width check below to mean something: the
    // window must not grow with the text.
    server.answers[u"RCPT"_s.toUtf8()] =
        "550 unbekannt, " + QByteArray("und das aus vielen Gründen ").repeated(9);
    edit(storedMail(), [&](wMail &window) {
        const int width = window.width();
        window.PBSend.click();
        // The refusal comes after the click has returned, and the button being enabled again is
        // the sign that the attempt is over.
        waitUntil([&] { return window.PBSend.isEnabled(); });
        EXPECT_TRUE(window.TFTo.hasFocus());
        EXPECT_EQ(window.width(), width);
        EXPECT_THAT(window.LMailInfo.text().toStdString(), HasSubstr("unbekannt"));
        // The failure is stored while the editor is still open: status 4 and Send 0.
        EXPECT_THAT(mails(u"MailStatus || Send"_s), ElementsAre(u"40"_s));
        picture(window, u"mailfailed"_s);
        window.TFTo.SelectAll();
        type(window, u"neu@example.com"_s);
        // From here the server takes the recipient. The second attempt uses the same row, so one
        // mail with the new address is left.
        server.answers.remove("RCPT");
        window.PBSend.click();
    });
    EXPECT_THAT(mails(u"MailStatus || Recipient"_s), ElementsAre(u"1neu@example.com"_s));
}

TEST_F(Mails, AskAboutWhatIsMissing)
{
    // With this answer the question about the subject stops the sending, and the window stays open
    // for the next stage.
    answer = Answer::Cancel;
    edit(storedMail(cMail::Postausgang, {}), [this](wMail &window) {
        window.PBSend.click();
        EXPECT_THAT(asked(),
                    ElementsAre(u"Achtung: Diese E-Mail hat keinen Betreff. Möchten Sie sie wirklich "
                                "senden?"_s));
        questions.clear();
        answer = Answer::Ok;
        // Even Ok can't get a mail without a sender sent, but it may still be put in the outbox
        // after a question.
        window.PMFrom.SelectItem(u"<Keine Angabe>"_s);
        window.PBSend.click();
        EXPECT_THAT(asked(),
                    Contains(u"Diese E-Mail hat keinen Absender und kann daher nicht gesendet werden."_s));
        EXPECT_TRUE(window.PBOK.isEnabled());
        window.PBOK.click();
    });
    EXPECT_THAT(asked(),
                Contains(u"Achtung: Diese E-Mail hat keinen Absender. Möchten Sie sie wirklich in den "
                         "Postausgang legen?"_s));
    // Status 3, then server 0, then an empty address.
    EXPECT_THAT(mails(u"MailStatus || MailServer_ID || FromAddress"_s), ElementsAre(u"30"_s));
    EXPECT_TRUE(server.messages.isEmpty());
}

TEST_F(Mails, AreOnlyShownOnceTheyWereSent)
{
    const RowId id = storedMail(cMail::Gesendet);
    edit(id, [](wMail &window) {
        EXPECT_EQ(window.windowTitle(), u"E-Mail bearbeiten < Rechnung >"_s);
        EXPECT_EQ(window.LMailInfo.text(), u"Sie befinden sich im Ansichtsmodus."_s);
        EXPECT_FALSE(window.TFTo.IsEnabled());
        EXPECT_FALSE(window.PBSend.isEnabled());
        EXPECT_FALSE(window.PBAttachment.isEnabled());
        picture(window, u"mailview"_s);
        window.PBCancel.click();
    });
    // Saving the copy adds a row in the outbox and leaves the sent mail alone.
    edit(-id, [](wMail &window) {
        EXPECT_EQ(window.windowTitle(), u"E-Mail duplizieren < Rechnung >"_s);
        window.PBOK.click();
    });
    // Send is 0 for the first mail too, as storedMail() set its status without sending.
    EXPECT_THAT(mails(u"MailStatus || Send"_s), ElementsAre(u"10"_s, u"30"_s));
}

TEST_F(Mails, CarryFilesAndPredefinedOnes)
{
    const QTemporaryDir folder;
    const QString file = folder.filePath(u"beleg.txt"_s);
    ASSERT_TRUE(mFileSystem::WriteFile(file, "Taxi 20", errors)) << said();
    cAttachmentAlias alias(context);
    alias.firma_id = 1;
    ASSERT_TRUE(alias.CreateDataFromFile(file, errors)) << said();
    // CreateDataFromFile names the record after its file, so a different name has to be set
    // afterwards. The contents remain the same seven bytes.
    alias.name = u"AGB.txt"_s;
    ASSERT_TRUE(alias.Save(errors)) << said();
    const auto choose = [](wMail &window, const QString &item) {
        QMenu menu;
        window.LBBrowser.NewConstructContextualMenu(menu);
        chooseItem(menu, item);
    };
    const RowId id = storedMail();
    edit(id, [&](wMail &window) {
        {
            const InModal<wAttachment> attachments([&](wAttachment &shown) {
                shown.add({file});
                shown.PBOK.click();
            });
            window.PBAttachment.click();
        }
        EXPECT_EQ(window.PBAttachment.caption(), u"Anhänge... [1]"_s);
        const InModal<wAssistAlias> picker([](wAssistAlias &shown) {
            shown.LBBrowser.setListIndex(0);
            shown.LBBrowser.setFocus();
            press(shown, Qt::Key_Space);
            shown.PBOK.click();
        });
        choose(window, u"Weitere Aliase hinzufügen..."_s);
        EXPECT_THAT(texts(window.LBBrowser, 0), ElementsAre(u"beleg.txt"_s, u"AGB.txt"_s));
        EXPECT_THAT(texts(window.LBBrowser, 2), ElementsAre(u""_s, u"x"_s));
        picture(window, u"mailfiles"_s);
        window.PBSend.click();
    });
    ASSERT_EQ(server.messages.size(), 1);
    EXPECT_THAT(server.messages.first().toStdString(), HasSubstr("AGB.txt"));
    // Both attachments have the same contents, so the encoded text must occur twice.
    EXPECT_EQ(server.messages.first().count(QByteArray("Taxi 20").toBase64()), 2);

    edit(-id, [&](wMail &window) {
        EXPECT_EQ(window.LBBrowser.ListCount(), 2);
        window.LBBrowser.setListIndex(1);
        choose(window, u"Alias entfernen"_s);
        window.PBOK.click();
    });
    // Size counts the mail's own file and SizeAlias the predefined one: 7 and 7 for the original,
    // 7 and 0 for the copy that gave up its alias.
    EXPECT_THAT(mails(u"AttachmentAlias_ids || '|' || Size || '|' || SizeAlias"_s),
                ElementsAre(u"[1]|7|7"_s, u"|7|0"_s));
}

TEST_F(Mails, KeepTheTicksOfPredefinedFilesThatASearchHides)
{
    // Identifiers follow the insertion: AGB 1, Anfahrt 2, Preise 3. The dates run the other way,
    // so a result in the order of identifiers would be noticed.
    execute(u"INSERT INTO ATTACHMENTALIAS (Firma_id, Name, Hinzugefuegt) VALUES (1, 'AGB', '2024-01-03'), "
            "(1, 'Anfahrt', '2024-01-02'), (1, 'Preise', '2024-01-01')"_s);
    const auto choose = [&](const std::function<void(wAssistAlias &)> &act) {
        const InModal<wAssistAlias> dialog(act);
        // The search for A hides Preise, though its 3 is ticked from the start; 99 belongs to no
        // record.
        return wAssistAlias({context, nullptr, u"A"_s}, {1, 3, 99}).chooseAliases();
    };
    const auto tickFirst = [](wAssistAlias &window) {
        EXPECT_THAT(texts(window.LBBrowser, 2), ElementsAre(u"Anfahrt"_s, u"AGB"_s));
        EXPECT_FALSE(window.PBView.isEnabled());
        // Down selects the first row, Anfahrt, and the space bar then adds its 2 to the ticks.
        press(window, Qt::Key_Down);
        EXPECT_TRUE(window.PBView.isEnabled());
        press(window, Qt::Key_Space);
        picture(window, u"aliase"_s);
    };
    EXPECT_EQ(choose([&](wAssistAlias &window) {
                  tickFirst(window);
                  window.SFSuche.setFocus();
                  window.SFSuche.SelectAll();
                  // The space at the end mustn't spoil the search. With Preise alone in the list,
                  // 1 and 2 are the ticks out of sight when OK is clicked.
                  type(window, u"Preise "_s);
                  press(window, Qt::Key_Return); // only searches
                  EXPECT_EQ(window.LBBrowser.ListCount(), 1);
                  EXPECT_TRUE(window.isVisible());
                  window.PBOK.click();
              }),
              QList<int>({3, 2, 1}))
        << "the oldest first, and none that is gone";
    // Cancelling gives nullopt, which a caller can tell from an empty choice.
    EXPECT_EQ(choose([&](wAssistAlias &window) {
                  tickFirst(window);
                  window.PBCancel.click();
              }),
              std::nullopt);
}

namespace {

struct PrintedMails : Mails {
    // Shared so that it can be handed over with each attachment: QTemporaryDir deletes its files
    // when the last owner lets go.
    const std::shared_ptr<QTemporaryDir> folder = std::make_shared<QTemporaryDir>();

    cQJPDFCreator::MailAttachment printed(const QString &name, const QString &recipient,
                                          const QString &classification)
    {
        const QString file = folder->filePath(name + u".pdf"_s);
        EXPECT_TRUE(mFileSystem::WriteFile(file, "%PDF", errors)) << said();
        cQJMetaData data(name, name);
        data.SetMetaData(u"MAIL_RECIPIENT"_s, recipient);
        data.SetMetaData(u"MAIL_CLASSIFICATION"_s, classification);
        return {data, file, folder};
    }
};

} // namespace

TEST_F(PrintedMails, OpenInTheEditorWhenTheyGoToTheSamePeople)
{
    // The classifications differ in case, and still both documents come into one mail.
    const std::vector documents{printed(u"Mai"_s, u"urs@example.com"_s, u"u7"_s),
                                printed(u"Juni"_s, u"urs@example.com"_s, u"U7"_s)};
    const auto mail = [&](const std::function<void(wMail &)> &act) {
        const InModal<wMail> editor(act);
        return mailPrinted(context, documents);
    };
    // Closing asks although nothing was typed, since the documents would be lost with the unsaved
    // mail. Other discards it, and mailPrinted returns false.
    answer = Answer::Other;
    EXPECT_FALSE(mail([](wMail &window) {
        EXPECT_EQ(window.TFTo.text(), u"urs@example.com"_s);
        EXPECT_EQ(window.TFSubject.text(), u"Mai"_s);
        EXPECT_EQ(window.PMFrom.currentText(), u"Büro"_s);
        EXPECT_EQ(window.TABody.text(), u"\nEva\nMuster AG"_s);
        EXPECT_EQ(window.PBAttachment.caption(), u"Anhänge... [2]"_s);
        window.PBCancel.click();
    }));
    EXPECT_THAT(asked(), SizeIs(1));
    EXPECT_THAT(mails(u"Subject"_s), ElementsAre());
    EXPECT_TRUE(mail([](wMail &window) { window.PBOK.click(); }));
    // Two documents of four bytes each.
    EXPECT_THAT(mails(u"Size"_s), ElementsAre(u"8"_s));
}

TEST_F(PrintedMails, WaitInTheOutboxForEachRecipient)
{
    std::vector documents{printed(u"Mai"_s, u"urs@example.com"_s, u"7"_s), printed(u"Liste"_s, {}, {}),
                          printed(u"Juni"_s, u"urs@example.com"_s, u"7"_s), printed(u"Andere"_s, {}, {})};
    // No steps for an editor are registered: these documents make several mails, which are saved
    // without one.
    EXPECT_TRUE(mailPrinted(context, documents));
    EXPECT_EQ(questions.last().explanation, u"Einigen fehlt noch der Empfänger."_s);
    // Mai and Juni share a recipient and become one mail of 8 bytes in the place of Mai. Documents
    // without a recipient aren't put together, so Liste and Andere get a mail each.
    EXPECT_THAT(
        mails(u"Subject || '|' || Recipient || '|' || Size || '|' || MailStatus"_s),
        ElementsAre(u"Mai und 1 weitere...|urs@example.com|8|3"_s, u"Liste||4|3"_s, u"Andere||4|3"_s));
    documents.erase(documents.begin());
    // With Mai erased, Liste is in front and loses its file. It fails with a message while the
    // result stays true, and Juni and Andere join the three earlier mails to make five.
    QFile::remove(documents.front().file);
    EXPECT_TRUE(mailPrinted(context, documents));
    EXPECT_THAT(messages(),
                Contains(u"Das Sichern der E-Mail Liste ist fehlgeschlagen und wurde abgebrochen."_s));
    EXPECT_EQ(mails(u"Subject"_s).size(), 5) << "none without its document";
}
