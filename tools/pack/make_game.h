// The game made from a scenario's source and its base map.
#pragma once

#include "base_map.h"
#include "scenario.h"
#include "tile_table.h"

#include <memory>
#include <vector>

struct GameData;
struct Unit;

// Throws a SourceError when the source can't be followed on this map.
std::unique_ptr<GameData> MakeGame(const Scenario& scenario, const BaseMap& base, const TileTable& table,
                                   const std::vector<std::shared_ptr<Unit>>& classes);

// Makes the game a scenario of a campaign, led by the campaign's nation. May be called again for the next
// campaign.
void JoinCampaign(GameData& game, const Scenario::Campaign& campaign);
