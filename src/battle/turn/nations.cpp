#include "battle/turn/nations.h"

#include "base/random.h"
#include "battle/army.h"
#include "battle/diplomacy/treaties.h"
#include "battle/nation/technology.h"
#include "board/tile_go.h"
#include "calls/tell.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit_catalogue.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"

static OfBattle<Departed> theDeparted;

Departed& Departed::now() {
    return *theDeparted;
}

Player& AddPlayer(Symbol country, Symbol faction, bool isComputer, int32_t index, Symbol ideology) {
    auto& players = GameData::Instance().listOfPlayers;
    const auto player = std::make_shared<Player>(
        Symbol(country.text() + " (New) " + QString::number(int32_t(Random::rules().next()))));
    player->Country = country;
    player->IsComputer = isComputer;
    player->AlliedPlayers.emplace();
    player->PlayersAtWar.emplace();
    player->CheckForMissingUnitsCategories();
    SetDefaultResearchPoints(*player, UnitClasses::now().listOfAllUnits);
    player->SetupIdeology();
    if (!ideology.isEmpty()) player->Ideology = ideology;
    const auto place = size_t(std::clamp(index, 0, int32_t(players.size())));
    players.insert(players.begin() + ptrdiff_t(place), player);
    // Peers know the nation before they hear of its relations.
    Peers::Tell(Calls::AddPlayer{player, uint8_t(place)});
    ChangeFaction(*player, faction, false);
    return *player;
}

namespace {

// Who gets the land of a nation that leaves the game: an ally, else the first of its enemies.
Player* HeirOfLand(const Player& player) {
    const GameData& game = GameData::Instance();
    if (Player* const ally = game.FindHeirOf(player.Name)) return ally;
    const auto enemy = std::find_if(game.listOfPlayers.begin(), game.listOfPlayers.end(),
                                    [&](const auto& other) { return other->IsAtWarWith(&player); });
    return enemy == game.listOfPlayers.end() ? nullptr : enemy->get();
}

void PassOnLand(const Player& player) {
    const GameData& game = GameData::Instance();
    Player* const heir = HeirOfLand(player);
    for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
        if (tile->OwnerName != player.Name) continue;
        tile->OwnerName = heir ? heir->Name : Symbol();
        tile->ownerPlayer = tile->terrainOwner = heir;
        tile->NumberOfTurnsSinceVPGotCaptured = 0;
        tile->tileGO->SetVPFlag();
    }
}

void EndRelations(Player& player) {
    for (const std::shared_ptr<Player>& other : GameData::Instance().listOfPlayers) {
        RemoveWarWith(player, *other);
        RemoveAllianceWith(player, *other);
        RemoveTruceWith(player, *other);
    }
}

}  // namespace

void RemovePlayer(Player& player) {
    Departed& departed = Departed::now();
    auto& players = GameData::Instance().listOfPlayers;
    const auto found =
        std::find_if(players.begin(), players.end(), [&](auto& one) { return one.get() == &player; });
    if (found == players.end() || players.size() == 1) return;
    {
        const Peers::Scope scope(Peers::Doing::EachByItself);  // peers remove it by themselves
        DestroyAndResetAllUnits(player, nullptr);
        PassOnLand(player);
        EndRelations(player);
    }
    Player& next = found + 1 == players.end() ? *players.front() : **(found + 1);
    const bool hadTurn = std::exchange(player.IsPlaying, false);
    if (std::exchange(player.IsPlayingFirst, false)) {
        next.IsPlayingFirst = true;
        departed.isRoundHandedOn |= hadTurn;  // stays true when the next nation leaves, too
    }
    // A turn that the leaving nation has ends like any other (TurnManager): it goes to the nation behind the
    // one that is marked here.
    if (hadTurn) (found == players.begin() ? players.back() : *(found - 1))->IsPlaying = true;
    departed.departedPlayers.push_back(*found);  // running routines may still use the nation
    players.erase(found);
}

void TakeCountry(Player& player, Symbol country) {
    const auto isNone = [](Symbol name) { return name.isEmpty() || name == "None"; };
    const Symbol before = std::exchange(player.Country, country), home = isNone(country) ? Symbol() : country;
    const GameData& game = GameData::Instance();
    if (isNone(before) || game.TryFindPlayerByCountry(before)) return;
    // All nations that have capitulated are called "Neutral", and so is the home of towns that were nobody's:
    // only towns that this nation holds go over to its new name.
    const bool isShared = before == "Neutral";
    for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
        const bool isIts = !isShared || tile->OwnerName == player.Name;
        if (isIts && tile->OriginalCountryOwner == before) tile->OriginalCountryOwner = home;
    }
    for (const std::shared_ptr<Event>& event : game.map->Events) {
        if (event->MasterPlayer == before) event->MasterPlayer = country;
        if (event->Group == before.text()) event->Group = country.text();
    }
}
