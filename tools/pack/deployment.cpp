#include "deployment.h"

#include "base_map.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "units/unit.h"

#include <QSet>
#include <queue>

#include <stdexcept>

namespace {

class Deployer {
  public:
    Deployer(const BaseMap& base, const std::vector<std::shared_ptr<Unit>>& classes, GameData& game)
        : base_(base), map_(*game.map), game_(game) {
        for (const auto& unit : classes)
            classes_.insert(unit->Country.text() + '/' + unit->Name.text(), unit.get());
        spreadTerritory();
    }

    void deploy(const Scenario::Army& army) {
        const auto fail = [&army](const QString& reason) {
            throw std::runtime_error(QString("line %1: %2").arg(army.line).arg(reason).toStdString());
        };
        Player* player = nullptr;
        for (const auto& one : game_.listOfPlayers) {
            if (one->Country == army.country) player = one.get();
        }
        if (!player) fail(army.country + " doesn't play");
        const QPoint start = placeOf(army.place);
        if (start.x() < 0) fail("no place " + army.place);
        for (const auto& [count, name] : army.units) {
            const Unit* kind = classes_.value(army.country + '/' + name);
            if (!kind) fail(army.country + " has no " + name);
            for (int i = 0; i < count; ++i) {
                Tile* tile = nearest(start, *kind, *player);
                if (!tile) fail("no room left around " + army.place + " for " + name);
                place(*kind, *player, *tile);
            }
        }
    }

  private:
    // As the running game will see it.
    void spreadTerritory() {
        for (const auto& tile : map_.TilesTable) {
            tile->SetRuntimeOptimizations();
            tile->ownerPlayer = tile->terrainOwner = game_.TryFindPlayerByName(tile->OwnerName);
        }
        Utils::GetAllTilesNeighbours(map_);
        map_.SpreadTerritory();
    }

    QPoint placeOf(const QString& place) const {
        const QStringList parts = place.split(',');
        if (parts.size() == 2) {
            const QPoint at(parts[0].toInt(), parts[1].toInt());
            return map_.TilesTable.contains(at.x(), at.y()) ? at : QPoint(-1, -1);
        }
        for (const auto& town : base_.towns) {
            if (town.name == place) return town.hex;
        }
        return {-1, -1};
    }

    bool fits(const Unit& kind, const Player& player, QPoint at) const {
        const Tile& tile = *map_.TilesTable.at(at.x(), at.y());
        const bool own = tile.terrainOwner == &player;
        if (kind.Type == "Plane") return !tile.AirUnit && own && tile.Type != "Sea";
        if (tile.GroundUnit) return false;
        if (kind.Type == "Boat")
            return (tile.Type == "Sea" && tile.Name != "Lake") || (tile.Type == "Harbour" && own);
        if (!own || tile.Type == "Sea" || tile.Type == "River") return false;
        return tile.Type != "Mountain" || kind.IsMountaineer;
    }

    Tile* nearest(QPoint start, const Unit& kind, const Player& player) const {
        QSet<QPoint> seen{start};
        std::queue<QPoint> open({start});
        for (int looked = 0; !open.empty() && looked < 4000; open.pop(), ++looked) {
            const QPoint at = open.front();
            if (fits(kind, player, at)) return map_.TilesTable.at(at.x(), at.y()).get();
            for (int side = 0; side < 6; ++side) {
                const QPoint next = HexLayout::Neighbour(at.x(), at.y(), side);
                if (!map_.TilesTable.contains(next.x(), next.y()) || seen.contains(next)) continue;
                seen.insert(next);
                open.push(next);
            }
        }
        return nullptr;
    }

    // Who tows its guns with them; horses do it for all others.
    static bool hasLorries(Symbol country) {
        return country == "Great Britain" || country == "USA" || country == "Canada" ||
               country == "Australia" || country == "New Zealand";
    }

    void place(const Unit& kind, Player& player, Tile& tile) {
        auto unit = std::make_shared<Unit>(kind);
        unit->ID = ++lastId_;
        unit->OwnerName = player.Name;
        unit->Morale = 80;
        unit->ActionPoints = 2;
        const bool towed = (unit->Type == "Artillery" || unit->Type == "AA") && unit->MaxMP == 1;
        if (towed) (hasLorries(kind.Country) ? unit->IsMotorized : unit->IsHorsed) = true;
        player.ListOfUnits.push_back(unit);
        (unit->Type == "Plane" ? tile.AirUnit : tile.GroundUnit) = unit;
    }

    const BaseMap& base_;
    Map& map_;
    GameData& game_;
    QHash<QString, const Unit*> classes_;
    int32_t lastId_ = 1000;
};

}  // namespace

void Deploy(const Scenario& scenario, const BaseMap& base, const std::vector<std::shared_ptr<Unit>>& classes,
            GameData& game) {
    Deployer deployer(base, classes, game);
    for (const auto& army : scenario.armies) deployer.deploy(army);
}
