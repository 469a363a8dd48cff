/*
 * Runs the chat: it keeps a connection to the right region, stays in the right channel and shows
 * messages and members. OnFrame compares what is wanted with what is there and takes one step at a
 * time, to disconnect, connect or change channel, so other code only changes settings or state and
 * lets the next frame act. The client's callbacks feed messages to Hear, which shows them and
 * decides whether they are news, and mark the member list as stale. In a room its channel and
 * region replace the ones the player has chosen.
 */
#include "ui/chat/multiplayer_chat.h"

#include "base/enum_names.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "host/controls/refill.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/game_languages.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "online/client/account_password.h"
#include "online/client/online_settings.h"
#include "online/client/server.h"
#include "online/client/service_base.h"
#include "online/records/json.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "realtime/chat_message.h"
#include "realtime/room_client.h"
#include "ui/with_click.h"

#include <QCollator>

// The chat's frame comes after that of the menu, which decides what the Escape key is for.
static const InScene<MultiplayerChat> kMultiplayerChatInScene({Scene::MainMenu, Scene::Game},
                                                              {.creation = Creation::Panels,
                                                               .frame = FrameStep::Turns});

namespace {

// Seconds: how long an attempt to connect may take, and the pause between two.
constexpr double kPatience = 10, kPause = 3;
constexpr int kMostLines = 300;

PlayerSettings& Settings() {
    return PlayerSettings::Instance();
}
bool IsAdmin(const QString& name) {
    const std::vector<QString>& admins = OnlineSettings::Instance().chatAdministrators;
    return std::find(admins.begin(), admins.end(), name) != admins.end();
}
bool IsFriend(const QString& name) {
    const std::vector<QString>& friends = Settings().Friends;
    return std::find(friends.begin(), friends.end(), name) != friends.end();
}
// An administrator who is also a friend ranks as an administrator.
int RankOf(const QString& name) {  // in the list
    return IsAdmin(name) ? 0 : IsFriend(name) ? 1 : 2;
}

}  // namespace

void LanguageDropdown::GenerateLanguages() {
    QStringList names;
    for (const auto& [code, value] : NamesOf(GameLanguages()).values)
        names << Translate(QString("language.") + code);
    SetOptions(names);
    // The setting holds the caption, as ChooseChannel stores it, and not the code. A caption that
    // isn't found gives -1, which becomes the first entry.
    SetValueWithoutNotify(std::max(0, int(names.indexOf(Settings().ChatChannel))));
}

void MultiplayerChat::OnCreate() {
    instance = this;
    notification.SetVisible(false);
    Localize(message_inputfield, "inpt-write message");
    Localize(send_button, "btn-send");
    channel_dropdown.GenerateLanguages();
    channel_dropdown.onValueChanged = [this](int) { ChooseChannel(); };
    send_button.onClick = [this] { SendMessage_button(); };
    message_inputfield.onSubmit = [this](const QString&) { SendMessage_button(); };

    chatClient_ = &Add<ChatClient>();
    // Runs at each new connection, so the friends are sent again and the ban list is fetched anew.
    chatClient_->onConnected = [this] {
        Log::Info("[Chat] Connected.");
        chatClient_->SetFriends(Settings().Friends);
        RefreshBanList();
    };
    chatClient_->onDisconnected = [this](LineEnd) {
        Log::Info("[Chat] Disconnected.");
        // Allows a new attempt at once unless the pause of the last one still runs. After an
        // attempt at 100, a loss at 101 waits until 103, but one at 150 doesn't wait.
        nextTry_ = std::max(nextTry_, Clock::RealTime());
    };
    chatClient_->onEntered = [this](const QString& channel) {
        Log::Info("[Chat] Subscribed to: " + channel);
        hasNewUsers_ = true;
        ShowHint();
    };
    chatClient_->onLeft = [](const QString& channel) { Log::Info("[Chat] Unsubscribed from: " + channel); };
    chatClient_->onPeopleChanged = [this](const QString&) { hasNewUsers_ = true; };
    chatClient_->onSaid = [this](const QString& channel, const auto& said) { Hear(channel, said); };
    chatClient_->onFriend = [this](const QString& name, bool isOnline) {
        const auto known = isFriendOnline_.find(name);
        // Only a change from known absence counts. The first report about a friend is just stored,
        // so that friends who are already there aren't announced. This has to be worked out before
        // the entry is overwritten.
        const bool hasCome = isOnline && known != isFriendOnline_.end() && !known->second;
        isFriendOnline_[name] = isOnline;
        if (hasCome) Dialogs::ShowMessage(Markup::Escape(name) + Translate("info-friend online"), 2);
    };
    chatClient_->onRefused = [](const QString& why) { ShowText(why); };
    ShowHint();
}

// --- Where the player talks

bool MultiplayerChat::IsInRoom() const {
    // A room that is being left no longer counts, so the chat goes back to the public channel
    // without waiting for the end of it.
    const RoomClient* const rooms = RoomClient::Instance;
    return rooms && rooms->room() && !rooms->isLeaving();
}

QString MultiplayerChat::WantedChannel() const {
    return IsInRoom() ? RoomClient::Instance->room()->name : Settings().ChatChannel;
}

QString MultiplayerChat::WantedRegion() const {
    return IsInRoom() ? RoomClient::Instance->region() : ServiceLine::PreferredRegion();
}

// A room opens the chat even if the public one is switched off. Outside a room, a battle connects
// only after the player has opened the chat once, and never when isPBEM is set.
bool MultiplayerChat::MayConnect() const {
    if (!Server::IsUserAuthenticated()) return false;
    if (IsInRoom()) return true;
    const bool isBattle = Scenes::Active() == Scene::Game;
    return !Settings().PublicChatOFF && !(isBattle && (GameData::Instance().isPBEM || !wasOpened_));
}

void MultiplayerChat::OnFrame() {
    const bool mayConnect = MayConnect();
    const bool isOpen = chatClient_->isConnected() || chatClient_->isConnecting();
    // Comes first, so that an attempt which is still under way to the wrong region is ended too.
    if (isOpen && (!mayConnect || chatClient_->region() != WantedRegion())) {
        Log::Info("[Chat] Disconnecting.");
        chatClient_->Disconnect();
        // Set after Disconnect, whose callback may move it forward. A change of region then
        // needn't wait for the pause.
        nextTry_ = 0;
    } else if (mayConnect && !chatClient_->isConnected()) {
        ConnectToServer();
    } else if (mayConnect && channel_ != WantedChannel()) {
        JoinWantedChannel();
    }
    // With an empty channel_, the comparison above finds a difference after the next connection
    // and enters the channel again.
    if (!chatClient_->isConnected() && !channel_.isEmpty()) {
        channel_.clear();
        ClearMessages();
        hasNewUsers_ = true;
    }
    // However many people come and go, the list is rebuilt at most once a second.
    if (hasNewUsers_ && Clock::RealTime() >= nextUsers_) RefreshConnectedUsers();
    if (isInSight_ && Input::WasPressed(KeyCode::Escape)) {
        ShowFriendButton({});
        DropWhiteSpace();
        message_inputfield.SetFocused(false);
    }
}

// Called in each frame until there is a connection. An attempt at 100 sets nextTry_ to 103 and
// patience_ to 110: if it fails at 101, the next one starts at 103, and if it hangs, it is given
// up at 110.
void MultiplayerChat::ConnectToServer() {
    const double now = Clock::RealTime();
    if (chatClient_->isConnecting() && now < patience_) return;
    if (chatClient_->isConnecting()) chatClient_->Disconnect();
    if (now < nextTry_) return;
    nextTry_ = now + kPause;
    patience_ = now + kPatience;
    chatClient_->Connect(WantedRegion());
}

void MultiplayerChat::JoinWantedChannel() {
    if (!channel_.isEmpty()) chatClient_->Leave(channel_);
    ClearMessages();
    // From here on Hear ignores messages that still arrive from the old channel.
    channel_ = WantedChannel();
    // In a room the channel is given, so there is nothing to choose.
    channel_dropdown.SetVisible(!IsInRoom());
    chatClient_->Enter(channel_);
}

void MultiplayerChat::ChooseChannel() {
    Settings().ChatChannel = channel_dropdown.text();  // the next frame enters the channel
}

void MultiplayerChat::SetInSight(bool isInSight) {
    isInSight_ = isInSight;
    if (!isInSight) {
        chosen_.clear();
        return DropWhiteSpace();
    }
    notification.SetVisible(false);
    // Whatever has arrived so far counts as read, so Hear won't report it again when the channel
    // repeats it.
    lastSeen_ = lastHeard_;
    // True from the first opening on, which also lets MayConnect connect during a battle. The
    // login is tried only that once.
    if (!std::exchange(wasOpened_, true)) LogIn();
    RefreshConnectedUsers();
    ShowHint();
}

// In a battle only: the menu has a screen for the login.
void MultiplayerChat::LogIn() {
    const PlayerSettings& settings = Settings();
    // Without a user id there is nobody to log in. In the last two cases MayConnect would refuse
    // the public chat anyway.
    if (Scenes::Active() != Scene::Game || settings.UserId.isNull() || settings.PublicChatOFF ||
        GameData::Instance().isPBEM)
        return;
    errands_.Run([]() -> Later<void> {
        Later<bool> login = Server::AuthService().LogInAgain();
        co_await login;
    });
}

void MultiplayerChat::ShowHint() {
    const bool isThere = chatClient_->isConnected() && !channel_.isEmpty();
    // The first reason that applies wins: a missing login explains more than a missing connection.
    // The hint only fills an empty list and goes with the first message.
    const char* text = !Server::IsUserAuthenticated()            ? "server.problems.signin_required"
                       : Settings().PublicChatOFF && !IsInRoom() ? "info-chat disabled"
                       : isThere                                 ? "info-chat begins"
                                                                 : "info-multiplayer reconnecting";
    hint = messages.IsEmpty() ? Translate(text) : QString();
}

// --- Messages

void MultiplayerChat::DropWhiteSpace() {
    // Only blank input is dropped; a half-written message survives closing the chat.
    if (message_inputfield.value().trimmed().isEmpty()) message_inputfield.SetValueWithoutNotify({});
}

// Each refusal returns before the field is emptied, so the player keeps the text.
void MultiplayerChat::SendMessage_button() {
    Sounds::PlayUISound("Click");
    const QString text = message_inputfield.value();
    if (text.trimmed().isEmpty()) return;
    if (!chatClient_->isConnected()) return ShowText("info-chat reconnect");
    if (bans_.IsLocalUserBanned()) return ShowText("info-banned from chat");
    // Only the English channel points writers to another one; the message isn't sent then.
    if (channel_ == "English") {
        const QString hintOfOthers = FindOtherChannel(text);
        if (!hintOfOthers.isEmpty()) return Dialogs::ShowMessage(hintOfOthers, 2);
    }
    chatClient_->Say(channel_, QString::fromUtf8(ToJson(ChatMessageData::Write(text))));
    message_inputfield.SetValueWithoutNotify({});
    notification.SetVisible(false);
}

// Expects at least one message, oldest first, since the last one is remembered as the latest.
void MultiplayerChat::Hear(const QString& channel, const std::vector<ChatClient::Said>& said) {
    if (channel != channel_) return;
    // A batch may repeat old messages. If the last one seen is among them, only those after it are
    // news; if not, all are. With "b" seen last, a batch of a, b, c, d reports c and d.
    bool isNews = std::none_of(said.begin(), said.end(), [](auto& one) { return one.text == lastSeen_; });
    for (const ChatClient::Said& one : said) {
        Show(one.from, one.text, isNews);
        // Comes after Show, so that the message seen last isn't itself taken for news.
        isNews |= one.text == lastSeen_;
    }
    lastHeard_ = said.back().text;
    if (isInSight_) lastSeen_ = lastHeard_;
    while (messages.size() > kMostLines) messages.RemoveAt(0);
    messages.ScrollTo(messages.size() - 1);
    ShowHint();
}

void MultiplayerChat::Show(const QString& sender, const QString& text, bool isNews) {
    ChatMessageData message;
    // Drops without a word what can't be parsed, what names another sender than the line reports,
    // and what comes from a banned device.
    if (!FromJson(text.toUtf8(), message) || message.senderNickname != sender ||
        bans_.IsDeviceBanned(message.hardwareID))
        return;
    PlayerSettings& settings = Settings();
    const bool isOwn = sender == settings.Username, isMention = message.Mentions(settings.Username);
    messages.Add([&](ChatLine& line) {
        line.text = message.GenerateMessageContentForUIDisplay();
        // The first match decides, so an administrator's own messages have the tone of an
        // administrator.
        line.text.SetTone(IsAdmin(sender) ? "admin" : isOwn ? "own" : isMention ? "mention" : "");
    });
    // Older messages are listed, but neither mark the chat nor open a dialog.
    if (!isNews) return;
    if (isOwn) return notification.SetVisible(false);
    if (isInSight_ || !isMention)
        return Notify(IsAdmin(sender) ? "admin" : IsFriend(sender) ? "friend" : "unread");
    // Mentions are remembered in the settings by their whole text, so one that arrives again is
    // neither announced nor marked.
    if (settings.ChatMentions.contains(text)) return;
    settings.CheckNeedRefreshChatMentions();
    Dialogs::ShowMessage(Markup::Escape(sender) + Translate("info-chat mention"), 2);
    Notify("mention");
    settings.ChatMentions.insert(text);
}

void MultiplayerChat::Notify(const QString& tone) {
    notification.SetTone(tone);
    // While the chat is in sight only the tone changes and the mark stays hidden.
    notification.SetVisible(!isInSight_);
}

void MultiplayerChat::ClearMessages() {
    messages.Clear();
    ShowHint();
}

// --- Members

void MultiplayerChat::RefreshConnectedUsers() {
    hasNewUsers_ = false;
    // Set here too when the list is refreshed by a direct call, so that OnFrame waits a second
    // after that as well.
    nextUsers_ = Clock::RealTime() + 1;
    std::vector<QString> present, friends = Settings().Friends;
    const auto channel = chatClient_->channels().find(channel_);
    if (channel != chatClient_->channels().end()) present = channel->second;

    const QCollator culture(LocalizationManager::GetCultureInfo());
    // Administrators, then friends, then the others, each group by the alphabet of the player's
    // language.
    std::sort(present.begin(), present.end(), [&](const QString& one, const QString& other) {
        const int first = RankOf(one), second = RankOf(other);
        return first == second ? culture.compare(one, other) < 0 : first < second;
    });
    // Removes only neighbours, so it has to follow the sorting.
    present.erase(std::unique(present.begin(), present.end()), present.end());  // users with two devices
    // Counted before the player is taken out: with A twice, B and the player, the caption says 3
    // and the list shows 2.
    connectedUsers_text = Captioned(Translate("txt-players in chat"), QString::number(present.size()));
    std::erase(present, Settings().Username);  // the player himself counts, but isn't listed
    const bool isInChannel = channel != chatClient_->channels().end();
    std::vector<std::pair<QString, bool>> all;  // names, and whether they are in the channel
    for (const QString& name : present) all.emplace_back(name, true);
    for (const QString& name : friends) {
        const bool isHere = std::find(present.begin(), present.end(), name) != present.end();
        // Absent friends follow the people present, but only once the channel's members are known;
        // before that, everybody would seem absent.
        if (isInChannel && !isHere) all.emplace_back(name, false);
    }
    Refill(connectedUsers, all,
           [this](ConnectedPlayerSlotGO& row, const auto& user) { ShowUser(row, user.first, user.second); });
}

void MultiplayerChat::ShowUser(ConnectedPlayerSlotGO& row, const QString& name, bool isHere) {
    // ShowFriendButton finds the row by this name.
    row.setObjectName(name);
    row.isHere = isHere;
    row.isAdmin = isHere && IsAdmin(name);
    row.status_image.SetTone(!isHere ? "absent" : IsFriend(name) ? "friend" : "present");
    row.nickname_text.SetText(Markup::Escape(name));
    row.nickname_text.onClick =
        WithClick([this, name] { ShowFriendButton(chosen_ == name ? QString() : name); });
    row.friend_button.SetText(Translate(IsFriend(name) ? "btn-remove friend" : "btn-add friend"));
    row.friend_button.SetVisible(chosen_ == name);
    row.friend_button.onClick = [this, name] { ChangeFriend(name); };
    // Needed after isHere and isAdmin, which are plain members and don't announce their change.
    Q_EMIT row.refreshed();
}

void MultiplayerChat::ShowFriendButton(const QString& name) {
    chosen_ = name;
    // At most one name has its button open; an empty name matches no row and so closes them all.
    for (ConnectedPlayerSlotGO& row : connectedUsers) row.friend_button.SetVisible(row.objectName() == name);
}

void MultiplayerChat::ChangeFriend(const QString& name) {
    Sounds::PlayUISound("Click");
    std::vector<QString>& friends = Settings().Friends;
    // Erasing nothing means that the name wasn't a friend yet, so the same button adds and
    // removes. The reference changes the settings directly.
    if (std::erase(friends, name) == 0) friends.push_back(name);
    chatClient_->SetFriends(friends);
    // Reset before the refresh, which would otherwise show the button again.
    chosen_.clear();
    RefreshConnectedUsers();
}

void MultiplayerChat::RefreshBanList() {
    // A reconnection during a request doesn't start a second one.
    if (std::exchange(isFetchingBanList_, true)) return;
    // The chat may be gone when the reply comes, so the callback holds a Handle and tests it
    // first.
    Web::Send({"GET", "/chat-bans.json", {}, {}}, [chat = Handle(this)](const Web::Outcome& outcome) {
        if (!chat) return;
        // Reset on failure as well, so that the next connection can try again. Until then the bans
        // stay as they were.
        chat->isFetchingBanList_ = false;
        if (outcome.reply && outcome.reply->isSuccess()) return chat->bans_.ApplyBanList(outcome.reply->body);
        Log::Warning("[Chat] Failed to fetch ban list: " +
                     (outcome.reply ? QString::number(outcome.reply->status) : outcome.failure));
    });
}
