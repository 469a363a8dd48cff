// Talk in channels: one for each language, and one for each room, with the room's name, for the people who
// sit there. A player who has left the room, or was sent out of it, hears no more of it. What is said is a
// JSON text of the clients' own; the service checks its sender. The messages stand in
// online/records/chat_messages.h.
#pragma once

#include "online/records/chat_messages.h"
#include "service/realtime/allowances.h"
#include "service/realtime/link.h"

#include <QStringList>

#include <deque>
#include <functional>
#include <map>
#include <set>

// Who is banned from the chat: a file in the service's folder, {"bans":[{"hardwareID","userID","reason"}]},
// which its owner writes and clients read too.
class ChatBans {
  public:
    explicit ChatBans(const QString& folder) : path_(folder + "/chat-bans.json") {}
    QByteArray Read() const;
    bool IsBanned(const QString& hardware, const QString& user);

  private:
    const QString path_;
    qint64 readAt_ = -1;  // when the file that was read had last been changed
    std::set<QString> hardware_, users_;
};

class Chat {
  public:
    using Clock = std::function<qint64()>;                                            // milliseconds
    using FindRoom = std::function<uint64_t(const Link& link, const QString& name)>;  // Rooms::FindRoomOf
    Chat(const QString& folder, Clock now, FindRoom findRoom);

    void Enter(Link& link);
    void Hear(Link& link, const QByteArray& json);
    void Lose(Link& link);
    void Tick();  // now and then

  private:
    using Place = std::pair<QString, uint64_t>;  // a channel's name, and the number of its room
    struct Channel {
        bool has(const QString& name) const;  // whether a link of that player is here

        std::set<Link*> links;
        std::deque<ChatMessages::Sentence> said;
        qint64 leftAt = 0;  // when the last link left the channel
    };
    struct Talker {
        std::map<QString, uint64_t> channels;  // a channel's name, and the number of its room
        std::set<QString> friends;
    };

    void EnterChannel(Link& link, const QString& name);
    void LeaveChannel(Link& link, const QString& name);
    void SendStrangersOut(const Place& place);
    void Say(Link& link, const ChatMessages::Say& wish);
    void SetFriends(Link& link, const std::vector<QString>& names);
    void TellFriends(const QString& name, bool isOnline);

    const Clock now_;
    const FindRoom findRoom_;
    ChatBans bans_;
    const std::set<QString> languages_;
    std::map<Link*, Talker> talkers_;
    std::map<QString, int> online_;  // how many links each player has, by name
    Allowances sentences_{10, 1};
    std::map<Place, Channel> channels_;
};
