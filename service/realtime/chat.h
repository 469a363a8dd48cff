// Talk in channels: one for each language, and that of the room in which one sits. What is said is a JSON
// text of the clients' own; the service checks its sender.
//
// A client says (JSON, named as in Link::Write):
//   enter {channel}, leave {channel}, say {channel, text}
//   friends {names}                 of whom it wants to hear whether they are there
// and hears:
//   channel {channel, people, said} what was said last, as {from, text}
//   people {channel, came, went}, said {channel, from, text}
//   friend {name, online}
//   refused {why}                   the key of a text
#pragma once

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
    qint64 readAt_ = -1;
    std::set<QString> hardware_, users_;
};

class Chat {
  public:
    using Clock = std::function<qint64()>;  // milliseconds
    using IsMember = std::function<bool(const QUuid& account, const QString& room)>;
    Chat(const QString& folder, Clock now, IsMember isMember);

    void Enter(Link& link);
    void Hear(Link& link, const QByteArray& json);
    void Lose(Link& link);
    void Tick();  // now and then

  private:
    struct Channel {
        std::set<Link*> links;
        std::deque<QJsonObject> said;
        qint64 leftAt = 0;  // when the last one went
    };
    struct Talker {
        std::set<QString> channels;
        std::set<QString> friends;
    };

    void EnterChannel(Link& link, const QString& name);
    void LeaveChannel(Link& link, const QString& name);
    void Say(Link& link, const QJsonObject& wish);
    void SetFriends(Link& link, const QJsonObject& wish);
    void TellFriends(const QString& name, bool isOnline);

    const Clock now_;
    const IsMember isMember_;
    ChatBans bans_;
    const std::set<QString> languages_;
    std::map<Link*, Talker> talkers_;
    std::map<QString, int> lines_;  // that each name has here
    Allowances sentences_{10, 1};
    std::map<QString, Channel> channels_;
};
