/*
 * Judges a scenario by its opening position and by what happens in each round, and returns the
 * findings as sentences. NoteStart runs once before the first round and uses a walk over the map
 * to tell who can reach whom. Note runs after each round, recording which planes, ships and guns
 * gain experience and, in the early rounds only, which nations run short. List can then be called
 * at the end; it applies the thresholds and leaves the notes unchanged.
 */
#include "complaints.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"

#include <QSet>

#include <algorithm>

namespace {

constexpr int kRoundsOfShortage = 3;  // a shortage of fewer rounds is no complaint
// Armies and arms with fewer units than this are too small to judge by shares.
constexpr int kFewUnits = 4;

// An empty answer means that the unit isn't judged: convoys, supply ships, and land units other
// than artillery.
QString ArmOf(const Unit& unit) {
    if (unit.BaseType == UnitTypes::Plane) return "planes";
    if (unit.FilterType == UnitFilters::Boat) return unit.IsConvoy || unit.IsSupplyShip ? "" : "ships";
    return unit.FilterType == UnitFilters::Artillery ? "artillery" : "";
}

bool IsSpent(const Unit& unit) {
    // Being out of either one is enough. A maximum of 0 means that the unit uses none, so it can't
    // run out of it.
    return (unit.MaxAmmo > 0 && unit.CurrAmmo == 0) || (unit.MaxAutonomy > 0 && unit.CurrAutonomy == 0);
}

// What infantry can walk to from a nation's towns.
QSet<const Tile*> WalkFrom(const Player& player) {
    QSet<const Tile*> found;
    std::vector<const Tile*> open;
    const auto visit = [&](const Tile* tile) {
        static constexpr TileTypes kClosed[] = {TileTypes::SEA, TileTypes::MOUNTAIN, TileTypes::RIVER};
        if (std::ranges::find(kClosed, tile->enumType) != std::end(kClosed) || found.contains(tile)) return;
        found.insert(tile);
        open.push_back(tile);
    };
    for (const auto& tile : GameData::Instance().map->TilesTable) {
        if (tile->IsVictoryPoint && tile->OwnerName == player.Name) visit(tile.get());
    }
    while (!open.empty()) {
        const Tile* tile = open.back();
        open.pop_back();
        for (const Tile* next : tile->neighbours) visit(next);
    }
    return found;
}

}  // namespace

void Complaints::NoteStart() {
    const GameData& game = GameData::Instance();
    const auto hasTown = [&](const Player& player, auto test) {
        return std::ranges::any_of(game.map->TilesTable, [&](const auto& tile) {
            return tile->IsVictoryPoint && tile->OwnerName == player.Name && test(*tile);
        });
    };
    const auto isHarbour = [](const Tile& tile) { return tile.enumType == TileTypes::HARBOUR; };
    for (const auto& player : game.listOfPlayers) {
        if (!player->IsAtWar()) continue;
        const QSet<const Tile*> own = WalkFrom(*player);
        // A harbour counts as a way to attack any enemy, without asking where the sea leads.
        bool canAttack = hasTown(*player, isHarbour), canBeAttacked = false;
        for (const auto& enemy : game.listOfPlayers) {
            if (!player->IsAtWarWith(enemy.get())) continue;
            // One walk serves both directions: where our infantry can walk to an enemy's town, his
            // can walk back.
            const bool isNear = hasTown(*enemy, [&](const Tile& tile) { return own.contains(&tile); });
            canAttack |= isNear;
            canBeAttacked |= isNear || hasTown(*enemy, isHarbour);
        }
        const QString country = player->Country.text();
        const bool hasFleet = hasTown(*player, isHarbour);
        for (const auto& enemy : game.listOfPlayers) {
            // Only nations without a harbour are asked about single towns, since the others may
            // land troops.
            if (!player->IsAtWarWith(enemy.get()) || hasFleet) continue;
            if (hasTown(*enemy, [&](const Tile& tile) { return !own.contains(&tile); }))
                starts_ << country + " can't reach all towns of " + enemy->Country.text();
        }
        if (!canAttack) starts_ << country + " is cut off";
        if (!canBeAttacked || own.isEmpty()) starts_ << country + " can't lose";
        if (player->MoneyAmount <= 0) starts_ << country + " begins without money";
    }
}

void Complaints::Note() {
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (!player->IsAtWar()) continue;
        NoteFights(*player);
        if (GameData::Instance().map->turnCount <= early_) NoteShortages(*player);
    }
}

void Complaints::NoteFights(const Player& player) {
    for (const auto& unit : player.ListOfUnits) {
        const QString arm = ArmOf(*unit);
        if (arm.isEmpty() || unit->IsReserve) continue;
        // The first sight of a unit stores its experience, and any later change marks it as having
        // fought. The mark stays, and the record outlives the unit, so fallen units still count
        // for their arm.
        if (Record* record = units_.find(unit->ID)) {
            record->hasFought |= unit->XP != record->experience;
        } else {
            units_.insert(unit->ID, {arm + " of " + player.Faction.text(), unit->XP});
        }
    }
}

void Complaints::NoteShortages(const Player& player) {
    int units = 0, spent = 0;
    for (const auto& unit : player.ListOfUnits) {
        if (unit->IsDead || unit->IsReserve || unit->MaxMP == 0) continue;
        ++units;
        spent += IsSpent(*unit);
    }
    if (units < kFewUnits) return;
    // More than a quarter has to be spent: 3 of 8 units count, 2 of 8 don't. The counter grows by
    // one a round, and List asks for three rounds, which need not follow each other.
    if (spent * 4 > units) ++shortages_[player.Country.text() + " lacks ammunition or fuel"];
    if (player.MoneyAmount <= 0 && player.turnIncome <= 0) ++shortages_[player.Country.text() + " is broke"];
}

QStringList Complaints::List() const {
    QStringList complaints = starts_;
    for (const auto& [shortage, rounds] : shortages_) {
        if (rounds >= kRoundsOfShortage) complaints << shortage;
    }
    struct Arm {
        int units = 0, fought = 0;
    };
    OrderedMap<QString, Arm> arms;
    for (const auto& [id, unit] : units_) {
        ++arms[unit.arm].units;
        arms[unit.arm].fought += unit.hasFought;
    }
    for (const auto& [name, arm] : arms) {
        // An arm is idle if fewer than a fifth of its units ever fought: of 10 planes, 1 that
        // fought gives 5 < 10 and a complaint, while 2 give none.
        if (arm.units >= kFewUnits && arm.fought * 5 < arm.units) complaints << "idle " + name;
    }
    return complaints;
}
