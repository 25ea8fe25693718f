// A print system of its own with the printer "Buero", which has sheets of two sizes, reaches none to its
// edge, can print on both sides and keeps what it is sent.
#pragma once

#include "support/failures.h"
#include "support/wait.h"

#include <QDir>
#include <QLibrary>
#include <QProcess>
#include <QTcpServer>
#include <QTemporaryDir>
#include <gtest/gtest.h>

class PrintSystem {
public:
    explicit PrintSystem(bool takesJobs = true)
    {
        QTcpServer free;
        free.listen(QHostAddress::LocalHost);
        const QByteArray address = "localhost:" + QByteArray::number(free.serverPort());
        free.close();
        QDir(m_folder.path()).mkdir(u"ppd"_s);
        QDir(m_folder.path()).mkdir(u"temp"_s); // is emptied
        write(u"cupsd.conf"_s, "Listen " + address + R"(
Listen %1/ready
PreserveJobFiles Yes
DirtyCleanInterval 0
<Policy default>
<Limit All>
Allow all
</Limit>
</Policy>
)");
        write(u"cups-files.conf"_s, R"(ServerRoot %1
RequestRoot %1
CacheDir %1
StateDir %1
TempDir %1/temp
AccessLog %1/log
ErrorLog %1/log
PageLog %1/log
SystemGroup root
)");
        write(u"printers.conf"_s, QByteArray(R"(<DefaultPrinter Buero>
DeviceURI file:///dev/null
State Stopped
Accepting )") + (takesJobs ? "Yes" : "No") +
                                      "\n</DefaultPrinter>\n");
        write(u"ppd/Buero.ppd"_s, R"ppd(*PPD-Adobe: "4.3"
*FormatVersion: "4.3"
*FileVersion: "1.0"
*LanguageVersion: English
*LanguageEncoding: ISOLatin1
*PCFileName: "BUERO.PPD"
*Manufacturer: "Buero"
*Product: "(Buero)"
*ModelName: "Buero"
*ShortNickName: "Buero"
*NickName: "Buero"
*PSVersion: "(3010.000) 0"
*cupsFilter2: "application/pdf application/pdf 0 -"
*OpenUI *PageSize: PickOne
*DefaultPageSize: Letter
*PageSize A4: ""
*PageSize Letter: ""
*CloseUI: *PageSize
*OpenUI *PageRegion: PickOne
*DefaultPageRegion: Letter
*PageRegion A4: ""
*PageRegion Letter: ""
*CloseUI: *PageRegion
*OpenUI *Duplex: PickOne
*DefaultDuplex: None
*Duplex None: ""
*Duplex DuplexNoTumble: ""
*CloseUI: *Duplex
*DefaultImageableArea: Letter
*ImageableArea A4: "18 36 577 806"
*ImageableArea Letter: "18 36 594 756"
*DefaultPaperDimension: Letter
*PaperDimension A4: "595 842"
*PaperDimension Letter: "612 792"
)ppd");
        m_server.setChildProcessModifier(endWithParent);
        m_server.start(u"/usr/sbin/cupsd"_s,
                       {u"-f"_s, u"-c"_s, path(u"cupsd.conf"_s), u"-s"_s, path(u"cups-files.conf"_s)});
        waitUntil([this] { return QFile::exists(path(u"ready"_s)); });
        use(address);
    }
    ~PrintSystem()
    {
        use({});
        m_server.terminate();
        m_server.waitForFinished();
    }

    // Of its job
    QString sentFile() const { return ofJob(u"d*"_s); }
    QByteArray options() const
    {
        QFile file(ofJob(u"c*"_s));
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }

private:
    QString ofJob(const QString &pattern) const
    {
        return path(QDir(m_folder.path()).entryList({pattern}, QDir::Files).value(0));
    }
    QString path(const QString &name) const { return m_folder.filePath(name); }
    void write(const QString &name, QByteArray text) const
    {
        QFile file(path(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(text.replace("%1", m_folder.path().toUtf8()));
    }
    static void use(const QByteArray &server) // null: the usual one
    {
        using SetServer = void (*)(const char *);
        reinterpret_cast<SetServer>(QLibrary::resolve(u"cups"_s, 2, "cupsSetServer"))(
            server.isNull() ? nullptr : server.constData());
    }

    const QTemporaryDir m_folder;
    QProcess m_server;
};
