#include "battle/events/unread_messages.h"

#include "battle/session.h"
#include "core/persistence/game_data.h"
#include "core/persistence/mod_property_bag.h"
#include "core/players/player.h"
#include "core/players/whose_turn.h"
#include "ports/dialogs.h"
#include "ports/peers.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr char kUnreadMessages[] = "Unread messages";

QJsonArray ReadUnread() {
    QString unread;
    GameData::Instance().ModDataBag().TryGet(kUnreadMessages, unread);
    return QJsonDocument::fromJson(unread.toUtf8()).array();
}

void WriteUnread(const QJsonArray& messages) {
    ModPropertyBag& bag = GameData::Instance().ModDataBag();
    if (messages.isEmpty()) {
        bag.Remove(kUnreadMessages);
    } else {
        bag.TrySet(kUnreadMessages,
                   QString::fromUtf8(QJsonDocument(messages).toJson(QJsonDocument::Compact)));
    }
}

void Keep(QJsonObject message, const QJsonArray& nations) {
    QJsonArray messages = ReadUnread();
    message.insert("nations", nations);
    messages.append(message);
    WriteUnread(messages);
}

void Show(const QJsonValue& message) {
    const QString text = message["text"].toString(), country = message["country"].toString();
    if (country.isEmpty()) return Dialogs::ShowEventMessageWindow(text);
    Dialogs::ShowRelationshipChangeMessage(country, message["other"].toString(), text);
}

// Now, or when the computers before him have played.
bool SitsHere(const GameData& game, const Player& player) {
    return &player == Session::now().seats.next() && (!game.isPBEM || player.IsLocalClientPlayer());
}

bool CanReadNow(const GameData& game, const Player* player) {
    return player && !player->IsComputer && !Session::now().seats.isSheetOpen() &&
           (!game.isPBEM || player->IsLocalClientPlayer());
}

}  // namespace

bool IsPlayedByTurns() {
    const GameData& game = GameData::Instance();
    return (game.isPBEM || game.offlinePBEM) && CountPeople(game) > 1 && !Peers::IsRealtimeMultiplayer();
}

bool KeepMessage(const QString& text, const Player* only) {
    QJsonArray nations;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if ((!only || only == player.get()) && !player->IsComputer) nations.append(player->Name.text());
    }
    if (nations.isEmpty()) return false;
    Keep({{"text", text}}, nations);
    return true;
}

void KeepRelationshipChange(const Player& only, const QString& country, const QString& other,
                            const QString& text) {
    if (only.IsComputer || !IsPlayedByTurns() || SitsHere(GameData::Instance(), only)) return;
    Keep({{"text", text}, {"country", country}, {"other", other}}, {only.Name.text()});
}

void ShowUnreadMessages() {
    GameData& game = GameData::Instance();
    const Session& session = Session::now();
    const Player* const reader = session.isOver ? session.seats.reader() : session.currPlayer;
    const bool isAnyUnread = game._modDataBag && game._modDataBag->HasKey(kUnreadMessages, false);
    if (!isAnyUnread || !CanReadNow(game, reader)) return;
    QJsonArray others, own;
    for (const QJsonValue& message : ReadUnread()) {
        QJsonArray nations;
        for (const QJsonValue& nation : message["nations"].toArray()) {
            if (nation.toString() == reader->Name.text()) {
                own.append(message);
            } else {
                const Player* other = game.TryFindPlayerByName(nation.toString());
                if (other && !other->IsComputer) nations.append(nation);
            }
        }
        if (nations.isEmpty()) continue;
        QJsonObject left = message.toObject();
        left["nations"] = nations;
        others.append(left);
    }
    WriteUnread(others);
    for (const QJsonValue& message : own) Show(message);
}
