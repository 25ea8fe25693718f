#include "core/progress.h"
#include "support/mailaccount.h"
#include "support/page.h"
#include "views/mail/mailversand.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Outbox : PageOf<BusinessDatabase, wMailVersand, Content::Mailversand> {
    MailServer server;

    Outbox() { EXPECT_TRUE(accountAt(server, context).Save(errors)) << said(); }

    RowId add(const QString &subject, cMail::MAIL_STATUS status = cMail::Postausgang,
              const QDate &day = mDateTime::GetCurrentDate(), RowId creator = 0)
    {
        cMail mail(context);
        mail.firma_id = 1;
        mail.creator_id = creator;
        mail.subject = subject;
        mail.recipient = u"kunde@example.com"_s;
        mail.fromAddress = u"ich@x"_s;
        mail.mailServer_Id = 1;
        mail.mailStatus = status;
        mail.send = status == cMail::Gesendet;
        mail.sendMessage = status == cMail::Fehler ? u"550: Postfach voll"_s : QString();
        mail.sendDate = mDateTime::moment(day, QTime(8, 0).addSecs(60 * m_minute++));
        EXPECT_TRUE(mail.Save(errors)) << said();
        return mail.GetRowID();
    }
    QStringList subjects() { return texts(page().LBBrowser, 2); }
    QStringList in(wMailVersand::MAIL_ID folder)
    {
        page().SBCDarstellung.SelectButton(folder);
        return subjects();
    }
    void select(const std::vector<int> &rows) { page().LBBrowser.select(rows); }
    void waitUntilSent()
    {
        waitUntil([this] { return !page().SMTPMailer.isInProcess(); });
    }

private:
    int m_minute = 0;
};

} // namespace

TEST_F(Outbox, ShowsMailsWhateverSizeTheirFilesClaim)
{
    const RowId mail = add(u"Absurd"_s);
    for (int i = 0; i < 2; ++i)
        execute(u"INSERT INTO ATTACHMENTITEM (Firma_id, Source, Source_id, Groesse) VALUES (1, 9, ?, ?)"_s,
                {mail, std::numeric_limits<qint64>::max()});
    open();
    EXPECT_THAT(subjects(), ElementsAre(u"Absurd"_s));
}

TEST_F(Outbox, HasThreeFolders)
{
    add(u"Wartet"_s);
    add(u"Gescheitert"_s, cMail::Fehler);
    add(u"Gesendet"_s, cMail::Gesendet);
    add(u"Fort"_s, cMail::Papierkorb);
    open();
    EXPECT_THAT(subjects(), ElementsAre(u"Wartet"_s, u"Gescheitert"_s));
    EXPECT_THAT(texts(page().LBBrowser, 8), ElementsAre(u""_s, u"550: Postfach voll"_s));
    EXPECT_THAT(texts(page().LBBrowser, 10), ElementsAre(u"20 KB"_s, u"20 KB"_s));
    EXPECT_FALSE(page().PBSend.isEnabled());
    select({0, 1});
    EXPECT_TRUE(page().PBSend.isEnabled());
    EXPECT_THAT(menu(), ElementsAre(u"Neu..."_s, u"Löschen..."_s, u"-"_s, u"E-Mail Senden"_s, u"-"_s,
                                    u"Aktualisieren"_s));
    picture(*window, u"postausgang"_s);

    EXPECT_THAT(in(wMailVersand::Gesendet), ElementsAre(u"Gesendet"_s));
    EXPECT_FALSE(page().PBSend.isEnabled());
    EXPECT_THAT(in(wMailVersand::Papierkorb), ElementsAre(u"Fort"_s));
    select({0});
    EXPECT_THAT(menu(), ElementsAre(u"Neu..."_s, u"Bearbeiten..."_s, u"Duplizieren..."_s, u"Löschen..."_s,
                                    u"Zurücklegen"_s, u"-"_s, u"Aktualisieren"_s));
    window.reset();
    open();
    EXPECT_THAT(subjects(), ElementsAre(u"Fort"_s));
}

// Only there they are deleted for good.
TEST_F(Outbox, ThrowsMailsIntoTheTrashAndTakesThemBack)
{
    add(u"Wartet"_s);
    add(u"Gescheitert"_s, cMail::Fehler);
    add(u"Bleibt"_s);
    open();
    select({0, 1});
    command(u"RecordDelete"_s);
    EXPECT_THAT(asked(), IsEmpty());
    EXPECT_THAT(subjects(), ElementsAre(u"Bleibt"_s));

    EXPECT_THAT(in(wMailVersand::Papierkorb), ElementsAre(u"Wartet"_s, u"Gescheitert"_s));
    page().LBBrowser.SelectAll();
    choose(u"Zurücklegen"_s);
    EXPECT_THAT(subjects(), IsEmpty());
    EXPECT_THAT(in(wMailVersand::Postausgang), ElementsAre(u"Wartet"_s, u"Gescheitert"_s, u"Bleibt"_s));
    EXPECT_EQ(texts(page().LBBrowser, 6).value(1), u"Fehler beim Senden"_s);

    page().LBBrowser.SelectAll();
    command(u"RecordDelete"_s);
    in(wMailVersand::Papierkorb);
    page().LBBrowser.SelectAll();
    command(u"RecordDelete"_s);
    EXPECT_THAT(asked(), ElementsAre(u"Möchten Sie die 3 ausgewählten E-Mails endgültig löschen?"_s));
    EXPECT_THAT(selected(u"SELECT Subject FROM MAIL"_s), IsEmpty());
    EXPECT_THAT(messages(), IsEmpty());
}

TEST_F(Outbox, SendsTheSelectedMails)
{
    add(u"A"_s);
    add(u"B"_s);
    add(u"Bleibt"_s);
    open();
    select({0, 1});
    page().PBSend.QWidget::setFocus();
    page().PBSend.click();
    EXPECT_FALSE(page().PBSend.isEnabled());
    EXPECT_EQ(window->focusWidget(), &page().LBBrowser);
    EXPECT_FALSE(window->close());
    EXPECT_FALSE(page().IsEigenschaft(cmd_delete) || page().IsEigenschaft(cmd_actionMenu));
    select({2});
    EXPECT_TRUE(page().IsEigenschaft(cmd_delete) && page().IsEigenschaft(cmd_edit));
    picture(*window, u"versand"_s);
    waitUntilSent();
    EXPECT_EQ(server.messages.size(), 2);
    EXPECT_THAT(subjects(), ElementsAre(u"Bleibt"_s));
    EXPECT_TRUE(page().PBSend.isEnabled()); // it is still selected

    server.answers["RCPT"] = "550 Postfach voll";
    page().CmdAction(cmd_processRecord, page().LBBrowser.GetRowID());
    waitUntilSent();
    EXPECT_EQ(texts(page().LBBrowser, 6), QStringList(u"Fehler beim Senden"_s));
    EXPECT_FALSE(texts(page().LBBrowser, 8).value(0).isEmpty());
    EXPECT_TRUE(page().IsEigenschaft(cmd_edit));
    EXPECT_EQ(in(wMailVersand::Gesendet).size(), 2);
}

// While many mails are being prepared.
TEST_F(Outbox, SendsNothingWhenTheUserStopsBefore)
{
    struct Stopped : Progress {
        void refresh() override { stop(); }
    };
    Session::current().newProgress = [] { return std::make_unique<Stopped>(); };
    for (int i = 0; i < 100; ++i)
        add(QString::number(i));
    open();
    page().LBBrowser.SelectAll();
    page().PBSend.click();
    EXPECT_FALSE(page().SMTPMailer.isInProcess() || cMail::isRowIdBlocked(page().LBBrowser.GetRowID(0)));
}

// Of another user, in another folder, and long ago.
TEST_F(Outbox, ShowsAMailThatTheFilterHides)
{
    add(u"Heute"_s);
    const RowId old = add(u"Alt"_s, cMail::Gesendet, QDate(2020, 5, 17), 77);
    open();
    page().CmdAction(cmd_showRecord, old);
    EXPECT_EQ(page().folder(), wMailVersand::Gesendet);
    EXPECT_THAT(subjects(), ElementsAre(u"Alt"_s));
    EXPECT_EQ(page().LBBrowser.ListIndex(), 0);
    EXPECT_EQ(page().filter.GetFilterText(), u"Zeitraum: 01.05.2020 - 31.05.2020 / Alle E-Mails anzeigen"_s);
}

TEST_F(Outbox, FilterBeginsWithWhatStillWaits)
{
    const QDate before = mDateTime::GetCurrentDate().addYears(-1);
    add(u"Wartet"_s, cMail::Postausgang, before);
    add(u"Älter"_s, cMail::Gesendet, before.addDays(-1));
    cFilterMail filter(context);
    EXPECT_EQ(filter.GetPeriod().tage.von, before);
    const Period recent = Period::of({before.addDays(7), before.addDays(14)});
    filter.SetPeriod(recent); // as it was stored
    filter.followToday();
    EXPECT_EQ(filter.GetPeriod().tage.von, before);
    filter.SetPeriod(recent); // as the user wants it now
    filter.followToday();
    EXPECT_EQ(filter.GetPeriod().tage.von, recent.frei.von);
}

TEST_F(Outbox, FilterGoesOnUntilToday)
{
    const QDate today = mDateTime::GetCurrentDate(), newYear(today.year(), 1, 1);
    cFilterMail filter(context);
    const auto ends = [&] { return filter.GetPeriod().tage.bis; };
    EXPECT_EQ(ends(), today);
    EXPECT_EQ(filter.GetPeriod().tage.von, newYear);
    EXPECT_EQ(filter.current().value(u"benutzer"_s).toLongLong(), context.GetUserID());

    const auto until = [](QDate day) { return Period::of({day.addDays(-7), day}); };
    filter.SetPeriod(until(today.addDays(-1))); // as it was stored
    filter.followToday();
    EXPECT_EQ(ends(), today);
    filter.SetPeriod(until(today.addDays(-1))); // as the user wants it now
    filter.followToday();
    EXPECT_EQ(ends(), today.addDays(-1));
}
