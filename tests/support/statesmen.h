// Nations that rule themselves for a test of many rounds: by chance they recruit, adopt policies, research,
// and make and end wars, truces and alliances. The same seed gives the same history.
#pragma once

#include "base/random.h"
#include "battle/diplomacy/treaties.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/holdings.h"
#include "battle/nation/technology.h"
#include "battle/purchase/purchase.h"
#include "battle/turn/new_turn.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"

class Statesmen {
  public:
    explicit Statesmen(uint64_t seed) : chance_(seed) { Random::rules().seed(seed); }

    void PlayRound() {
        GameData& game = GameData::Instance();
        for (const std::shared_ptr<Player>& player : game.listOfPlayers) PlayTurn(*player);
        Map& map = *game.map;
        ++map.turnCount;
        map.Date = map.Date.addDays(map.NumberOfDaysThatGoesByPerTurn);
        for (const std::shared_ptr<Player>& player : game.listOfPlayers) CountDownTruces(*player);
    }

  private:
    void PlayTurn(Player& player) {
        Turn::now().currPlayer = &player;
        if (GameData::Instance().map->turnCount > 1) {
            RepairDestroyedTiles(player);
            ReceiveNewTurn(player);
        }
        Recruit(player);
        Govern(player);
        if (Happens(10)) Negotiate(player);
        player.BackupTurnStatsAndReset();
        player.AddTurnStats();
    }

    // More of what it has, while the treasury bears it.
    void Recruit(Player& player) {
        if (player.ListOfUnits.empty()) return;
        const Unit& kind = *OneOf(player.ListOfUnits);
        if (player.turnIncome < 0) {
            RemoveUnit(player, kind);
        } else if (player.MoneyAmount >= kind.Cost && player.GetAvailableManpower() >= kind.manpowerCost) {
            const auto unit = kind.Clone(true);
            unit->IsReserve = true;
            unit->unitGO = nullptr;
            PurchaseUnit(player, unit);
        }
    }

    void Govern(Player& player) {
        const auto policy = OneOf(Policies::GetAllPolicies());
        if (player.HighCommandPoints >= policy->HighCommandPointsCost) PurchasePolicy(player, policy);
        if (player.ListOfUnits.empty()) return;
        const Unit& kind = *OneOf(player.ListOfUnits);
        if (player.IsResearching(kind.Name)) {
            CancelResearch(player, kind);
        } else if (player.NumberOfAvailableResearchPoints > 0) {
            TakeUpResearch(player, kind);
        }
    }

    void Negotiate(Player& player) {
        Player& other = *OneOf(GameData::Instance().listOfPlayers);
        if (&other == &player) return;
        if (player.IsAtWarWith(&other)) {
            AddTruceWith(player, other);
        } else if (player.HasTruceWith(other) || player.IsAlliedWith(&other)) {
            return;
        } else if (Happens(50)) {
            AddWarWith(player, other, true);
        } else if (player.IsNaturalAllyOf(other)) {
            AddAllianceWith(player, other);
        } else {
            ChangeFaction(player, other.Faction, true);
        }
    }

    bool Happens(int percent) { return chance_.range(0, 100) < percent; }
    template <typename Item>
    const Item& OneOf(const std::vector<Item>& list) {
        return list[size_t(chance_.range(0, int(list.size())))];
    }

    Random chance_;
};
