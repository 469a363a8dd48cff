// Nations that join the war, leave it or take another name.
#pragma once

#include "base/symbol.h"

#include <cstdint>
#include <memory>
#include <vector>

struct Player;

struct Departed {
    std::vector<std::shared_ptr<Player>> departedPlayers;  // what goes on may still point at them
    // Who opened the round has left the game in his own turn: the next nation goes on with it.
    bool isRoundHandedOn = false;

    static Departed& now();
};

// A new nation in its faction, at a place in the order of turns; beyond the end means last.
Player& AddPlayer(Symbol country, Symbol faction, bool isComputer, int32_t index, Symbol ideology = {});
// Its army goes with it, its land to an ally, else to an enemy. The record lives on while the battle does: it
// keeps its turn until that ends, and its person stays at the screen.
void RemovePlayer(Player& player);
// Towns and events know a nation by its country: else it would occupy its own land.
void TakeCountry(Player& player, Symbol country);
