#include "app/network/web_socket.h"
#include "support/certificate.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QWebSocket>
#include <QWebSocketServer>

#include <gtest/gtest.h>

// Whole games wait for their slices to leave: else nothing that is said meanwhile would arrive before them.
TEST(Network, ALineTellsHowMuchTheNetworkHasNotTaken) {
    const QSslConfiguration usual = QSslConfiguration::defaultConfiguration();
    QSslConfiguration::setDefaultConfiguration(TestTls());
    QWebSocketServer service("Test", QWebSocketServer::SecureMode);
    service.setSslConfiguration(TestTls());
    ASSERT_TRUE(service.listen(QHostAddress::LocalHost));
    QObject::connect(&service, &QWebSocketServer::newConnection,
                     [&] { service.nextPendingConnection()->setReadBufferSize(1000); });

    bool isOpen = false;
    const auto line =
        OpenWebSocket("wss://127.0.0.1:" + QString::number(service.serverPort()), "",
                      {.opened = [&] { isOpen = true; },
                       .text = [](const QByteArray&) {},
                       .bytes = [](const QByteArray&) {},
                       .closed = [](const QString& cause) { ADD_FAILURE() << cause.toStdString(); }});
    const auto wait = [](int milliseconds, auto isSo) {
        for (const QDeadlineTimer end(milliseconds); !end.hasExpired() && !isSo();)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 20);
        return isSo();
    };
    ASSERT_TRUE(wait(20'000, [&] { return isOpen; }));
    line->SendBytes(QByteArray(50'000'000, 'x'));
    wait(200, [] { return false; });
    EXPECT_GT(line->BytesToWrite(), 10'000'000);
    QSslConfiguration::setDefaultConfiguration(usual);
}
