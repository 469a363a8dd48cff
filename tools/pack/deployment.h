// Puts a scenario's armies on its map.
#pragma once

#include "scenario.h"

struct BaseMap;

// Each unit takes the nearest hex to its army's place where it can stand: land in its own hands, water for
// ships, the sky over land for planes. Throws std::runtime_error when a class, a place or the room is
// missing.
void Deploy(const Scenario& scenario, const BaseMap& base, const std::vector<std::shared_ptr<Unit>>& classes,
            GameData& game);
