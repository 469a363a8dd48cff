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
// Takes the nation out of the game with its army. Its land goes to an ally, else to an enemy. The nation's
// record stays until the battle closes: a turn that the nation has goes on to its end, and its player stays
// at the screen.
void RemovePlayer(Player& player);
// The nation becomes another country. Its towns and events do too: else it would occupy its own land.
void TakeCountry(Player& player, Symbol country);
