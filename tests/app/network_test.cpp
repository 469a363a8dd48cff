/*
 * Runs a QWebSocketServer on this machine and opens a line to it with OpenWebSocket, both in one
 * thread. Neither end moves unless the test turns the event loop, so each test does so until a
 * callback has changed a local variable or kPatience is over. One test checks how many bytes still
 * wait to be sent, the other which cause the line gives for its end.
 */
#include "app/network/web_socket.h"
#include "support/certificate.h"
#include "support/patience.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QWebSocket>
#include <QWebSocketServer>

#include <gtest/gtest.h>

// A whole game is sent in slices, each of which waits until the last one has left: else no other message
// could arrive before all of the game.
TEST(Network, ALineTellsHowMuchTheNetworkHasNotTaken) {
    const QSslConfiguration usual = QSslConfiguration::defaultConfiguration();
    // This default holds for the whole process; OpenWebSocket gets no configuration here.
    QSslConfiguration::setDefaultConfiguration(TestTls());
    QWebSocketServer service("Test", QWebSocketServer::SecureMode);
    service.setSslConfiguration(TestTls());
    ASSERT_TRUE(service.listen(QHostAddress::LocalHost));
    // So small a buffer makes the service read slowly, so that bytes pile up at the sender.
    QObject::connect(&service, &QWebSocketServer::newConnection,
                     [&] { service.nextPendingConnection()->setReadBufferSize(1000); });

    bool isOpen = false;
    const auto line =
        OpenWebSocket("wss://127.0.0.1:" + QString::number(service.serverPort()), "",
                      {.opened = [&] { isOpen = true; },
                       .text = [](const QByteArray&) {},
                       .bytes = [](const QByteArray&) {},
                       .closed = [](const QString& cause) { ADD_FAILURE() << cause.toStdString(); }});
    for (const QDeadlineTimer end(kPatience); !end.hasExpired() && !isOpen;)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 20);
    ASSERT_TRUE(isOpen);
    line->SendBytes(QByteArray(50'000'000, 'x'));
    for (int i = 0; i < 50; i++) QCoreApplication::processEvents();  // TLS takes the bytes over
    // The count must include bytes that TLS has taken over but not yet sent.
    EXPECT_GT(line->BytesToWrite(), 10'000'000);
    QSslConfiguration::setDefaultConfiguration(usual);
}

TEST(Network, AServiceThatEndsHasHungUpOnNobody) {
    for (const bool isEnding : {true, false}) {
        QWebSocketServer service("Test", QWebSocketServer::NonSecureMode);
        ASSERT_TRUE(service.listen(QHostAddress::LocalHost));
        QObject::connect(&service, &QWebSocketServer::newConnection, [&] {
            QWebSocket* const line = service.nextPendingConnection();
            // Deleting the socket stands for a service that ends, close() for one that hangs up on
            // this line.
            isEnding ? line->deleteLater() : line->close();
        });
        QString cause;
        const auto line = OpenWebSocket("ws://127.0.0.1:" + QString::number(service.serverPort()), "",
                                        {.opened = [] {},
                                         .text = [](const QByteArray&) {},
                                         .bytes = [](const QByteArray&) {},
                                         .closed = [&](const QString& why) { cause = why; }});
        for (const QDeadlineTimer end(kPatience); !end.hasExpired() && cause.isEmpty();)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 20);
        EXPECT_EQ(cause != Sockets::kHungUp, isEnding) << cause.toStdString();
    }
}
