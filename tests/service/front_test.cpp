#include "service/front/web_front.h"
#include "service/wire.h"

#include <QElapsedTimer>
#include <QThread>

#include <atomic>
#include <gtest/gtest.h>

namespace {

constexpr qsizetype kLarge = 40'000'000;

struct Front : testing::Test {
    static WebReply Echo(const WebRequest& request, const QString&) {
        while (request.path == "/slow" && isHeld) QThread::msleep(5);
        if (request.path == "/upgrade") return {.status = 101};
        if (request.path == "/large") return {.status = 200, .body = QByteArray(kLarge, 'x')};
        return {.status = 200,
                .body = request.method + ' ' + request.path.toLatin1() + ' ' +
                        request.headers.value("x-word") + ' ' + QByteArray::number(request.body.size())};
    }
    void SetUp() override { ASSERT_TRUE(front.Listen(QHostAddress::LocalHost, 0)); }

    static inline std::atomic<bool> isHeld = true;
    static constexpr FrontLimits kLimits{
        .header = 16 * 1024, .body = 1'000'000, .seconds = 2, .idleSeconds = 3};
    const bool hasApplication = (NeedApplication(), true);  // before the front
    WebFront front{kLimits, 3, [] { return Echo; }, [](auto& request) { return request.path == "/slow"; }};
};

QByteArray Post(qsizetype size) {
    return "POST /turn HTTP/1.1\r\nContent-Length: " + QByteArray::number(size) + "\r\n\r\n";
}

}  // namespace

TEST_F(Front, AnswersOneAfterTheOther) {
    Wire wire(front.port());
    // In pieces, and several at once
    const QByteArray text = "GET /a?b HTTP/1.1\r\nX-Word: wo";
    for (const char letter : text) {
        wire.Send(QByteArray(1, letter));
        wire.socket.flush();
    }
    wire.Send("rd\r\n\r\nGET /second HTTP/1.1\r\n\r\n" + Post(500'000) + QByteArray(500'000, 'y'));
    const QByteArray heard = wire.Hear("500000");
    const auto first = heard.indexOf("GET /a?b word 0"), second = heard.indexOf("GET /second  0"),
               third = heard.indexOf("POST /turn  500000");
    EXPECT_TRUE(0 < first && first < second && second < third) << heard.toStdString();
    EXPECT_TRUE(heard.contains("\r\nDate: "));
    wire.Send("GET /last HTTP/1.1\r\nConnection: close\r\n\r\n");
    EXPECT_TRUE(wire.Hear("/last").contains("Connection: close"));
    EXPECT_TRUE(wire.IsClosed());
}

TEST_F(Front, SendsRudeClientsAway) {
    const struct {
        const char* what;
        QByteArray text;
        const char* reply;  // and the connection ends
    } cases[] = {
        {"garbage", "\x16\x03\x01 hello\r\n\r\n", " 400 "},
        {"a long header", "GET / HTTP/1.1\r\nX-Word: " + QByteArray(20'000, 'x'), " 431 "},
        {"a long address", "GET /" + QByteArray(20'000, 'x'), " 431 "},
        {"two lengths", "POST / HTTP/1.1\r\nContent-Length: 4\r\nContent-Length: 5\r\n\r\nabcde", " 400 "},
        {"a length and chunks",
         "POST / HTTP/1.1\r\nContent-Length: 4\r\nTransfer-Encoding: chunked\r\n\r\nabcd", " 400 "},
        {"a body that is too large", Post(1'000'001) + QByteArray(1'000'001, 'x'), " 413 "},
        {"a body that nobody waits for", Post(999'999'999'999), " 413 "},
        {"half a header", "GET / HT", ""},
        {"half a body", Post(10) + "abc", ""},
        {"silence", "", ""},
    };
    std::vector<std::unique_ptr<Wire>> wires;
    for (const auto& one : cases) {
        wires.push_back(std::make_unique<Wire>(front.port()));
        wires.back()->Send(one.text);
    }
    for (size_t i = 0; i < wires.size(); i++) {
        const QByteArray heard = wires[i]->Hear("never said");
        EXPECT_EQ(wires[i]->socket.state(), QAbstractSocket::UnconnectedState) << cases[i].what;
        EXPECT_TRUE(*cases[i].reply ? heard.contains(cases[i].reply) : heard.isEmpty())
            << cases[i].what << ": " << heard.left(200).toStdString();
    }
    Wire polite(front.port());
    polite.Send("GET /still HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(polite.Hear("/still").contains(" 200 OK"));
}

// A WebSocket reads its request again. One with a body without end would fill the memory.
TEST_F(Front, KeepsNoBodyForAWebSocket) {
    qint64 kept = -1;
    front.onUpgrade = [&](QTcpSocket* socket, const WebReply&) {
        kept = socket->bytesAvailable();
        socket->deleteLater();
    };
    const QByteArray head = "Connection: Upgrade\r\nUpgrade: websocket\r\n";
    Wire polite(front.port()), rude(front.port());
    polite.Send("GET /upgrade HTTP/1.1\r\n" + head + "\r\n");
    EXPECT_TRUE(polite.IsClosed());
    EXPECT_GT(kept, head.size());
    rude.Send("POST /upgrade HTTP/1.1\r\nContent-Length: 900000\r\n" + head + "\r\n" +
              QByteArray(900'000, 'x'));
    EXPECT_TRUE(rude.IsClosed());
    EXPECT_LT(kept, 100'000);
}

TEST_F(Front, WaitsForWhoeverReadsSlowlyNotForWhoeverDoesnt) {
    WebFront secure(
        kLimits, 1, [] { return Echo; }, [](auto&) { return false; });
    ASSERT_TRUE(secure.Listen(QHostAddress::LocalHost, 0, TestTls()));
    Wire slow(front.port()), idle(front.port()), slowByTls(secure.port(), true),
        idleByTls(secure.port(), true);
    std::map<Wire*, qint64> heard;
    const auto read = [&heard](Wire* wire, qint64 most) {
        wire->socket.setReadBufferSize(most);
        heard[wire] += wire->socket.read(most).size();
    };
    for (Wire* wire : {&slow, &idle, &slowByTls, &idleByTls}) {
        read(wire, 1000);
        wire->Send("GET /large HTTP/1.1\r\n\r\n");
    }
    QElapsedTimer time;
    time.start();
    // So that all has come after five seconds, however busy the machine is.
    const auto readUntil = [&](int end, const std::vector<Wire*>& readers) {
        while (time.elapsed() < end) {
            QThread::msleep(5);
            QCoreApplication::processEvents();
            const qint64 due = kLarge / 5000 * time.elapsed();
            for (Wire* wire : readers) read(wire, std::max<qint64>(1, due - heard[wire]));
        }
    };
    readUntil(6000, {&slow, &slowByTls});
    readUntil(7000, {&idle, &idleByTls});
    for (Wire* wire : {&slow, &slowByTls}) EXPECT_GE(heard[wire], kLarge);
    for (Wire* wire : {&idle, &idleByTls}) EXPECT_LT(heard[wire], kLarge);
}

TEST_F(Front, SlowRequestsKeepNobodyWaiting) {
    std::vector<std::unique_ptr<Wire>> slow;
    for (int i = 0; i < 5; i++) {
        slow.push_back(std::make_unique<Wire>(front.port()));
        slow.back()->Send("GET /slow HTTP/1.1\r\n\r\n");
        slow.back()->socket.flush();
    }
    Wire other(front.port());
    other.Send("GET /quick HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(other.Hear("/quick").contains(" 200 OK"));
    isHeld = false;
    for (const auto& wire : slow) EXPECT_TRUE(wire->Hear("/slow").contains(" 200 OK"));
}
