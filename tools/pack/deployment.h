// Where a scenario's troops stand when it begins, and where events will put those that they bring.
#pragma once

#include "base/date.h"
#include "places.h"
#include "scenario.h"

#include <QHash>
#include <QSet>

#include <functional>
#include <memory>
#include <vector>

struct GameData;
struct Map;
struct Player;
struct Tile;
struct Unit;

class Deployment {
  public:
    // With `hasLines` armies near the enemy's land stand in line along it.
    Deployment(const Places& places, const std::vector<std::shared_ptr<Unit>>& classes, GameData& game,
               bool hasLines);

    // Puts each unit as near as possible to the army's place, on its own or an ally's ground; warns of units
    // that end up far away.
    void deploy(const Scenario::Army& army);
    void keepInReserve(const Scenario::Army& army);
    QPoint hexOf(int line, const QString& place) const { return startOf(line, place).hex; }
    // A free hex for a unit that an event will bring, which no other event uses.
    QPoint arrival(int line, const Unit& kind, const QString& place);

    // Guns that can't move by themselves are made with the vehicles or horses that tow them.
    static bool isTowed(const Unit& kind);
    static std::shared_ptr<Unit> equip(const Unit& kind);

    // Warns of a class that isn't built yet on that day.
    const Unit& classOf(int line, const QString& country, const QString& name, const Date& day) const;

  private:
    struct Start {
        QPoint hex;
        bool isAtSea;
    };
    using Fits = std::function<bool(const Tile&)>;

    Player& player(const Scenario::Army& army) const;
    Start startOf(int line, const QString& place) const;
    Tile* placeFor(const Unit& kind, QPoint from, bool isAtSea, const Player& owner);
    // A hex in the front for a land unit, if the enemy's land is near; else null.
    Tile* placeInLine(const Unit& kind, QPoint from, const Player& owner, const Fits& fits);
    // The number of steps over land from each hex to one of an enemy.
    const QHash<const Tile*, int>& rowsOf(const Player& owner);
    QPoint airfieldNear(QPoint start, const Player& player) const;
    static bool isGroundFor(const Unit& kind, const Tile& tile, bool isAtSea);
    static bool isFriendly(const Tile& tile, const Player& player);
    static bool isOpenTo(const Tile& tile, const Unit& kind, const Player& player);
    Tile* nearest(QPoint start, int range, const Fits& fits) const;
    std::shared_ptr<Unit> raise(const Unit& kind, Player& player);

    const Places& places_;
    Map& map_;
    GameData& game_;
    QHash<QString, const Unit*> classes_;
    QSet<QPoint> awaited_[2];  // hexes where events bring troops and planes
    const bool hasLines_;
    QHash<const Player*, QHash<const Tile*, int>> rows_;
    int32_t lastId_ = 1000;
};
