#include "app/checkversion.h"
#include "core/appdefines.h"
#include "core/datetime.h"
#include "core/userpreferences.h"
#include "database/localfiles.h"

#include "database/files.h"
#include "support/drive.h"

#include <QTcpServer>
#include <QTcpSocket>

namespace {

QByteArray updateDocument(int major, int minor, int bug, int build, int stage = AppVersion::Final)
{
    return u"<?xml version='1.0'?>\n<info>\n <majorversion>%1</majorversion><minorversion>%2</minorversion>"
           u"<bugversion>%3</bugversion><buildnumber>%4</buildnumber><stagecode>%5</stagecode>"
           u"<headline>Neu</headline><later><a/></later></info>"_s.arg(major)
               .arg(minor)
               .arg(bug)
               .arg(build)
               .arg(stage)
               .toUtf8();
}

// The maker's page, in this process.
struct Maker : DatabaseFiles {
    QTcpServer server;
    QByteArray answer;
    int asked = 0;

    void SetUp() override
    {
        ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
        QObject::connect(&server, &QTcpServer::newConnection, [this] {
            QTcpSocket *socket = server.nextPendingConnection();
            QObject::connect(socket, &QTcpSocket::readyRead, [this, socket] {
                if (!socket->peek(socket->bytesAvailable()).endsWith("\r\n\r\n"))
                    return; // the rest is on its way
                ++asked;
                socket->write("HTTP/1.0 200 OK\r\n\r\n" + answer);
                socket->disconnectFromHost();
            });
        });
        write(u"Installation.json"_s, "{\"Adressen\": {\"Aktualisierung\": \"http://127.0.0.1:" +
                                          QByteArray::number(server.serverPort()) + "/v\"}}");
        userPref().clear();
    }
    ~Maker() override { userPref().clear(); }
};

} // namespace

TEST(UpdateInformation, IsNewerByNumberAndNoLessFinished)
{
    const AppVersion own = appVersion();
    const std::pair<QByteArray, bool> cases[] = {
        {updateDocument(own.major, own.minor, own.bug, own.build), false},
        {updateDocument(own.major, own.minor, own.bug, own.build + 1), true},
        {updateDocument(own.major + 1, 0, 0, 0), true},
        {updateDocument(own.major + 1, 0, 0, 0, AppVersion::Beta), false},
        {updateDocument(own.major - 1, 99, 9, 999), false},
        {"<html/>", false},
    };
    for (const auto &[document, newer] : cases) {
        UpdateInformation update;
        EXPECT_TRUE(update.ReadXML(document));
        EXPECT_EQ(update.isNewer(), newer) << document.constData();
    }
    EXPECT_FALSE(UpdateInformation().ReadXML("<html><br></html>"));
}

TEST_F(Maker, IsAskedOnceADayAndAnnouncedUnlessIgnored)
{
    answer = updateDocument(99, 1, 0, 1);
    CheckNewVersion();
    waitUntil([] { return findWindow<wCheckVersion>(); });
    EXPECT_EQ(localPref().GetStringValue(u"LastUpdateCheck_0"_s),
              mDateTime::GetSQLDate(mDateTime::GetCurrentDate()));
    findWindow<wCheckVersion>()->CBIgnoreVersion.setChecked(true);
    findWindow<wCheckVersion>()->PBCancel.click();
    CheckNewVersion();
    EXPECT_EQ(asked, 1);

    DoCheckVersion(true);
    waitUntil([this] { return asked == 2; });
    QApplication::processEvents();
    EXPECT_FALSE(findWindow<wCheckVersion>());

    DoCheckVersion(false);
    waitUntil([] { return findWindow<wCheckVersion>(); });
    EXPECT_TRUE(findWindow<wCheckVersion>()->CBIgnoreVersion.isChecked());
    findWindow<wCheckVersion>()->CBIgnoreVersion.setChecked(false);
    findWindow<wCheckVersion>()->close();
    EXPECT_EQ(pListUser()->GetString(u"IgnoreUpdateVersion"_s), QString());
}
