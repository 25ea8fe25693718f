/*
 * Checks the client and the server half of a binary network protocol, each against fixed packets
 * instead of against each other, so that a change made alike on both sides still shows. The
 * fixture joins a ServerLink, used on the test's own thread, over loopback TCP to a bare
 * descriptor that plays the other end. The global randomBytes can be replaced: the dialogue and
 * encryption tests make it count, so that keys and encrypted bytes repeat, and the fixture puts
 * the old one back. The remaining tests cover answers in parts, timeouts and damaged input.
 */
#include "database/serverlink.h"

#include <QTcpServer>
#include <QThread>
#include <fcntl.h>
#include <span>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace serverProtocol;

namespace {

// Who sends what, with "anna", "geheim" and random numbers that count up.
struct Packet {
    bool ofClient;
    const char *hex;
};

// The order is that on the wire, since play() goes through it once from start to end. The spaces
// are only for the reader: QByteArray::fromHex skips them.
constexpr Packet inClear[] = {
    {true, "53514c53 0000002d 01140100 00000400 00000001 00000000 0000000c 00000000"
           "000000293262633165636234313065313432626365383362636536663231326234316531373831353336646300"},
    {false, "53514c53 00000014 00000100 00000000 00000000 00000000 00000001 00000000"
            "a0a1a2a3a4a5a6a7a8a9aaabacadaeafb0b1b2b3"},
    {true, "53514c53 00000018 01150100 00000400 00000001 00000000 0000000c 00000000"
           "00000014bb2ed29e77c241c6e679a104f7de0b2a05a9b4bb"},
    {false, "53514c53 00000000 00000100 00000000 00000000 00000000 00000000 00000000"},
    {true,
     "53514c53 00000030 02000100 00000400 00000001 00000000 0000000c 00000000"
     "0000002c53454c4543542037204153206e2c20275ac3bc7269636827204153206f72742c204e554c4c20415320783b00"},
    {false, "53514c53 00000028 00000100 00000000 00000001 00000003 00000001 00000000"
            "0000000100000003000000000000000100000007ffffffff6e006f7274007800375ac3bc72696368"},
};

// Runs such as 20 to 2f or c0 to cf come from the start values in the dialogue test. Another order
// of calls to randomBytes gives other packets.
constexpr Packet encrypted[] = {
    {true, "53514c53 00000069 01160100 00040400 00000002 00000000 0000000c 00000000"
           "000000290000003865633364313365653366326631393838623339343463313835633938613861303564303132383234"
           "00202122232425262728292a2b2c2d2e2fc732bf03813c8bc0f9609a96aec8f5c03588a85745fb3ba27c5343dcdec2b6"
           "0bb17b9190971de669"},
    {false, "53514c53 00000038 00000100 00000000 00000000 00000000 00000001 00000000"
            "c0c1c2c3c4c5c6c7c8c9cacbcccdcecfb0b436f2898eeeae552dc65fc32dc639be80147bde2520ff39bafb1df2b9a5e0"
            "3f0f9da025185324"},
    {true, "53514c53 00000028 01170100 00000400 00000001 00000000 0000000c 00000000"
           "00000024404142434445464748494a4b4c4d4e4fc762e1b476fd21ff1f1c3b6fbf6a8badb43d694d"},
    {false, "53514c53 00000000 00000100 00000000 00000000 00000000 00000000 00000000"},
    {true, "53514c53 00000040 02000100 00040400 00000001 00000000 0000000c 00000000"
           "0000002c606162636465666768696a6b6c6d6e6f307e42d2f1632e0540bd7464ea128126bff810823a6c6ae3d7cc0825"
           "3f537549b84e23ed09144f045ef09bc9"},
    {false, "53514c53 00000038 00000104 00000000 00000001 00000003 00000001 00000000"
            "c0c1c2c3c4c5c6c7c8c9cacbcccdcecf0a0a6ec6a5945eefb38bd5093420d2523178c7979beea26fbf461a237d3487c2"
            "aa17af672e1a95f6"},
};

// The sum is cut to one byte and so wraps after 0xff. countingFrom(0xa0, 20) gives a0 to b3.
QByteArray countingFrom(quint8 first, int size)
{
    QByteArray bytes;
    for (int i = 0; i < size; ++i)
        bytes += char(first + i);
    return bytes;
}

struct ServerProtocol : testing::Test {
    // Copied before a test can replace the global. Without it, a lambda holding references to a
    // finished test's locals would stay behind.
    const std::function<QByteArray(int)> before = randomBytes;
    QTcpServer listening;
    ServerLink link;
    int peer = -1; // the other end

    ServerProtocol()
    {
        // Without a port the system picks a free one, which connect() asks for.
        listening.listen(QHostAddress::LocalHost);
        connect();
    }
    ~ServerProtocol() override
    {
        randomBytes = before;
        close(peer);
    }
    // Starts afresh, so that nothing unread or half sent reaches the next dialogue; link.pause
    // stays as it was. The ASSERT macros need a function returning void, so this can't stand in
    // the constructor itself.
    void connect()
    {
        // On the first call peer is -1, and close() merely fails.
        close(peer);
        link.cipher = {};
        link.socket().abort();
        link.socket().connectToHost(QHostAddress::LocalHost, listening.serverPort());
        ASSERT_TRUE(link.socket().waitForConnected(5000) && listening.waitForNewConnection(5000));
        const std::unique_ptr<QTcpSocket> accepted(listening.nextPendingConnection());
        // The accepted socket closes its own descriptor at the end of this method; the duplicate
        // keeps the connection open. A bare descriptor can also be used from another thread, which
        // a QTcpSocket can't.
        peer = dup(int(accepted->socketDescriptor()));
        // Qt makes its sockets non-blocking, and a duplicate shares that flag. Left set, recv()
        // could return before anything has come, even with MSG_WAITALL.
        fcntl(peer, F_SETFL, fcntl(peer, F_GETFL) & ~O_NONBLOCK);
    }

    // One side of the dialogue as it must be, against the other.
    void play(std::span<const Packet> dialogue, bool isClient)
    {
        for (const auto &[ofClient, hex] : dialogue) {
            QByteArray packet = QByteArray::fromHex(hex);
            if (ofClient == isClient) {
                EXPECT_EQ(write(peer, packet.constData(), packet.size()), packet.size());
                continue;
            }
            // Taken first, because recv() writes over the same buffer. MSG_WAITALL is needed as
            // TCP may deliver one packet in several pieces.
            const QByteArray expected = packet.toHex();
            EXPECT_EQ(recv(peer, packet.data(), packet.size(), MSG_WAITALL), packet.size());
            EXPECT_EQ(packet.toHex(), expected);
        }
    }

    void actAsClient(ServerCipher::Kind kind)
    {
        const auto welcome = logIn(link, kind, u"anna"_s, u"geheim"_s);
        ASSERT_TRUE(welcome && welcome->error == 0);
        link.send(
            ServerRequest::ofText(ServerRequest::Query, u"SELECT 7 AS n, 'Zürich' AS ort, NULL AS x;"_s));
        const auto answer = link.receiveAnswer(QDeadlineTimer(5000));
        ServerRows rows;
        // next() has to step onto the first row before cells can be read; the call at the end
        // checks that there is no second one.
        ASSERT_TRUE(answer && rows.add(*answer) && rows.next());
        EXPECT_EQ(rows.cell(0), "7");
        EXPECT_EQ(rows.cell(1), "Zürich");
        EXPECT_TRUE(rows.isNull(2));
        EXPECT_EQ(rows.name(1), "ort");
        EXPECT_FALSE(rows.next());
    }

    void actAsServer()
    {
        // With two accounts, letIn() has to find the right one by its name.
        const Accounts accounts{{u"anna"_s, storedPassword(u"geheim"_s)},
                                {u"berta"_s, storedPassword(u"anders"_s)}};
        EXPECT_EQ(letIn(link, accounts, QDeadlineTimer(5000)), u"anna"_s);
        const auto request = link.receiveRequest(most, QDeadlineTimer(5000));
        ASSERT_TRUE(request);
        EXPECT_EQ(request->text(), u"SELECT 7 AS n, 'Zürich' AS ort, NULL AS x;"_s);
        ServerRowsWriter rows({"n", "ort", "x"});
        rows.add(0, Integer, "7");
        rows.add(1, Text, "Zürich");
        rows.addNull();
        EXPECT_TRUE(link.send(rows.take(true)));
    }
};

} // namespace

TEST_F(ServerProtocol, IsSpokenByBothSidesByteForByte)
{
    const std::pair<ServerCipher::Kind, std::span<const Packet>> cases[] = {
        {ServerCipher::Clear, inClear}, {ServerCipher::Aes256, encrypted}};
    for (const auto &[kind, dialogue] : cases) {
        // One start value for each call of randomBytes, used up in the order of the calls, so an
        // additional call shifts all that follow or finds the list empty. With encryption, the
        // client's 0x20 shows as 20 to 2f in its first packet.
        QList<int> ofClient{0, 0x20, 0x40, 0x60}, ofServer{0xa0, 0xc0, 0xc0};
        randomBytes = [&](int size) { return countingFrom(quint8(ofClient.takeFirst()), size); };
        // This thread uses only peer, while link and randomBytes stay with the test's thread. It
        // must be joined before connect() closes and replaces peer.
        std::thread server([&] { play(dialogue, false); });
        actAsClient(kind);
        server.join();
        connect();

        randomBytes = [&](int size) { return countingFrom(quint8(ofServer.takeFirst()), size); };
        std::thread client([&] { play(dialogue, true); });
        actAsServer();
        client.join();
        connect();
    }
}

TEST_F(ServerProtocol, EncryptsTextsOfEachLength)
{
    randomBytes = [](int size) { return countingFrom(0x60, size); };
    // x and y start like the first values of client and server in the dialogue test, 0 and 0xa0.
    const QByteArray stored = storedPassword(u"geheim"_s), x = countingFrom(0, 20),
                     y = countingFrom(0xa0, 20);
    EXPECT_EQ(stored.toHex(), "462366917eedd1970a48e87d8ef59eb67d2ca26f");
    // The keys have 16, 24 and 32 bytes. The two longer ones are filled with zeros after their
    // first 20 bytes.
    const std::pair<ServerCipher::Kind, const char *> keys[] = {
        {ServerCipher::Aes128, "7b62b64f33ffa0ef1e0bcd386d541714"},
        {ServerCipher::Aes192, "a0a5380e33ffa0ef1e0bcd386d541714ddc0ba8e00000000"},
        {ServerCipher::Aes256, "a0a5380e14da45ed44985d7f6d541714ddc0ba8e000000000000000000000000"},
    };
    for (const auto &[kind, key] : keys)
        EXPECT_EQ(ServerCipher::forSession(kind, stored, x, y).key().toHex(), key);

    const ServerCipher cipher = ServerCipher::forSession(ServerCipher::Aes256, stored, x, y);
    // Encrypting adds 16 bytes whatever the length: 1, 16 and 17 characters become 17, 32 and 33
    // bytes. From a whole block on, the random bytes 60 to 6f stand readable in front; with "5"
    // they don't.
    EXPECT_EQ(cipher.encrypt("5").toHex(), "602cbb060dc6318dd48592bbf602c3eeea");
    EXPECT_EQ(cipher.encrypt("sechzehn Zeichen").toHex(),
              "606162636465666768696a6b6c6d6e6f5c5bbdd824ca179e3c04aff7d30094ac");
    EXPECT_EQ(cipher.encrypt("siebzehn Zeichen!").toHex(),
              "606162636465666768696a6b6c6d6e6f343024d91003e66edb71c6f3ca30a17d1d");
    // 0 to 69 covers the empty text, each remainder of a 16-byte block and more than four whole
    // blocks.
    for (int size = 0; size < 70; ++size) {
        const QByteArray text = countingFrom(7, size);
        EXPECT_EQ(cipher.decrypt(cipher.encrypt(text)), text) << size;
    }
    // Four bytes are fewer than the 16 that encrypting adds.
    EXPECT_FALSE(cipher.decrypt("kurz"));
}

// A query's rows in parts, as they come to the client.
TEST_F(ServerProtocol, PutsTogetherWhatCameInParts)
{
    const ServerCipher none;
    // Takes the way of a real packet without a socket: the header is read first and yields the
    // size, then the body is taken separately.
    const auto sent = [&](const ServerAnswer &answer) {
        const QByteArray packet = answer.packet(none);
        qint64 size = 0;
        auto received = ServerAnswer::fromHeader(packet.left(headerSize), size);
        EXPECT_TRUE(received && received->takeBody(packet.mid(headerSize), none));
        return *received;
    };
    ServerRowsWriter writer({"text", "zahl"});
    ServerRows rows;
    const QByteArray text(3000, 'x'); // worth packing
    for (int part = 0; part < 3; ++part) {
        for (int i = 0; i < 2; ++i) {
            writer.add(0, Text, text);
            writer.add(1, Integer, "12");
        }
        // take() hands over the rows so far and leaves the writer ready for the next part, so the
        // three parts bring 3 * 2 = 6 rows.
        EXPECT_TRUE(rows.add(sent(writer.take(false))));
    }
    // An empty part has to be accepted too and must not change the count.
    EXPECT_TRUE(rows.add(sent(writer.take(false)))); // without a row
    int count = 0;
    while (rows.next()) {
        EXPECT_EQ(rows.cell(0), text);
        EXPECT_EQ(rows.cell(1), "12");
        ++count;
    }
    EXPECT_EQ(count, 6);
}

TEST_F(ServerProtocol, WaitsForNoRestThatDoesNotCome)
{
    constexpr int pause = 100; // ms
    const QByteArray packet = ServerAnswer{.body = "eine Antwort"}.packet({});
    // Stops once in the middle of the header and once a single byte before the end.
    for (const qsizetype size : {qsizetype(headerSize) / 2, packet.size() - 1}) {
        connect();
        link.pause = pause;
        EXPECT_EQ(write(peer, packet.constData(), size), size);
        EXPECT_FALSE(link.receiveAnswer());
    }
    // What comes slowly may take longer than its beginning.
    connect();
    link.pause = 5000;
    const QByteArray slow =
        ServerRequest{.command = ServerRequest::Bind, .fields = {QByteArray(2000, 'x')}}.packets({}).join();
    // Written before anyone reads, which works because so small a packet fits into the socket's
    // buffers.
    EXPECT_EQ(write(peer, slow.constData(), slow.size() - 1), slow.size() - 1);
    std::thread rest([&] {
        QThread::msleep(3 * pause);
        EXPECT_EQ(write(peer, "x", 1), 1);
    });
    // The deadline of 100 ms holds only for the beginning. The last byte comes after 300 ms, which
    // link.pause with its 5000 ms allows.
    EXPECT_TRUE(link.receiveRequest(most, QDeadlineTimer(pause)));
    rest.join();
}

// What a broken or hostile peer may send costs neither memory nor the program.
TEST_F(ServerProtocol, RefusesWhatItDoesNotUnderstand)
{
    qint64 size = 0;
    EXPECT_FALSE(ServerRequest::fromHeader(QByteArray(headerSize, 'x'), size));
    const ServerCipher none;
    const QByteArray packet = ServerRequest::ofText(ServerRequest::Query, u"SELECT 1"_s).packets(none).join();
    // Spoils the first four bytes of the body one at a time, each in a fresh copy. The header
    // stays whole, so it is takeBody() that must refuse.
    for (qsizetype place = headerSize; place < headerSize + 4; ++place) {
        QByteArray changed = packet;
        changed[place] = char(0x7f);
        auto request = ServerRequest::fromHeader(changed.left(headerSize), size);
        EXPECT_FALSE(request->takeBody(changed.mid(headerSize), none)) << place;
    }
    // Packed zeros that become more than they claim, and a claim that nothing can hold.
    for (const quint32 claim : {10u, 4000000000u}) {
        ServerRequest piece = ServerRequest::ofPiece(QByteArray(100000, '\0'));
        piece.size = claim;
        const QByteArray sent = piece.packets(none).join();
        auto request = ServerRequest::fromHeader(sent.left(headerSize), size);
        EXPECT_FALSE(request->takeBody(sent.mid(headerSize), none));
    }

    ServerRowsWriter writer({"a"});
    writer.add(0, Text, "drei");
    const ServerAnswer answer = writer.take(true);
    // Each shorter body, down to the empty one, must be refused, while the answer's other fields
    // still describe the whole row.
    for (qsizetype size = 0; size < answer.body.size(); ++size) {
        ServerAnswer cut = answer;
        cut.body.truncate(size);
        EXPECT_FALSE(ServerRows().add(cut)) << size;
    }
    ServerAnswer many = answer;
    // The body holds one row, so the number of rows can't be believed without comparing it with
    // the body.
    many.rows = 0xffffffff;
    EXPECT_FALSE(ServerRows().add(many));
}
