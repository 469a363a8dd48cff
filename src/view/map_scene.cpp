#include "view/map_scene.h"

#include "board/board.h"
#include "board/counter_look.h"
#include "board/country_name.h"
#include "board/victory_flag.h"
#include "core/content/mod_pictures.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "host/device.h"
#include "view/capitals.h"
#include "view/drawing_manager.h"
#include "view/map_overlay_manager.h"

#include <cmath>

namespace {

constexpr QRgb kSignal = 0xff7a1f16;
constexpr double kHexSide = 2.95;
constexpr double kFlagWidth = 1.9, kHolderWidth = 4.6;  // before their own scale
constexpr double kCounterWidth = 10.6;                  // before the player's UnitSize, 0.37 by default
constexpr double kCounterShape = 0.75;                  // its height by its width
// From how many pixels for a unit of the map on they are shown; places by their rank
constexpr double kHexesFrom = 2;  // before, nobody sees their corners
constexpr double kSoftFogFrom = 4;
constexpr double kNamesFrom[] = {0, 5.4, 8.5};
constexpr double kFlagsFrom[] = {0, 4.8, 6.8};
constexpr int kNamePixels[] = {19, 16, 14};
constexpr double kLeastFlag = 19;    // pixels that a capital's flag is wide
constexpr double kPictureFrom = 28;  // pixels that a counter is wide: before, it is a flat plate with a sign
// Steps of a counter's blink: each draws the window anew, which is much where the processor draws.
constexpr int kFades = 8, kDrawnFades = 2;
constexpr float kFaintest = 0.75f;  // of a counter that blinks
constexpr float kSteppingBack = 0.65f;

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

// A turned rectangle around a point. Texture places count from the upper left.
void Quad(MapMesh& mesh, QPointF centre, QRectF part, double degrees, const QRectF& texture, QRgb tint) {
    const double angle = degrees * M_PI / 180, c = std::cos(angle), s = std::sin(angle);
    const auto corner = [&](QPointF at, QPointF on) {
        return mesh.vertex(centre + QPointF(at.x() * c - at.y() * s, at.x() * s + at.y() * c), on, tint);
    };
    const uint32_t a = corner(part.topLeft(), texture.bottomLeft());
    const uint32_t b = corner(part.topRight(), texture.bottomRight());
    const uint32_t d = corner(part.bottomRight(), texture.topRight());
    const uint32_t e = corner(part.bottomLeft(), texture.topLeft());
    mesh.triangle(a, b, d);
    mesh.triangle(a, d, e);
}

QRectF Share(const QRect& place, const QSize& sheet) {
    return {double(place.x()) / sheet.width(), double(place.y()) / sheet.height(),
            double(place.width()) / sheet.width(), double(place.height()) / sheet.height()};
}

QRgb White(float alpha) {
    return qRgba(255, 255, 255, int(std::lround(std::clamp(alpha, 0.0f, 1.0f) * 255)));
}

QRgb Tint(QRgb colour, float alpha) {
    return (colour & 0xffffffu) | (White(alpha) & 0xff000000u);
}

void HexShape(MapMesh& mesh, QPointF centre, QPointF texture, QRgb colour) {
    uint32_t corners[6];
    for (int i = 0; i < 6; ++i) corners[i] = mesh.vertex(centre + HexLayout::kCorners[i], texture, colour);
    for (int i = 1; i < 5; ++i) mesh.triangle(corners[0], corners[i], corners[i + 1]);
}

}  // namespace

double CounterWidth() {
    const float own = PlayerSettings::Instance().UnitSize;
    return kCounterWidth * double(own > 0 ? own : 0.37f);
}

const std::vector<SceneBatch>& MapScene::Draw(Board& board, const View& view) {
    DrawAll(board, view);
    if (isFull_) {  // of names that are out of sight by now
        loose_.Clear();
        DrawAll(board, view);
    }
    return batches_;
}

void MapScene::DrawAll(Board& board, const View& view) {
    batches_.clear();
    lying_ = 0;
    isFull_ = false;
    pixel_ = 1 / view.pixels;
    fades_ = float(Device::HasGraphicsCard() ? kFades : kDrawnFades);
    isStill_ = view.scale == 0;
    presence_ = board.isPoliticalMapShown() ? 1 - kSteppingBack * board.countryNamesAlpha() : 1;
    const QRectF near = view.area.adjusted(-4, -6, 4, 6);
    const auto isNear = [&](const TileGO* hex) { return near.contains(hex->position()); };
    for (const TileGO* hex : board.borderHexes()) {
        if (isNear(hex)) Border(*hex, view);
    }
    std::vector<const TileGO*> seen;
    const int columns = board.hexes().empty() ? 0 : board.hexes().back().tile->PosX + 1;
    const int rows = board.hexes().empty() ? 0 : board.hexes().back().tile->PosY + 1;
    const int west = std::max(0, int(near.left() / HexLayout::kColumnStep));
    const int east = std::min(columns - 1, int(near.right() / HexLayout::kColumnStep));
    const int south = std::max(0, int(near.top() / HexLayout::kRowStep) - 1);
    const int north = std::min(rows - 1, int(near.bottom() / HexLayout::kRowStep));
    for (int column = west; column <= east; ++column) {
        for (int row = north; row >= south; --row) {
            const TileGO& hex = board.hexes()[size_t(column) * size_t(rows) + size_t(row)];
            if (hex.extras() || !ModContent::moddedTilesGraphics.empty()) {
                Ground(hex);
                seen.push_back(&hex);
            }
        }
        Fog({&board.hexes()[size_t(column) * size_t(rows)], size_t(rows)}, south, north, view);
    }
    const MapOverlayManager* tracing = MapOverlayManager::instance;
    if (tracing && tracing->IsPictureShown()) tracing->Draw(MeshOf(tracing->pictureName()));
    Supplies(view);
    lying_ = batches_.size();
    std::vector<const UnitGO*> counters;
    for (const auto& unitGO : board.units().objects()) {
        if (!near.contains(unitGO->position.toPointF())) continue;
        if (!unitGO->HasEnded() && unitGO->IsCounterShown() && !unitGO->look().isHidden)
            counters.push_back(unitGO.get());
    }
    const std::vector<PlaceNames::Name> names = LayNames(seen, counters, view);
    Overlays(board, view);
    DrawBeside(seen, [&](const TileGO* hex) {  // their colours stay those of a nation
        if (hex->extras()) Flags(*hex, names, view);
    });
    Ways(board, view);
    const auto moving = std::ranges::stable_partition(counters, [](const UnitGO* unitGO) {
        return unitGO->tileGO && unitGO->position.toPointF() == unitGO->tileGO->position();
    });
    DrawBeside(std::span(counters.begin(), moving.begin()),
               [&](const UnitGO* unitGO) { Counter(*unitGO, view); });
    for (const UnitGO* unitGO : moving) Counter(*unitGO, view);  // across others
    for (const PlaceNames::Name& name : names) {
        if (!name.lies.isEmpty()) TownName(name, view);
    }
    CountryNames(board, view);
    Marks(board, view);
    for (const TileGO* hex : seen) {
        const TileGO::Extras* extras = hex->extras();
        if (!extras || !extras->highlight || view.scale == 0) continue;
        const double wide = std::max(9.0, 72 / view.pixels);  // around the counter
        Picture(extras->highlight, {hex->position(), wide, 0, extras->highlightAlpha});
    }
    if (DrawingManager::instance) {
        DrawingManager::instance->Draw(MeshOf({}), loose_.white(), view.area, view.pixels);
    }
}

// The picture's place on the map, and its size.
QRectF MapScene::FlagSpace(const TileGO& hex, const View& view) {
    const VPFlag& flag = *hex.extras()->flagGO;
    const double wide = FlagScale(hex, view) * kHolderWidth * double(flag.scale);
    return {flag.position.toPointF() - QPointF(wide, wide) / 2, QSizeF(wide, wide)};
}

double MapScene::FlagScale(const TileGO& hex, const View& view) {
    return RankOf(*hex.tile) == 1 && view.scale > 0 ? std::max(1.0, kLeastFlag / view.pixels / 2.6) : 1;
}

std::vector<PlaceNames::Name> MapScene::LayNames(const std::vector<const TileGO*>& hexes,
                                                 const std::vector<const UnitGO*>& counters,
                                                 const View& view) const {
    if (!(view.scale > 0)) return {};
    PlaceNames layout(view.area, view.pixels);
    for (const UnitGO* unitGO : counters) layout.Take(CounterSpace(*unitGO));
    std::vector<PlaceNames::Name> names;
    for (const TileGO* hex : hexes) {
        const TileGO::Extras* extras = hex->extras();
        if (!extras || (!extras->flagGO && extras->cityName.isEmpty())) continue;
        const int rank = RankOf(*hex->tile);
        if (extras->flagGO && view.pixels >= kFlagsFrom[rank - 1]) layout.Take(FlagSpace(*hex, view));
        if (extras->cityName.isEmpty()) continue;
        const int ofName = RankOfName(*hex->tile, rank);
        if (view.pixels < kNamesFrom[ofName - 1]) continue;
        names.push_back({extras->cityName,
                         hex->position(),
                         loose_.TextSize(extras->cityName, FontOf(ofName, view)),
                         ofName,
                         {}});
    }
    layout.Lay(names);
    return names;
}

// Of the text on the screen: larger on larger screens.
QFont MapScene::FontOf(int rank, const View& view) const {
    QFont font = font_;
    font.setPixelSize(int(std::lround(kNamePixels[rank - 1] * view.scale)));
    if (rank == 1) font.setWeight(QFont::Bold);
    return font;
}

void MapScene::TownName(const PlaceNames::Name& name, const View& view) {
    const auto found =
        loose_.FindText(name.text, FontOf(name.rank, view), name.rank == 1 ? kSignal : kInk, kPaper);
    isFull_ |= !found;
    if (found) Letters(*found, name.lies.topLeft(), view, presence_ * presence_);
}

// As large as they were drawn, and on whole pixels, or they blur.
void MapScene::Letters(const QRect& inSheet, QPointF corner, const View& view, float alpha) {
    const auto whole = [&](double place, double from) {
        return from + std::round((place - from) * view.pixels) / view.pixels;
    };
    const QPointF from(whole(corner.x(), view.area.left()), whole(corner.y(), view.area.top()));
    MeshOf({}).picture(QRectF(from, QSizeF(inSheet.size()) / view.pixels),
                       Share(inSheet, loose_.picture().size()), White(alpha));
}

MapMesh& MapScene::MeshOf(const QString& sheet) {
    if (batches_.empty() || batches_.size() == lying_ || batches_.back().sheet != sheet)
        batches_.push_back({sheet, {}});
    return batches_.back().mesh;
}

template <typename Things>
void MapScene::DrawBeside(const Things& things, const auto& draw) {
    std::vector<SceneBatch> together;
    std::vector<SceneBatch> before = std::exchange(batches_, {});
    for (const auto& thing : things) {
        batches_.clear();
        draw(thing);
        auto layer = together.begin();
        for (SceneBatch& batch : batches_) {
            layer = std::find_if(layer, together.end(),
                                 [&](const SceneBatch& one) { return one.sheet == batch.sheet; });
            if (layer != together.end()) {
                layer->mesh.add(batch.mesh);
            } else {
                layer = together.insert(layer, std::move(batch));
            }
        }
    }
    batches_ = std::move(before);
    std::ranges::move(together, std::back_inserter(batches_));
}

void MapScene::Picture(const Sprite& sprite, const Place& place) {
    if (!sprite || place.alpha <= 0) return;
    QRect in;
    QSize sheet, whole;
    QPoint offset;
    if (sprite.inSheet.isEmpty()) {
        const auto found = loose_.Find(sprite.file);
        isFull_ |= !found;
        if (!found) return;
        in = *found;
        sheet = loose_.picture().size();
        whole = in.size();
    } else {
        const auto atlas = Assets::Sheet(sprite.file);
        const Atlas::Entry* entry = atlas ? atlas->find(sprite.inSheet) : nullptr;
        if (!entry) return;
        in = entry->place;
        sheet = atlas->sheet().size();
        whole = entry->size;
        offset = entry->offset;
    }
    const double scale = place.size / whole.width();
    const double left = place.isMirrored ? whole.width() - offset.x() - in.width() : offset.x();
    const QRectF part((left - whole.width() / 2.0) * scale,
                      (whole.height() / 2.0 - offset.y() - in.height()) * scale, in.width() * scale,
                      in.height() * scale);
    QRectF texture = Share(in, sheet);
    if (place.isMirrored)
        texture = QRectF(texture.right(), texture.top(), -texture.width(), texture.height());
    Quad(MeshOf(sprite.inSheet.isEmpty() ? QString() : sprite.file), place.centre, part, place.degrees,
         texture, Tint(place.tint, place.alpha));
}

void MapScene::Text(const QString& text, const Place& place, int pixels, QRgb ink, QRgb rim) {
    if (text.isEmpty() || place.alpha <= 0) return;
    QFont font = font_;
    font.setPixelSize(pixels);
    const auto found = loose_.FindText(text, font, ink, rim);
    isFull_ |= !found;
    if (!found) return;
    const double high = place.size, wide = high * found->width() / found->height();
    Quad(MeshOf({}), place.centre, QRectF(-wide / 2, -high / 2, wide, high), 0,
         Share(*found, loose_.picture().size()), White(place.alpha));
}

void MapScene::Border(const TileGO& hex, const View& view) {
    const BorderLine* line = hex.extras() ? hex.extras()->border.get() : nullptr;
    if (!line) return;
    MapMesh& mesh = MeshOf({});
    const double half = std::clamp(1.1 / view.pixels, 0.13, 1.15);  // never thinner than two pixels
    const QPointF centre = hex.position();
    const QRgb colour = line->color.rgba(), clear = colour & 0xffffffu;
    // From the hex's edge towards its centre, so that two nations' lines lie side by side. Both edges fade
    // over a pixel.
    const double inner = 1 - 2 * half / 2.4, soft = pixel_ / 2.4;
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
            const uint32_t now = mesh.vertex(centre + from * share, loose_.white(), tint);
            mesh.vertex(centre + to * share, loose_.white(), tint);
            if (share <= 1) {
                mesh.triangle(before, before + 1, now + 1);
                mesh.triangle(before, now + 1, now);
            }
            before = now;
        }
    }
}

void MapScene::FogEdge(const TileGO& hex) {
    const int shade = 255 - hex.GetSpriteColor().red();
    MapMesh& mesh = MeshOf({});
    for (const Tile* near : hex.tile->neighbours) {
        if (255 - near->tileGO->GetSpriteColor().red() >= shade) continue;
        const QPointF way = near->tileGO->position() - hex.position();
        const double length = std::hypot(way.x(), way.y());
        if (length > 2 * HexLayout::kColumnStep) continue;  // over the seam
        const QPointF out = way / length * pixel_, side = QPointF(-way.y(), way.x()) / length * kHexSide / 2;
        const QPointF middle = hex.position() + way / 2;
        const QRgb colour = qRgba(0, 0, 0, shade);
        const uint32_t first = mesh.vertex(middle - side, loose_.white(), colour);
        mesh.vertex(middle + side, loose_.white(), colour);
        mesh.vertex(middle + side + out, loose_.white(), 0);
        mesh.vertex(middle - side + out, loose_.white(), 0);
        mesh.triangle(first, first + 1, first + 2);
        mesh.triangle(first, first + 2, first + 3);
    }
}

// From far away the hexes of a column that are equally dark are one strip: the minimap has 60,000 of them.
void MapScene::Fog(std::span<const TileGO> column, int south, int north, const View& view) {
    const auto dark = [&](int row) { return 255 - column[size_t(row)].GetSpriteColor().red(); };
    for (int row = south; row <= north; ++row) {
        const int first = row, shade = dark(row);
        while (view.pixels < kHexesFrom && row < north && dark(row + 1) == shade) ++row;
        if (shade <= 0) continue;
        const QRgb colour = qRgba(0, 0, 0, shade);
        const QPointF from = column[size_t(first)].position();
        if (view.pixels >= kHexesFrom) {
            HexShape(MeshOf({}), from, loose_.white(), colour);
            if (view.pixels >= kSoftFogFrom) FogEdge(column[size_t(first)]);
        } else {
            const QPointF corner = from - QPointF(HexLayout::kColumnStep, HexLayout::kRowStep) / 2;
            MeshOf({}).picture(
                QRectF(corner, QSizeF(HexLayout::kColumnStep, HexLayout::kRowStep * (row - first + 1))),
                QRectF(loose_.white(), QSizeF()), colour);
        }
    }
    // Every second column ends half a hex before the sheet's edge: the land runs on there, and the dark with
    // it.
    const bool endsLow = column.front().tile->PosX % 2 != 0;
    const int outermost = endsLow ? int(column.size()) - 1 : 0;
    if (outermost < south || outermost > north || dark(outermost) <= 0) return;
    const double up = endsLow ? 1 : -1;
    const QPointF beyond = column[size_t(outermost)].position() + QPointF(0, up * HexLayout::kRowStep);
    const QRgb colour = qRgba(0, 0, 0, dark(outermost));
    MapMesh& mesh = MeshOf({});
    const auto corner = [&](double east, double north) {
        return mesh.vertex(
            beyond + QPointF(east * HexLayout::kHalfWidth, -up * north * HexLayout::kHalfHeight),
            loose_.white(), colour);
    };
    const uint32_t corners[] = {corner(-1, 0), corner(-0.5, 1), corner(0.5, 1), corner(1, 0)};
    mesh.triangle(corners[0], corners[1], corners[2]);
    mesh.triangle(corners[0], corners[2], corners[3]);
}

void MapScene::Ground(const TileGO& hex) {
    const QPointF centre = hex.position();
    if (const ModPictures& modded = ModContent::moddedTilesGraphics; !modded.empty())
        Picture(modded.find(hex.GetSprite().name), {centre, HexLayout::kHalfWidth * 2});
    const TileGO::Extras* extras = hex.extras();
    if (!extras) return;
    Picture(extras->smoke, {centre, 5});
    if (hex.isInFogOfWar()) Picture(extras->spottedUnit, {centre, 3.6});
}

void MapScene::Flags(const TileGO& hex, const std::vector<PlaceNames::Name>& names, const View& view) {
    if (!hex.extras()->flagGO) return;
    const int rank = RankOf(*hex.tile);
    if (view.pixels < kFlagsFrom[rank - 1]) return;
    for (const auto& leaving : hex.extras()->leavingFlags) Flag(*leaving, 1);
    const QRectF space = FlagSpace(hex, view);
    const bool covers =
        rank > 1 && std::any_of(names.begin(), names.end(),
                                [&](const PlaceNames::Name& name) { return name.lies.intersects(space); });
    if (!covers) Flag(*hex.extras()->flagGO, FlagScale(hex, view));
}

void MapScene::Flag(const VPFlag& flag, double enlarged) {
    const auto hang = [&](const VPFlag::Part* part) {
        if (!part) return;
        const double scale = double(flag.scale) * enlarged;
        Picture(part->sprite, {flag.position.toPointF() + part->position.toPointF() * scale,
                               kFlagWidth * scale * double(part->scale),
                               double(part->rotation + flag.rotation), part->alpha * flag.alpha * presence_});
    };
    hang(flag.transition.get());
    hang(flag.representation.get());
    Picture(flag.sprite, {flag.position.toPointF(), kHolderWidth * double(flag.scale) * enlarged,
                          double(flag.rotation), flag.alpha * presence_});
}

QRectF MapScene::CounterSpace(const UnitGO& unitGO) {
    const double width = CounterWidth();
    return {unitGO.position.toPointF() - QPointF(width, width * kCounterShape) / 2,
            QSizeF(width, width * kCounterShape)};
}

void MapScene::Counter(const UnitGO& unitGO, const View& view) {
    const CounterLook& look = unitGO.look();
    const double width = CounterWidth();
    const QPointF centre = unitGO.position.toPointF();
    // Plate and picture blink; what one reads and the outline stay, so that no army vanishes from the map.
    const float blink = isStill_ ? 1 : std::round(unitGO.color.alphaF() * fades_) / fades_;
    const float fade = kFaintest + (1 - kFaintest) * blink;
    if (width * view.pixels < kPictureFrom * std::max(1.0, view.scale))
        return SmallCounter(unitGO, view, fade);
    const float whole = look.tint.alphaF() * presence_, alpha = fade * whole;
    const QRgb tint = look.tint.rgb();
    Picture(look.background, {centre, width, 0, alpha, tint});
    if (blink < 1) CounterOutline(unitGO, Tint(kInk, whole));
    Picture(look.sprite, {centre, width * 0.9, look.degrees, alpha, tint, look.isMirrored});
    CounterDetails(unitGO, view, width, whole);
}

void MapScene::CountryNames(const Board& board, const View& view) {
    if (!board.isPoliticalMapShown()) return;
    for (const CountryName& name : board.countryNames()) {
        if (!view.area.adjusted(-200, -40, 200, 40).contains(name.position)) continue;
        const double high = double(HeightOf(name));
        if (high * view.pixels < 8) continue;
        Text(name.text, {name.position, high, 0, board.countryNamesAlpha()}, 64, 0xd01b2126, 0x50f3ecd8);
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
            HexShape(mesh, centre, white, hex.color.rgba());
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
