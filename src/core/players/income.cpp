// What a nation's victory points pay each turn, and what its army costs.
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/held_tiles.h"
#include "core/players/ledger.h"
#include "core/players/town_yield.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_expenses.h"

namespace {

using Type = Policies::Type;

// Shares of a tile's full yield, whatever an occupier is paid for it: at a full yield of 100,
// Forced_labor adds 30.
constexpr PolicyShare kIncomeOfOccupation[] = {{Type::Balanced_Approach, 0.15f},
                                               {Type::Aggressive_Approach, 0.08f},
                                               {Type::Secret_Police, 0.05f},
                                               {Type::Forced_labor, 0.3f}};
constexpr PolicyShare kIncomeOfMobilization[] = {{Type::Early_mobilization, 0.05f},
                                                 {Type::Partial_mobilization, 0.1f},
                                                 {Type::War_economy, 0.15f},
                                                 {Type::Total_mobilization, 0.25f}};

// Holds while the capture counter stands at 3 or less, and asks the policy of the tile's original
// country, not of its holder. If no player has that country, nothing is scorched.
bool IsScorched(const Tile& tile) {
    if (tile.NumberOfTurnsSinceVPGotCaptured > 3) return false;
    const Player* home = GameData::Instance().TryFindPlayerByCountry(tile.OriginalCountryOwner);
    return home && home->HasPolicy(Type::Scorched_earth);
}

// Zero in the editor's field means no overwrite, while a negative number there does replace the
// tile's own yield.
int32_t FullYieldOf(const Tile& tile) {
    return tile.EditorOverwrite_income != 0 ? tile.EditorOverwrite_income : tile.MoneyProductionPerTurn;
}

// The policy cuts both ways: at a full yield of 100 a factory or refinery gains 35, a village
// loses 40, and other tiles stay as they are.
int32_t OvertimeShare(const Player& player, const Tile& tile) {
    if (!player.HasPolicy(Type::Industrial_overtime)) return 0;
    const bool isIndustry = tile.enumType == TileTypes::FACTORY || tile.enumType == TileTypes::REFINERY;
    if (isIndustry) return ShareOf(FullYieldOf(tile), 0.35f);
    return tile.Name == "Village" ? -ShareOf(FullYieldOf(tile), 0.4f) : 0;
}

// What the nation's policies make of the yield of all its towns.
struct Shares {
    explicit Shares(const Player& player)
        : isRuinHalved(player.HasPolicy(Type::Minimized_destruction)),
          ofOccupation(FirstHeld(player, kIncomeOfOccupation)),
          ofMobilization(FirstHeld(player, kIncomeOfMobilization)) {}
    const bool isRuinHalved;
    const float ofOccupation, ofMobilization;
};

int32_t IncomeOf(const Player& player, const Shares& shares, const Tile& tile, int32_t& lostToRuins) {
    const bool isOccupied = IsOccupiedBy(player, tile);
    const int32_t full = FullYieldOf(tile);
    int32_t income = isOccupied ? tile.OccupiedMoneyProductionPerTurn : full;
    // From an income of 80, Minimized_destruction pays 40 and counts 40 as lost; without it all 80
    // are lost. The loss is a running sum over the nation's tiles, so it is added to here and not
    // set.
    if (full >= 1 && tile.NumberOfTurnsAtLowProd != 0) {
        if (shares.isRuinHalved) income /= 2;
        lostToRuins += income;
        if (!shares.isRuinHalved) income = 0;
    }
    // A yield of zero or below passes through unchanged, so no policy adds a share to it. A ruin
    // that was set to 0 above ends here too.
    if (income < 1) return income;
    if (IsScorched(tile)) return 0;
    income += OvertimeShare(player, tile);
    // Both shares come from the full yield, even if income was cut before. An occupied tile that
    // pays 20 of a full 100 gets 15 for Balanced_Approach and 15 for War_economy, which makes 50.
    if (isOccupied) income += ShareOf(full, shares.ofOccupation);
    return income + ShareOf(full, shares.ofMobilization);
}

}  // namespace

ProductionReadout ReadProduction(const Tile& tile) {
    ProductionReadout yield{FullYieldOf(tile), FullYieldOf(tile)};
    const Player* owner = tile.ownerPlayer;
    if (!tile.IsVictoryPoint) return yield;
    const bool isDestroyed = tile.NumberOfTurnsAtLowProd > 0;
    // A destroyed town isn't treated as occupied here, so what Minimized_destruction leaves it is
    // half of the full yield, not of the occupied one.
    const bool isOccupied = !isDestroyed && owner && IsOccupiedBy(*owner, tile);
    if (isDestroyed) yield.now = 0;
    if (isOccupied) yield.now = tile.OccupiedMoneyProductionPerTurn;
    if (!owner) return yield;
    if (isDestroyed && owner->HasPolicy(Type::Minimized_destruction)) yield.now += ShareOf(yield.full, 0.5f);
    if (yield.full < 1) return yield;
    yield.now += OvertimeShare(*owner, tile) + FirstHeldShare(*owner, kIncomeOfMobilization, yield.full);
    if (isOccupied) yield.now += FirstHeldShare(*owner, kIncomeOfOccupation, yield.full);
    return yield;
}

namespace {

Income IncomeFrom(const HeldTiles& tiles, const Player& player, int32_t upkeep) {
    Income income{.upkeep = upkeep};
    int32_t fromTiles = 0;
    const Shares shares(player);
    for (const Tile* tile : tiles) fromTiles += IncomeOf(player, shares, *tile, income.lostToRuins);
    // The modifier counts tenths and touches only what tiles bring: 205 at a modifier of 5 gives
    // 102.5, cut to 102. The fixed and bonus income join unscaled, in 64 bits so that the sum
    // can't overflow before it is saturated.
    const float scaled = float(player.IncomeModifier) / 10.0f * float(fromTiles);
    income.net =
        Saturate<int32_t>(int64_t(player.FixedIncome) + Truncate<int32_t>(scaled) + player.BonusIncome);
    // Has to be copied at this point, because the steps below halve net and take the upkeep off,
    // and base must show neither.
    income.base = income.net;
    AddTo(income.base, income.lostToRuins);
    // Only income is halved here, since callers hand in an upkeep that peace has halved already:
    // 1000 with an upkeep of 100 leaves 400.
    if (!player.IsAtWar()) income.net /= 2;
    AddTo(income.net, -int64_t(upkeep));
    // Comes after the upkeep, so it halves whatever is left, a deficit too: 400 becomes 200, and
    // -100 becomes -50.
    if (player.Faction == Player::DEFAULT_FACTION && !IsPersons(player)) income.net /= 2;
    return income;
}

}  // namespace

static Income ReckonIncome(const Player& player, int turnsAhead) {
    int32_t upkeep = 0;
    if (Rules::now().upkeep) {
        for (const auto& unit : player.ListOfUnits)
            AddTo(upkeep, ReadUpkeep(*unit, player.IsAtWar(), turnsAhead));
        // Halves the sum and not each unit's cost, which would lose more to rounding: three units
        // at 5 make 15 and then 7, not 6.
        if (!player.IsAtWar()) upkeep /= 2;
    }
    return IncomeFrom(TilesHeldBy(player), player, upkeep);
}

Income ReadIncome(const Player& player) {
    return ReckonIncome(player, 1);
}

int32_t ReadNextUpkeep(const Player& player, const Unit& unit) {
    return ReadUpkeep(unit, player.IsAtWar(), 1);
}

void KeepBooks() {
    Player* const player = Turn::now().currPlayer;
    if (!player) return;
    // Both calls are made for the fields they fill; their results aren't needed.
    player->GetAvailableManpower();
    player->CalculateTurnIncome();
}

namespace {

int32_t PayableUpkeep(Player& player) {
    return Rules::now().upkeep ? player.CalculateTotalUnitsUpkeep(true) : 0;
}

// Doesn't touch upkeepCost: CalculateTotalUnitsUpkeep writes that on the paying path, and
// ReopenBooks sets it itself.
int32_t Book(Player& player, const Income& income) {
    player.baseIncome = income.base;
    player.tilesDestroyedIncomeLoss = income.lostToRuins;
    return player.turnIncome = income.net;
}

}  // namespace

void KeepAllBooks() {
    auto tiles = TilesByOwner();
    for (const auto& player : GameData::Instance().listOfPlayers)
        Book(*player, IncomeFrom(tiles[player->Name], *player, PayableUpkeep(*player)));
}

void ReopenBooks() {
    for (const auto& player : GameData::Instance().listOfPlayers) {
        const Income income = ReckonIncome(*player, 0);
        player->upkeepCost = income.upkeep;
        Book(*player, income);
    }
}

int32_t Player::CalculateTurnIncome() {
    return Book(*this, IncomeFrom(TilesHeldBy(*this), *this, PayableUpkeep(*this)));
}

int32_t Player::CalculateTotalUnitsUpkeep(bool applyReserveModifier) {
    upkeepCost = 0;
    for (const std::shared_ptr<Unit>& unit : ListOfUnits) {
        // The reserve modifier can apply only in war. In peace each unit is asked without it, and
        // the sum is halved below.
        AddTo(upkeepCost, unit->GetUpkeepCost(applyReserveModifier && IsAtWar()));
    }
    if (!IsAtWar()) upkeepCost /= 2;
    return upkeepCost;
}

// The values are tenths: 5 halves what tiles bring, 20 doubles it and 30 triples it. A human gets
// 10 at any difficulty; a computer gets 5 below difficulty 2 and 30 at anything above 3.
void Player::SetDefaultIncomeModifier() {
    const int32_t difficulty = Rules::now().difficulty;
    if (!IsComputer || difficulty == 2) {
        IncomeModifier = 10;
    } else if (difficulty < 2) {
        IncomeModifier = 5;
    } else {
        IncomeModifier = difficulty == 3 ? 20 : 30;
    }
}
