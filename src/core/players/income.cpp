// What a nation's victory points pay each turn, and what its army costs.
#include "base/numbers.h"
#include "battle/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/policy.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/tile.h"
#include "units/unit.h"

namespace {

using Policy = Policies::Type;

struct PolicyShare {
    Policy policy;
    float share;
};
constexpr PolicyShare kOccupation[] = {{Policy::Balanced_Approach, 0.15f},
                                       {Policy::Aggressive_Approach, 0.08f},
                                       {Policy::Secret_Police, 0.05f},
                                       {Policy::Forced_labor, 0.3f}};
constexpr PolicyShare kMobilization[] = {{Policy::Early_mobilization, 0.05f},
                                         {Policy::Partial_mobilization, 0.1f},
                                         {Policy::War_economy, 0.15f},
                                         {Policy::Total_mobilization, 0.25f}};

int32_t ShareOf(int32_t production, float share) {
    return RoundHalfEven<int32_t>(static_cast<double>(static_cast<float>(production) * share));
}

// Of policies that replace one another the first that is held counts.
template <size_t N>
int32_t FirstHeldShare(const Player& player, const PolicyShare (&shares)[N], int32_t production) {
    for (const auto& [policy, share] : shares) {
        if (player.HasPolicy(policy)) return ShareOf(production, share);
    }
    return 0;
}

bool IsScorched(const Tile& tile) {
    if (tile.NumberOfTurnsSinceVPGotCaptured > 3) return false;
    const Player* home = GameData::Instance().TryFindPlayerByCountry(tile.OriginalCountryOwner);
    return home && home->HasPolicy(Policy::Scorched_earth);
}

int32_t IncomeOf(Player& player, const Tile& tile) {
    const bool isOccupied = tile.OriginalCountryOwner != player.Country;
    const int32_t full =
        tile.EditorOverwrite_income != 0 ? tile.EditorOverwrite_income : tile.MoneyProductionPerTurn;
    int32_t income = isOccupied ? tile.OccupiedMoneyProductionPerTurn : full;
    if (full >= 1 && tile.NumberOfTurnsAtLowProd != 0) {
        const bool isHalved = player.HasPolicy(Policy::Minimized_destruction);
        if (isHalved) income /= 2;
        player.tilesDestroyedIncomeLoss += income;
        if (!isHalved) income = 0;
    }
    if (income < 1) return income;
    if (IsScorched(tile)) return 0;
    if (player.HasPolicy(Policy::Industrial_overtime)) {
        if (tile.enumType == TileTypes::FACTORY || tile.enumType == TileTypes::REFINERY) {
            income += ShareOf(full, 0.35f);
        } else if (tile.Name == "Village") {
            income -= ShareOf(full, 0.4f);
        }
    }
    if (isOccupied) income += FirstHeldShare(player, kOccupation, full);
    return income + FirstHeldShare(player, kMobilization, full);
}

}  // namespace

int32_t Player::CalculateTurnIncome() {
    const bool isAtPeace = !PlayersAtWar || PlayersAtWar->empty();
    tilesDestroyedIncomeLoss = 0;
    int32_t fromTiles = 0;
    for (const TileGO* tileGO : Session::now().victoryPoints) {
        const Tile& tile = *tileGO->tile;
        if (tile.IsVictoryPoint && tile.OwnerName == Name) fromTiles += IncomeOf(*this, tile);
    }
    const float scaled = static_cast<float>(IncomeModifier) / 10.0f * static_cast<float>(fromTiles);
    turnIncome = FixedIncome + Truncate<int32_t>(scaled) + BonusIncome;
    baseIncome = turnIncome + tilesDestroyedIncomeLoss;
    if (isAtPeace) turnIncome /= 2;
    if (PlayerSettings::Instance().Upkeep) turnIncome -= CalculateTotalUnitsUpkeep(true);
    if (IsComputer && Faction == "Neutral") turnIncome /= 2;
    return turnIncome;
}

int32_t Player::CalculateTotalUnitsUpkeep(bool applyReserveModifier) {
    const bool isAtWar = PlayersAtWar && !PlayersAtWar->empty();
    upkeepCost = 0;
    for (const std::shared_ptr<Unit>& unit : ListOfUnits) {
        upkeepCost += unit->GetUpkeepCost(applyReserveModifier && isAtWar);
    }
    if (!isAtWar) upkeepCost /= 2;
    return upkeepCost;
}
