// Ridges are walks over the map that leave high ground behind them.
#include "base/numbers.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/terrain/noise.h"
#include "generator/terrain/steps.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int32_t kMargin = 3;  // between the edge and the places to which ridges lead

// Returns null if the margins leave no room, which with a margin of 3 means a side of 6 or less.
Tile* GetRandomInteriorTile(ScenarioGenerationContext& context, int32_t margin) {
    const int32_t columns = context.Map.SizeX - 2 * margin, rows = context.Map.SizeY - 2 * margin;
    if (columns < 1 || rows < 1) return nullptr;
    const int32_t place = context.NextInt(0, columns * rows);
    // The number is split into column and row: with 10 rows inside the margins, 23 becomes column
    // 2 and row 3, so with a margin of 3 the hex at 5, 6.
    return context.Map.FindTile(margin + place / rows, margin + place % rows);
}

// Ridges climb, head for their target, keep off the edges and bend: they neither run straight nor turn back.
Tile* ChooseNextRidgeTile(ScenarioGenerationContext& context, const Tile& current, const Tile* previous,
                          const Tile& target) {
    BestTiles best(4);
    for (Tile* next : current.neighbours) {
        // The way back is open only from a hex with a single neighbour.
        if (next == previous && current.neighbours.size() > 1) continue;
        // High ground lowers the cost, so ridges are drawn to heights that earlier ridges have
        // raised.
        float cost = 0.72f * static_cast<float>(Utils::GetHeuristicDistance(context.Map, *next, target)) -
                     1.4f * context.Elevation[*next] - 0.9f * SampleNoise(context, *next, 0.07f, 641.3f) -
                     0.35f * SampleNoise(context, *next, 0.16f, 883.7f) + 0.9f * context.NextFloat();
        const int32_t border = context.GetDistanceToMapBorder(*next);
        if (border <= 2) cost += border <= 1 ? 1.5f : 0.4f;
        if (previous) {
            // Positive if the next step continues the last one, negative if it turns back.
            const float ahead = Dot(DirectionTo(PlaceOf(*previous), PlaceOf(current)),
                                    DirectionTo(PlaceOf(current), PlaceOf(*next)));
            // Straight on, with an ahead of 1, costs 1.6 * 0.85 = 1.36; straight back, with -1,
            // costs 0.4. Turns in between are the cheapest.
            cost += 0.4f * std::max(0.0f, -ahead) + 1.6f * std::max(0.0f, ahead - 0.15f);
        }
        best.Offer(*next, -cost);
    }
    return best.Pick(context);
}

// A low hex across the ridge, which widens it.
Tile* ChooseRidgeShoulderTile(ScenarioGenerationContext& context, const Tile& current, const Tile* previous,
                              const Tile* next) {
    const GridPoint here = PlaceOf(current);
    // Where one end is missing, the current hex stands in for it.
    const GridPoint from = previous ? PlaceOf(*previous) : here, to = next ? PlaceOf(*next) : here;
    const GridPoint ridge = DirectionTo(from, to);
    // There is no direction if both ends are the same hex, as when the ridge turns back at a dead
    // end; the score then does without it.
    const bool hasDirection = Dot(ridge, ridge) > 0;
    BestTiles best(2);
    for (Tile* shoulder : current.neighbours) {
        if (shoulder == previous || shoulder == next) continue;
        float score = 0.35f * SampleNoise(context, *shoulder, 0.1f, 1193.4f) -
                      0.9f * context.Elevation[*shoulder] +
                      0.08f * static_cast<float>(context.GetDistanceToMapBorder(*shoulder)) +
                      0.4f * context.NextFloat();
        if (hasDirection) {
            // The absolute value treats both flanks alike: a hex in line with the ridge gains
            // little, one square to it up to 1.6.
            score += 1.6f * (1 - std::abs(Dot(ridge, DirectionTo(here, PlaceOf(*shoulder)))));
        }
        best.Offer(*shoulder, score);
    }
    return best.Pick(context);
}

// Raises the ground under a walk from one random interior hex towards another. The walk runs for
// its full length unless no next hex is found.
void CreateRidge(ScenarioGenerationContext& context, float retargetChance, float shoulderChance) {
    Tile* current = GetRandomInteriorTile(context, kMargin);
    const Tile* target = GetRandomInteriorTile(context, kMargin);
    // Checking one is enough: whether there is room inside the margins depends on the map alone,
    // so both draws fail together. The same holds for the later draws of a target.
    if (!current) return;
    int32_t length = Utils::GetHeuristicDistance(context.Map, *current, *target) + context.NextInt(3, 8);
    length = length < 6 ? 6 : std::min(length, std::max(context.Map.SizeX, context.Map.SizeY));
    const Tile* previous = nullptr;
    for (int32_t step = 0; step < length; ++step) {
        RaiseElevation(context, *current, 0.42f, 0);
        RaiseElevation(context, *current, 0.12f, 1);
        // The widest raise comes at every third step and at the last one, which gives the ridge an
        // uneven foot.
        if (step == length - 1 || step % 3 == 0) RaiseElevation(context, *current, 0.03f, 2);
        // Reaching the target does not end the ridge; it gets a new target and uses up its
        // remaining steps.
        const bool isThere = step > length / 3 && current == target;
        // The random number is drawn only in the middle steps, so reordering these conditions
        // would shift all later draws.
        if (isThere || (step >= 2 && step < length - 2 && context.NextFloat() < retargetChance)) {
            target = GetRandomInteriorTile(context, kMargin);
        }
        Tile* next = ChooseNextRidgeTile(context, *current, previous, *target);
        if (!next) return;
        // From the third step on there is a previous hex, so the shoulder can be judged against
        // the course of the ridge.
        if (step >= 2 && context.NextFloat() < shoulderChance) {
            Tile* shoulder = ChooseRidgeShoulderTile(context, *current, previous, next);
            if (shoulder) RaiseElevation(context, *shoulder, 0.1f, 0);
        }
        previous = std::exchange(current, next);
    }
}

}  // namespace

void CreateMountainRidges(ScenarioGenerationContext& context) {
    const auto amount = static_cast<float>(context.Request.MountainAmount);
    if (amount < 1) return;
    const float share = Clamp01(amount / 100);
    const auto halfBorder = static_cast<float>(context.Map.SizeX + context.Map.SizeY);
    // An amount of 56 on a map of 60 by 30 gives 2 + 1 + 1 = 4 ridges.
    const int32_t ridges =
        RoundHalfEven<int32_t>(amount / 28) + 1 + RoundHalfEven<int32_t>(share * halfBorder / 90);
    for (int32_t i = 0; i < std::clamp(ridges, 1, 6); ++i) {
        // Both chances grow with the amount, so mountainous maps get more winding and broader
        // ridges.
        CreateRidge(context, Lerp(0.08f, 0.22f, share), Lerp(0.08f, 0.20f, share));
    }
}
