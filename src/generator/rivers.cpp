/*
 * Lays rivers hex by hex between random ends at a map edge or beside water. LayRivers gathers the
 * possible ends once, then draws pairs of them until enough rivers stand or the attempts run out.
 * For a pair that passes its tests, a random walk leaning towards the end seeks a course, and only
 * a finished course is drawn, so a failed walk leaves the map as it was. Drawing picks a piece for
 * each hex from the two sides the river crosses, with a bridge where a road or railway lies. The
 * hexes of earlier courses stay marked and closed to later ones.
 */
#include "generator/rivers.h"

#include "base/log.h"
#include "base/random.h"
#include "core/world/ground.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"
#include "core/world/way_pieces.h"
#include "generator/ways.h"

#include <algorithm>
#include <cstdlib>

namespace RiverGenerator {
namespace {

using namespace Ways;

constexpr int kMostAttempts = 500;
constexpr int kApart = 2;     // hexes between the ends of two rivers
constexpr int kShortest = 5;  // from end to end
constexpr size_t kFewestTiles = 6;
constexpr size_t kChoices = 3;  // of the neighbours that lead on, the nearest to the end

bool IsWater(const Tile& tile) {
    static const Symbol kLake = "Lake";
    return tile.enumType == TileTypes::SEA || tile.Name == kLake;
}

// Rivers bend gently.
bool IsValidRiverTurn(int side, int other) {
    // A difference of 3 is straight through and 2 or 4 a gentle bend. Sides 0 and 5 lie next to
    // each other, so their 5 is refused just as 1 is; 0 would turn back.
    const int bend = std::abs(side - other);
    return side >= 0 && other >= 0 && bend >= 2 && bend <= 4;
}

// The edges of the map on which a hex lies, one bit each. A circular map has none in the west and east.
uint8_t GetMapEdgeMask(const Tile& tile, const Map& map) {
    uint8_t mask = 0;
    if (tile.PosX == 0 && !map.CircularMap) mask |= 1;
    if (tile.PosX == map.SizeX - 1 && !map.CircularMap) mask |= 2;
    if (tile.PosY == 0) mask |= 4;
    if (tile.PosY == map.SizeY - 1) mask |= 8;
    return mask;
}

bool SharesMapEdgeSide(const Tile& a, const Tile& b, const Map& map) {
    // A corner hex has two bits, such as 1 | 4 = 5, and shares a side with hexes on either edge.
    // Coast hexes inland have none and never match.
    return (GetMapEdgeMask(a, map) & GetMapEdgeMask(b, map)) != 0;
}

bool IsTileOverridable(const Tile& tile) {
    static constexpr TileTypes kOpen[] = {TileTypes::PLAIN, TileTypes::MARSH, TileTypes::MOUNTAIN,
                                          TileTypes::HILL, TileTypes::FOREST};
    return !tile.IsVictoryPoint && std::ranges::find(kOpen, tile.enumType) != std::end(kOpen);
}

Symbol GetRiverSpriteName(int side, int other) {
    const uint8_t sides = GetKey(side, other);
    if (!sides) return "EndRiver1";
    const Symbol piece = WayPieces::PieceOf(WayPieces::kRivers, sides);
    return piece.isNull() ? "Lake" : piece;
}

// The bridge over the river that joins these sides, for the road or railway on the hex; absent where none
// fits.
Symbol GetBridgeSpriteName(const Tile& tile, int side, int other) {
    // A hex with both a road and a railway counts as a road, here as in CanPass and LayPiece. As
    // CanPass asks this function too, a walk crosses only where LayPiece will find a piece.
    const uint8_t river = GetKey(side, other);
    return IsRoad(tile) ? WayPieces::CrossingOf(WayPieces::kBridges, river, GetRoadAxis(tile))
                        : WayPieces::CrossingOf(WayPieces::kRailroadBridges, river, GetRailroadAxis(tile));
}

// Whether the river can flow from this hex into the next one: below a road or railway only where there is a
// bridge, and never from one road or railway into another. At the river's start there is no side of entry.
bool CanPass(const Tile& here, int entry, const Tile& next) {
    const bool isRoad = IsRoad(here);
    if (!isRoad && !IsRailroad(here)) return true;
    if (isRoad ? IsRoad(next) : IsRailroad(next)) return false;
    return entry < 0 || !GetBridgeSpriteName(here, entry, GetHexDirection(here, next)).isNull();
}

// A course that never turns sharply and never touches itself. Empty when it gets stuck.
std::vector<Tile*> Walk(const Map& map, Random& dice, Tile& start, Tile& end, const TileMarks& used,
                        TileMarks& onCourse) {
    onCourse.begin(map.links.size());
    onCourse.mark(start.index);
    std::vector<Tile*> course{&start};
    int entry = -1;
    for (int step = 0; step < 3 * map.SizeX; ++step) {
        Tile& here = *course.back();
        const auto leadsOn = [&](const Tile& next) {
            const bool isTaken = used.isMarked(next.index) || IsWater(next) || IsRiver(next);
            if (onCourse.isMarked(next.index) || (isTaken && &next != &end)) return false;
            // Only the present hex may lie beside the next one; any other marked neighbour would
            // mean that the river runs along itself.
            const auto touches = [&](Tile* tile) { return tile != &here && onCourse.isMarked(tile->index); };
            return (entry < 0 || IsValidRiverTurn(entry, GetHexDirection(here, next))) &&
                   CanPass(here, entry, next) &&
                   std::none_of(next.neighbours.begin(), next.neighbours.end(), touches);
        };
        std::vector<Tile*> ways;
        for (Tile* next : here.neighbours) {
            if (leadsOn(*next)) ways.push_back(next);
        }
        if (ways.empty()) return {};
        const auto isNearer = [&](Tile* a, Tile* b) { return GetDistance(*a, end) < GetDistance(*b, end); };
        // A stable sort keeps equally near hexes in neighbour order, so the same dice give the
        // same course.
        std::stable_sort(ways.begin(), ways.end(), isNearer);
        const auto choices = int(std::min(kChoices, ways.size()));
        Tile& next = *ways[size_t(dice.range(0, choices))];
        course.push_back(&next);
        if (&next == &end) return course;
        onCourse.mark(next.index);
        // The side of entry is seen from the new hex: a river that leaves through side 1 comes in
        // through side 4.
        entry = GetHexDirection(next, here);
        // Beside the end the course closes at once, where turn and crossing allow it, as the dice
        // might otherwise lead past.
        const bool isBesideEnd = std::ranges::find(next.neighbours, &end) != next.neighbours.end();
        if (isBesideEnd && IsValidRiverTurn(entry, GetHexDirection(next, end)) && CanPass(next, entry, end)) {
            course.push_back(&end);
            return course;
        }
    }
    return {};
}

// On a wide land hardly one walk in a thousand comes to its end, so there are several.
std::vector<Tile*> FindRiverPath(const Map& map, Random& dice, Tile& start, Tile& end,
                                 const TileMarks& used) {
    constexpr int kMostWalks = 20;
    static TileMarks onCourse;  // its memory serves all walks
    std::vector<Tile*> course;
    for (int i = 0; i < kMostWalks && course.empty(); ++i)
        course = Walk(map, dice, start, end, used, onCourse);
    return course;
}

// The side on which the river's end enters or leaves the map, or flows into the sea; -1 for none.
int GetEndpointDirection(const Tile& tile, int side, const Map& map) {
    // Water comes before the map edge, and the first side that makes a valid turn wins. For a
    // river joined through side 3 on the western edge, with no water near, side 4 bends too
    // sharply (1) and side 5 fits (2).
    std::vector<int> sides;
    for (const Tile* next : tile.neighbours) {
        if (IsWater(*next)) sides.push_back(GetHexDirection(tile, *next));
    }
    const uint8_t edges = GetMapEdgeMask(tile, map);
    if (edges & 1)
        sides.insert(sides.end(), {4, 5});
    else if (edges & 2)
        sides.insert(sides.end(), {1, 2});
    if (edges & 4)
        sides.push_back(3);
    else if (edges & 8)
        sides.push_back(0);
    const auto found = std::ranges::find_if(sides, [side](int end) { return IsValidRiverTurn(side, end); });
    return found == sides.end() ? -1 : *found;
}

void LayPiece(Tile& tile, int entry, int exit, const TileCallback& before, const TileCallback& after) {
    const bool isBridge = IsRoad(tile) || IsRailroad(tile), isForRailway = isBridge && !IsRoad(tile);
    const Symbol piece = isBridge                  ? GetBridgeSpriteName(tile, entry, exit)
                         : IsTileOverridable(tile) ? GetRiverSpriteName(entry, exit)
                                                   : Symbol();
    if (piece.isNull()) return;  // a town stands there: the river shows a gap
    // Returning earlier for a missing piece means that the callbacks run only for hexes that are
    // given new ground.
    if (before) before(tile);
    Ground ground = Ground::Of(tile);
    ground.Type = "River";
    ground.Name = piece;
    ground.Bridge |= isBridge;
    ground.Railroad |= isForRailway;
    if (isForRailway) ground.FilterType = "FilterRailroad";
    ground.GiveTo(tile);
    if (after) after(tile);
}

void LayRiver(const std::vector<Tile*>& course, const Map& map, const TileCallback& before,
              const TileCallback& after) {
    for (size_t i = 0; i < course.size(); ++i) {
        Tile& tile = *course[i];
        int entry = i == 0 ? -1 : GetHexDirection(tile, *course[i - 1]);
        int exit = i + 1 == course.size() ? -1 : GetHexDirection(tile, *course[i + 1]);
        // The first and last hex have a neighbour on the course on one side only. The other side
        // is sought at the map edge or the water, and may stay -1.
        if (entry < 0)
            entry = GetEndpointDirection(tile, exit, map);
        else if (exit < 0)
            exit = GetEndpointDirection(tile, entry, map);
        LayPiece(tile, entry, exit, before, after);
    }
}

std::vector<Tile*> FindEnds(const Map& map) {
    std::vector<Tile*> ends;
    for (const auto& tile : map.TilesTable) {
        const auto& around = tile->neighbours;
        const auto isWater = [](const Tile* next) { return IsWater(*next); };
        // Hexes that already carry a river pass here; the list is made once, so isTaken tests that
        // anew at each draw.
        if (IsWater(*tile) || IsRoad(*tile) || IsRailroad(*tile)) continue;
        if (GetMapEdgeMask(*tile, map) || std::any_of(around.begin(), around.end(), isWater))
            ends.push_back(tile.get());
    }
    return ends;
}

}  // namespace

// The callbacks are taken by value because a coroutine outlives the call: a reference to a
// temporary would dangle after the first co_yield.
Steps LayRivers(Map& map, Random& dice, int32_t targetRivers, std::vector<Tile*>& tiles,
                TileCallback onBeforeModify, TileCallback onAfterModify) {
    const std::vector<Tile*> ends = FindEnds(map);
    if (ends.empty()) {
        Log::Warning("RiverGenerator: No potential starts/ends found.");
        co_return;
    }
    TileMarks used;
    used.begin(map.links.size());
    std::vector<Tile*> usedEnds;
    const auto drawEnd = [&]() -> Tile& { return *ends[size_t(dice.range(0, int(ends.size())))]; };
    const auto isTaken = [&](const Tile& end) {
        return used.isMarked(end.index) || IsRiver(end) ||
               std::ranges::any_of(usedEnds, [&](Tile* other) { return GetDistance(end, *other) <= kApart; });
    };
    int rivers = 0, attempts = 0;
    for (; rivers < targetRivers && attempts < kMostAttempts; ++attempts) {
        // Whichever limit is closer sets the progress: 2 of 4 rivers after 100 of 500 attempts
        // give 0.5, not 0.2.
        co_yield std::max(double(rivers) / targetRivers, double(attempts) / kMostAttempts);
        Tile& start = drawEnd();
        Tile& end = drawEnd();
        // Both draws may give the same hex; its distance of 0 is refused here.
        if (SharesMapEdgeSide(start, end, map) || isTaken(start) || isTaken(end) ||
            GetDistance(start, end) < kShortest)
            continue;
        const std::vector<Tile*> course = FindRiverPath(map, dice, start, end, used);
        // A stuck walk gives an empty course, which falls short here too and costs one attempt.
        if (course.size() < kFewestTiles) continue;
        ++rivers;
        usedEnds.insert(usedEnds.end(), {&start, &end});
        // Marks are needed beside IsRiver, because a hex on which LayPiece draws nothing does not
        // become a river but still belongs to this course.
        for (const Tile* tile : course) used.mark(tile->index);
        tiles.insert(tiles.end(), course.begin(), course.end());
        LayRiver(course, map, onBeforeModify, onAfterModify);
    }
    Log::Info(QString("RiverGenerator: Created %1 rivers in %2 attempts.").arg(rivers).arg(attempts));
}

std::vector<Tile*> GenerateRivers(Map& map, int32_t targetRivers, const TileCallback& onBeforeModify,
                                  const TileCallback& onAfterModify) {
    std::vector<Tile*> tiles;
    LayRivers(map, Random::rules(), targetRivers, tiles, onBeforeModify, onAfterModify).Finish();
    return tiles;
}

}  // namespace RiverGenerator
