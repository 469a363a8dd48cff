#include "realtime/chat_client.h"

#include <QJsonArray>

void ChatClient::Enter(const QString& channel) {
    ServiceLine::Say("enter", {{"channel", channel}});
}
void ChatClient::Leave(const QString& channel) {
    ServiceLine::Say("leave", {{"channel", channel}});
    if (channels_.erase(channel)) onLeft(channel);
}
void ChatClient::Say(const QString& channel, const QString& text) {
    ServiceLine::Say("say", {{"channel", channel}, {"text", text}});
}
void ChatClient::SetFriends(const std::vector<QString>& names) {
    QJsonArray list;
    for (const QString& name : names) list.append(name);
    ServiceLine::Say("friends", {{"names", list}});
}

void ChatClient::Hear(const QString& message, const QJsonObject& content) {
    const QString channel = content["channel"].toString();
    const auto said = [](const QJsonValue& one) {
        return Said{one["from"].toString(), one["text"].toString()};
    };
    if (message == "channel") {
        std::vector<QString>& people = channels_[channel];
        people.clear();
        for (const QJsonValue& name : content["people"].toArray()) people.push_back(name.toString());
        std::vector<Said> history;
        for (const QJsonValue& one : content["said"].toArray()) history.push_back(said(one));
        onEntered(channel);
        if (!history.empty()) onSaid(channel, history);
    } else if (message == "people" && channels_.contains(channel)) {
        std::vector<QString>& people = channels_[channel];
        for (const QJsonValue& name : content["went"].toArray()) std::erase(people, name.toString());
        for (const QJsonValue& name : content["came"].toArray()) people.push_back(name.toString());
        onPeopleChanged(channel);
    } else if (message == "said" && channels_.contains(channel)) {
        onSaid(channel, {said(content)});
    } else if (message == "friend") {
        onFriend(content["name"].toString(), content["online"].toBool());
    } else if (message == "refused") {
        onRefused(content["why"].toString());
    }
}
