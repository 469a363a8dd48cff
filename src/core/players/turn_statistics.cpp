// What a nation's turns leave for the charts and summaries.
#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/statistic.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/towns.h"

// Each counter moves to its backup and starts again from zero. A second call before anything new
// is counted would overwrite the backups with zeros.
void Player::BackupTurnStatsAndReset() {
    TurnUnitsBoughtBackup = std::exchange(TurnUnitsBought, 0);
    TurnUnitsDestroyedBackup = std::exchange(TurnUnitsDestroyed, 0);
    TurnUnitsLostBackup = std::exchange(TurnUnitsLost, 0);
    TurnMoneySpentBackup = std::exchange(TurnMoneySpent, 0);
    TurnMoneyEarnedBackup = std::exchange(TurnMoneyEarned, 0);
}

// Takes a snapshot of the nation as it stands at the call; without a map it goes under round 0.
void Player::AddTurnStats() {
    const Map* map = GameData::Instance().map.get();
    const auto round = Saturate<uint16_t>(map ? map->turnCount : 0);
    const auto stat = std::make_shared<Statistic>();
    stat->NumberOfUnits = Saturate<int16_t>(CountOurUnits());
    stat->MoneyAmount = MoneyAmount;
    stat->ManpowerAmount = GetFieldedManpower();
    stat->RealisticManpowerAmount = ManpowerAvailable;
    stat->IncomeAmount = baseIncome;
    // HighCommandPoints can be negative, while this field holds 0 to 255, so the value is fitted
    // to it rather than cast.
    stat->HQpointsAMount = Saturate<uint8_t>(HighCommandPoints);
    stat->VPsAmount = Saturate<int16_t>(CountOurVPs());
    CountUnitTypesForStatistic(*stat);
    Stats.insert(round, stat);  // the first record of a round stays
}

// Reserves are left out here as in CountUnitTypesForStatistic, so that both speak of the same
// units.
int32_t Player::CountOurUnits() const {
    return static_cast<int32_t>(std::count_if(ListOfUnits.begin(), ListOfUnits.end(),
                                              [](const auto& unit) { return !unit->IsReserve; }));
}

// Towns are matched by the owner's name, not by country.
int32_t Player::CountOurVPs() const {
    const auto& points = Towns::now().victoryPoints;
    return static_cast<int32_t>(std::count_if(points.begin(), points.end(),
                                              [this](const Tile* town) { return town->OwnerName == Name; }));
}

// Adds to what the record already holds, so it needs a fresh one. The tests are independent: a
// unit may count under several figures or under none, and they need not add up to NumberOfUnits.
void Player::CountUnitTypesForStatistic(Statistic& stat) const {
    for (const std::shared_ptr<Unit>& unit : ListOfUnits) {
        if (unit->IsReserve) continue;
        // Ships, planes and tanks without movement points aren't counted, but artillery and
        // infantry are. An armoured train isn't counted as a tank even when its type says so.
        const bool canMove = unit->MaxMP != 0;
        AddTo(stat.ShipsNumber, canMove && unit->FilterType == UnitFilters::Boat);
        AddTo(stat.PlanesNumber, canMove && unit->Type == UnitTypes::Plane);
        AddTo(stat.ArtilleryNumber, unit->FilterType == UnitFilters::Artillery);
        AddTo(stat.TanksNumber, canMove && unit->Type == UnitTypes::Tank && !unit->IsArmouredTrain);
        AddTo(stat.InfantryNumber, unit->FilterType == UnitFilters::Infantry);
    }
}
