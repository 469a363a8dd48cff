/*
 * Passes what players say between their links, in channels keyed by name and room number, where
 * number 0 marks a language's channel. A link must Enter before it is heard and is forgotten by
 * Lose; in between, Hear turns its JSON into joining, leaving, talking or a list of friends. Each
 * link's channels stand both in talkers_ and in channels_, and the two have to change together.
 * Room channels are checked against findRoom_ when somebody joins or talks and at each Tick, since
 * nothing here is told when a player leaves a room.
 */
#include "service/realtime/chat.h"

#include "base/enum_names.h"
#include "i18n/game_languages.h"
#include "i18n/translate.h"

#include <QFile>
#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr size_t kHistory = 50;
constexpr qsizetype kMostText = 4000;
constexpr int kMostFriends = 500;
// Milliseconds that a room's empty channel keeps its messages: as a battle begins, everybody leaves and comes
// back.
constexpr qint64 kChannelWaits = 10 * 60'000;

// Chat takes these names once, in its constructor. A channel is a language's only if its name
// equals one of them exactly, case included.
std::set<QString> NameLanguages() {
    std::set<QString> names;
    for (const auto& [code, value] : NamesOf(GameLanguages()).values) {
        names.insert(Translate(QString("language.") + code));
    }
    return names;
}

}  // namespace

QByteArray ChatBans::Read() const {
    QFile file(path_);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : "{\"bans\":[]}";
}

bool ChatBans::IsBanned(const QString& hardware, const QString& user) {
    const QFileInfo file(path_);
    const qint64 changed = file.exists() ? file.lastModified().toMSecsSinceEpoch() : 0;
    // The file is parsed anew only when its time has changed. readAt_ starts at -1, so the first
    // call always reads; a missing file counts as time 0, which empties both lists.
    if (std::exchange(readAt_, changed) != changed) {
        hardware_.clear();
        users_.clear();
        for (const QJsonValue& ban : QJsonDocument::fromJson(Read()).object()["bans"].toArray()) {
            hardware_.insert(ban["hardwareID"].toString().trimmed());
            users_.insert(ban["userID"].toString().trimmed().toLower());
        }
    }
    // A ban without a hardwareID puts an empty string into hardware_, so an empty hardware must
    // not match, or it would ban everybody who sends none.
    return (!hardware.isEmpty() && hardware_.contains(hardware)) || users_.contains(user.toLower());
}

Chat::Chat(const QString& folder, Clock now, FindRoom findRoom)
    : now_(std::move(now)), findRoom_(std::move(findRoom)), bans_(folder), languages_(NameLanguages()) {}

bool Chat::Channel::has(const QString& name) const {
    return std::any_of(links.begin(), links.end(), [&](const Link* link) { return link->name == name; });
}

void Chat::TellFriends(const QString& name, bool isOnline) {
    for (const auto& [link, talker] : talkers_) {
        if (talker.friends.contains(name)) link->Send(ChatMessages::Friend{.name = name, .online = isOnline});
    }
}

void Chat::Enter(Link& link) {
    talkers_[&link] = {};
    // Friends hear of a player's first link only; a second device just raises the count.
    if (++online_[link.name] == 1) TellFriends(link.name, true);
}

void Chat::Lose(Link& link) {
    const auto found = talkers_.find(&link);
    if (found == talkers_.end()) return;
    // Goes over a copy, as LeaveChannel takes entries out of the map. It has to run before the
    // erase below, because it looks the link up with talkers_[&link], which would create the entry
    // again.
    for (const auto& [channel, room] : std::map(found->second.channels)) LeaveChannel(link, channel);
    talkers_.erase(found);
    const auto links = online_.find(link.name);
    if (--links->second > 0) return;
    online_.erase(links);
    TellFriends(link.name, false);
}

void Chat::Hear(Link& link, const QByteArray& json) {
    if (!talkers_.contains(&link)) return;
    const LineMessage message(json);
    if (const auto wish = message.as<ChatMessages::Enter>()) EnterChannel(link, wish->channel);
    if (const auto wish = message.as<ChatMessages::Leave>()) LeaveChannel(link, wish->channel);
    if (const auto wish = message.as<ChatMessages::Say>()) Say(link, *wish);
    if (const auto wish = message.as<ChatMessages::Friends>()) SetFriends(link, wish->names);
}

void Chat::EnterChannel(Link& link, const QString& name) {
    const Place place(name, languages_.contains(name) ? 0 : findRoom_(link, name));
    if (!languages_.contains(name) && place.second == 0) {
        link.Send(ChatMessages::Refused{.why = "server.problems.no_authorization"});
        return;
    }
    // Before the newcomer joins, so that the names he gets are only of people who still sit in the
    // room.
    SendStrangersOut(place);
    const auto& his = talkers_[&link].channels;
    if (his.contains(name) && his.at(name) != place.second)
        LeaveChannel(link, name);  // the channel of a former room with that name
    Channel& channel = channels_[place];
    // Asked before the link is inserted, or the player would always be found and nobody would be
    // told that he came.
    const bool isKnown = channel.has(link.name);
    channel.links.insert(&link);
    if (!isKnown) {
        const QByteArray news =
            LineMessage::Write(ChatMessages::People{.channel = name, .came = {link.name}});
        for (Link* one : channel.links) {
            if (one != &link) one->SendText(news);
        }
    }
    talkers_[&link].channels[name] = place.second;
    std::set<QString> names;
    for (const Link* one : channel.links) names.insert(one->name);
    link.Send(ChatMessages::Channel{.channel = name,
                                    .people = {names.begin(), names.end()},
                                    .said = {channel.said.begin(), channel.said.end()}});
}

void Chat::LeaveChannel(Link& link, const QString& name) {
    const auto entry = talkers_[&link].channels.extract(name);
    if (entry.empty()) return;
    Channel& channel = channels_[{name, entry.mapped()}];
    channel.links.erase(&link);
    channel.leftAt = now_();
    // The player is still here through another link, so for the others he hasn't gone.
    if (channel.has(link.name)) return;
    const QByteArray news = LineMessage::Write(ChatMessages::People{.channel = name, .went = {link.name}});
    for (Link* one : channel.links) one->SendText(news);
}

void Chat::SendStrangersOut(const Place& place) {
    const auto& [name, room] = place;
    const auto channel = channels_.find(place);
    if (room == 0 || channel == channels_.end()) return;
    // A copy again: LeaveChannel erases from the channel's own links.
    for (Link* link : std::set(channel->second.links)) {
        if (findRoom_(*link, name) != room) LeaveChannel(*link, name);
    }
}

void Chat::Say(Link& link, const ChatMessages::Say& wish) {
    const auto& [name, text] = wish;
    const auto refuse = [&link](const char* why) { link.Send(ChatMessages::Refused{.why = why}); };
    const auto& his = talkers_[&link].channels;
    const Place place(name, his.contains(name) ? his.at(name) : 0);
    SendStrangersOut(place);
    // `his` refers to the live map, so this also refuses a link that SendStrangersOut has just put
    // out.
    if (!his.contains(name)) return refuse("server.problems.no_authorization");
    const QJsonObject message = QJsonDocument::fromJson(text.toUtf8()).object();
    const QString id = link.account.toString(QUuid::WithoutBraces);
    // Text that isn't a JSON object gives empty fields here, which never match the account, and so
    // is refused too.
    const bool isHis =
        message["senderNickname"].toString() == link.name && message["userID"].toString() == id;
    if (!isHis || text.size() > kMostText) return refuse("server.problems.invalid_request");
    if (bans_.IsBanned(message["hardwareID"].toString(), id)) return refuse("info-banned from chat");
    // Asked last, so that a message refused for another reason uses up nothing of the allowance.
    if (!sentences_.Spend(link.account, 1, now_())) return refuse("info-chat anti spam");

    Channel& channel = channels_[place];
    channel.said.push_back({.from = link.name, .text = text});
    if (channel.said.size() > kHistory) channel.said.pop_front();
    const QByteArray said =
        LineMessage::Write(ChatMessages::Said{.channel = name, .from = link.name, .text = text});
    for (Link* one : channel.links) one->SendText(said);
}

void Chat::SetFriends(Link& link, const std::vector<QString>& names) {
    std::set<QString> friends;
    for (const QString& name : names) {
        // Names given twice count once; after 500 different ones the rest are dropped without a
        // word.
        if (int(friends.size()) < kMostFriends) friends.insert(name);
    }
    for (const QString& name : friends)
        link.Send(ChatMessages::Friend{.name = name, .online = online_.contains(name)});
    talkers_[&link].friends = std::move(friends);
}

void Chat::Tick() {
    sentences_.ForgetUntouched(now_());
    std::vector<Place> places;
    for (const auto& [place, channel] : channels_) places.push_back(place);
    for (const Place& place : places) SendStrangersOut(place);
    std::erase_if(channels_, [&](const auto& entry) {
        const auto& [place, channel] = entry;
        // Language channels have room 0 and stay for good. A room's channel that was left at
        // 1,000,000 goes at the first Tick after 1,600,000, with its messages.
        return place.second != 0 && channel.links.empty() && channel.leftAt + kChannelWaits < now_();
    });
}
