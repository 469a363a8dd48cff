// This device's line to the chat (service/realtime/chat.h): channels, who is in them, friends. The component
// that shows the chat makes one. What the service says waits for the next frame: listeners hear it only then.
#pragma once

#include "online/records/chat_messages.h"
#include "realtime/service_line.h"

#include <map>
#include <vector>

class ChatClient : public ServiceLine {
    Q_OBJECT

  public:
    ChatClient() : ServiceLine("chat") {}

    using Said = ChatMessages::Sentence;

    void Enter(const QString& channel);  // the last 50 messages are heard at once, through onSaid
    void Leave(const QString& channel);
    void Say(const QString& channel, const QString& text);
    void SetFriends(const std::vector<QString>& names);  // onFriend tells when they come and go

    // The channels that this device has entered, with the names of the people there
    const std::map<QString, std::vector<QString>>& channels() const { return channels_; }

    Listeners<QString> onEntered, onLeft;                 // channel
    Listeners<QString, const std::vector<Said>&> onSaid;  // channel; in order
    Listeners<QString> onPeopleChanged;                   // channel
    Listeners<QString, bool> onFriend;                    // name, whether that friend is online
    Listeners<QString> onRefused;                         // the key of the text that says why

  protected:
    void Hear(const LineMessage& message) override;
    void Forget() override { channels_.clear(); }

  private:
    std::map<QString, std::vector<QString>> channels_;
};
