/*
 * Talks to a WebFront through real local sockets and checks how it parses requests, limits bodies,
 * replies and connections, and gets rid of clients that stall. The fixture supplies a handler that
 * echoes what it was asked and a clock that stands still until a test moves it. So a test first
 * brings the sockets into the state it needs and lets time pass afterwards; timeouts don't depend
 * on the speed of the machine. The clients live in the test's own thread, and the loops that wait
 * for them have to process events.
 */
#include "service/front/web_front.h"
#include "wire.h"

#include <QThread>

#include <atomic>
#include <gtest/gtest.h>

namespace {

constexpr qsizetype kPiece = 250'000;  // more than the network holds on its way
// 1,000,000 bytes, exactly the largest body that kLimits allows. Some tests look for this number
// in the echo.
constexpr qsizetype kLarge = 4 * kPiece;

// Each test gets a fresh front on a port that the system picks. Handler and test share only the
// two static flags: isAsked says that a slow request has reached the handler, and isHeld keeps it
// there.
struct Front : testing::Test {
    static FrontReply Echo(const WebRequest& request, const QString&) {
        isAsked = isAsked || request.path == "/slow";
        while (request.path == "/slow" && isHeld) QThread::msleep(5);
        // A request with an Expect header only asks for leave to send its body. The front has to
        // ask this way for large bodies too when the client sent no such header: Echo gives a 401
        // on no other path, and SendsRudeClientsAway expects one for a plain POST to /login.
        if (!request.headers.value("Expect").isEmpty()) return Admit(request);
        if (request.path == "/upgrade") return WebReply{.status = 101};
        if (request.path == "/large") return WebReply{.status = 200, .body = QByteArray(kLarge, 'x')};
        // Without an X-Word header two blanks stand in a row, as in "GET /second  0".
        return WebReply{.status = 200,
                        .body = request.method + ' ' + request.path.toLatin1() + ' ' +
                                request.headers.value("x-word") + ' ' +
                                QByteArray::number(request.body.size())};
    }
    // The account is derived from X-Word, so equal words are one account and requests without the
    // word share another. Except for a picture, mostBody is far above kLimits.body, so there the
    // front's own limit decides.
    static FrontReply Admit(const WebRequest& request) {
        return {{.status = request.path == "/login" ? 401 : 100},
                {.account = QUuid::createUuidV5(QUuid(), request.headers.value("X-Word")),
                 .mostBody = request.path == "/picture" ? 100'000 : 900'000'000}};
    }
    void SetUp() override {
        // The flags are static and would otherwise keep what the test before left in them.
        isHeld = true;
        isAsked = false;
        ASSERT_TRUE(front.Listen(QHostAddress::LocalHost, 0));
    }

    // Moves the clock, lets the fronts act on it and then clears up. processEvents alone doesn't
    // carry out deleteLater, so those events are sent explicitly. With 0 seconds and no fronts it
    // only does the clearing up.
    void PassSeconds(int seconds, const std::vector<WebFront*>& fronts) {
        now += seconds * 1000;
        for (WebFront* one : fronts) one->Tick();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QCoreApplication::processEvents();
    }

    static inline std::atomic<bool> isHeld, isAsked;  // the slow request
    // allBodies and allReplies are 2,500,000 bytes: two large ones fit, a third doesn't. Several
    // tests are built on these proportions, so changing one number can leave them without their
    // point.
    static constexpr FrontLimits kLimits{.header = 16 * 1024,
                                         .smallBody = 1000,
                                         .body = 1'000'000,
                                         .allBodies = 5 * kLarge / 2,
                                         .allReplies = 5 * kLarge / 2,
                                         .largeBodiesAnAccount = 2,
                                         .seconds = 2,
                                         .idleSeconds = 3,
                                         .piece = 16 * 1024};
    // Members are made in the order in which they are declared. This one, now and clock have to
    // stay above front, which uses them.
    const bool hasApplication = (NeedApplication(), true);  // before the front
    qint64 now = 0;
    const WebFront::Clock clock = [this] { return now; };
    WebFront front{kLimits, 3, [] { return Echo; }, [](auto& request) { return request.path == "/slow"; },
                   clock};
};

// Gives the header only; the body is sent apart, or not at all. Each line in more needs its own
// line end.
QByteArray Post(qsizetype size, const char* path = "/turn", const QByteArray& more = {}) {
    return QByteArray("POST ") + path + " HTTP/1.1\r\n" + more +
           "Content-Length: " + QByteArray::number(size) + "\r\n\r\n";
}
// Sends the body as a single chunk, whose size is written in hexadecimal: 70,000 becomes 11170.
// The chunk of size 0 ends the body.
QByteArray PostWithoutSize(const char* path, int size) {
    return QByteArray("POST ") + path + " HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n" +
           QByteArray::number(size, 16) + "\r\n" + QByteArray(size, 'x') + "\r\n0\r\n\r\n";
}

}  // namespace

TEST_F(Front, AnswersOneAfterTheOther) {
    Wire wire(front.port());
    // Requests come in pieces, and several at once.
    const QByteArray text = "GET /a?b HTTP/1.1\r\nX-Word: wo";
    // Each letter is flushed on its own, so the front may see the header in many small reads. The
    // cut even goes through the value: "wo" now, "rd" with the next requests.
    for (const char letter : text) {
        wire.Send(QByteArray(1, letter));
        wire.socket.flush();
    }
    wire.Send("rd\r\n\r\nGET /second HTTP/1.1\r\n\r\n" + Post(500'000) + QByteArray(500'000, 'y'));
    // The number appears in the echo of the third request, so by then all three replies are in.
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
    // Most cases lie just beyond one limit. 5000 bytes exceed smallBody and so need admission;
    // 200,000 are fine for the front but not for a picture. The huge length has to be refused from
    // the header alone, as its body is never sent. An empty reply means that the connection ends
    // without a word.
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
        {"a blank before the colon", "POST / HTTP/1.1\r\nContent-Length : 5\r\n\r\nabcde", " 400 "},
        {"a blank before the name", "POST / HTTP/1.1\r\n Content-Length: 5\r\n\r\nabcde", " 400 "},
        {"a body that is too large", Post(1'000'001) + QByteArray(1'000'001, 'x'), " 413 "},
        {"a body that nobody waits for", Post(999'999'999'999), " 413 "},
        {"a large body from a stranger", Post(5000, "/login") + QByteArray(5000, 'x'), " 401 "},
        {"one that hides its size", PostWithoutSize("/login", 70'000), " 401 "},
        {"one that is only announced", Post(5000, "/login", "Expect: 100-continue\r\n"), " 401 "},
        {"a picture that is too large", Post(200'000, "/picture") + QByteArray(200'000, 'x'), " 413 "},
        {"half a header", "GET / HT", ""},
        {"half a body", Post(10) + "abc", ""},
        {"silence", "", ""},
    };
    std::vector<std::unique_ptr<Wire>> wires;
    for (const auto& one : cases) {
        wires.push_back(std::make_unique<Wire>(front.port()));
        wires.back()->Send(one.text);
    }
    // All clients are connected at once, but are checked in the order of the table. The silent
    // cases have to stay last: the clock moves for everyone, and would also run out for a client
    // whose reply hasn't been heard yet.
    for (size_t i = 0; i < wires.size(); i++) {
        while (!*cases[i].reply && wires[i]->socket.state() == QAbstractSocket::ConnectedState) {
            PassSeconds(3, {&front});
        }
        // This text never comes, so everything is collected until the connection ends.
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
    // The handler gets the socket with the request still unread in it, and has to delete it.
    front.onUpgrade = [&](QTcpSocket* socket, const Admission&) {
        kept = socket->bytesAvailable();
        socket->deleteLater();
    };
    const QByteArray head = "Connection: Upgrade\r\nUpgrade: websocket\r\n";
    Wire polite(front.port()), rude(front.port());
    polite.Send("GET /upgrade HTTP/1.1\r\n" + head + "\r\n");
    EXPECT_TRUE(polite.IsClosed());
    // The request line comes on top of these headers, so more than their size must be left to
    // read.
    EXPECT_GT(kept, head.size());
    rude.Send("POST /upgrade HTTP/1.1\r\nContent-Length: 900000\r\n" + head + "\r\n" +
              QByteArray(900'000, 'x'));
    EXPECT_TRUE(rude.IsClosed());
    // The body is within kLimits.body, yet most of it must not be waiting in the socket.
    EXPECT_LT(kept, 100'000);
}

TEST_F(Front, TakesLargeBodiesFromWhomItMay) {
    Wire polite(front.port());
    polite.Send(PostWithoutSize("/turn", 70'000));
    EXPECT_TRUE(polite.Hear("70000").contains(" 200 OK"));
    polite.Send(Post(5000, "/turn", "Expect: 100-continue\r\n"));
    EXPECT_TRUE(polite.Hear().contains(" 100 Continue"));
    polite.Send(QByteArray(5000, 'x'));
    EXPECT_TRUE(polite.Hear(" 5000").contains(" 200 OK"));

    // A client that begins many bodies keeps nobody else from sending one.
    Wire first(front.port()), second(front.port()), third(front.port());
    // An account may have two large bodies under way, and these never arrive, so the third client
    // gets 429. From "HTTP/1.1 100 Continue", mid(9, 4) takes "100 ".
    std::string replies;
    for (Wire* greedy : {&first, &second, &third}) {
        greedy->Send(Post(5000, "/turn", "X-Word: Eve\r\nExpect: 100-continue\r\n"));
        replies += greedy->Hear().mid(9, 4).toStdString();
    }
    EXPECT_EQ(replies, "100 100 429 ");
    // This client sends no X-Word and so is another account than Eve's.
    polite.Send(Post(5000) + QByteArray(5000, 'x'));
    EXPECT_TRUE(polite.Hear(" 5000").contains(" 200 OK"));
}

TEST_F(Front, WaitsForWhoeverReadsSlowlyNotForWhoeverDoesnt) {
    // The second front speaks TLS, where data passes through further buffers. It shares the clock,
    // so both have to be ticked when time passes.
    WebFront secure(
        kLimits, 1, [] { return Echo; }, [](auto&) { return false; }, clock);
    ASSERT_TRUE(secure.Listen(QHostAddress::LocalHost, 0, TestTls()));
    Wire slow(front.port()), idle(front.port()), slowByTls(secure.port(), true),
        idleByTls(secure.port(), true);
    std::map<Wire*, qsizetype> heard;
    // Reads until this client has due bytes in all, headers included. It gives up when the
    // connection or the patience ends, so the caller has to check the count.
    const auto readUntil = [&heard](Wire& wire, qsizetype due) {
        const QDeadlineTimer deadline(kPatience);
        while (heard[&wire] < due && !deadline.hasExpired() &&
               wire.socket.state() == QAbstractSocket::ConnectedState) {
            QCoreApplication::processEvents();
            heard[&wire] += wire.socket.read(due - heard[&wire]).size();
        }
    };
    for (Wire* wire : {&slow, &idle, &slowByTls, &idleByTls}) {
        // Small buffers on the client's side keep the system from taking in the whole reply, which
        // would make an idle reader look like a busy one.
        wire->socket.setSocketOption(QAbstractSocket::ReceiveBufferSizeSocketOption, 16 * 1024);
        wire->socket.setReadBufferSize(16 * 1024);
        wire->Send("GET /large HTTP/1.1\r\n\r\n");
        readUntil(*wire, 1);
    }
    // Four rounds of one second. The slow clients take 250,000 bytes in each, while the idle ones
    // stay at their first byte for longer than the front puts up with.
    for (qsizetype due = kPiece; due <= kLarge; due += kPiece) {
        for (Wire* wire : {&slow, &slowByTls}) readUntil(*wire, due);
        PassSeconds(1, {&front, &secure});
    }
    // The idle clients read at last. They still find what was buffered, but the connection ends
    // before the reply is whole.
    for (Wire* wire : {&idle, &idleByTls}) readUntil(*wire, kLarge);  // what lay on the way
    for (Wire* wire : {&slow, &slowByTls}) EXPECT_GE(heard[wire], kLarge);
    for (Wire* wire : {&idle, &idleByTls}) EXPECT_LT(heard[wire], kLarge);
}

TEST_F(Front, WaitsForWhoeverSendsSlowly) {
    Wire slow(front.port()), idle(front.port()), other(front.port());
    for (Wire* wire : {&slow, &idle}) wire->Send(Post(kLarge));
    for (int i = 0; i < kLarge / kPiece; i++) {
        slow.Send(QByteArray(kPiece, 'x'));
        while (slow.socket.bytesToWrite() > 0) QCoreApplication::processEvents();
        // One byte a second is not enough to count as sending, so this client is dropped although
        // it is never quite silent.
        idle.Send("x");
        // A full exchange on another connection gives the front the chance to read what the others
        // sent before the clock moves.
        other.Send("GET /quick HTTP/1.1\r\n\r\n");
        other.Hear("/quick");
        PassSeconds(1, {&front});
    }
    EXPECT_TRUE(slow.Hear("1000000").contains(" 200 OK"));
    EXPECT_TRUE(idle.IsClosed());
}

TEST_F(Front, WhoeverSendsSlowlyKeepsNobodyOut) {
    std::vector<std::unique_ptr<Wire>> slow;
    // Three accounts, since one may have only two large bodies. Together they announce 3,000,000
    // bytes, more than the 2,500,000 of allBodies.
    for (const char* account : {"a", "b", "c"}) {
        slow.push_back(std::make_unique<Wire>(front.port()));
        slow.back()->Send(
            Post(kLarge, "/turn", "Expect: 100-continue\r\nX-Word: " + QByteArray(account) + "\r\n"));
        slow.back()->Hear("100 Continue");  // admitted, before time passes
    }
    // Each client sends 900,000 of its 1,000,000 bytes, so none of the bodies is complete when the
    // quick client comes. It needs room for a whole large body and must get it.
    for (int i = 0; i < 9; i++) {
        for (const auto& wire : slow) {
            wire->Send(QByteArray(kLarge / 10, 'x'));
            while (wire->socket.bytesToWrite() > 0) QCoreApplication::processEvents();
        }
        PassSeconds(1, {&front});
    }
    Wire quick(front.port());
    quick.Send(Post(kLarge) + QByteArray(kLarge, 'x'));
    EXPECT_TRUE(quick.Hear("1000000").contains(" 200 OK"));
}

// Clients that don't read their replies can't fill the memory with them.
TEST_F(Front, KeepsTheNewestReplies) {
    std::vector<std::unique_ptr<Wire>> idle;
    for (int i = 0; i < 4; i++) {
        Wire& wire = *idle.emplace_back(std::make_unique<Wire>(front.port()));
        wire.socket.setReadBufferSize(1000);
        // Waiting for the first bytes settles which reply is older before the next one is asked
        // for.
        wire.Send("GET /large HTTP/1.1\r\n\r\n");
        while (wire.socket.bytesAvailable() == 0) QCoreApplication::processEvents();
    }
    PassSeconds(0, {});
    std::string whole;
    for (const auto& wire : idle) {
        wire->socket.setReadBufferSize(0);
        // A whole reply is longer than kLarge because of its headers. Of four replies only two fit
        // into allReplies, so the two oldest are cut off.
        whole += wire->Hear(QByteArray(kLarge, 'x')).size() > kLarge ? '+' : '-';
    }
    EXPECT_EQ(whole, "--++");
}

TEST_F(Front, EndsWhenTheLastAnswerHasArrived) {
    Wire idle(front.port()), busy(front.port());
    idle.Send("GET /quick HTTP/1.1\r\n\r\n");
    idle.Hear("/quick");
    busy.Send("GET /slow HTTP/1.1\r\n\r\nGET /next HTTP/1.1\r\n\r\n");
    busy.socket.flush();
    while (!isAsked) QCoreApplication::processEvents();
    bool isDone = false;
    front.Finish([&] { isDone = true; });
    PassSeconds(0, {});
    EXPECT_TRUE(idle.IsClosed());
    // The idle connection is closed at once, but the end is reported only when the held request
    // has been answered.
    EXPECT_FALSE(isDone);
    isHeld = false;
    const QByteArray heard = busy.Hear("never said");
    // The request under way gets its reply; the one queued behind it on the same connection is
    // dropped.
    EXPECT_TRUE(heard.contains("/slow") && !heard.contains("/next")) << heard.toStdString();
    EXPECT_TRUE(isDone);
}

// Each address of this machine counts as a household of its own.
TEST_F(Front, WhoeverTakesAllPlacesLosesSome) {
    FrontLimits few = kLimits;
    few.connections = 6;
    WebFront small(
        few, 1, [] { return Echo; }, [](auto&) { return false; }, clock);
    ASSERT_TRUE(small.Listen(QHostAddress::LocalHost, 0));
    std::vector<std::unique_ptr<Wire>> polite, greedy;
    // Waits for the reply before the next client enters, and moves the clock by a millisecond, so
    // no two connections are of the same age.
    const auto enter = [&](auto& wires, const char* home) {
        wires.push_back(std::make_unique<Wire>(small.port(), false, QHostAddress(home)));
        wires.back()->Send("GET /here HTTP/1.1\r\n\r\n");
        EXPECT_TRUE(wires.back()->Hear("/here").contains(" 200 OK"));
        ++now;
    };
    enter(polite, "127.0.0.2");
    for (int i = 0; i < 20; i++) enter(greedy, "127.0.0.3");
    enter(polite, "127.0.0.2");
    const auto count = [](const auto& wires) {
        return std::ranges::count(wires, QAbstractSocket::ConnectedState,
                                  [](const auto& wire) { return wire->socket.state(); });
    };
    PassSeconds(0, {});
    // Six places: the two polite clients keep theirs, though one of them is the oldest of all, and
    // the greedy address is left with the other four.
    EXPECT_EQ(count(polite), 2);
    EXPECT_EQ(count(greedy), 4);
}

TEST_F(Front, SlowRequestsKeepNobodyWaiting) {
    std::vector<std::unique_ptr<Wire>> slow;
    // Five is more than the 3 with which the fixture sets up the front, so slow requests could
    // fill it if they weren't treated apart.
    for (int i = 0; i < 5; i++) {
        slow.push_back(std::make_unique<Wire>(front.port()));
        slow.back()->Send("GET /slow HTTP/1.1\r\n\r\n");
        slow.back()->socket.flush();
    }
    Wire other(front.port());
    other.Send("GET /quick HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(other.Hear("/quick").contains(" 200 OK"));
    // Lets the held handlers return; until now none of the five could have a reply.
    isHeld = false;
    for (const auto& wire : slow) EXPECT_TRUE(wire->Hear("/slow").contains(" 200 OK"));
}
