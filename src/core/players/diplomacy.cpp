// How nations stand to each other. Both sides of a relation change together.
#include "base/numbers.h"
#include "battle/turn/computers_turn.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/current_relations.h"
#include "core/players/player.h"
#include "core/players/treaty_events.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "ports/turns.h"

bool Player::IsAtWarWith(const Player* player) const {
    // The names are compared before the set is read, so a nation is never at war with itself; a
    // null player or an absent set gives false.
    return player && player->Name != Name && PlayersAtWar && PlayersAtWar->contains(player->Name);
}

bool Player::IsAlliedWith(const Player* player) const {
    // Only this nation's own set is read, so an alliance written on one side alone would be seen
    // by that side alone.
    return player && (player->Name == Name || (AlliedPlayers && AlliedPlayers->contains(player->Name)));
}

bool Player::HasTruceWith(const Player& player) const {
    return player.Name == Name || (Truces && Truces->contains(player.Name));
}

namespace {

template <typename Relations>
Relations& Made(std::optional<Relations>& relations) {
    // Relations are optional: the first insertion has to create the container.
    return relations ? *relations : relations.emplace();
}

// Takes each name out of the other's container, for whichever relation the member pointer selects.
// It tells nobody, so callers send the relations afterwards.
template <typename Relations>
void End(std::optional<Relations> Player::*relation, Player& one, Player& other) {
    if (one.*relation) (one.*relation)->remove(other.Name);
    if (other.*relation) (other.*relation)->remove(one.Name);
}

void SendRelations(Player& player) {
    // Refreshes the flags of all players here, but tells peers of this one only; a change to both
    // sides needs the overload for two.
    RefreshAlliancesAndWarsForCurrentPlayers();
    Peers::Tell(Calls::ChangeDiplomacy{player.Name, Calls::Lend(player)});
}
void SendRelations(Player& one, Player& other) {
    SendRelations(one);
    SendRelations(other);
}

// One side of a new war; its first war mobilises the nation. Gives whether the war is news.
bool EnterWar(Player& player, const Player& enemy) {
    if (player.IsAtWarWith(&enemy)) return false;
    // Asked before the insertion, after which a first war could no longer be told from a later
    // one.
    const bool isFirstWar = !player.IsAtWar();
    Made(player.PlayersAtWar).insert(enemy.Name);
    if (isFirstWar) {
        SendRelations(player);  // first: peers halve what a nation at peace is given
        // std::clamp needs an upper bound not below its lower one, so a negative maximum becomes
        // 0. With a maximum of 100 and 30 in the field the nation is given 70; with 120 in the
        // field, 0.
        const int32_t most = std::max(player.CalculateMaxManpower(), 0);
        player.AddManpower(std::clamp(most - player.GetFieldedManpower(), 0, most), true);
    }
    return true;
}

}  // namespace

// The order of the nations counts: an event runs only if its first name is that of `one` and its
// second that of `other`.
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

void Player::AddWarWith(Player& player, bool actualDirectWarDeclaration) {
    if (&player == this) return;
    const auto players = GameData::Instance().listOfPlayers;  // an event may take one out of the game
    // A person's army stays where he has put it, even if he leaves it to the computer later.
    if (IsComputer && Country == Countries::SovietUnion && player.Country == Countries::Germany) {
        ComputersTurn::now().playerNeedsToRedeployItsUnitsNow = this;
    }
    // Each side is entered and remembered by itself, since one may hold the war already. Both are
    // in before the events run, so these find the nations at war.
    const bool isNewHere = EnterWar(*this, player);
    const bool isNewThere = EnterWar(player, *this);
    if (actualDirectWarDeclaration) RunTreatyEvents(CheckTypes::WAR_DECLARATION, *this, player);
    // Comes after the events, so an alliance or truce that one of them made between the two ends
    // here as well.
    End(&Player::AlliedPlayers, *this, player);
    End(&Player::Truces, *this, player);
    if (isNewHere) SendRelations(*this);
    if (isNewThere) SendRelations(player);
}

void Player::RemoveWarWith(Player& player) {
    // Ends the war without making a truce.
    End(&Player::PlayersAtWar, *this, player);
    SendRelations(*this, player);
}

void Player::AddAllianceWith(Player& player) {
    // Not read below, but the copied pointers keep listed nations alive if an event takes one out
    // of the game.
    const auto players = GameData::Instance().listOfPlayers;
    if (!IsAlliedWith(&player)) Made(AlliedPlayers).insert(player.Name);
    if (!player.IsAlliedWith(this)) Made(player.AlliedPlayers).insert(Name);
    // Peace comes before the events, which thus find allies who are no longer at war. The
    // relations are sent last, with what the events changed in these two.
    if (IsAtWarWith(&player)) End(&Player::PlayersAtWar, *this, player);
    RunTreatyEvents(CheckTypes::ALLIANCE_MADE, *this, player);
    SendRelations(*this, player);
}

void Player::RemoveAllianceWith(Player& player) {
    End(&Player::AlliedPlayers, *this, player);
    SendRelations(*this, player);
}

void Player::AddTruceWith(Player& player) {
    const Map* map = GameData::Instance().map.get();
    const int32_t days = map ? map->NumberOfDaysThatGoesByPerTurn : 0;
    // Whole turns: 7 days a turn give 26, 4 days give 45 with the remainder dropped. Without a
    // map, or with less than a day a turn, it is 30.
    const int32_t turns = days >= 1 ? 182 / days : 30;  // half a year
    // A truce that already runs keeps its count of turns and isn't prolonged.
    if (!HasTruceWith(player)) Made(Truces).insert(player.Name, turns);
    if (!player.HasTruceWith(*this)) Made(player.Truces).insert(Name, turns);
    if (IsAtWarWith(&player)) End(&Player::PlayersAtWar, *this, player);
    SendRelations(*this, player);
}

void Player::RemoveTruceWith(Player& player) {
    End(&Player::Truces, *this, player);
    SendRelations(*this, player);
}

namespace {

void LeaveAllRelations(Player& player) {
    const GameData& game = GameData::Instance();
    // A copy, because RemoveAllianceWith takes names out of the set being walked.
    const auto allies = player.AlliedPlayers.value_or(OrderedSet<Symbol>());
    for (const Symbol name : allies) {
        if (Player* ally = game.TryFindPlayerByName(name)) player.RemoveAllianceWith(*ally);
    }
    // Also drops names that no longer belong to a player in the game. Truces stay.
    player.PlayersAtWar.emplace();
    player.AlliedPlayers.emplace();
    for (const std::shared_ptr<Player>& other : game.listOfPlayers) {
        // The player's own set is empty by now, so the others are asked who still holds a war with
        // it.
        if (other->IsAtWarWith(&player)) other->RemoveWarWith(player);
    }
}

// Makes peace with the new ally, and its enemies one's own when asked to.
void TakeOverWarsOf(Player& player, Player& ally, bool getNewAllianceWars) {
    // Copied, as the peace below removes a name from this very set.
    const auto enemies = ally.PlayersAtWar.value_or(OrderedSet<Symbol>());
    for (const Symbol name : enemies) {
        if (name == player.Name) {
            ally.RemoveWarWith(player);
        } else if (getNewAllianceWars) {
            Player* enemy = GameData::Instance().TryFindPlayerByName(name);
            // Not a direct declaration, so events that wait for one don't run.
            if (enemy) player.AddWarWith(*enemy, false);
        }
    }
}

void JoinFaction(Player& player, Symbol faction, bool getNewAllianceWars) {
    const auto players = GameData::Instance().listOfPlayers;  // events of a new alliance may add some
    for (const std::shared_ptr<Player>& other : players) {
        // A nation counts as its own ally, so without this it would go through its own wars.
        if (other->Name == player.Name) continue;
        if (other->Faction == faction) player.AddAllianceWith(*other);
        // Asked after the alliance is made, so new allies are included, as are those that events
        // have brought.
        if (player.IsAlliedWith(other.get())) TakeOverWarsOf(player, *other, getNewAllianceWars);
    }
}

}  // namespace

void Player::ChangeFaction(Symbol newFactionName, bool getNewAllianceWars) {
    Faction = newFactionName;
    {
        const Peers::Scope scope(Peers::Doing::EachByItself);  // peers hear of it as a whole
        // Old ties go first; in the other order this would strip the alliances just made.
        LeaveAllRelations(*this);
        JoinFaction(*this, newFactionName, getNewAllianceWars);
    }
    Peers::Tell(Calls::ChangeFaction{Name, newFactionName, getNewAllianceWars});
}
