// The online service for ./dev evenings. Time in its rooms runs as fast as the table (table.h) wants, since
// rooms keep the seats of players who have left for minutes.
#include "command.h"
#include "ears.h"
#include "quick_time.h"
#include "service/front/web_front.h"
#include "service/realtime/web_sockets.h"
#include "service/service.h"

#include <QCoreApplication>

#include <cstdio>

namespace {

int ServeQuickly(const QCommandLineParser& given) {
    QuickTime time;
    constexpr int kTick = 50;  // milliseconds on the wall
    const ServiceSettings settings{.folder = given.value("data"),
                                   .loginsAMinute = given.value("logins").toInt(),
                                   .registrationsAnHour = given.value("registrations").toInt()};
    const auto makeAnswer = [&settings] {
        return [service = std::make_shared<Service>(settings)](
                   const WebRequest& request, const QString& from) { return service->Answer(request, from); };
    };
    WebFront front({}, 2, makeAnswer, Service::ReadsGame);
    WebSockets webSockets(
        settings, [&time] { return qint64(time.Seconds() * 1000); }, kTick);
    front.onUpgrade = [&](QTcpSocket* socket, const Admission& who) { webSockets.Take(socket, who); };
    if (!front.Listen(QHostAddress::LocalHost, quint16(given.value("port").toInt()))) return 1;
    makeAnswer();  // makes the database
    std::puts("The online service is there.");
    std::fflush(stdout);
    const Ears ears([&time](const QByteArray& pace) { time.SetPace(pace.toDouble()); });
    return QCoreApplication::exec();
}

const DevCommand kQuickService(
    {.name = "quick-service",
     .what = "the service of ./dev evenings, which starts it",
     .options = {{"port", "", "n"}, {"data", "", "folder"}, {"logins", "", "n"}, {"registrations", "", "n"}},
     .run = ServeQuickly});

}  // namespace
