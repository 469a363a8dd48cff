#include "battle/diplomacy/treaties.h"

#include "base/numbers.h"
#include "battle/nation/holdings.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/deed.h"
#include "battle/victory.h"
#include "calls/agreement.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "ports/turns.h"

namespace {

template <typename Relations>
Relations& Made(std::optional<Relations>& relations) {
    return relations ? *relations : relations.emplace();
}

template <typename Relations>
void End(std::optional<Relations> Player::*relation, Player& one, Player& other) {
    if (one.*relation) (one.*relation)->remove(other.Name);
    if (other.*relation) (other.*relation)->remove(one.Name);
}

void SendRelations(Player& player) {
    RefreshAlliancesAndWarsForCurrentPlayers();
    Peers::Tell(Calls::ChangeDiplomacy{player.Name, WithoutArmy(player)});
}
void SendRelations(Player& one, Player& other) {
    SendRelations(one);
    SendRelations(other);
}

// Enters the war for the player's side only; a first war mobilises the nation. False if it was at war
// already.
bool EnterWar(Player& player, const Player& enemy) {
    if (player.IsAtWarWith(&enemy)) return false;
    const bool isFirstWar = !player.IsAtWar();
    Made(player.PlayersAtWar).insert(enemy.Name);
    if (isFirstWar) {
        // Peers must know of the war first: at peace a nation has room for only half of the men.
        SendRelations(player);
        const int32_t most = std::max(player.CalculateMaxManpower(), 0);
        GrowManpower(player, std::clamp(most - player.GetFieldedManpower(), 0, most));
    }
    return true;
}

}  // namespace

void RunTreatyEvents(CheckTypes check, const Player& one, const Player& other) {
    const Map* map = GameData::Instance().map.get();
    if (!map) return;
    const auto events = map->Events;  // an event that has run its last time leaves the map's list
    for (const std::shared_ptr<Event>& event : events) {
        if (event->CheckType == check && event->Player1Check == one.Name &&
            event->Player2Check == other.Name) {
            Turns::ProcessSingleEvent(*event, nullptr, nullptr);
        }
    }
}

void AddWarWith(Player& player, Player& enemy, bool isDeclared) {
    if (&enemy == &player) return;
    const auto players = GameData::Instance().listOfPlayers;  // keeps nations alive that an event removes
    // Computers move the Soviet army to the new front, but not a person's, even while the person is away.
    if (!IsPersons(player) && player.Country == Countries::SovietUnion &&
        enemy.Country == Countries::Germany) {
        ComputersTurn::now().playerNeedsToRedeployItsUnitsNow = &player;
    }
    const bool isNewHere = EnterWar(player, enemy);
    const bool isNewThere = EnterWar(enemy, player);
    if (isDeclared) RunTreatyEvents(CheckTypes::WAR_DECLARATION, player, enemy);
    End(&Player::AlliedPlayers, player, enemy);
    End(&Player::Truces, player, enemy);
    if (isNewHere) SendRelations(player);
    if (isNewThere) SendRelations(enemy);
}

void RemoveWarWith(Player& player, Player& enemy) {
    End(&Player::PlayersAtWar, player, enemy);
    SendRelations(player, enemy);
}

void AddAllianceWith(Player& player, Player& ally) {
    const auto players = GameData::Instance().listOfPlayers;  // keeps nations alive that an event removes
    if (!player.IsAlliedWith(&ally)) Made(player.AlliedPlayers).insert(ally.Name);
    if (!ally.IsAlliedWith(&player)) Made(ally.AlliedPlayers).insert(player.Name);
    if (player.IsAtWarWith(&ally)) End(&Player::PlayersAtWar, player, ally);
    RunTreatyEvents(CheckTypes::ALLIANCE_MADE, player, ally);
    SendRelations(player, ally);
}

void RemoveAllianceWith(Player& player, Player& ally) {
    End(&Player::AlliedPlayers, player, ally);
    SendRelations(player, ally);
}

static int32_t TurnsOfTruce() {
    const Map* map = GameData::Instance().map.get();
    const int32_t days = map ? map->NumberOfDaysThatGoesByPerTurn : 0;
    return days >= 1 ? 182 / days : 30;  // half a year
}

GameOutcomes OutcomeDuringTruce(const Player& player) {
    const GameData& game = GameData::Instance();
    if (!game.map || game.gameFinishedButContinue) return GameOutcomes::NONE;
    return ForetellOutcome(player, game.map->turnCount + TurnsOfTruce());
}

void AddTruceWith(Player& player, Player& other) {
    const int32_t turns = TurnsOfTruce();
    if (!player.HasTruceWith(other)) Made(player.Truces).insert(other.Name, turns);
    if (!other.HasTruceWith(player)) Made(other.Truces).insert(player.Name, turns);
    if (player.IsAtWarWith(&other)) End(&Player::PlayersAtWar, player, other);
    SendRelations(player, other);
}

void RemoveTruceWith(Player& player, Player& other) {
    End(&Player::Truces, player, other);
    SendRelations(player, other);
}

void CountDownTruces(Player& player) {
    if (!player.Truces) return;
    std::vector<Symbol> ended;
    for (auto& [name, turns] : *player.Truces) {
        if (--turns < 1) ended.push_back(name);
    }
    for (const Symbol name : ended) {
        if (Player* other = GameData::Instance().TryFindPlayerByName(name)) {
            RemoveTruceWith(player, *other);
        } else {
            player.Truces->remove(name);  // a truce with a nation that has left the game
        }
    }
}

namespace {

void LeaveAllRelations(Player& player) {
    const GameData& game = GameData::Instance();
    const auto allies = player.AlliedPlayers.value_or(OrderedSet<Symbol>());
    for (const Symbol name : allies) {
        if (Player* ally = game.TryFindPlayerByName(name)) RemoveAllianceWith(player, *ally);
    }
    player.PlayersAtWar.emplace();
    player.AlliedPlayers.emplace();
    for (const std::shared_ptr<Player>& other : game.listOfPlayers) {
        if (other->IsAtWarWith(&player)) RemoveWarWith(*other, player);
    }
}

// Ends the player's war with a new ally, and makes the ally's enemies the player's when asked to.
void TakeOverWarsOf(Player& player, Player& ally, bool takesOverWars) {
    const auto enemies = ally.PlayersAtWar.value_or(OrderedSet<Symbol>());
    for (const Symbol name : enemies) {
        if (name == player.Name) {
            RemoveWarWith(ally, player);
        } else if (takesOverWars) {
            Player* enemy = GameData::Instance().TryFindPlayerByName(name);
            if (enemy) AddWarWith(player, *enemy, false);
        }
    }
}

void JoinFaction(Player& player, Symbol faction, bool takesOverWars) {
    const auto players = GameData::Instance().listOfPlayers;  // events of a new alliance may add nations
    for (const std::shared_ptr<Player>& other : players) {
        if (other->Name == player.Name) continue;
        if (other->Faction == faction) AddAllianceWith(player, *other);
        if (player.IsAlliedWith(other.get())) TakeOverWarsOf(player, *other, takesOverWars);
    }
}

}  // namespace

void ChangeFaction(Player& player, Symbol faction, bool takesOverWars) {
    const Deed deed;
    player.Faction = faction;
    {
        const Peers::Scope scope(Peers::Doing::EachByItself);  // peers hear of the change as a whole
        LeaveAllRelations(player);
        JoinFaction(player, faction, takesOverWars);
    }
    Peers::Tell(Calls::ChangeFaction{player.Name, faction, takesOverWars});
}
