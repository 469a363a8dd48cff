#include "battle/diplomacy/relation_news.h"

#include "battle/diplomacy/relations.h"
#include "battle/events/unread_messages.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "ports/dialogs.h"

void TellRelation(const Player& player, const Player& other, const char* text) {
    Dialogs::ShowRelationshipChangeMessage(player.Country, other.Country, Text(text));
    for (const Player* one : {&player, &other})
        KeepRelationshipChange(*one, player.Country, other.Country, Text(text));
}

void TellFate(const Player& player, const QString& text) {
    Dialogs::ShowRelationshipChangeMessage(player.Country, {}, text);
    KeepRelationshipChange(player, player.Country, {}, text);
}

NewWars::NewWars(const Player& player) : player_(player) {
    for (const std::shared_ptr<Player>& other : NationsNow()) {
        if (!player.IsAtWarWith(other.get())) others_.push_back(other.get());
    }
}

void NewWars::Tell() const {
    std::vector<const Player*> enemies;
    QStringList names;
    for (const Player* other : others_) {
        if (!player_.IsAtWarWith(other) || (player_.IsComputer && other->IsComputer)) continue;
        enemies.push_back(other);
        names << LocalizationManager::GetLocalizedCountry(other->Country);
    }
    if (enemies.empty()) return;
    const bool isOne = enemies.size() == 1;
    const Symbol flag = isOne ? enemies.front()->Country : Symbol();
    const QString text = isOne ? Text("relationship-war declaration")
                               : Captioned(Text("relationship-new enemies"), JoinAll(names));
    Dialogs::ShowRelationshipChangeMessage(player_.Country, flag, text);
    enemies.push_back(&player_);
    for (const Player* one : enemies) KeepRelationshipChange(*one, player_.Country, flag, text);
    Peers::Tell(Calls::ShowRelationshipWindow{player_.Country, flag, text});
}
