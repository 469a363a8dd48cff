/*
 * Plays the chat from both ends: the local player, Mika, types into the input field, while guests
 * of the pretend hall send raw text on a channel. The fixture's helpers wait after each such step,
 * so that a test can look at the outcome at once. What the chat then holds is read back through
 * shown(), and the notices to the player through told(). The last test leaves the screen aside and
 * feeds lists straight to a ChatBanList.
 */
#include "i18n/translate.h"
#include "online/records/json.h"
#include "realtime/chat_message.h"
#include "realtime/online_menu.h"
#include "ui/chat/multiplayer_chat.h"

namespace {

class ChatTest : public OnlineMenuTest {
  protected:
    ChatTest() {
        Wait();
        Wait();
    }
    // The account id is derived from the name, so a message counts as forged only by who sends it:
    // Anna saying MessageOf("Mika", ...) claims an account that isn't hers.
    static QString MessageOf(const QString& name, const QString& text,
                             const QString& time = "2026-01-10 19:42:00") {
        return QString::fromUtf8(
            ToJson(ChatMessageData{.senderNickname = name,
                                   .content = text,
                                   .timeSent = time,
                                   .hardwareID = "tent 7",
                                   .userID = Hall::IdOf(name).toString(QUuid::WithoutBraces)}));
    }
    // Sends the text as it is, past the input field and its checks, so that broken JSON can be
    // sent too.
    void Say(Hall::Guest& guest, const QString& text, const QString& channel = "English") {
        guest.Chat("say", {{"channel", channel}, {"text", text}});
        Wait();
    }
    void Write(const QString& text) {
        chat.message_inputfield.SetValue(text);
        chat.message_inputfield.Submit();
        Wait();
    }
    // Keeps the last two words of each line, which cuts off whatever stands before the name: "...
    // Mika: Hello" gives "Mika: Hello". A text of several words would lose its sender, so the
    // texts compared this way are single words.
    QString shown() {
        QStringList lines;
        for (ChatLine& line : chat.messages) lines << Markup::ToPlain(line.text.text()).section(' ', -2);
        return lines.join(" | ");
    }

    MultiplayerChat& chat = *MultiplayerChat::instance;
};

}  // namespace

TEST_F(ChatTest, PeopleTalkInTheirLanguageAndInTheirRoom) {
    Hall::Guest anna(*hall, "Anna");
    anna.Chat("enter", {{"channel", "English"}});
    // Blanks alone must leave no line; the next check would show one before "Mika: Hello".
    Write("   ");
    Write("Hello");
    EXPECT_EQ(shown(), "Mika: Hello");
    EXPECT_TRUE(chat.message_inputfield.value().isEmpty());
    // A text in a foreign script is refused with a hint in that language. The last one mixes
    // Chinese characters with kana, and is answered in Chinese.
    for (const auto& [text, hint] :
         {std::pair("Привет", "русский"), {"こんにちは", "日本語"}, {"漢字かな", "中文"}}) {
        Write(text);
        EXPECT_TRUE(told().contains(hint)) << text;
    }
    EXPECT_EQ(chat.messages.size(), 1);
    chat.channel_dropdown.Choose(3);
    Wait();
    Write("Привет");
    EXPECT_EQ(shown(), "Mika: Привет") << "another channel, with lines of its own";

    anna.Say("create", {{"room", "Anna1"}});
    anna.Chat("enter", {{"channel", "Anna1"}});
    RoomClient::Instance->Connect("EU");
    Wait();
    RoomClient::Instance->JoinRoom("Anna1");
    Wait();
    Wait();
    // The tag has to survive ToPlain, which it does only if the chat shows a player's markup as
    // mere text.
    Say(anna, MessageOf("Anna", "<i>Moi"), "Anna1");
    EXPECT_EQ(shown(), "Anna: <i>Moi");
    PlayerSettings::Instance().PublicChatOFF = true;
    Wait();
    EXPECT_EQ(chat.messages.size(), 1) << "that of the room isn't public";
    RoomClient::Instance->LeaveRoom();
    Wait();
    Wait();
    EXPECT_TRUE(chat.messages.IsEmpty());
    EXPECT_EQ(chat.hint.text(), Translate("info-chat disabled"));
}

// The service is slow to tell the player that he has left the room.
TEST_F(ChatTest, WhoeverLeavesARoomAtOnceIsRefusedNothingThere) {
    Hall::Guest anna(*hall, "Anna");
    anna.Say("create", {{"room", "Anna1"}});
    RoomClient& rooms = *RoomClient::Instance;
    rooms.Connect("EU");
    Wait();
    // Leaving from within the handler, with the hall slowed first, lets the chat turn to the room
    // while the service's news lags behind. Deliver() then brings what was held back.
    rooms.onJoined += [&] {
        hall->isSlow = true;
        rooms.LeaveRoom();
    };
    rooms.JoinRoom("Anna1");
    Wait();
    hall->Deliver();
    Wait();
    EXPECT_FALSE(told().contains(Translate("server.problems.no_authorization")));
}

TEST_F(ChatTest, OneBadMessageLeavesTheOthersAlone) {
    Hall::Guest anna(*hall, "Anna");
    anna.Chat("enter", {{"channel", "English"}});
    hall->CutLines();  // with the next line, all that was said before comes at once
    // The second claims Mika's account on Anna's line and the third breaks off in its JSON, so
    // both are dropped. The fourth has only an unreadable time, and is shown with TIME_ERROR in
    // its place.
    for (const QString& text : {MessageOf("Anna", "First"), MessageOf("Mika", "Forged"),
                                QString("{\"content\":3"), MessageOf("Anna", "Last", "yesterday")}) {
        Say(anna, text);
    }
    Host::RunFor(4);
    EXPECT_EQ(shown(), "Anna: First | Anna: Last");
    EXPECT_TRUE(chat.messages[1].text.text().contains("TIME_ERROR"));
}

TEST_F(ChatTest, AMentionIsToldOnce) {
    Hall::Guest anna(*hall, "Anna");
    anna.Chat("enter", {{"channel", "English"}});
    // Empties the notices of the start, so that the next check sees those of the message alone.
    told();
    // "@Mikael" begins with "@Mika" but names somebody else: the mark on the chat appears, yet no
    // mention is told. In "@Mika!" the name ends at the punctuation, and counts.
    Say(anna, MessageOf("Anna", "@Mikael is here"));
    EXPECT_EQ(told(), "");
    EXPECT_TRUE(chat.notification.visible());
    Say(anna, MessageOf("Anna", "Come, @Mika!"));
    EXPECT_TRUE(told().contains("Anna" + Translate("info-chat mention")));
    // The new line brings both messages again. They may neither be doubled nor tell the mention a
    // second time.
    hall->CutLines();
    Host::RunFor(4);
    EXPECT_EQ(chat.messages.size(), 2);
    EXPECT_EQ(told(), "");
    MultiplayerMenuManager::Instance->chat_button.Click();
    EXPECT_FALSE(chat.notification.visible());
    EXPECT_TRUE(chat.message_inputfield.focused());
}

TEST_F(ChatTest, FriendsComeFirstAndTheAbsentLast) {
    PlayerSettings::Instance().Friends = {"Zoe", "Olga"};
    Hall::Guest anna(*hall, "Anna"), zoe(*hall, "Zoe");
    for (Hall::Guest* one : {&anna, &zoe}) one->Chat("enter", {{"channel", "English"}});
    Host::RunFor(2);
    const auto people = [&] {
        QStringList names;
        for (ConnectedPlayerSlotGO& row : chat.connectedUsers)
            names << row.objectName() + (row.isHere ? "" : "?");
        return names.join(' ');
    };
    EXPECT_EQ(people(), "Zoe Anna Olga?");
    EXPECT_EQ(chat.connectedUsers_text.text(), "Players in the chat: 3") << "with himself";
    chat.connectedUsers[1].nickname_text.Click();
    ASSERT_TRUE(chat.connectedUsers[1].friend_button.visible());
    chat.connectedUsers[1].friend_button.Click();
    // Anna is now a friend and moves ahead of Zoe, although she was added last: the order of the
    // rows isn't that of the list of friends.
    EXPECT_EQ(people(), "Anna Zoe Olga?");
    EXPECT_EQ(PlayerSettings::Instance().Friends.back(), "Anna");
}

TEST_F(ChatTest, TheBannedWriteNothingAndAreNotHeard) {
    ChatBanList bans;
    // One entry bans a device and the other an account, each without a usable value for the other
    // half.
    bans.ApplyBanList(R"({"bans":[{"hardwareID":"tent 7","userID":" ","reason":""},{"userID":")" +
                      Hall::IdOf("Mika").toByteArray(QUuid::WithoutBraces) + "\"}]}");
    // A list that can't be read leaves the former bans in force; only a readable one without
    // entries, as below, lifts them.
    for (const char* unreadable : {"", "[]", "{\"bans\":3}"}) bans.ApplyBanList(unreadable);
    EXPECT_TRUE(bans.IsLocalUserBanned() && bans.IsDeviceBanned("tent 7") && !bans.IsDeviceBanned(""));
    bans.ApplyBanList("{\"bans\":[]}");
    EXPECT_FALSE(bans.IsLocalUserBanned() || bans.IsDeviceBanned("tent 7"));
}
