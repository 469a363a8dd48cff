// The computer plays the Soviet Union, at war with Finland, on ground drawn as text.
#pragma once

#include "ai/ai.h"
#include "ai/phases.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/world/towns.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>

inline Unit With(Unit unit, const std::function<void(Unit&)>& change) {
    change(unit);
    return unit;
}

class Opponent : public DrawnField {
  public:
    explicit Opponent(const Drawing& rows) : DrawnField(rows) {
        war("Soviet Union", "Finland");
        us().IsComputer = enemy().IsComputer = true;
        us().Faction = "Communists";
        enemy().Faction = "Allies";
        us().MoneyAmount = 1000;
        Turn::now().currPlayer = situation().player = &us();
        for (const auto& tile : map().TilesTable) tile->terrainOwner = &us();
        RefreshAlliancesAndWarsForCurrentPlayers();
    }

    Player& us() { return player("Soviet Union"); }
    Player& enemy() { return player("Finland"); }
    Unit& ours(const Unit& kind, char place) { return put("Soviet Union", kind, place); }
    Unit& theirs(const Unit& kind, char place) { return put("Finland", kind, place); }
    void town(char place, Player& owner) {
        Tile& tile = hex(place);
        tile.IsVictoryPoint = tile.Capturable = true;
        tile.ownerPlayer = tile.terrainOwner = &owner;
        tile.OwnerName = owner.Name;
        UpdateVpsList();
        GatherEnemyVictoryPoints(situation());
    }
    Situation& situation() { return AI::instance->situation; }
};
