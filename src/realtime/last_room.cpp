#include "realtime/last_room.h"

#include "base/files.h"
#include "base/log.h"
#include "core/settings/player_settings.h"

#include <QFile>
#include <QFileInfo>
#include <QJsonDocument>
#include <QJsonObject>

static QString PathOfLastRoom() {
    return Files::DataFolder() + "/Last rooms/" +
           PlayerSettings::Instance().UserId.toString(QUuid::WithoutBraces) + ".json";
}

std::optional<LastRoom> LastRoom::Find() {
    const QFileInfo file(PathOfLastRoom());
    if (!file.isFile()) return {};
    QJsonObject room;
    Log::Guard("LastRoom::Find",
               [&] { room = QJsonDocument::fromJson(Files::Read(file.filePath())).object(); });
    if (room.isEmpty()) return {};
    const QDateTime since = QDateTime::fromString(room["since"].toString(), Qt::ISODateWithMs);
    return LastRoom{room["room"].toString(), room["scenario"].toString(),
                    since.isValid() ? since : file.lastModified(), file.lastModified()};
}

// He may come back to the same battle several times.
void LastRoom::Keep(const QString& name, const QString& scenario) {
    const auto known = Find();
    const bool isSame = known && known->name == name && known->scenario == scenario;
    const QDateTime since = isSame ? known->since : QDateTime::currentDateTimeUtc();
    const QJsonObject room{
        {"room", name}, {"scenario", scenario}, {"since", since.toUTC().toString(Qt::ISODateWithMs)}};
    Log::Guard("LastRoom::Keep",
               [&] { Files::Write(PathOfLastRoom(), QJsonDocument(room).toJson(QJsonDocument::Compact)); });
}

void LastRoom::Forget() {
    QFile::remove(PathOfLastRoom());
}
