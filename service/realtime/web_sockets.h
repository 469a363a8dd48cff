// Carries rooms and chat over WebSockets: "/v1/rooms" and "/v1/chat", each with the caller's token and
// "?version=" of the game. Only devices that write calls in the same form share a room: each names its form
// with "&calls=".
#pragma once

#include "service/front/admission.h"
#include "service/realtime/chat.h"
#include "service/realtime/frame_count.h"
#include "service/realtime/rooms.h"
#include "service/settings.h"
#include "service/steady_time.h"

#include <QTcpSocket>
#include <QThreadPool>
#include <QTimer>

class QWebSocket;

class WebSockets : public QObject {
  public:
    // `roomTime` is the clock for seats that wait, `now` the one for silent lines. Tick runs each `tick`
    // milliseconds.
    explicit WebSockets(const ServiceSettings& settings, Rooms::Clock roomTime = SteadyNow, int tick = 1000,
                        Rooms::Clock now = SteadyNow);
    ~WebSockets() override;

    // For WebFront::onUpgrade
    void Take(QTcpSocket* wire, const Admission& who);
    void Tick();  // a timer calls it too

  private:
    class Line;
    void Accept(Line& line, QWebSocket* socket);
    void Count(Line& line);
    void CheckReading(const QUuid& account);
    void AskWhoMayStay();
    void SendAway(const std::set<QUuid>& banned, const std::set<QString>& endedTokens);

    const ServiceSettings settings_;
    const Rooms::Clock now_;
    Allowances bytes_{24e6, 512e3};  // enough for a whole game now and then; calls need far less
    Allowances texts_{200, 20};
    Allowances warnings_{10, 1 / 60.0};  // of each account, in the log
    QThreadPool asking_;
    qint64 askAt_ = 0;
    Rooms rooms_;
    Chat chat_;
    std::set<Line*> lines_;
    std::map<QUuid, std::set<Line*>> byAccount_;
    QTimer clock_;
};
