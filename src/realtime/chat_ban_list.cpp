/*
 * Keeps the banned device and account IDs of the latest list in two sets, and tells whether this
 * device or its user is among them.
 */
#include "realtime/chat_ban_list.h"

#include "base/log.h"
#include "core/settings/player_settings.h"
#include "host/device.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

void ChatBanList::ApplyBanList(const QByteArray& json) {
    QJsonParseError error;
    const QJsonDocument list = QJsonDocument::fromJson(json, &error);
    if (error.error != QJsonParseError::NoError)
        return Log::Warning("[Chat] Failed to parse ban list JSON: " + error.errorString());
    if (!list["bans"].isArray()) return Log::Warning("[Chat] Ban list JSON is empty or malformed.");
    // Each list replaces the one before, so whoever is no longer on it is no longer banned.
    _bannedIDs.clear();
    _bannedUserIDs.clear();
    for (const QJsonValue& ban : list["bans"].toArray()) {
        // User IDs are lowered because QUuid::toString, whose result they are compared with,
        // writes lower case. Device IDs must match in their own case.
        const QString device = ban["hardwareID"].toString().trimmed(),
                      user = ban["userID"].toString().trimmed().toLower();
        // An entry may name just a device or just a user; the missing field reads as empty and is
        // left out.
        if (!device.isEmpty()) _bannedIDs.insert(device);
        if (!user.isEmpty()) _bannedUserIDs.insert(user);
    }
    Log::Info(QString("[Chat] Loaded %1 banned hardware IDs and %2 banned user IDs from the server ban list.")
                  .arg(_bannedIDs.size())
                  .arg(_bannedUserIDs.size()));
}

bool ChatBanList::IsLocalUserBanned() const {
    const QUuid& user = PlayerSettings::Instance().UserId;
    return _bannedIDs.contains(Device::UniqueId()) ||
           _bannedUserIDs.contains(user.toString(QUuid::WithoutBraces));
}
