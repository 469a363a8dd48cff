// Finds what is wrong in a game, such as a unit that stands on two hexes.
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "monkey.h"

#include <QMap>

#include <unordered_set>

// Stops at the first unit that it meets again and names the second of its hexes. It compares
// addresses, so two units with the same name aren't mistaken for one.
QString FindUnitOnTwoHexes(const Map& map) {
    std::unordered_set<const Unit*> placed;
    for (const auto& tile : map.TilesTable) {
        for (const Unit* unit : {tile->GroundUnit.get(), tile->AirUnit.get()}) {
            if (!unit || placed.insert(unit).second) continue;
            return QString("%1 of %2, at %3, %4")
                .arg(unit->Name.text(), unit->OwnerName.text())
                .arg(tile->PosX)
                .arg(tile->PosY);
        }
    }
    return {};
}

// Counts each fault by its text instead of listing every case: three units without health give one
// entry that ends in "(3)". The map sorts by text, so the order of the list doesn't depend on the
// order of the hexes.
QStringList FindFaults(const GameData& game) {
    QMap<QString, int> faults;
    std::unordered_set<const Unit*> placed, owned;
    const auto expect = [&](bool holds, const QString& fault) {
        if (!holds) ++faults[fault];
    };
    for (const auto& tile : game.map->TilesTable) {
        for (const auto& unit : {tile->GroundUnit, tile->AirUnit}) {
            if (!unit) continue;
            expect(placed.insert(unit.get()).second, "a unit on two hexes");
            expect(unit->CurrHP > 0 && unit->MaxHP > 0, "a unit on the map without health");
            expect(!unit->IsReserve, "a unit in the reserve and on the map");
            // Both sides have to agree: a plane belongs in the air slot, and whatever isn't a
            // plane on the ground.
            expect((unit->Type == UnitTypes::Plane) == (unit == tile->AirUnit), "a unit at the wrong height");
        }
        expect(tile->OwnerName.isEmpty() || game.TryFindPlayerByName(tile->OwnerName), "a hex of nobody");
    }
    int playing = 0;
    for (const auto& player : game.listOfPlayers) {
        playing += player->IsPlaying;
        expect(player->MoneyAmount >= 0, "debts of " + player->Name.text());
        for (const auto& unit : player->ListOfUnits) {
            expect(owned.insert(unit.get()).second, "a unit of two nations");
            expect(unit->CurrHP > 0, "a dead unit in the army");
            // Needs the set that the loop over the hexes has filled, so that loop has to come
            // first. The check after this loop asks the reverse, whether each placed unit is in
            // somebody's army.
            expect(unit->IsReserve || placed.contains(unit.get()), "a unit that is nowhere");
        }
    }
    for (const Unit* unit : placed) expect(owned.contains(unit), "a unit of nobody");
    // Each flag adds 0 or 1, so both a game where nobody has the turn and one where two nations
    // have it are faults.
    expect(playing == 1, QString("%1 nations have the turn").arg(playing));
    QStringList list;
    for (auto one = faults.begin(); one != faults.end(); ++one)
        list << QString("%1 (%2)").arg(one.key()).arg(one.value());
    return list;
}
