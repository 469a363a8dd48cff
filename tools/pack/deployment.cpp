#include "deployment.h"

#include "battle/moves/passage.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/database.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"

#include <queue>

namespace {

// Whether a train can leave this hex: without a line beside it the train would be stuck for good.
bool IsOnLine(const Tile& tile) {
    return HasTracks(tile) && std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                                          [](const Tile* next) { return next->Railroad; });
}

constexpr int kAnywhere = 40;  // hexes from its place that a unit may be put at all
constexpr int kFar = 6;        // hexes from its place at which the packer warns
constexpr int kNear = 3;       // where an army finds room in the open
constexpr int kArrival = 8;    // in hexes, for units that events bring later
constexpr int kDeepest = 6;    // rows of a front, the first beside the enemy's land
constexpr int kFrontage = 5;   // hexes to each side of its place that an army holds of it

// Whether a nation's guns are towed by lorries; those of all others are drawn by horses.
bool HasLorries(Symbol country) {
    return country == "Great Britain" || country == "USA" || country == "Canada" || country == "Australia" ||
           country == "New Zealand";
}

// Infantry that stands in a town stays to hold it. One unit does that; the others camp outside, ready to
// march.
bool TakesTheField(const Unit& kind) {
    return kind.FilterType == "FilterInfantry" && kind.MaxMP > 3 && !kind.IsCommander;
}

// The row of the front in which a unit fights best; 0 for units that don't stand at a front.
int RowOf(const Unit& kind) {
    if (kind.FilterType == "FilterArtillery" && kind.Range > 1) return 2;
    if (kind.IsCommander || kind.IsEngineers || kind.MaxMP == 0) return 0;
    if (kind.Type == "Tank" || TakesTheField(kind)) return 1;
    return kind.FilterType == "FilterAntitank" ? 2 : 0;
}

// Whether the gun could move away again: around some hexes all ground is marsh, or costs more than the gun's
// team can pull in a day.
bool CanLeave(const Tile& tile, const Unit& gun) {
    const Passage passage(gun, Passage::For::Reach);
    return std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                       [&](const Tile* next) { return passage.IsOpen(*next) && next->MPCost <= gun.MaxMP; });
}

// A unit that never moves would keep all others out of a port or an airfield, or off a bridge.
bool ClosesForGood(const Unit& kind, const Tile& tile) {
    return kind.MaxMP == 0 && (tile.Type == "Harbour" || tile.Type == "Airport" || tile.Bridge);
}

int Distance(QPoint from, QPoint to) {
    return Utils::GetAxialDistance(Utils::ConvertToAxial(from.x(), from.y()),
                                   Utils::ConvertToAxial(to.x(), to.y()));
}

}  // namespace

Deployment::Deployment(const Places& places, const std::vector<std::shared_ptr<Unit>>& classes,
                       GameData& game, bool hasLines)
    : places_(places), map_(*game.map), game_(game), hasLines_(hasLines) {
    for (const auto& unit : classes)
        classes_.insert(unit->Country.text() + '/' + unit->Name.text(), unit.get());
    // The running game will see the map in the same way.
    for (const auto& tile : map_.TilesTable) {
        tile->SetRuntimeOptimizations();
        tile->ownerPlayer = tile->terrainOwner = game_.TryFindPlayerByName(tile->OwnerName);
    }
    Utils::GetAllTilesNeighbours(map_);
    map_.territory.Spread(map_);
}

void Deployment::deploy(const Scenario::Army& army) {
    Player& owner = player(army);
    const Start start = startOf(army.line, army.place);
    for (const auto& [count, name] : army.units) {
        const Unit& kind = classOf(army.line, army.country, name, map_.Date);
        const bool isPlane = kind.Type == "Plane";
        const QPoint from = isPlane ? airfieldNear(start.hex, owner) : start.hex;
        const bool isAtSea = start.isAtSea && from == start.hex;
        for (int i = 0; i < count; ++i) {
            Tile* tile =
                army.isAhead ? map_.FindTile(from.x(), from.y()) : placeFor(kind, from, isAtSea, owner);
            if (tile && army.isAhead && tile->GroundUnit) tile = nullptr;
            if (!tile) throw SourceError(army.line, "no room around " + army.place + " for " + name);
            const int distance = Distance(start.hex, {tile->PosX, tile->PosY});
            if (distance >= kFar) {
                Warn(QString("%1:%2: %3 stands %4 hexes from %5")
                         .arg(map_.ScenarioName)
                         .arg(army.line)
                         .arg(name)
                         .arg(distance)
                         .arg(army.place));
            }
            const auto unit = raise(kind, owner);
            if (army.health < 100) {
                unit->HPmodifierOnScenarioStart = uint8_t(army.health);
                unit->NoEntrenchmentTurn1 = true;
            }
            unit->IsCoreUnit = army.isCore;
            if (army.isAsleep) unit->AsleepState = AsleepStates::SLEEP;
            unit->IsDefensive = army.isWaiting;
            (isPlane ? tile->AirUnit : tile->GroundUnit) = unit;
        }
    }
}

Tile* Deployment::placeFor(const Unit& kind, QPoint from, bool isAtSea, const Player& owner) {
    const auto gun = isTowed(kind) && !isAtSea ? equip(kind) : nullptr;
    const auto fits = [&](const Tile& tile) {
        const bool isFree = !(kind.Type == "Plane" ? tile.AirUnit : tile.GroundUnit);
        return isFree && isGroundFor(kind, tile, isAtSea) &&
               (tile.Type == "Sea" || isOpenTo(tile, kind, owner));
    };
    const auto suits = [&](const Tile& tile) {
        return fits(tile) && !ClosesForGood(kind, tile) && (!gun || CanLeave(tile, *gun));
    };
    const auto isInTheOpen = [&](const Tile& tile) {
        return suits(tile) && (!tile.IsVictoryPoint || QPoint(tile.PosX, tile.PosY) == from);
    };
    if (Tile* const post = isAtSea ? nullptr : placeInLine(kind, from, owner, isInTheOpen)) return post;
    const bool camps = !isAtSea && (TakesTheField(kind) || kind.Type == "Tank");
    Tile* const camp = camps ? nearest(from, kNear, isInTheOpen) : nullptr;
    if (camp) return camp;
    Tile* const place = nearest(from, kFar - 1, suits);
    return place ? place : nearest(from, kAnywhere, fits);  // on small islands
}

Tile* Deployment::placeInLine(const Unit& kind, QPoint from, const Player& owner, const Fits& fits) {
    const int row = RowOf(kind);
    Tile* const town = map_.FindTile(from.x(), from.y());
    if (!hasLines_ || row == 0 || !rowsOf(owner).contains(town)) return nullptr;
    if (town->IsVictoryPoint && TakesTheField(kind) && fits(*town)) return town;
    constexpr int kWayForRow = 3;  // a unit rather stands so many hexes further away than in the wrong row
    Tile* best = nullptr;
    int lowest = 0;
    for (Tile* tile : Utils::GetAllTilesInRadiusAround(map_, *town, kFrontage)) {
        const int depth = rowsOf(owner).value(tile);
        if (depth == 0 || tile->IsVictoryPoint || !fits(*tile)) continue;
        const int cost = Distance(from, {tile->PosX, tile->PosY}) + kWayForRow * std::abs(depth - row);
        if (best && cost >= lowest) continue;
        best = tile;
        lowest = cost;
    }
    return best;
}

const QHash<const Tile*, int>& Deployment::rowsOf(const Player& owner) {
    if (const auto known = rows_.constFind(&owner); known != rows_.constEnd()) return *known;
    QHash<const Tile*, int>& rows = rows_[&owner];
    const auto isLand = [](const Tile& tile) { return tile.Type != "Sea" && tile.Type != "Mountain"; };
    std::vector<const Tile*> last, next;
    for (const auto& tile : map_.TilesTable) {
        const Player* const holder = tile->terrainOwner;
        if (holder && isLand(*tile) && owner.PlayersAtWar->contains(holder->Name)) last.push_back(tile.get());
    }
    for (int row = 1; row <= kDeepest; ++row) {
        next.clear();
        for (const Tile* from : last) {
            for (const Tile* tile : from->neighbours) {
                if (!isLand(*tile) || !isFriendly(*tile, owner) || rows.contains(tile)) continue;
                rows[tile] = row;
                next.push_back(tile);
            }
        }
        last.swap(next);
    }
    return rows;
}

void Deployment::keepInReserve(const Scenario::Army& army) {
    Player& owner = player(army);
    for (const auto& [count, name] : army.units) {
        const Unit& kind = classOf(army.line, army.country, name, map_.Date);
        for (int i = 0; i < count; ++i) raise(kind, owner)->IsReserve = true;
    }
}

QPoint Deployment::arrival(int line, const Unit& kind, const QString& place) {
    const bool isPlane = kind.Type == "Plane";
    const Start start = startOf(line, place);
    const Player* holder = map_.FindTile(start.hex.x(), start.hex.y())->terrainOwner;
    QSet<QPoint>& awaited = awaited_[isPlane];
    const Tile* tile = nearest(start.hex, kArrival, [&](const Tile& tile) {
        const bool isFree = !(isPlane ? tile.AirUnit : tile.GroundUnit) && tile.Type != "Harbour";
        return isFree && !ClosesForGood(kind, tile) && !awaited.contains({tile.PosX, tile.PosY}) &&
               isGroundFor(kind, tile, start.isAtSea && !isPlane) &&
               (tile.Type == "Sea" || tile.terrainOwner == holder);
    });
    if (!tile) throw SourceError(line, "no room will be around " + place + " for " + kind.Name.text());
    const QPoint hex(tile->PosX, tile->PosY);
    awaited.insert(hex);
    return hex;
}

const Unit& Deployment::classOf(int line, const QString& country, const QString& name,
                                const Date& day) const {
    const Unit* kind = classes_.value(country + '/' + name);
    if (!kind) throw SourceError(line, country + " has no " + name);
    if (Date(kind->ProductionYear, kind->ProductionMonth, 1) > day)
        Warn(QString("%1:%2: %3 isn't built yet").arg(map_.ScenarioName).arg(line).arg(name));
    return *kind;
}

Player& Deployment::player(const Scenario::Army& army) const {
    Player* player = game_.TryFindPlayerByCountry(army.country);
    if (!player) throw SourceError(army.line, army.country + " doesn't play");
    return *player;
}

Deployment::Start Deployment::startOf(int line, const QString& place) const {
    const QList<const Place*> town = places_.of(place);
    if (!town.isEmpty()) return {town.first()->hex, false};
    const QStringList parts = place.split(',');
    const Tile* tile = parts.size() == 2 ? map_.FindTile(parts[0].toInt(), parts[1].toInt()) : nullptr;
    if (!tile) throw SourceError(line, "no place " + place);
    return {{tile->PosX, tile->PosY}, tile->Type == "Sea" && tile->Name != "Lake"};
}

QPoint Deployment::airfieldNear(QPoint start, const Player& player) const {
    const Tile* airfield = nearest(
        start, 3, [&player](const Tile& tile) { return tile.Type == "Airport" && isFriendly(tile, player); });
    return airfield ? QPoint(airfield->PosX, airfield->PosY) : start;
}

bool Deployment::isGroundFor(const Unit& kind, const Tile& tile, bool isAtSea) {
    // Not on sea hexes that are victory points, where reinforcements arrive: units that begin there are
    // asleep.
    const bool isSea = tile.Type == "Sea" && tile.Name != "Lake" && !tile.IsVictoryPoint;
    if (kind.Type == "Boat") return isSea || tile.Type == "Harbour";
    if (kind.IsPontoonBridge) return tile.Type == "River";
    if (isAtSea && kind.Type == "Plane") return isSea && tile.GroundUnit;  // planes fly above the fleet
    if (isAtSea) return isSea;                                             // land units are on ships
    if (tile.Type == "Sea") return false;
    if (kind.IsArmouredTrain) return IsOnLine(tile);
    return kind.Type == "Plane" || (tile.Type != "River" && (tile.Type != "Mountain" || kind.IsMountaineer));
}

bool Deployment::isFriendly(const Tile& tile, const Player& player) {
    return tile.terrainOwner && player.IsAlliedWith(tile.terrainOwner);
}

bool Deployment::isOpenTo(const Tile& tile, const Unit& kind, const Player& player) {
    if (isFriendly(tile, player)) return true;
    // A bridge over a river on the border may begin on the near bank.
    return kind.IsPontoonBridge && std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                                               [&](const Tile* bank) { return isFriendly(*bank, player); });
}

Tile* Deployment::nearest(QPoint start, int range, const Fits& fits) const {
    QSet<QPoint> seen{start};
    std::queue<QPoint> open({start});
    for (; !open.empty(); open.pop()) {
        const QPoint at = open.front();
        Tile* tile = map_.FindTile(at.x(), at.y());
        if (fits(*tile)) return tile;
        for (int side = 0; side < 6; ++side) {
            const QPoint next = HexLayout::Neighbour(at.x(), at.y(), side);
            if (!map_.FindTile(next.x(), next.y()) || seen.contains(next) || Distance(start, next) > range)
                continue;
            seen.insert(next);
            open.push(next);
        }
    }
    return nullptr;
}

bool Deployment::isTowed(const Unit& kind) {
    return (kind.Type == "Artillery" || kind.Type == "AA") && kind.MaxMP == 1;
}

std::shared_ptr<Unit> Deployment::equip(const Unit& kind) {
    auto unit = std::make_shared<Unit>(kind);
    unit->Morale = 80;
    unit->ActionPoints = 2;
    if (isTowed(kind)) {
        (HasLorries(kind.Country) ? Database::motorizedOption() : Database::horseTowedOption()).Apply(*unit);
        unit->CalculateAndSetUnitPrice();
    }
    return unit;
}

std::shared_ptr<Unit> Deployment::raise(const Unit& kind, Player& player) {
    auto unit = equip(kind);
    unit->ID = ++lastId_;
    unit->OwnerName = player.Name;
    player.ListOfUnits.push_back(unit);
    return unit;
}
