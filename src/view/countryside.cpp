/*
 * Works out soil colour, tree colour and the strength of each land feature for a hex. Refresh
 * notes what every changed hex gives to its surroundings, spreads those values over the
 * neighbourhood and stores the result as a climate. At then joins that climate with the tile's own
 * kind, or with the mean of its neighbours where the kind is unknown. At reads the tile afresh but
 * the climate as last stored, so Refresh has to follow a change of terrain; Knows tells whether a
 * tile still gives what was noted.
 */
#include "view/countryside.h"

#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "view/terrain_look.h"

#include <QColor>
#include <QHash>

#include <cmath>

namespace {

// Strengths before the climate has its say. Tilled may exceed 1, because At multiplies it by a
// share and caps it: bocage with nobody near gets 13 * 0.08, which is cut to 1.
struct Kind {
    float mountain = 0, hill = 0, dunes = 0, wood = 0, tilled = 0, wet = 0;
    bool jungle = false;
};

// By the hex's name. Ways and towns are missing: their land takes after the hexes around them.
const QHash<Symbol, Kind>& Kinds() {
    static const QHash<Symbol, Kind> kinds = {
        {"Plain", {.wood = 0.05f, .tilled = 1}},
        {"Hill", {.hill = 1, .wood = 0.1f, .tilled = 0.55f}},
        {"Mountain", {.mountain = 1, .hill = 0.25f, .wood = 0.06f}},
        {"Marsh", {.wood = 0.1f, .tilled = 0.1f, .wet = 1}},
        {"Beach", {.tilled = 0.1f}},
        {"ThickForest", {.wood = 1}},
        {"ThinForest", {.wood = 0.5f, .tilled = 0.4f}},
        {"Bocage", {.wood = 0.24f, .tilled = 13}},  // fields also where nobody lives
        {"HillForest", {.hill = 1, .wood = 0.85f}},
        {"Jungle", {.wood = 1, .jungle = true}},
        {"Hill jungle", {.hill = 1, .wood = 0.95f, .jungle = true}},
        {"Dunes", {.dunes = 1}},
        {"Desert rocks", {.hill = 0.7f, .dunes = 0.2f}},
    };
    return kinds;
}

// Null means that the name is not in the table, which is different from a kind whose strengths are
// all 0. The pointer stays valid, as the table is static and never altered.
const Kind* KindOf(const Tile& tile) {
    const auto kind = Kinds().constFind(tile.Name);
    return kind == Kinds().constEnd() ? nullptr : &*kind;
}

using Colour = std::array<float, 3>;
Colour ColourOf(QRgb rgb) {
    return {float(qRed(rgb)) / 255, float(qGreen(rgb)) / 255, float(qBlue(rgb)) / 255};
}
Colour Mix(const Colour& a, const Colour& b, float share) {
    return {std::lerp(a[0], b[0], share), std::lerp(a[1], b[1], share), std::lerp(a[2], b[2], share)};
}

// The land under a way or a town. Ranges and woods go on over ways, thinner, and end before towns.
Kind KindAround(const Map& map, const Tile& tile) {
    // A town keeps less of the relief around it than a way does. Wood is halved once more below,
    // to 0.125 and 0.3.
    const float share = tile.IsVictoryPoint ? 0.25f : 0.6f;
    Kind kind;
    int count = 0;
    for (int side = 0; side < 6; ++side) {
        const QPoint next = HexLayout::Neighbour(tile.PosX, tile.PosY, side);
        const Tile* neighbour = map.FindTile(next.x(), next.y());
        const Kind* around = neighbour ? KindOf(*neighbour) : nullptr;
        // Neighbours beyond the edge or of unknown kind are left out of the mean instead of
        // pulling it towards 0.
        if (!around) continue;
        ++count;
        kind.mountain += around->mountain * share;
        kind.hill += around->hill * share;
        kind.wood += around->wood * share * 0.5f;
        kind.dunes += around->dunes * share;
    }
    // At least 1, so a hex without any known neighbour keeps its zeros. A way between two
    // mountains and two plains gets 2 * 0.6 / 4 = 0.3 of mountain, and so 1.2 * 0.7 = 0.84 of
    // tilled.
    for (float* value : {&kind.mountain, &kind.hill, &kind.wood, &kind.dunes})
        *value /= float(std::max(1, count));
    kind.tilled = 1.2f * (1 - kind.mountain);
    return kind;
}

// Season comes first: snow and sand hide whether the grass is dry. Rock shows through in each
// season, for a mountain hex by 0.75 + 0.25 * 0.28 = 0.82.
Colour SoilOf(const Kind& kind, Symbol season, float dry) {
    static const Colour green = ColourOf(0xffcdcba6), steppe = ColourOf(0xffdfcfa0),
                        sand = ColourOf(0xffe5d2a4), snow = ColourOf(0xffe9eceb), rock = ColourOf(0xffb8a687),
                        desertRock = ColourOf(0xffcda676), winterRock = ColourOf(0xffd3d7d9);
    const float rocky = std::min(1.0f, kind.mountain * 0.75f + kind.hill * 0.28f);
    if (season == "Winter") return Mix(snow, winterRock, rocky);
    if (season == "Desert") return Mix(sand, desertRock, rocky);
    return Mix(Mix(green, steppe, dry), rock, rocky);
}

// Winter and desert override even the jungle's palms. Elsewhere leaves turn at most 70% of the way
// to the dry colour.
Colour TreesOf(const Kind& kind, Symbol season, float dry) {
    static const Colour leaves = ColourOf(0xff66794c), dryLeaves = ColourOf(0xff7f8253),
                        palms = ColourOf(0xff4a7440), bare = ColourOf(0xff5c7867),
                        thorns = ColourOf(0xff8a8a50);
    if (season == "Winter") return bare;
    if (season == "Desert") return thorns;
    return kind.jungle ? palms : Mix(leaves, dryLeaves, dry * 0.7f);
}

// The mean of all values up to `reach` hexes away, along columns, then along rows; twice for a soft edge.
void Spread(Grid<float>& values, int reach) {
    std::vector<float> line;
    const auto smooth = [&](int count, const auto& value) {
        line.resize(size_t(count));
        // Works from a copy, because the results overwrite the grid while older values are still
        // needed.
        for (int i = 0; i < count; ++i) line[size_t(i)] = value(i);
        float sum = 0;
        // Beyond an end the last value is repeated, so the edges do not fade towards 0.
        const auto at = [&](int i) { return line[size_t(std::clamp(i, 0, count - 1))]; };
        for (int i = -reach; i <= reach; ++i) sum += at(i);
        for (int i = 0; i < count; ++i) {
            value(i) = sum / float(2 * reach + 1);
            // The sum slides along by one value entering and one leaving, so the cost does not
            // grow with the reach. With a reach of 1 the values 0, 0, 3 become 0, 1, 2.
            sum += at(i + reach + 1) - at(i - reach);
        }
    };
    // Two passes carry a value twice `reach` away, which is why Refresh passes half of kReach.
    for (int pass = 0; pass < 2; ++pass) {
        for (int column = 0; column < values.columns(); ++column) {
            smooth(values.rows(), [&](int row) -> float& { return values.at(column, row); });
        }
        for (int row = 0; row < values.rows(); ++row) {
            smooth(values.columns(), [&](int column) -> float& { return values.at(column, row); });
        }
    }
}

}  // namespace

// Adds a weighted part. For a mean the caller starts from an empty Land and uses shares that add
// up to 1, which also keeps the values in range.
void Land::Add(const Land& other, float share) {
    for (size_t i = 0; i < features.size(); ++i) features[i] += other.features[i] * share;
    for (size_t i = 0; i < 3; ++i) {
        soil[i] += other.soil[i] * share;
        trees[i] += other.trees[i] * share;
    }
}

Countryside::Influence Countryside::InfluenceOf(const Tile& tile) {
    Influence influence;
    // Water moistens its surroundings a little but counts neither as land nor as peopled, even
    // with a victory point on it.
    if (TerrainLook::IsWater(tile)) {
        influence.moist = 0.12f;
        return influence;
    }
    influence.land = 1;
    if (const Kind* kind = KindOf(tile)) {
        influence.moist = std::max(kind->wood, kind->wet) + kind->mountain * 0.4f;
        influence.height = kind->mountain;
    } else if (tile.Type == "River") {
        influence.moist = 0.2f;
    }
    if (tile.IsVictoryPoint) influence.people = 1;
    return influence;
}

bool Countryside::Knows(const Tile& tile) const {
    // Comparing floats exactly works here, since the same tile data goes through the same
    // calculation.
    return influences_.at(tile.PosX, tile.PosY) == InfluenceOf(tile);
}

Countryside::Countryside(const Map& map) : climate_(map.SizeX, map.SizeY), influences_(map.SizeX, map.SizeY) {
    Refresh(map, {0, 0, map.SizeX, map.SizeY});
}

// The changed hexes must lie on the map: their tiles are used without a check. Only the wider
// rectangles are clipped to it.
void Countryside::Refresh(const Map& map, const QRect& changed) {
    const QRect all(0, 0, map.SizeX, map.SizeY);
    const auto around = [&](int reach) { return changed.adjusted(-reach, -reach, reach, reach) & all; };
    const auto each = [](const QRect& hexes, const auto& act) {
        for (int column = hexes.left(); column <= hexes.right(); ++column) {
            for (int row = hexes.top(); row <= hexes.bottom(); ++row) act(column, row);
        }
    };
    each(changed,
         [&](int column, int row) { influences_.at(column, row) = InfluenceOf(*map.FindTile(column, row)); });
    // A hex is felt up to kReach away, so what the changed hexes feel comes from twice as far.
    const QRect felt = around(kReach), near = around(2 * kReach);
    // These grids cover just the near rectangle and count from its corner. Its repeated border
    // values distort only hexes outside `felt`, so a partial refresh gives the same climate as a
    // full one.
    Grid<float> land(near.width(), near.height()), moist = land, people = land, heights = land;
    each(near, [&](int column, int row) {
        const Influence& influence = influences_.at(column, row);
        const int x = column - near.left(), y = row - near.top();
        land.at(x, y) = influence.land;
        moist.at(x, y) = influence.moist;
        people.at(x, y) = influence.people;
        heights.at(x, y) = influence.height;
    });
    for (Grid<float>* grid : {&land, &moist, &people}) Spread(*grid, kReach / 2);
    // Heights reach only two hexes, so that a lone peak does not lift distant land.
    Spread(heights, 1);
    each(felt, [&](int column, int row) {
        const int x = column - near.left(), y = row - near.top();
        // Dividing by the share of land keeps coasts from seeming empty because of the sea. The
        // floor of 0.05 stops tiny shares from blowing the result up.
        const float share = std::max(0.05f, land.at(x, y));
        // Moisture of 0.2 or more leaves nothing dry, and below about 0.018 the land is fully dry.
        // A lone town far from sea and edge spreads to 1/81 on its own hex, which makes 22/81, or
        // 0.27, of peopled.
        climate_.at(column, row) = {std::clamp(1.1f - moist.at(x, y) * 5.5f, 0.0f, 1.0f),
                                    std::min(1.0f, people.at(x, y) / share * 22), heights.at(x, y)};
    });
}

Land Countryside::At(const Map& map, int column, int row) const {
    const Tile& tile = *map.FindTile(column, row);
    const Climate& climate = climate_.at(column, row);
    const Kind* const own = KindOf(tile);
    const Kind kind = own ? *own : KindAround(map, tile);
    const bool isDesert = tile.Season == "Desert", isWinter = tile.Season == "Winter";
    Land land;
    // The order must follow Land::Feature. A plain gets 0.08 of tilled where nobody lives and 0.88
    // where the land is fully peopled; snow on heights needs both a mountain here and mountains
    // around.
    land.features = {kind.mountain,
                     kind.hill,
                     kind.dunes,
                     kind.wood,
                     isDesert ? 0 : std::min(1.0f, kind.tilled * (0.08f + 0.8f * climate.peopled)),
                     kind.wet,
                     isDesert ? 0 : climate.high * kind.mountain,
                     isWinter ? 1.0f : 0.0f};
    land.soil = SoilOf(kind, tile.Season, climate.dry);
    land.trees = TreesOf(kind, tile.Season, climate.dry);
    return land;
}
