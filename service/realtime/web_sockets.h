// Carries rooms and chat over WebSockets: "/v1/rooms" and "/v1/chat", each with the caller's token and
// "?version=" of the game.
#pragma once

#include "online/records/web_message.h"
#include "service/realtime/chat.h"
#include "service/realtime/rooms.h"

#include <QTimer>
#include <QWebSocketServer>

class WebSockets : public QObject {
  public:
    explicit WebSockets(const QString& folder);
    ~WebSockets() override;

    // For WebFront::onUpgrade. The reply tells who it is (routes/realtime_routes.cpp).
    void Take(QTcpSocket* socket, const WebReply& admission);

  private:
    class Line;
    void Accept();
    void Tick();

    Rooms rooms_;
    Chat chat_;
    QWebSocketServer server_;
    QHash<QString, WebReply> admitted_;  // by the far end's address and port
    std::set<Line*> lines_;
    QTimer clock_;
};
