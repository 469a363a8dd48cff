#include "battle/events/unread_messages.h"

#include "battle/session.h"
#include "battle/turn/seats.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/persistence/mod_property_bag.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/players/whose_turn.h"
#include "core/units/kept_words.h"
#include "core/world/map.h"
#include "ports/dialogs.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr char kUnreadMessages[] = "Unread messages";

QString Today() {
    return WriteWords({{KeptWord::Day, GameData::Instance().map->Date.toIsoText()}});
}

bool WillBeRead(const UnreadMessage& message) {
    return std::ranges::any_of(GameData::Instance().listOfPlayers, [&](const auto& player) {
        return !player->IsComputer && message.readers.contains(player->Name.text());
    });
}

void WriteUnread(const std::vector<UnreadMessage>& messages) {
    QJsonArray unread;
    for (const UnreadMessage& message : messages) {
        if (!WillBeRead(message)) continue;
        unread.append(QJsonObject{{"text", message.text},
                                  {"nations", QJsonArray::fromStringList(message.readers)},
                                  {"country", message.country},
                                  {"other", message.other},
                                  {"day", message.day}});
    }
    ModPropertyBag& bag = GameData::Instance().ModDataBag();
    if (unread.isEmpty()) {
        bag.Remove(kUnreadMessages);
    } else {
        bag.TrySet(kUnreadMessages, QString::fromUtf8(QJsonDocument(unread).toJson(QJsonDocument::Compact)));
    }
}

// False when nobody is there to read it
bool Keep(UnreadMessage message) {
    if (message.readers.isEmpty()) return false;
    message.day = Today();
    auto messages = UnreadMessages();
    messages.push_back(std::move(message));
    WriteUnread(messages);
    return true;
}

// Of all nations when none is named
QStringList PeopleAmong(const std::vector<const Player*>& nations) {
    QStringList names;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        const bool isMeant = nations.empty() || std::ranges::find(nations, player.get()) != nations.end();
        if (isMeant && !player->IsComputer) names << player->Name.text();
    }
    return names;
}

// Whoever leads several nations reads for all of them.
bool ReadsFor(const Player& reader, const QString& name) {
    const GameData& game = GameData::Instance();
    const Player* const nation = game.TryFindPlayerByName(name);
    if (nation == &reader || Peers::IsRealtimeMultiplayer()) return nation == &reader;
    return !IsPlayedByTurns() || (game.isPBEM && nation && nation->IsLocalClientPlayer());
}

}  // namespace

std::vector<UnreadMessage> UnreadMessages() {
    QString unread;
    GameData::Instance().ModDataBag().TryGet(kUnreadMessages, unread);
    std::vector<UnreadMessage> messages;
    for (const QJsonValue& message : QJsonDocument::fromJson(unread.toUtf8()).array()) {
        messages.push_back({message["text"].toString(), message["nations"].toVariant().toStringList(),
                            message["country"].toString(), message["other"].toString(),
                            message["day"].toString(Today())});
    }
    return messages;
}

bool IsPlayedByTurns() {
    const GameData& game = GameData::Instance();
    return (game.isPBEM || game.offlinePBEM) && CountPeople(game) > 1 && !Peers::IsRealtimeMultiplayer();
}

void TellStory(const QString& text, const Player* only) {
    if (text.isEmpty()) return;
    const Player* const here = Seats::now().viewer();
    const bool isInRoom = Peers::IsRealtimeMultiplayer();
    if (isInRoom || IsPlayedByTurns()) {
        Keep({text, only ? PeopleAmong({only}) : PeopleAmong({})});
        const bool isReader =
            here && !here->IsComputer && GameData::Instance().TryFindPlayerByName(here->Name);
        if (isInRoom && !only && !isReader) Dialogs::ShowEventMessageWindow(text);  // he watches the others
    } else if (!only || only == here || !only->IsComputer) {  // who only watches reads it in that one's turn
        if (!Keep({text, PeopleAmong({})})) Dialogs::ShowEventMessageWindow(text);
    }
}

void TellNews(const QString& country, const QString& other, const QString& news,
              const std::vector<const Player*>& concerned) {
    QStringList readers = IsPlayedByTurns() ? PeopleAmong(concerned) : QStringList();
    const Player* const here = Peers::IsRealtimeMultiplayer() ? nullptr : Seats::now().next();
    if (here && !readers.contains(here->Name.text())) readers << here->Name.text();
    if (!Keep({news, readers, country, other})) Dialogs::ShowRelationshipChangeMessage(country, other, news);
}

void TellInHisTurn(const Player& reader, const QString& country, const QString& other, const QString& news) {
    if (IsPlayedByTurns()) Keep({news, PeopleAmong({&reader}), country, other});
}

const Player* FindReader() {
    const Seats& seats = Seats::now();
    if (Peers::IsRealtimeMultiplayer()) return seats.here();
    const Player* const reader = Session::now().isOver ? seats.reader() : Turn::now().currPlayer;
    const bool isAway = !reader || reader->IsComputer || seats.isSheetOpen() ||
                        (GameData::Instance().isPBEM && !reader->IsLocalClientPlayer());
    return isAway ? nullptr : reader;
}

std::optional<UnreadMessage> FindUnreadMessage(bool isOfScenario) {
    const GameData& game = GameData::Instance();
    const Player* const reader = FindReader();
    if (!reader || !game._modDataBag || !game._modDataBag->HasKey(kUnreadMessages, false)) return {};
    for (const UnreadMessage& message : UnreadMessages()) {
        if (isOfScenario && !message.country.isEmpty()) continue;
        if (message.readers.contains(reader->Name.text())) return message;
    }
    return {};
}

void CloseMessage(const UnreadMessage& message) {
    const Player* const reader = FindReader();
    if (!reader) return;
    StrikeReader(*reader, message.text);
    // Whoever leads no nation in a room reads over another's shoulder.
    if (reader->IsLocalClientPlayer()) Peers::Tell(Calls::CloseMessage{reader->Name, message.text});
}

void StrikeReader(const Player& reader, const QString& text) {
    auto messages = UnreadMessages();
    const auto closed = std::ranges::find_if(messages, [&](const UnreadMessage& one) {
        return one.text == text && one.readers.contains(reader.Name.text());
    });
    if (closed == messages.end()) return;
    closed->readers.removeIf([&](const QString& name) { return ReadsFor(reader, name); });
    WriteUnread(messages);
}

void ForgetMessages(GameData& game) {
    game.ModDataBag().Remove(kUnreadMessages);
}
