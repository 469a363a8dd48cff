/*
 * Keeps stories, news and briefings in the game's `unreadMessages`, each with the names of the
 * nations that still have to read it. The Tell functions choose the readers and store the message
 * through Keep; some show a window at once instead or as well. The Find functions search the same
 * list for the player whom FindReader gives. CloseMessage strikes that player's name through
 * StrikeReader, and DropReadMessages then removes what no person has left to read. New messages go
 * to the end, so the oldest is found first.
 */
#include "battle/events/unread_messages.h"

#include "battle/session.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/players/whose_turn.h"
#include "core/units/kept_words.h"
#include "core/world/map.h"
#include "ports/dialogs.h"

#include <tuple>

namespace {

bool IsReader(const UnreadMessage& message, const Player& player) {
    return std::ranges::find(message.readers, player.Name) != message.readers.end();
}

// Drops a message once its readers have closed it, or have left their nations to computers.
void DropReadMessages() {
    // Readers are matched by name against the current nations, so a name that is no longer in the
    // list of players doesn't keep a message alive.
    std::erase_if(GameData::Instance().unreadMessages, [](const auto& message) {
        return std::ranges::none_of(GameData::Instance().listOfPlayers, [&](const auto& player) {
            return IsPersons(*player) && IsReader(*message, *player);
        });
    });
}

// False when the message has no readers
bool Keep(UnreadMessage message) {
    if (message.readers.empty()) return false;
    GameData& game = GameData::Instance();
    // The day tells apart equal texts from different days, both in FindUnreadStories and in
    // StrikeReader. A day set by the caller is overwritten.
    message.day = WriteWords({{KeptWord::Day, game.map->Date.toIsoText()}});
    game.unreadMessages.push_back(std::make_shared<UnreadMessage>(std::move(message)));
    DropReadMessages();
    return true;
}

// Those of these nations that people lead; of all nations when none is named
std::vector<Symbol> PeopleAmong(const std::vector<const Player*>& nations) {
    std::vector<Symbol> names;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        const bool isMeant = nations.empty() || std::ranges::find(nations, player.get()) != nations.end();
        if (isMeant && IsPersons(*player)) names.push_back(player->Name);
    }
    return names;
}

// Whether the news names the reader's own nation, an ally or an enemy
bool Concerns(const UnreadMessage& news, const Player& reader) {
    // News carries familiar names, not the `Name` that readers are listed by. If neither of its
    // names matches a nation, it concerns nobody.
    return std::ranges::any_of(GameData::Instance().listOfPlayers, [&](const auto& nation) {
        const QString name = nation->FamiliarName();
        const bool isNamed = name == news.country || name == news.other;
        return isNamed &&
               (nation.get() == &reader || nation->IsAlliedWith(&reader) || nation->IsAtWarWith(&reader));
    });
}

// The nations whose players read the news later. In a room these are only members who are away; of news for
// all they read what concerns them.
std::vector<Symbol> ReadersLater(const UnreadMessage& news, const std::vector<const Player*>& concerned) {
    if (IsPlayedByTurns()) return PeopleAmong(concerned);
    std::vector<Symbol> names;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        const bool isMeant = concerned.empty()
                                 ? Concerns(news, *player)
                                 : std::ranges::find(concerned, player.get()) != concerned.end();
        if (isMeant && StandsInForFriend(*player)) names.push_back(player->Name);
    }
    return names;
}

// Whether `reader` reads for the nation `name` too: a person may lead several nations.
bool ReadsFor(const Player& reader, Symbol name) {
    const GameData& game = GameData::Instance();
    const Player* const nation = game.TryFindPlayerByName(name);
    // The room must be tested first: IsPlayedByTurns is false there too, so the last line would
    // let one member read for all nations.
    if (nation == &reader || Peers::IsRealtimeMultiplayer()) return nation == &reader;
    return !IsPlayedByTurns() || (game.isPBEM && nation && nation->IsLocalClientPlayer());
}

}  // namespace

bool IsPlayedByTurns() {
    const GameData& game = GameData::Instance();
    return (game.isPBEM || game.offlinePBEM) && CountPeople(game) > 1 && !Peers::IsRealtimeMultiplayer();
}

// An empty `reader` means everybody; a name that fits no nation drops the story.
void TellStory(const QString& text, Symbol reader) {
    const Player* const only = GameData::Instance().TryFindPlayerByName(reader);
    if (text.isEmpty() || (!reader.isEmpty() && !only)) return;
    const Player* const here = Seats::now().viewer();
    const bool isInRoom = Peers::IsRealtimeMultiplayer();
    if (isInRoom || IsPlayedByTurns()) {
        // A null `only` has to become an empty list, which means all nations. A list that holds
        // null would match none.
        Keep({text, only ? PeopleAmong({only}) : PeopleAmong({})});
        const bool isReader =
            here && !here->IsComputer && GameData::Instance().TryFindPlayerByName(here->Name);
        // The person here only watches
        if (isInRoom && !only && !isReader) Dialogs::ShowEventMessageWindow(text);
    } else if (!only || only == here || !only->IsComputer) {  // a watcher reads it in that player's turn
        // All people become readers here, even if `only` is set; one closing strikes them all, see
        // ReadsFor. Keep fails only when no person leads a nation, and then the window shows the
        // text.
        if (!Keep({text, PeopleAmong({})})) Dialogs::ShowEventMessageWindow(text);
    }
}

void TellNews(const QString& country, const QString& other, const QString& news,
              const std::vector<const Player*>& concerned) {
    UnreadMessage message{.text = news, .country = country, .other = other};
    message.readers = ReadersLater(message, concerned);
    const bool isInRoom = Peers::IsRealtimeMultiplayer();
    // Outside a room the next player in the seats reads the news from the list, so the window is
    // needed only if there is no such player and no other reader. In a room the window opens for
    // those present, while the kept copy waits for members who are away.
    const Player* const here = isInRoom ? nullptr : Seats::now().next();
    if (here && !IsReader(message, *here)) message.readers.push_back(here->Name);
    const bool isKept = Keep(std::move(message));
    if (!isKept || isInRoom) Dialogs::ShowRelationshipChangeMessage(country, other, news);
}

// Takes back each kept copy with this country and text, whatever its day, its other nation or its
// readers.
void TakeBackNews(const QString& country, const QString& news) {
    std::erase_if(GameData::Instance().unreadMessages,
                  [&](const auto& one) { return one->country == country && one->text == news; });
    Dialogs::WithdrawNews(country, news);
}

// Unlike TellNews, this adds no next player and opens no window: news without later readers is
// lost.
void TellInTheirTurns(const std::vector<const Player*>& readers, const QString& country, const QString& other,
                      const QString& news) {
    UnreadMessage message{.text = news, .country = country, .other = other};
    message.readers = ReadersLater(message, readers);
    Keep(std::move(message));
}

// DropReadMessages removes the briefing at once unless a person leads the nation.
void TellBriefing(Symbol nation) {
    Keep({.readers = {nation}});
}

static std::shared_ptr<const UnreadMessage> FindFirstUnread(std::initializer_list<MessageKind> kinds) {
    const Player* const reader = FindReader();
    for (const auto& message : GameData::Instance().unreadMessages) {
        const bool isWanted = std::ranges::find(kinds, KindOf(*message)) != kinds.end();
        if (reader && isWanted && IsReader(*message, *reader)) return message;
    }
    return {};
}

std::shared_ptr<const UnreadMessage> FindUnreadBriefing() {
    return FindFirstUnread({MessageKind::Briefing});
}

// Null means that nobody can read now: the Find functions then return nothing and CloseMessage
// does nothing.
const Player* FindReader() {
    const Seats& seats = Seats::now();
    if (Peers::IsRealtimeMultiplayer()) return seats.here();
    const Player* const reader = Session::now().isOver ? seats.reader() : Turn::now().currPlayer;
    const bool isAway = !reader || reader->IsComputer || seats.isSheetOpen() ||
                        (GameData::Instance().isPBEM && !reader->IsLocalClientPlayer());
    return isAway ? nullptr : reader;
}

std::shared_ptr<const UnreadMessage> FindUnreadMessage() {
    return FindFirstUnread({MessageKind::Story, MessageKind::News});
}

std::vector<std::shared_ptr<const UnreadMessage>> FindUnreadStories() {
    std::vector<std::shared_ptr<const UnreadMessage>> stories;
    const Player* const reader = FindReader();
    for (const auto& one : GameData::Instance().unreadMessages) {
        const bool isStory = KindOf(*one) == MessageKind::Story;
        // Copies with the same text and day count as one story; the same text from another day is
        // listed again.
        const bool isKnown = std::ranges::any_of(stories, [&](const auto& story) {
            return std::tie(story->text, story->day) == std::tie(one->text, one->day);
        });
        if (reader && isStory && !isKnown && IsReader(*one, *reader)) stories.push_back(one);
    }
    return stories;
}

void CloseMessage(const UnreadMessage& message) {
    const Player* const reader = FindReader();
    if (!reader) return;
    // This may drop the list's pointer to the message, and its text is still read below, so the
    // caller must hold a pointer of its own.
    StrikeReader(*reader, message.text);
    // Only the nation's own player tells peers. Somebody who merely watches closes the message on this
    // device.
    if (reader->IsLocalClientPlayer()) Peers::Tell(Calls::CloseMessage{reader->Name, message.text});
}

void StrikeReader(const Player& reader, const QString& text) {
    const auto& messages = GameData::Instance().unreadMessages;
    // The oldest copy that this reader has is closed. If the same text came on two days, the later
    // one stays unread until the next call.
    const auto closed = std::ranges::find_if(
        messages, [&](const auto& one) { return one->text == text && IsReader(*one, reader); });
    if (closed == messages.end()) return;
    for (const auto& one : messages) {  // a side's nations may each have a copy of the message
        if (std::tie(one->text, one->country, one->other, one->day) ==
            std::tie(text, (*closed)->country, (*closed)->other, (*closed)->day))
            std::erase_if(one->readers, [&](Symbol name) { return ReadsFor(reader, name); });
    }
    // Only after the loop, as erasing messages would invalidate both the loop and `closed`.
    DropReadMessages();
}
