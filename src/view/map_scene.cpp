/*
 * Builds the picture of the map in layers, from the ground up, in the batches of one pen. Draw has
 * DrawAll work out near_ and the hexes inside it, then pass these from step to step, and the order
 * of those steps is the order of the layers. The call of Rise parts what lies on the ground from
 * what stands above it, so a step moved across it changes groups. The parts that draw share the
 * pen and its loose sheet, so when that sheet runs full the whole drawing is done again.
 */
#include "view/map_scene.h"

#include "board/board.h"
#include "board/counter_look.h"
#include "core/content/mod_pictures.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"
#include "view/drawing_manager.h"
#include "view/map_overlay_manager.h"

#include <algorithm>

// The presence of counters, towns and flags behind countries' names.
constexpr float kSteppingBack = 0.65f;

const std::vector<SceneBatch>& MapScene::Draw(Board& board, const View& view) {
    DrawAll(board, view);
    // The loose sheet is full of names that are out of sight by now, or too small for those in sight.
    for (bool hasMoreRoom = true; pen_.isFull() && hasMoreRoom;) {
        // The batches so far refer to the sheet as it was, so everything is drawn anew. If
        // emptying brings no more room, this last drawing stands, even with pictures missing.
        hasMoreRoom = pen_.EmptySheet();
        DrawAll(board, view);
    }
    return pen_.all();
}

void MapScene::DrawAll(Board& board, const View& view) {
    pen_.Begin(view);
    // With the names at an alpha of 1 this gives 1 - 0.65 = 0.35.
    const float presence = board.isPoliticalMapShown() ? 1 - kSteppingBack * board.countryNamesAlpha() : 1;
    counters_.Begin(presence);
    // view_ refers to the pen's own view, so this has to follow Begin.
    near_ = view_.area.adjusted(-4, -6, 4, 6);
    const InSight seen = FindHexes(board);
    GroundOfMods(seen);
    for (const TileGO* hex : board.borderHexes()) {
        if (near_.contains(hex->position())) nations_.DrawBorder(*hex);
    }
    const std::vector<const TileGO*> hexes = GroundUnderFog(seen);
    const MapOverlayManager* tracing = MapOverlayManager::instance;
    if (tracing && tracing->IsPictureShown()) tracing->Draw(pen_.Sheet(tracing->pictureName()));
    overlays_.DrawSupplies();

    pen_.Rise();
    std::vector<const UnitGO*> counters = FindCounters(board);
    std::vector<QRectF> taken, strengths;
    for (const UnitGO* unitGO : counters) {
        taken.push_back(counters_.Space(*unitGO));
        if (const QRectF strength = counters_.StrengthSpace(*unitGO); !strength.isEmpty())
            strengths.push_back(strength);
    }
    towns_.Lay(hexes, taken, strengths, presence);
    overlays_.DrawHexes(board);
    towns_.DrawFlags();
    overlays_.DrawWays(board);
    Counters(counters);
    towns_.DrawNames();
    nations_.DrawNames(board);
    overlays_.DrawMarks(board);
    for (const TileGO* hex : hexes) Highlight(*hex);
    if (DrawingManager::instance)
        DrawingManager::instance->Draw(pen_.Sheet(), pen_.white(), view_.area, view_.pixels);
}

// Relies on the hexes being stored column by column, each from south to north, with the last one
// telling the size of the map. An empty board or a view beside the map gives no columns, so the
// loops over them do nothing.
MapScene::InSight MapScene::FindHexes(Board& board) const {
    InSight seen;
    const auto& hexes = board.hexes();
    if (hexes.empty()) return seen;
    const int columns = hexes.back().tile->PosX + 1, rows = hexes.back().tile->PosY + 1;
    const int west = std::max(0, int(near_.left() / HexLayout::kColumnStep));
    const int east = std::min(columns - 1, int(near_.right() / HexLayout::kColumnStep));
    seen.south = std::max(0, int(near_.top() / HexLayout::kRowStep) - 1);
    seen.north = std::min(rows - 1, int(near_.bottom() / HexLayout::kRowStep));
    // With 50 rows, column 3 begins at index 150.
    for (int place = west; place <= east; ++place)
        seen.columns.emplace_back(&hexes[size_t(place) * size_t(rows)], size_t(rows));
    return seen;
}

// Mods' pictures of ground reach into the hexes beside them, so all lie below the first border and the first
// fog.
void MapScene::GroundOfMods(const InSight& seen) {
    const ModPictures& modded = ModContent::moddedTilesGraphics;
    if (modded.empty()) return;
    for (const auto& column : seen.columns) {
        // From north to south, so that a picture lies over its northern neighbour's.
        for (int row = seen.north; row >= seen.south; --row) {
            const TileGO& hex = column[size_t(row)];
            pen_.Picture(modded.find(hex.GetSprite().name), {hex.position(), HexLayout::kHalfWidth * 2});
        }
    }
}

// Gives the hexes on which there is more than ground.
std::vector<const TileGO*> MapScene::GroundUnderFog(const InSight& seen) {
    std::vector<const TileGO*> furnished;
    for (const auto& column : seen.columns) {
        for (int row = seen.north; row >= seen.south; --row) {
            const TileGO& hex = column[size_t(row)];
            // Ground reads the extras without a check of its own.
            if (!hex.extras()) continue;
            Ground(hex);
            furnished.push_back(&hex);
        }
        // Fog follows each column's ground, so the next column's pictures come above it.
        fog_.Draw(column, seen.south, seen.north);
    }
    return furnished;
}

std::vector<const UnitGO*> MapScene::FindCounters(const Board& board) const {
    std::vector<const UnitGO*> counters;
    for (const auto& unitGO : board.units().objects()) {
        if (near_.contains(unitGO->position.toPointF()) && !unitGO->HasEnded() && unitGO->IsCounterShown() &&
            !unitGO->look().isHidden)
            counters.push_back(unitGO.get());
    }
    return counters;
}

// Counters that move pass over the others.
void MapScene::Counters(std::span<const UnitGO*> counters) {
    // Reorders the caller's list: counters at rest on their hex come first, and those under way or
    // without a hex follow. Both groups keep their order.
    const auto moving = std::ranges::stable_partition(counters, [](const UnitGO* unitGO) {
        return unitGO->tileGO && unitGO->position.toPointF() == unitGO->tileGO->position();
    });
    // Counters at rest do not overlap, so their pictures may be sorted by sheet; moving ones are
    // drawn whole, one after another.
    pen_.Beside(std::span(counters.begin(), moving.begin()),
                [&](const UnitGO* unitGO) { counters_.Draw(*unitGO); });
    for (const UnitGO* unitGO : moving) counters_.Draw(*unitGO);
}

void MapScene::Highlight(const TileGO& hex) {
    const TileGO::Extras* extras = hex.extras();
    if (!extras || !extras->highlight || view_.scale == 0) return;
    // At 4 pixels per unit this is 72 / 4 = 18 units; from 8 pixels on it stays 9.
    const double wide = std::max(9.0, 72 / view_.pixels);  // wide enough to surround the counter
    pen_.Picture(extras->highlight, {hex.position(), wide, 0, extras->highlightAlpha});
}

void MapScene::Ground(const TileGO& hex) {
    const QPointF centre = hex.position();
    const TileGO::Extras& extras = *hex.extras();
    pen_.Picture(extras.smoke, {centre, 5});
    if (hex.isInFogOfWar()) pen_.Picture(extras.spottedUnit, {centre, 3.6});
}
