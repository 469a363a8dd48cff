// A tiny battle scene: hexes and units have their counters, nations are at war.
//
//     Battlefield field(5, 5);
//     Unit& tank = field.put("Germany", Kinds::Tank(), 2, 2);
#pragma once

#include "battle/map_go.h"
#include "board/board.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/settings/player_settings.h"
#include "core/settings/rules.h"
#include "host/host.h"
#include "host/scenes.h"
#include "support/world.h"
#include "ui/battle/story/briefing.h"

// Units of level 1 with full health, ammunition, fuel and movement, and an attack of 20 on everything.
namespace Kinds {

inline Unit Any(const char* type, const char* filterType) {
    Unit unit;
    unit.Name = "Alpha";
    unit.Type = unit.BaseType = type;
    unit.FilterType = filterType;
    unit.Lvl = 1;
    unit.MaxHP = unit.CurrHP = unit.BaseMaxHP = 100;
    unit.MaxMP = unit.CurrMP = unit.BaseMaxMP = 4;
    unit.MaxAmmo = unit.CurrAmmo = unit.BaseMaxAmmo = 10;
    unit.MaxAutonomy = unit.CurrAutonomy = unit.BaseMaxAutonomy = 40;
    unit.SoftDamage = unit.HardDamage = unit.AirDamage = 20;
    unit.BaseSoftDamage = unit.BaseHardDamage = unit.BaseAirDamage = 20;
    unit.Range = unit.BaseRange = 1;
    unit.Visibility = unit.BaseVisibility = 2;
    unit.ActionPoints = 2;
    unit.Morale = 60;
    unit.SupplyPercentage = 100;
    return unit;
}
inline Unit Infantry() {
    return Any("Infantry", "FilterInfantry");
}
inline Unit Tank() {
    return Any("Tank", "FilterTank");
}
inline Unit Gun() {
    return Any("Artillery", "FilterArtillery");
}
inline Unit Plane() {
    return Any("Plane", "FilterFighter");
}
inline Unit Ship() {
    Unit ship = Any("Boat", "FilterBoat");
    ship.CanAttackShips = true;
    return ship;
}

}  // namespace Kinds

class Battlefield : public World {
  public:
    Battlefield(int columns, int rows) : World(columns, rows) {
        PlayerSettings::Instance() = PlayerSettings();
        Host::Reset();
        Scenes::Load(Scene::Game);
        Host::Frame(0);
        BriefingPanel::instance->Start();
        PlayerSettings::Instance() = PlayerSettings();
        map().Date = Date(1941, 6, 22);
    }
    ~Battlefield() {
        Host::Reset();
        PlayerSettings::Instance() = PlayerSettings();
    }

    Unit& put(const char* owner, const Unit& kind, int column, int row) {
        nation(owner);
        auto unit = std::make_shared<Unit>(kind);
        Tile& tile = at(column, row);
        const bool isPlane = unit->Type == "Plane";
        (isPlane ? tile.AirUnit : tile.GroundUnit) = unit;
        unit->ID = ++lastId_ + 1000;
        unit->OwnerPlayer = &player(owner);
        unit->OwnerName = owner;
        player(owner).ListOfUnits.push_back(unit);
        MapGO::instance->RespawnPlayerUnits(*tile.tileGO, unit, Opening::New);
        return *unit;
    }
    void war(const char* a, const char* b) {
        nation(a).nation(b);
        relate(player(a).PlayersAtWar, b);
        relate(player(b).PlayersAtWar, a);
    }
    void alliance(const char* a, const char* b) {
        nation(a).nation(b);
        relate(player(a).AlliedPlayers, b);
        relate(player(b).AlliedPlayers, a);
    }
    void policy(const char* owner, Policies::Type type) {
        Rules::now().policies = true;
        auto policy = std::make_shared<Policy>();
        policy->Type = type;
        player(owner).ListActivePolicies.push_back(policy);
    }

  private:
    static void relate(std::optional<OrderedSet<Symbol>>& relations, const char* name) {
        if (!relations) relations.emplace();
        relations->insert(name);
    }

    int32_t lastId_ = 0;
};
