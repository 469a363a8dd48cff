/*
 * Lets players write to each other, in one of two ways that chat() decides between. In an
 * asynchronous game the box draws the lines kept in GameData and appends new ones there, and the
 * reader's ChatLinesRead records how far he has read. Otherwise MultiplayerChat holds the
 * conversation, and the box only tells it whether it is in sight. Opening, drawing and the badge
 * each branch on chat().
 */
#include "ui/battle/news/chat_box.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ui/battle/panel_bar.h"

static const InScene<ChatBox> kChatBoxInScene({Scene::Game},
                                              {.creation = Creation::Overlays, .isHidden = true});
static const PanelButton kChatButton({.place = 100,
                                      .icon = "chat",
                                      .tooltip = "btn-chat",
                                      .panel = [] { return ChatBox::instance; },
                                      .press = [] { ChatBox::instance->ManageChatBox(); },
                                      .isOffered =
                                          [] {
                                              const PlayerSettings& settings = PlayerSettings::Instance();
                                              // Outside online games the button is offered only to
                                              // a player with a user id who hasn't switched the
                                              // public chat off.
                                              return GameData::Instance().isPBEM ||
                                                     Peers::IsRealtimeMultiplayer() ||
                                                     (!settings.UserId.isNull() && !settings.PublicChatOFF);
                                          },
                                      .badge = [] { return ChatBox::instance->HasNews() ? "!" : QString(); },
                                      .staysOpen = true});

void ChatBox::OnCreate() {
    instance = this;
    Localize(send, "btn-send");
    send.onClick = [this] { SendMessage(); };
    chat_inputfield.onSubmit = [this](const QString&) { SendMessage(); };
    close.onClick = [this] { ManageChatBox(); };
}

void ChatBox::ManageChatBox() {
    Sounds::PlayUISound("Click");
    shown() ? Hide() : Open();
}

void ChatBox::Open() {
    Show();
    // The field is focused after Show, and field() picks the one that belongs to the kind of chat
    // on display.
    field().SetFocused(true);
}

TextField& ChatBox::field() {
    return chat() ? MultiplayerChat::instance->message_inputfield : chat_inputfield;
}

// Whether the last line of an asynchronous game is another player's, and the player here hasn't seen it yet.
bool ChatBox::HasNews() const {
    if (chat()) return MultiplayerChat::instance->notification.visible();
    const std::vector<QString>& log = GameData::Instance().messages;
    const Player* const reader = Seats::now().here();
    // SendMessage doesn't raise ChatLinesRead, so the name at the start of the last line is what
    // keeps a player's own message from counting as news. With 4 lines read and 5 in the log,
    // there is news only if the fifth is somebody else's.
    return reader && !log.empty() && reader->ChatLinesRead != int(log.size()) &&
           !log.back().startsWith(PlayerSettings::Instance().Username + ": ");
}

QObject* ChatBox::chat() const {
    return GameData::Instance().isPBEM ? nullptr : MultiplayerChat::instance;
}

void ChatBox::OnShow() {
    if (chat()) return SetInSight(true);
    lines.Clear();
    const std::vector<QString>& log = GameData::Instance().messages;
    for (const QString& line : log) AddLine(line);
    // Once all lines are drawn they count as read, which clears the badge.
    if (Player* const reader = Seats::now().here()) reader->ChatLinesRead = int(log.size());
}

void ChatBox::OnFrame() {
    // An open box can be covered by another panel, so this is checked on every frame.
    if (chat()) SetInSight(!PanelBar::instance->IsCovered(*this));
}

void ChatBox::OnHide() {
    if (chat()) SetInSight(false);
}

void ChatBox::SetInSight(bool isInSight) {
    // OnFrame calls this constantly; the exchange passes on only a change.
    if (std::exchange(isInSight_, isInSight) != isInSight) MultiplayerChat::instance->SetInSight(isInSight);
}

void ChatBox::SendMessage() {
    Sounds::PlayUISound("Click");
    const QString text = chat_inputfield.value();
    // A blank message is dropped, but others keep their spaces as typed.
    if (text.trimmed().isEmpty()) return;
    std::vector<QString>& log = GameData::Instance().messages;
    // HasNews recognises the player's own lines by this exact prefix, so the two must change
    // together.
    log.push_back(PlayerSettings::Instance().Username + ": " + text);
    AddLine(log.back());
    chat_inputfield.SetValueWithoutNotify({});
}

void ChatBox::AddLine(const QString& line) {
    // Escaped so that what a player types appears literally and isn't read as markup.
    lines.Add([&](ChatLine& row) { row.text = Markup::Escape(line); });
    lines.ScrollTo(lines.size() - 1);
}
