#include "view/map_scene.h"

#include "board/board.h"
#include "board/counter_look.h"
#include "board/country_name.h"
#include "board/victory_flag.h"
#include "core/content/mod_pictures.h"
#include "core/persistence/game_data.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "view/capitals.h"
#include "view/drawing_manager.h"
#include "view/map_overlay_manager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr QRgb kSignal = 0xff7a1f16;
constexpr double kHexSide = 2.95;
constexpr double kFlagWidth = 1.9, kHolderWidth = 4.6;  // before their own scale
// From how many pixels for a unit of the map on they are shown; places by their rank
constexpr double kHexesFrom = 2;  // before, nobody sees their corners
constexpr double kSoftFogFrom = 4;
constexpr double kNamesFrom[] = {0, 5.4, 8.5};
constexpr double kFlagsFrom[] = {0, 4.8, 6.8};
constexpr int kNamePixels[] = {19, 16, 14};
constexpr double kLeastFlag = 19;  // pixels that a capital's flag is wide
constexpr float kSteppingBack = 0.65f;

// A cold dusk: black alone makes mud of the land.
constexpr QRgb FogOf(int shade) {
    return 0x061b3cu | QRgb(shade) << 24;
}

// Everybody looks for the places that decide the war, whoever stands around them.
int RankOfName(const Tile& tile, int rank) {
    const auto& map = GameData::Instance().map;
    const bool isToBeHeld =
        map && std::ranges::any_of(map->listOfVPThatNeedsToBeHeld, [&](const auto& entry) {
            return entry.first->PosX == tile.PosX && entry.first->PosY == tile.PosY;
        });
    return isToBeHeld ? 1 : rank;
}

int RankOf(const Tile& tile) {
    return tile.PrimaryObjective || IsCapital(tile) ? 1 : tile.SecondaryObjective ? 2 : 3;
}

}  // namespace

const std::vector<SceneBatch>& MapScene::Draw(Board& board, const View& view) {
    DrawAll(board, view);
    // Full of names that are out of sight by now, or too small for those in sight
    for (bool hasMoreRoom = true; pen_.isFull() && hasMoreRoom;) {
        hasMoreRoom = pen_.EmptySheet();
        DrawAll(board, view);
    }
    return pen_.all();
}

void MapScene::DrawAll(Board& board, const View& view) {
    pen_.Begin(view);
    presence_ = board.isPoliticalMapShown() ? 1 - kSteppingBack * board.countryNamesAlpha() : 1;
    counters_.Begin(presence_);
    near_ = view_.area.adjusted(-4, -6, 4, 6);
    const InSight seen = FindHexes(board);
    GroundOfMods(seen);
    for (const TileGO* hex : board.borderHexes()) {
        if (near_.contains(hex->position())) Border(*hex);
    }
    const std::vector<const TileGO*> hexes = GroundUnderFog(seen);
    const MapOverlayManager* tracing = MapOverlayManager::instance;
    if (tracing && tracing->IsPictureShown()) tracing->Draw(pen_.Sheet(tracing->pictureName()));
    overlays_.DrawSupplies();

    pen_.Rise();
    std::vector<const UnitGO*> counters = FindCounters(board);
    const std::vector<PlaceNames::Name> names = LayNames(hexes, counters);
    overlays_.DrawHexes(board);
    pen_.Beside(hexes, [&](const TileGO* hex) {  // their colours stay those of a nation
        if (hex->extras()) Flags(*hex, names);
    });
    overlays_.DrawWays(board);
    Counters(counters);
    for (const PlaceNames::Name& name : names) {
        if (!name.lies.isEmpty()) TownName(name);
    }
    CountryNames(board);
    overlays_.DrawMarks(board);
    for (const TileGO* hex : hexes) Highlight(*hex);
    if (DrawingManager::instance)
        DrawingManager::instance->Draw(pen_.Sheet(), pen_.white(), view_.area, view_.pixels);
}

MapScene::InSight MapScene::FindHexes(Board& board) const {
    InSight seen;
    const auto& hexes = board.hexes();
    if (hexes.empty()) return seen;
    const int columns = hexes.back().tile->PosX + 1, rows = hexes.back().tile->PosY + 1;
    const int west = std::max(0, int(near_.left() / HexLayout::kColumnStep));
    const int east = std::min(columns - 1, int(near_.right() / HexLayout::kColumnStep));
    seen.south = std::max(0, int(near_.top() / HexLayout::kRowStep) - 1);
    seen.north = std::min(rows - 1, int(near_.bottom() / HexLayout::kRowStep));
    for (int place = west; place <= east; ++place)
        seen.columns.emplace_back(&hexes[size_t(place) * size_t(rows)], size_t(rows));
    return seen;
}

// They reach into the hexes beside them, so all lie below the first border and the first fog.
void MapScene::GroundOfMods(const InSight& seen) {
    const ModPictures& modded = ModContent::moddedTilesGraphics;
    if (modded.empty()) return;
    for (const auto& column : seen.columns) {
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
            if (!hex.extras()) continue;
            Ground(hex);
            furnished.push_back(&hex);
        }
        Fog(column, seen.south, seen.north);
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

// Those that move pass over the others.
void MapScene::Counters(std::span<const UnitGO*> counters) {
    const auto moving = std::ranges::stable_partition(counters, [](const UnitGO* unitGO) {
        return unitGO->tileGO && unitGO->position.toPointF() == unitGO->tileGO->position();
    });
    pen_.Beside(std::span(counters.begin(), moving.begin()),
                [&](const UnitGO* unitGO) { counters_.Draw(*unitGO); });
    for (const UnitGO* unitGO : moving) counters_.Draw(*unitGO);
}

void MapScene::Highlight(const TileGO& hex) {
    const TileGO::Extras* extras = hex.extras();
    if (!extras || !extras->highlight || view_.scale == 0) return;
    const double wide = std::max(9.0, 72 / view_.pixels);  // around the counter
    pen_.Picture(extras->highlight, {hex.position(), wide, 0, extras->highlightAlpha});
}

// The picture's place on the map, and its size.
QRectF MapScene::FlagSpace(const TileGO& hex) const {
    const VPFlag& flag = *hex.extras()->flagGO;
    const double wide = FlagScale(hex) * kHolderWidth * double(flag.scale);
    return {flag.position.toPointF() - QPointF(wide, wide) / 2, QSizeF(wide, wide)};
}

double MapScene::FlagScale(const TileGO& hex) const {
    return RankOf(*hex.tile) == 1 && view_.scale > 0 ? std::max(1.0, kLeastFlag / view_.pixels / 2.6) : 1;
}

std::vector<PlaceNames::Name> MapScene::LayNames(const std::vector<const TileGO*>& hexes,
                                                 const std::vector<const UnitGO*>& counters) const {
    if (!(view_.scale > 0)) return {};
    PlaceNames layout(view_.area, view_.pixels);
    for (const UnitGO* unitGO : counters) layout.Take(counters_.Space(*unitGO));
    std::vector<PlaceNames::Name> names;
    for (const TileGO* hex : hexes) {
        const TileGO::Extras* extras = hex->extras();
        if (!extras || (!extras->flagGO && extras->cityName.isEmpty())) continue;
        const int rank = RankOf(*hex->tile);
        if (extras->flagGO && view_.pixels >= kFlagsFrom[rank - 1]) layout.Take(FlagSpace(*hex));
        if (extras->cityName.isEmpty()) continue;
        const int ofName = RankOfName(*hex->tile, rank);
        if (view_.pixels < kNamesFrom[ofName - 1]) continue;
        names.push_back({extras->cityName,
                         hex->position(),
                         pen_.loose().TextSize(extras->cityName, FontOf(ofName)),
                         ofName,
                         {},
                         hex->tile->enumType != TileTypes::CITY});
    }
    layout.Lay(names);
    return names;
}

// Of the text on the screen: larger on larger screens.
QFont MapScene::FontOf(int rank) const {
    QFont font = pen_.font();
    font.setPixelSize(int(std::lround(kNamePixels[rank - 1] * view_.scale)));
    if (rank == 1) font.setWeight(QFont::Bold);
    return font;
}

void MapScene::TownName(const PlaceNames::Name& name) {
    const auto found = pen_.Write(name.text, FontOf(name.rank), name.rank == 1 ? kSignal : kInk, kPaper);
    if (found) pen_.Letters(*found, name.lies.topLeft(), presence_ * presence_);
}

void MapScene::Border(const TileGO& hex) {
    const BorderLine* line = hex.extras() ? hex.extras()->border.get() : nullptr;
    if (!line) return;
    MapMesh& mesh = pen_.Sheet();
    const double half = std::clamp(1.1 / view_.pixels, 0.13, 1.15);  // never thinner than two pixels
    const QPointF centre = hex.position();
    const QRgb colour = line->color.rgba(), clear = colour & 0xffffffu;
    // From the hex's edge towards its centre, so that two nations' lines lie side by side. Both edges fade
    // over a pixel.
    const double inner = 1 - 2 * half / 2.4, soft = pen_.pixel() / 2.4;
    const std::pair<double, QRgb> across[] = {
        {1 + soft, clear}, {1, colour}, {inner + soft / 2, colour}, {inner - soft / 2, clear}};
    constexpr unsigned kSides = std::size(BorderLine::kCorners);
    for (unsigned side = 0; side < kSides; ++side) {
        if (!line->Has(side)) continue;
        QPointF from = BorderLine::kCorners[side], to = BorderLine::kCorners[(side + 1) % kSides];
        const QPointF reach = (to - from) * 0.14;  // ends reach out to the next hex's line
        if (!line->Has(side + kSides - 1)) from -= reach;
        if (!line->Has(side + 1)) to += reach;
        uint32_t before = 0;
        for (const auto& [share, tint] : across) {
            const uint32_t now = mesh.vertex(centre + from * share, pen_.white(), tint);
            mesh.vertex(centre + to * share, pen_.white(), tint);
            if (share <= 1) {
                mesh.triangle(before, before + 1, now + 1);
                mesh.triangle(before, now + 1, now);
            }
            before = now;
        }
    }
}

static bool IsSea(const Tile& tile) {
    return tile.enumType == TileTypes::SEA;
}

static int DarknessOf(const TileGO& hex) {
    return 255 - hex.GetSpriteColor().red();
}

void MapScene::FogEdge(const TileGO& hex) {
    const int shade = DarknessOf(hex);
    const bool isWater = IsSea(*hex.tile);
    MapMesh& mesh = pen_.Sheet();
    for (const Tile* near : hex.tile->neighbours) {
        if (DarknessOf(*near->tileGO) >= shade || IsSea(*near) != isWater) continue;
        const QPointF way = near->tileGO->position() - hex.position();
        const double length = std::hypot(way.x(), way.y());
        if (length > 2 * HexLayout::kColumnStep) continue;  // over the seam
        const QPointF out = way / length * pen_.pixel(),
                      side = QPointF(-way.y(), way.x()) / length * kHexSide / 2;
        const QPointF middle = hex.position() + way / 2;
        const QRgb colour = FogOf(shade);
        const uint32_t first = mesh.vertex(middle - side, pen_.white(), colour);
        mesh.vertex(middle + side, pen_.white(), colour);
        mesh.vertex(middle + side + out, pen_.white(), 0);
        mesh.vertex(middle - side + out, pen_.white(), 0);
        mesh.triangle(first, first + 1, first + 2);
        mesh.triangle(first, first + 2, first + 3);
    }
}

// The shore lies in the water's hex, but one sees it as one sees the land to which it belongs.
bool MapScene::FogOnShore(const TileGO& hex) {
    const int shade = DarknessOf(hex);
    const auto& around = hex.tile->neighbours;
    const auto isUnlike = [=](const Tile* near) { return DarknessOf(*near->tileGO) != shade; };
    if (std::ranges::none_of(around, isUnlike) || !IsSea(*hex.tile)) return false;
    int atCorner[6] = {}, lands[6] = {};
    bool hasShore = false;
    for (const Tile* near : around) {
        if (IsSea(*near)) continue;
        hasShore |= isUnlike(near);
        const QPointF way = near->tileGO->position() - hex.position();
        for (int i = 0; i < 6; ++i) {
            const QPointF apart = way - HexLayout::kCorners[i];
            if (std::hypot(apart.x(), apart.y()) > kHexSide * 1.1) continue;
            atCorner[i] += DarknessOf(*near->tileGO);
            ++lands[i];
        }
    }
    if (!hasShore) return false;
    constexpr double kOpenWater = 0.55;  // of the hex
    MapMesh& mesh = pen_.Sheet();
    if (shade > 0) pen_.Hex(hex.position(), kOpenWater, FogOf(shade));
    const auto corner = [&](int i, double size) {
        const int dark = size < 1 || lands[i % 6] == 0 ? shade : atCorner[i % 6] / lands[i % 6];
        return mesh.vertex(hex.position() + HexLayout::kCorners[i % 6] * size, pen_.white(), FogOf(dark));
    };
    for (int i = 0; i < 6; ++i) {
        const uint32_t first = corner(i, kOpenWater);
        corner(i, 1);
        corner(i + 1, 1);
        corner(i + 1, kOpenWater);
        mesh.triangle(first, first + 1, first + 2);
        mesh.triangle(first, first + 2, first + 3);
    }
    return true;
}

// In the east and west the sheet ends where the outermost corners lie: there is land between them.
void MapScene::FogToSheetsEdge(const TileGO& hex, int east) {
    if (DarknessOf(hex) <= 0) return;
    MapMesh& mesh = pen_.Sheet();
    const auto at = [&](double x, double y) {
        return mesh.vertex(
            hex.position() + QPointF(x * east * HexLayout::kHalfWidth, y * HexLayout::kHalfHeight),
            pen_.white(), FogOf(DarknessOf(hex)));
    };
    for (const int north : {-1, 1}) {
        const uint32_t first = at(1, 0);
        at(0.5, north);
        at(1, north);
        mesh.triangle(first, first + 1, first + 2);
    }
}

// From far away the hexes of a column that are equally dark are one strip. Its ends are a little askew:
// without a graphics card clear lines may show between upright rectangles.
void MapScene::FogStrip(const QRectF& strip, QRgb colour) {
    MapMesh& mesh = pen_.Sheet();
    const QPointF askew(0, 0.1);
    const uint32_t first = mesh.vertex(strip.topLeft(), pen_.white(), colour);
    mesh.vertex(strip.topRight() + askew, pen_.white(), colour);
    mesh.vertex(strip.bottomRight() + askew, pen_.white(), colour);
    mesh.vertex(strip.bottomLeft(), pen_.white(), colour);
    mesh.triangle(first, first + 1, first + 2);
    mesh.triangle(first, first + 2, first + 3);
}

// The minimap has 60,000 hexes.
void MapScene::Fog(std::span<const TileGO> column, int south, int north) {
    const auto dark = [&](int row) { return DarknessOf(column[size_t(row)]); };
    const auto& beside = column.front().tile->neighbours;
    const auto endsTowards = [&](int east) {
        return std::ranges::none_of(
            beside, [&](const Tile* near) { return (near->PosX - column.front().tile->PosX) * east > 0; });
    };
    const bool isFirst = endsTowards(-1), isLast = endsTowards(1);
    const bool areHexes = view_.pixels >= kHexesFrom, isSoft = view_.pixels >= kSoftFogFrom;
    // Every second column ends half a hex before the sheet's edge: the land runs on there, and the dark with
    // it.
    const bool endsLow = column.front().tile->PosX % 2 != 0;
    const int outermost = endsLow ? int(column.size()) - 1 : 0;
    for (int row = south; row <= north; ++row) {
        const int first = row, shade = dark(row);
        if (areHexes && isFirst) FogToSheetsEdge(column[size_t(row)], -1);
        if (areHexes && isLast) FogToSheetsEdge(column[size_t(row)], 1);
        if (isSoft && FogOnShore(column[size_t(row)])) continue;
        while (!areHexes && row < north && dark(row + 1) == shade) ++row;
        if (shade <= 0) continue;
        const QRgb colour = FogOf(shade);
        const QPointF from = column[size_t(first)].position(), to = column[size_t(row)].position();
        if (areHexes) {
            pen_.Hex(from, 1, colour);
            if (isSoft) FogEdge(column[size_t(first)]);
        } else {
            using namespace HexLayout;
            const double west = isFirst ? kHalfWidth : kColumnStep / 2,
                         east = isLast ? kHalfWidth : kColumnStep / 2;
            const double below = !endsLow && first == outermost ? kRowStep : kHalfHeight;
            const double above = endsLow && row == outermost ? kRowStep : kHalfHeight;
            FogStrip({from - QPointF(west, below), to + QPointF(east, above)}, colour);
        }
    }
    if (!areHexes || outermost < south || outermost > north || dark(outermost) <= 0) return;
    const double up = endsLow ? 1 : -1;
    const QPointF beyond = column[size_t(outermost)].position() + QPointF(0, up * HexLayout::kRowStep);
    const QRgb colour = FogOf(dark(outermost));
    MapMesh& mesh = pen_.Sheet();
    const auto corner = [&](double east, double north) {
        return mesh.vertex(
            beyond + QPointF(east * HexLayout::kHalfWidth, -up * north * HexLayout::kHalfHeight),
            pen_.white(), colour);
    };
    const uint32_t corners[] = {corner(-1, 0), corner(isFirst ? -1 : -0.5, 1), corner(isLast ? 1 : 0.5, 1),
                                corner(1, 0)};
    mesh.triangle(corners[0], corners[1], corners[2]);
    mesh.triangle(corners[0], corners[2], corners[3]);
}

void MapScene::Ground(const TileGO& hex) {
    const QPointF centre = hex.position();
    const TileGO::Extras& extras = *hex.extras();
    pen_.Picture(extras.smoke, {centre, 5});
    if (hex.isInFogOfWar()) pen_.Picture(extras.spottedUnit, {centre, 3.6});
}

void MapScene::Flags(const TileGO& hex, const std::vector<PlaceNames::Name>& names) {
    if (!hex.extras()->flagGO) return;
    const int rank = RankOf(*hex.tile);
    if (view_.pixels < kFlagsFrom[rank - 1]) return;
    for (const auto& leaving : hex.extras()->leavingFlags) Flag(*leaving, 1);
    const QRectF space = FlagSpace(hex);
    const bool covers =
        rank > 1 && std::any_of(names.begin(), names.end(),
                                [&](const PlaceNames::Name& name) { return name.lies.intersects(space); });
    if (!covers) Flag(*hex.extras()->flagGO, FlagScale(hex));
}

void MapScene::Flag(const VPFlag& flag, double enlarged) {
    const auto hang = [&](const VPFlag::Part* part) {
        if (!part) return;
        const double scale = double(flag.scale) * enlarged;
        pen_.Picture(part->sprite,
                     {flag.position.toPointF() + part->position.toPointF() * scale,
                      kFlagWidth * scale * double(part->scale), double(part->rotation + flag.rotation),
                      part->alpha * flag.alpha * presence_});
    };
    hang(flag.transition.get());
    hang(flag.representation.get());
    pen_.Picture(flag.sprite, {flag.position.toPointF(), kHolderWidth * double(flag.scale) * enlarged,
                               double(flag.rotation), flag.alpha * presence_});
}

void MapScene::CountryNames(const Board& board) {
    if (!board.isPoliticalMapShown()) return;
    for (const CountryName& name : board.countryNames()) {
        if (!view_.area.adjusted(-200, -40, 200, 40).contains(name.position)) continue;
        const double high = double(HeightOf(name));
        if (high * view_.pixels < 12) continue;  // nobody could read it
        pen_.Text(name.text, {name.position, high, 0, board.countryNamesAlpha()}, 64, 0xd01b2126, 0x50f3ecd8);
    }
}

MapMesh MapScene::DrawPoliticalMap(const Board& board) const {
    MapMesh mesh;
    const auto& hexes = board.politicalHexes();
    if (!hexes) return mesh;
    const QPointF white(0.5, 0.5);
    for (int column = 0; column < hexes->columns(); ++column) {
        for (int row = 0; row < hexes->rows(); ++row) {
            const PoliticalHexRenderer& hex = hexes->at(column, row);
            if (!hex.color.alpha()) continue;
            const QPointF centre = HexLayout::Centre(column, row);
            MapPen::AddHex(mesh, centre, 1, white, hex.color.rgba());
            if (!hex.isOccupied) continue;
            // Occupied land is hatched.
            const QRgb stripe = qRgba(0, 0, 0, 60);
            for (double at : {-1.7, 0.0, 1.7}) {
                const double reach = 2.1 - std::abs(at) * 0.45;
                const QPointF middle = centre + QPointF(at, 0), along(reach * 0.5, reach), side(0.32, 0);
                const uint32_t a = mesh.vertex(middle - along - side, white, stripe);
                const uint32_t b = mesh.vertex(middle - along + side, white, stripe);
                const uint32_t c = mesh.vertex(middle + along + side, white, stripe);
                const uint32_t d = mesh.vertex(middle + along - side, white, stripe);
                mesh.triangle(a, b, c);
                mesh.triangle(a, c, d);
            }
        }
    }
    return mesh;
}
