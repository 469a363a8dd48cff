// What the devices of a room know to be the same. Single calls show peers what happens. Everything else that
// has changed is told as a whole at the end of a turn or an event, so nothing is lost because nobody thought
// of a call for it.
#pragma once

#include "base/symbol.h"

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

struct Player;
struct Tile;

// A copy of the nation without its units, to tell peers of the rest.
std::shared_ptr<Player> WithoutArmy(const Player& player);

class Agreement {
  public:
    Agreement() = default;         // on nothing yet
    static Agreement Now();        // empty outside a room
    static Agreement OnNations();  // and their units; hexes are told of as they change
    static Agreement OnNationsAndTowns();
    static Agreement OnHexes();  // and on nothing else: a turn goes on whose beginning is unknown here

    // Tells what has changed since then. The nation `last` is told last, changed or not.
    void TellChanges(const Player* last = nullptr) const;

  private:
    void NoteHexes(bool onlyTowns);

    std::unordered_map<int32_t, uint64_t> units_;
    std::unordered_map<Symbol, uint64_t> players_;
    std::unordered_map<Symbol, std::vector<int32_t>> orders_;  // of each nation's units
    std::vector<std::pair<const Tile*, uint64_t>> hexes_;
    uint64_t events_ = 0;
    uint64_t moment_ = 0;
};
