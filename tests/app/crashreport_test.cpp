#include "app/crashreport.h"
#include "ui/crashlog.h"

#include "database/files.h"
#include "support/drive.h"

struct CrashReport : DatabaseFiles {};

TEST_F(CrashReport, NamesDatabaseStackAndWhatWasGoingOn)
{
    const Crash crash{u"SIGSEGV"_s,
                      {u"./tollwick(_ZN7cWindow7dismissEv+0x1f) [0x55d0]"_s, u"lib.so(+0x12) [0x1]"_s},
                      databaseLines(),
                      u"\rDatenbankverbindung verloren"_s};
    const QStringList lines = crashReport(crash).split(u'\n');
    EXPECT_EQ(lines.mid(6), (QStringList{u"DatafilePath  : N/A"_s,
                                         {},
                                         u"Break on:"_s,
                                         u"SIGSEGV"_s,
                                         {},
                                         u"Stack:"_s,
                                         u"001  tollwick: cWindow::dismiss()+0x1f"_s,
                                         u"000  lib.so: +0x12"_s,
                                         {},
                                         {},
                                         u"Additional Information:"_s,
                                         {},
                                         u"Datenbankverbindung verloren"_s}));
    Session::current().business = create();
    EXPECT_EQ(databaseLines(), u"DatafilePath  : "_s + path());
}

TEST_F(CrashReport, OnlyTheFirstExceptionIsShown)
{
    const auto failing = [] {
        try {
            throw std::length_error("zu lang");
        } catch (...) {
            return reportException();
        }
    };
    const InModal<wCrashLog> dialog([&](wCrashLog &window) {
        EXPECT_TRUE(window.EFProtocol.text().contains(u"Break on:\nstd::length_error\n"_s));
        EXPECT_TRUE(window.EFProtocol.text().contains(u": __libc_start_main+"_s));
        EXPECT_FALSE(failing());
        window.PBNotSend.click();
    });
    EXPECT_TRUE(failing());
    Session::current().emergencyExit = false;
}
