// Devices and accounts that are banned from the chat, as the service lists them.
#pragma once

#include <QByteArray>
#include <QString>

#include <set>

class ChatBanList {
  public:
    // {"bans":[{"hardwareID","userID","reason"}]}. A list that can't be read changes nothing.
    void ApplyBanList(const QByteArray& json);

    bool IsDeviceBanned(const QString& hardwareID) const { return _bannedIDs.contains(hardwareID); }
    bool IsLocalUserBanned() const;

  private:
    std::set<QString> _bannedIDs, _bannedUserIDs;
};
