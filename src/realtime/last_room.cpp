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
    return LastRoom{room["room"].toString(), room["scenario"].toString(), file.lastModified()};
}

// The game is sent anew whenever somebody enters, but the battle is the same.
void LastRoom::Keep(const QString& name, const QString& scenario) {
    const auto known = Find();
    if (known && known->name == name && known->scenario == scenario) return;
    const QJsonObject room{{"room", name}, {"scenario", scenario}};
    Log::Guard("LastRoom::Keep",
               [&] { Files::Write(PathOfLastRoom(), QJsonDocument(room).toJson(QJsonDocument::Compact)); });
}

void LastRoom::Forget() {
    QFile::remove(PathOfLastRoom());
}
