/*
 * Sends the chat's requests and turns what the service says into calls of the listeners. Entering
 * a channel only asks: it joins channels_ once the service answers with its people, while leaving
 * removes it at once.
 */
#include "realtime/chat_client.h"

void ChatClient::Enter(const QString& channel) {
    ServiceLine::Say(ChatMessages::Enter{.channel = channel});
}
void ChatClient::Leave(const QString& channel) {
    ServiceLine::Say(ChatMessages::Leave{.channel = channel});
    // Leaving a channel that isn't in the map still tells the service, but no listener.
    if (channels_.erase(channel)) onLeft(channel);
}
void ChatClient::Say(const QString& channel, const QString& text) {
    ServiceLine::Say(ChatMessages::Say{.channel = channel, .text = text});
}
void ChatClient::SetFriends(const std::vector<QString>& names) {
    ServiceLine::Say(ChatMessages::Friends{.names = names});
}

void ChatClient::Hear(const LineMessage& message) {
    if (const auto entered = message.as<ChatMessages::Channel>()) {
        // Stored before the listeners are called, so that they find the channel in channels().
        channels_[entered->channel] = entered->people;
        onEntered(entered->channel);
        if (!entered->said.empty()) onSaid(entered->channel, entered->said);
    }
    const auto news = message.as<ChatMessages::People>();
    // News of a channel already left is dropped; without this check, channels_[...] would create
    // it again.
    if (news && channels_.contains(news->channel)) {
        std::vector<QString>& people = channels_[news->channel];
        for (const QString& name : news->went) std::erase(people, name);
        people.insert(people.end(), news->came.begin(), news->came.end());
        onPeopleChanged(news->channel);
    }
    const auto said = message.as<ChatMessages::Said>();
    if (said && channels_.contains(said->channel)) onSaid(said->channel, {{said->from, said->text}});
    if (const auto one = message.as<ChatMessages::Friend>()) onFriend(one->name, one->online);
    if (const auto refused = message.as<ChatMessages::Refused>()) onRefused(refused->why);
}
