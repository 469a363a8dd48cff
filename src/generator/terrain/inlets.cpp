/*
 * Carves arms of the sea into the land. Sides of the map are served first, in random order;
 * further inlets then start anywhere along the border until the requested number of tries is used
 * up. For each inlet a low seed near the edge is chosen, then a target inland, and a winding walk
 * between them turns hexes into water. Because the walks change the terrain that later searches
 * read, each inlet affects the next ones, and so does the order of random draws.
 */
#include "generator/terrain/inlets.h"

#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/surroundings.h"
#include "generator/terrain/border_side.h"
#include "generator/terrain/noise.h"
#include "generator/terrain/steps.h"
#include "generator/terrain_words.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <span>
#include <utility>

namespace {

// Keeps the scores below free of integer arithmetic.
float Number(int32_t count) {
    return static_cast<float>(count);
}

// Where an inlet may begin: low ground, on a side of the map away from its corners.
Tile* FindBestSeaSeedForSide(ScenarioGenerationContext& context, CoastlineBorderSide side) {
    BestTile best;
    for (const auto& tile : context.Tiles) {
        if (GetDistanceFromBorderSide(context.Map, *tile, side) > 1) continue;
        const int32_t fromCorner = GetDistanceToPerpendicularBorder(context.Map, *tile, side);
        const bool isWater = IsWaterTile(*tile);
        // A water hex must still have two hexes of open land around it, or there would be little
        // to carve into.
        if (fromCorner < 1 || (isWater ? CountOpenLand(context.Map, *tile, 1) < 2 : !CanBecomeWater(*tile)))
            continue;
        // Other things being equal, land beats water below an elevation of about 0.73. At 0.2 land
        // gets 0.72 * 0.8 = 0.576, water 0.42 * 0.8 + 0.08 = 0.416.
        best.Offer(*tile, (isWater ? 0.42f : 0.72f) * (1 - context.Elevation[*tile]) +
                              0.03f * Number(CountOpenLand(context.Map, *tile, 2)) +
                              0.22f * SampleNoise(context, *tile, 0.08f, 509.3f) +
                              0.06f * Number(std::min(fromCorner, 4)) + (isWater ? 0.08f : 0) +
                              0.1f * context.NextFloat());
    }
    return best;
}

// Unlike the search for one side, this takes land hexes alone and does not mind corners.
Tile* FindBestSeaSeed(ScenarioGenerationContext& context) {
    BestTile best;
    for (const auto& tile : context.Tiles) {
        if (context.GetDistanceToMapBorder(*tile) > 1 || IsWaterTile(*tile)) continue;
        best.Offer(*tile, 0.72f * (1 - context.Elevation[*tile]) +
                              0.03f * Number(CountOpenLand(context.Map, *tile, 2)) +
                              0.22f * SampleNoise(context, *tile, 0.08f, 509.3f) +
                              0.1f * context.NextFloat());
    }
    return best;
}

// Limits in hexes for the way from seed to target: the first is strict, the second a preference
// that costs score when missed.
struct Reach {
    int32_t furthest;
    int32_t wanted;
};
// Drawn once per search, so that all candidates are measured against the same wish. On a map of 40
// by 30 with a coast depth of 3, furthest is 15 and wanted starts at 7; on one of 10 by 10 both
// are 7.
Reach DrawReach(ScenarioGenerationContext& context, int32_t coastDepth) {
    const int32_t furthest = std::max(std::min(context.Map.SizeX, context.Map.SizeY) / 2, coastDepth + 4);
    return {furthest, std::min(coastDepth + 4 + context.NextInt(0, 4), furthest)};
}

// How good a target for an inlet the hex is, wherever the inlet begins.
float ScoreTarget(const ScenarioGenerationContext& context, Tile& tile) {
    return 0.5f * (1 - context.Elevation[tile]) + 0.28f * SampleNoise(context, tile, 0.06f, 587.1f) +
           0.16f * SampleNoise(context, tile, 0.15f, 808.4f) -
           0.14f * Number(CountTypeAround(context.Map, tile, Terrain::Mountain, 2)) +
           0.03f * Number(CountOpenLand(context.Map, tile, 1));
}

// Returns null if no hex is far enough inland and within reach.
Tile* FindBestSeaInletTargetForSide(ScenarioGenerationContext& context, const Tile& seed, int32_t coastDepth,
                                    CoastlineBorderSide side) {
    const Reach reach = DrawReach(context, coastDepth);
    BestTile best;
    for (const auto& tile : context.Tiles) {
        const int32_t inland = GetDistanceFromBorderSide(context.Map, *tile, side);
        // The target must lie beyond the coastal strip, or the inlet would end in what may be sea
        // anyway.
        if (inland <= coastDepth + 1 || !CanBecomeWater(*tile)) continue;
        const int32_t distance = Utils::GetHeuristicDistance(context.Map, seed, *tile);
        if (distance < 4 || distance > reach.furthest) continue;
        // How far the target lies to the left or right of the seed; the cost of it makes side
        // inlets lead inland instead of along the coast.
        const int32_t aside =
            std::abs(GetPlaceAlongBorderSide(*tile, side) - GetPlaceAlongBorderSide(seed, side));
        // The wish applies both to the distance from the seed and to the depth inland, which again
        // favours targets straight across from the seed.
        best.Offer(*tile, ScoreTarget(context, *tile) - 0.08f * Number(std::abs(distance - reach.wanted)) -
                              0.06f * Number(std::abs(inland - reach.wanted)) - 0.08f * Number(aside) +
                              0.06f * context.NextFloat());
    }
    return best;
}

// No side is given here, so nothing is taken off for a slanting course, and the target must be at
// least five hexes away instead of four.
Tile* FindBestSeaInletTarget(ScenarioGenerationContext& context, const Tile& seed, int32_t coastDepth) {
    const Reach reach = DrawReach(context, coastDepth);
    BestTile best;
    for (const auto& tile : context.Tiles) {
        if (context.GetDistanceToMapBorder(*tile) <= coastDepth + 1 || !CanBecomeWater(*tile)) continue;
        const int32_t distance = Utils::GetHeuristicDistance(context.Map, seed, *tile);
        if (distance < 5 || distance > reach.furthest) continue;
        best.Offer(*tile, ScoreTarget(context, *tile) - 0.09f * Number(std::abs(distance - reach.wanted)) +
                              0.06f * context.NextFloat());
    }
    return best;
}

// Inlets keep to low ground, head for their target and bend.
Tile* ChooseNextSeaInletTile(ScenarioGenerationContext& context, const Tile& current, const Tile* previous,
                             const Tile& target) {
    // Scores are costs with the sign turned, as the best offer is the highest.
    BestTiles best(3);
    for (Tile* next : current.neighbours) {
        // Turning back is allowed only from a hex with a single neighbour.
        if (!CanBecomeWater(*next) || (next == previous && current.neighbours.size() > 1)) continue;
        float cost = 0.58f * Number(Utils::GetHeuristicDistance(context.Map, *next, target)) -
                     1.3f * (1 - context.Elevation[*next]) -
                     0.7f * SampleNoise(context, *next, 0.08f, 961.4f) +
                     0.12f * Number(CountWaterNeighbours(*next));
        // Keeps the walk from running along the edge of the map.
        if (context.GetDistanceToMapBorder(*next) < 2) cost += 0.8f;
        if (previous) {
            // Compares the last step with the next: positive when going on, negative when turning
            // back.
            const float ahead = Dot(DirectionTo(PlaceOf(*previous), PlaceOf(current)),
                                    DirectionTo(PlaceOf(current), PlaceOf(*next)));
            // Going straight on is dearer than doubling back, which makes the inlet wind: an ahead
            // of 1 costs 0.9 * 0.9 = 0.81, one of -1 costs 0.25, and one of 0 nothing.
            cost += 0.25f * std::max(0.0f, -ahead) + 0.9f * std::max(0.0f, ahead - 0.1f);
        }
        best.Offer(*next, -(cost + 0.4f * context.NextFloat()));
    }
    return best.Pick(context);
}

// The mouth takes two hexes beside it, as long as land is left that leads on; inland a second hex is taken
// now and then.
void MarkSeaInletTile(ScenarioGenerationContext& context, Tile& tile, bool isMouth) {
    MarkWaterTile(tile);
    std::vector<ScoredTile> beside;
    for (Tile* neighbour : tile.neighbours) {
        if (!CanBecomeWater(*neighbour)) continue;
        float score = 0.75f * (1 - context.Elevation[*neighbour]) +
                      0.25f * Number(CountWaterNeighbours(*neighbour)) +
                      0.14f * SampleNoise(context, *neighbour, 0.1f, 1181.9f);
        // The mouth widens along the coast, while later hexes widen away from the border.
        if (context.GetDistanceToMapBorder(*neighbour) < 2) score += isMouth ? 0.35f : -0.2f;
        beside.push_back({neighbour, score});
    }
    // Needed before the subtraction below, which would wrap around for an empty list.
    if (beside.empty()) return;
    SortBestFirst(beside);
    // At the mouth one candidate is left as land for the walk to go on: of two candidates one is
    // flooded, of three or more two. Inland the comparison becomes 0 or 1. The result never
    // exceeds the size of the list, so resizing only shortens it.
    const size_t wanted =
        isMouth ? std::min<size_t>(beside.size() - 1, 2) : size_t(context.NextFloat() < 0.45f);
    beside.resize(wanted);
    for (const ScoredTile& widened : beside) MarkWaterTile(*widened.tile);
}

// Each hex is flooded before the target is checked, so the target becomes water too when the walk
// ends there. The walk also ends where no neighbour can be flooded.
void CarveSeaInlet(ScenarioGenerationContext& context, Tile& seed, const Tile& target, int32_t maximumSteps) {
    Tile* current = &seed;
    const Tile* previous = nullptr;
    for (int32_t step = 0; step < maximumSteps; ++step) {
        MarkSeaInletTile(context, *current, step == 0);
        // Arriving early does not end the walk: with 12 steps allowed, it may stop from step 5 on.
        if (step > maximumSteps / 3 && current == &target) return;
        Tile* next = ChooseNextSeaInletTile(context, *current, previous, target);
        if (!next) return;
        previous = std::exchange(current, next);
    }
}

// A shuffle from the back: the last open place swaps with any place up to and including itself,
// then the range shrinks by one. The upper bound of the draw must stay exclusive, since the result
// is an index.
void ShuffleBorderSides(ScenarioGenerationContext& context, std::span<CoastlineBorderSide> sides) {
    for (auto left = static_cast<int32_t>(sides.size()); left >= 2; --left) {
        const int32_t other = context.NextInt(0, left);
        std::swap(sides[static_cast<size_t>(left - 1)], sides[static_cast<size_t>(other)]);
    }
}

// Returns how many inlets were carved; sides without a seed or a target are passed over and not
// counted.
int32_t CreateMandatorySideInlets(ScenarioGenerationContext& context, int32_t coastDepth) {
    auto sides = std::to_array(kBorderSides);
    ShuffleBorderSides(context, sides);
    // The floor of 6 also keeps the bounds of the clamp below in order, as std::clamp is undefined
    // when the lower one exceeds the upper.
    const int32_t longest = std::max(std::max(context.Map.SizeX, context.Map.SizeY) / 2, 6);
    int32_t carved = 0;
    for (const CoastlineBorderSide side : sides) {
        Tile* seed = FindBestSeaSeedForSide(context, side);
        const Tile* target = seed ? FindBestSeaInletTargetForSide(context, *seed, coastDepth, side) : nullptr;
        if (!target) continue;
        // The extra steps leave room for bends, since the distance is that of the direct way.
        const int32_t steps =
            Utils::GetHeuristicDistance(context.Map, *seed, *target) + context.NextInt(1, 4);
        CarveSeaInlet(context, *seed, *target, std::clamp(steps, 5, longest));
        ++carved;
    }
    return carved;
}

}  // namespace

void CreateSeaInlets(ScenarioGenerationContext& context, int32_t coastDepth, int32_t inlets) {
    const int32_t longest = std::max(context.Map.SizeX, context.Map.SizeY) / 2;
    // Counting starts from the inlets already made at the sides. If these reach the number asked
    // for, none is added, and none is taken back if they exceed it.
    for (int32_t i = CreateMandatorySideInlets(context, coastDepth); i < inlets; ++i) {
        Tile* seed = FindBestSeaSeed(context);
        const Tile* target = seed ? FindBestSeaInletTarget(context, *seed, coastDepth) : nullptr;
        if (!target) continue;
        const int32_t steps =
            Utils::GetHeuristicDistance(context.Map, *seed, *target) + context.NextInt(2, 6);
        // Half the longer side has the last word: on a map of 10 by 10, 7 steps become 5. With
        // such bounds, 6 and 5, std::clamp could not be used.
        CarveSeaInlet(context, *seed, *target, steps < 6 ? 6 : std::min(steps, longest));
    }
}
