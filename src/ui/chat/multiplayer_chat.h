// Talk with other players: in the channel of a language, or with the members of the player's room. The main
// menu and the battle have one each, which LobbyChatMenu and ChatBox show. The chat follows the player by
// itself: into a room and out of it, to another region, and it ends when he logs out or wants no public chat.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"
#include "online/client/later.h"
#include "realtime/chat_ban_list.h"
#include "realtime/chat_client.h"

class ChatLine : public QObject {
    Q_OBJECT
    CONTROL(Label, text)
};

// A user in the channel, or a friend who isn't there. A press on the name offers to add or remove a friend.
class ConnectedPlayerSlotGO : public QObject {
    Q_OBJECT
    CONTROL(Picture, status_image)  // its tone tells friends, others, and who is absent
    CONTROL(Button, nickname_text)
    CONTROL(Button, friend_button)
    Q_PROPERTY(bool isAdmin MEMBER isAdmin NOTIFY refreshed)
    Q_PROPERTY(bool isHere MEMBER isHere NOTIFY refreshed)

  public:
    bool isAdmin = false;
    bool isHere = true;

  Q_SIGNALS:
    void refreshed();
};

class LanguageDropdown : public Dropdown {
    Q_OBJECT

  public:
    using Dropdown::Dropdown;
    void GenerateLanguages();  // languages by their own names, which are also the names of the channels
};

class MultiplayerChat : public Component {
    Q_OBJECT
    CONTROL_ROWS(ChatLine, messages)
    CONTROL(TextField, message_inputfield)
    CONTROL(Button, send_button)
    CONTROL(LanguageDropdown, channel_dropdown)  // outside a room
    CONTROL(Label, connectedUsers_text)
    CONTROL_ROWS(ConnectedPlayerSlotGO, connectedUsers)
    CONTROL(Label, hint)            // in place of messages
    CONTROL(Picture, notification)  // something new that the player hasn't seen; its tone tells from whom

  public:
    static inline Handle<MultiplayerChat> instance;

    // Whether a screen that shows the chat is open: what is said then has been seen. In a battle this logs
    // the player in, if need be.
    void SetInSight(bool isInSight);

    void SendMessage_button();
    void ChooseChannel();
    void RefreshConnectedUsers();
    void RefreshBanList();
    void ClearMessages();

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    bool IsInRoom() const;
    bool MayConnect() const;
    QString WantedChannel() const;
    QString WantedRegion() const;
    void ConnectToServer();
    void JoinWantedChannel();
    void LogIn();
    void Hear(const QString& channel, const std::vector<ChatClient::Said>& said);
    void Show(const QString& sender, const QString& text, bool isNews);
    void Notify(const QString& tone);
    void ShowFriendButton(const QString& name);
    void ShowUser(ConnectedPlayerSlotGO& row, const QString& name, bool isHere);
    void ChangeFriend(const QString& name);
    void ShowHint();
    void DropWhiteSpace();

    Handle<ChatClient> chatClient_;
    ChatBanList bans_;
    QString channel_;  // the one that the player has asked for
    QString chosen_;   // the user whose button is shown
    // The last message of all, and the last that the player has seen, here or in the scene before.
    QString lastHeard_;
    static inline QString lastSeen_;
    std::map<QString, bool> isFriendOnline_;
    double nextTry_ = 0, patience_ = 0;
    // When the list is made anew: it may have hundreds of names, and isn't made for each who comes.
    double nextUsers_ = 0;
    bool hasNewUsers_ = false;
    bool isInSight_ = false;
    bool wasOpened_ = false;
    bool isFetchingBanList_ = false;
    Errands errands_;
};
