// Nations that join the war, leave it or take another name.
#pragma once

#include "base/symbol.h"

#include <cstdint>
#include <memory>
#include <vector>

struct Player;

struct Departed {
    std::vector<std::shared_ptr<Player>> departedPlayers;  // routines that go on may still point at them
    // The nation that opened the round has left the game in its own turn: the next one goes on with the
    // round.
    bool isRoundHandedOn = false;

    static Departed& now();
};

// A new nation in its faction, at a place in the order of turns; beyond the end means last.
Player& AddPlayer(Symbol country, Symbol faction, bool isComputer, int32_t index, Symbol ideology = {});
// The nation's army goes with it, its land to an ally, else to an enemy. The record lives on while the battle
// does: it keeps its turn until that ends, and its person stays at the screen.
void RemovePlayer(Player& player);
// Its towns and events go over to the new country: else it would occupy its own land.
void TakeCountry(Player& player, Symbol country);
