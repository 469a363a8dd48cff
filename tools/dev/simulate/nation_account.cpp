/*
 * Counts a nation's units and prints one row of its money, losses and forces, under column titles
 * that come from a separate call.
 */
#include "nation_account.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

#include <array>
#include <cstdio>

void PrintAccountHead() {
    std::puts("round date       towns  money income   spent  lost killed | land planes ships | in reserve");
}

void PrintAccount(const Player& nation) {
    std::array<int, 3> fielded{};  // land, planes, ships
    int reserve = 0;
    for (const auto& unit : nation.ListOfUnits) {
        const bool isPlane = unit->Type == UnitTypes::Plane, isShip = unit->Type == UnitTypes::Boat;
        // A unit in reserve counts there whatever its type; a fielded one that is neither plane
        // nor ship counts as land.
        ++(unit->IsReserve ? reserve : fielded[isPlane ? 1 : isShip ? 2 : 0]);
    }
    const Map& map = *GameData::Instance().map;
    std::printf("%5d %s %5d %6d %6d %7d %5d %6d | %4d %6d %5d | %10d\n", map.turnCount,
                qPrintable(map.Date.toIsoText()), nation.CountOurVPs(), nation.MoneyAmount, nation.turnIncome,
                nation.TotalMoneySpent, nation.TotalUnitsLost, nation.TotalUnitsDestroyed, fielded[0],
                fielded[1], fielded[2], reserve);
    // Rows show up at once even in a redirected output, and survive a later abort.
    std::fflush(stdout);
}
