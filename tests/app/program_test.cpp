// The real program, in a home of its own.
#include "business/firm/firma.h"
#include "business/firm/waehrung.h"
#include "business/users/firstrun.h"
#include "core/userpreferences.h"
#include "persistence/preferences.h"

#include "database/files.h"

#include <QCoreApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QProcess>
#include <QThread>
#include <csignal>

struct RealProgram : DatabaseFiles {
    QProcess program;

    RealProgram()
    {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert(u"HOME"_s, folder.path());
        environment.insert(u"QT_QPA_PLATFORM"_s, u"offscreen"_s);
        program.setProcessEnvironment(environment);
        program.setProgram(QCoreApplication::applicationDirPath() + u"/tollwick"_s);
        program.setProcessChannelMode(QProcess::MergedChannels);
    }
    ~RealProgram() override
    {
        program.kill();
        program.waitForFinished();
    }

    void start(const QStringList &arguments = {})
    {
        program.setArguments(arguments);
        program.start();
    }
    static bool waitUntil(const std::function<bool()> &done)
    {
        QElapsedTimer waited;
        for (waited.start(); !done() && waited.elapsed() < 120'000;) // the computer may be busy
            QThread::msleep(20);
        return done();
    }
    QString settings() const
    {
        return QString::fromUtf8(content(u".local/share/Verdanix/Tollwick Reisekosten/preferences.xml"_s));
    }
    bool holds(const QString &file) const
    {
        const QDir open(u"/proc/%1/fd"_s.arg(program.processId()));
        for (const QFileInfo &entry : open.entryInfoList(QDir::Files | QDir::System)) {
            if (entry.symLinkTarget() == file)
                return true;
        }
        return false;
    }
    // As at the end of the desktop's session.
    void end()
    {
        program.terminate();
        EXPECT_TRUE(program.waitForFinished(120'000));
        EXPECT_EQ(program.exitCode(), 0) << program.readAll().toStdString();
    }
};

TEST_F(RealProgram, ComesBackWithItsDatabaseAndSurvivesAFault)
{
    Session::current().business = create();
    ASSERT_TRUE(mOpenDatabase::InitFirstRun(errors)) << said();
    cFirma firma{iQueryContext()};
    firma.name = u"Musterfirma"_s;
    firma.waehrung = u"CHF"_s;
    ASSERT_TRUE(firma.Save(errors)) << said();
    cWaehrung franc(firma.CreateQuery());
    franc.firma_id = firma.GetRowID();
    franc.isoCode = franc.name = firma.waehrung;
    ASSERT_TRUE(franc.Save(errors)) << said();
    mOpenDatabase::Close_All();

    start({path()});
    ASSERT_TRUE(waitUntil([&] { return settings().contains(u"<LastUser>admin"_s); }));
    end();

    start();
    ASSERT_TRUE(waitUntil([&] { return holds(path()); }));
    end();
    Session::current().business = mOpenDatabase::Open_Database_Local(path(), errors);
    Session::current().userId = 1;
    LoadUserPreferences();
    EXPECT_TRUE(pListUser()->GetString(u"ContentWindowList"_s).contains(u"Firma_ID"_s));

    // What was saved is there, and the program shows its report.
    start();
    ASSERT_TRUE(waitUntil([&] { return holds(path()); }));
    kill(pid_t(program.processId()), SIGSEGV);
    EXPECT_TRUE(waitUntil([&] {
        QFile arguments(u"/proc/%1/cmdline"_s.arg(program.processId()));
        return arguments.open(QFile::ReadOnly) && arguments.readAll().contains("--show-fault");
    }));
    EXPECT_FALSE(holds(path()));
    EXPECT_EQ(cFirma::GetList(iQueryContext(), errors).size(), 1);
}

// The first one had only looked at the file, as a file dialog does.
TEST_F(RealProgram, LeavesAnotherOneItsJournal)
{
    Session::current().business = create();
    ASSERT_TRUE(mOpenDatabase::InitFirstRun(errors)) << said();
    EXPECT_FALSE(content(u"t.sdb"_s).isEmpty() || content(u"t.sdb-shm"_s).isEmpty());
    start({path()});
    ASSERT_TRUE(waitUntil([&] { return holds(path()); }));
    end();
    cFirma firma{iQueryContext()};
    firma.name = u"Musterfirma"_s;
    ASSERT_TRUE(firma.Save(errors)) << said();
    Session::current().business = mOpenDatabase::Open_Database_Local(path(), errors);
    EXPECT_EQ(cFirma::GetList(iQueryContext(), errors).size(), 1);
}
