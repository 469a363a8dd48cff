// The catalogue of units is asked thousands of times a turn; a scenario's start renews every unit.
#include "battle/combat/damage_breakdown.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/tile.h"
#include "measurement.h"

namespace {

// Times the catalogue of unit classes, the making and renewing of units, and the working out of
// shots. MeasureUnits makes an army from the classes, puts it into the shared game data as the
// units of a single player, and lends one infantry unit of it to MeasureShots.
constexpr size_t kArmySize = 2000;

using Units = std::vector<std::shared_ptr<Unit>>;

// Steps through the classes by sevens: with 100 of them it takes 0, 7, 14 and so on, and reaches
// each one as long as their number is no multiple of 7. The list must not be empty, for its size
// is a divisor.
Units MakeArmy(const Units& classes) {
    Units army;
    while (army.size() < kArmySize) {
        const Unit& kind = *classes[army.size() * 7 % classes.size()];
        army.push_back(Utils::GenerateNewUnit(kind.Name, kind.Country));
        Unit& unit = *army.back();
        // The unit is in the army already, so the first one counts as 1 and gets level 2; levels
        // run from 1 to 5.
        unit.Lvl = uint8_t(1 + army.size() % 5);
        unit.IsMotorized = unit.Type == "Infantry" && army.size() % 3 == 0;
    }
    return army;
}

// Two units on neighbouring hexes.
void MeasureShots(Report& report, const std::shared_ptr<Unit>& attacker,
                  const std::shared_ptr<Unit>& target) {
    Tile tiles[2];
    TileGO hexes[2];
    UnitGO counters[2];
    const std::shared_ptr<Unit> units[] = {attacker, target};
    for (int i = 0; i < 2; ++i) {
        hexes[i].tile = &tiles[i];
        hexes[i].groundUnitGO = &counters[i];
        tiles[i].tileGO = &hexes[i];
        tiles[i].neighbours.push_back(&tiles[1 - i]);
        counters[i].unit = units[i];
        counters[i].tileGO = &hexes[i];
        units[i]->unitGO = &counters[i];
    }
    report.time("10,000 shots worked out", 10, [&] {
        for (int i = 0; i < 10'000; ++i) GetPotentialDamage(*attacker, &counters[1]);
    });
    // The units outlive the counters on this stack, so they must not keep pointing to them.
    for (const auto& unit : units) unit->unitGO = nullptr;
}

void MeasureUnits(Report& report) {
    const Units classes = Utils::GetAllUnits(false);
    report.value("classes", double(classes.size()), "");
    report.time("list all classes", 1, [] { Utils::GetAllUnits(false); });
    Units army = MakeArmy(classes);
    GameData& game = GameData::Instance();
    game.listOfPlayers = {std::make_shared<Player>()};
    game.listOfPlayers.front()->ListOfUnits = army;
    const Unit& last = *classes.back();
    report.time("make 1,000 units", 5, [&] {
        for (int i = 0; i < 1000; ++i) Utils::GenerateNewUnit(last.Name, last.Country);
    });
    report.time("bring 2,000 units up to date", 100, [&] {
        for (const std::shared_ptr<Unit>& unit : army) Utils::UpdateUnitStatsOnTurnOne(*unit, Opening::New);
    });
    const auto infantry = std::find_if(army.begin(), army.end(), [](const std::shared_ptr<Unit>& unit) {
        return unit->Type == "Infantry" && unit->SoftDamage > 0;
    });
    // The target is a copy, since each of the two needs a counter of its own and a unit has only
    // one unitGO.
    MeasureShots(report, *infantry, (*infantry)->Clone(true));
    game.ResetData();
}

const Measurement kUnitClasses("units", "the shipped classes and an army of 2,000", MeasureUnits);

}  // namespace
