#include "view/drawn_towns.h"

#include "board/tile_go.h"
#include "board/victory_flag.h"
#include "core/persistence/game_data.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "view/capitals.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr QRgb kSignal = 0xff7a1f16;
constexpr double kFlagWidth = 1.9, kHolderWidth = 4.6;  // on the map, before the scale of the flag itself
// Pixels for a unit of the map, from which on names and flags are shown, by the rank of the place.
constexpr double kNamesFrom[] = {0, 5.4, 8.5};
constexpr double kFlagsFrom[] = {0, 4.8, 6.8};
constexpr int kNamePixels[] = {19, 16, 14};
constexpr double kLeastFlag = 19;  // pixels that a capital's flag is wide

// The name of a town that must be held ranks as a capital's: every player looks for it.
int RankOfName(const Tile& tile, int rank) {
    const auto& map = GameData::Instance().map;
    const bool isToBeHeld =
        map && std::ranges::any_of(map->listOfVPThatNeedsToBeHeld, [&](const auto& entry) {
            return entry.first->PosX == tile.PosX && entry.first->PosY == tile.PosY;
        });
    return isToBeHeld ? 1 : rank;
}

// Such towns are named at every zoom: only names tell small islands apart, and the sea has room for them.
bool IsOnSmallIsland(const Tile& tile) {
    return std::ranges::count(tile.neighbours, TileTypes::SEA, &Tile::enumType) >= 4;
}

int RankOf(const Tile& tile) {
    return tile.PrimaryObjective || IsCapital(tile) ? 1 : tile.SecondaryObjective ? 2 : 3;
}

}  // namespace

// The picture's place on the map, and its size.
QRectF DrawnTowns::FlagSpace(const TileGO& hex) const {
    const VPFlag& flag = *hex.extras()->flagGO;
    const double wide = FlagScale(hex) * kHolderWidth * double(flag.scale);
    return {flag.position.toPointF() - QPointF(wide, wide) / 2, QSizeF(wide, wide)};
}

double DrawnTowns::FlagScale(const TileGO& hex) const {
    return RankOf(*hex.tile) == 1 && view_.scale > 0 ? std::max(1.0, kLeastFlag / view_.pixels / 2.6) : 1;
}

void DrawnTowns::Lay(const std::vector<const TileGO*>& hexes, const std::vector<QRectF>& taken,
                     const std::vector<QRectF>& strengths, float presence) {
    presence_ = presence;
    flagged_.clear();
    names_.clear();
    PlaceNames layout(view_.area, view_.pixels);
    for (const QRectF& space : taken) layout.Take(space);
    for (const TileGO* hex : hexes) {
        const TileGO::Extras& extras = *hex->extras();
        const int rank = RankOf(*hex->tile);
        if (extras.flagGO && view_.pixels >= kFlagsFrom[rank - 1]) {
            flagged_.push_back(hex);
            layout.Take(FlagSpace(*hex));
        }
        if (extras.cityName.isEmpty() || !(view_.scale > 0)) continue;
        const int ofName = RankOfName(*hex->tile, rank);
        if (view_.pixels < kNamesFrom[ofName - 1] && !IsOnSmallIsland(*hex->tile)) continue;
        names_.push_back({extras.cityName,
                          hex->position(),
                          pen_.loose().TextSize(extras.cityName, FontOf(ofName)),
                          ofName,
                          {},
                          hex->tile->enumType != TileTypes::CITY});
    }
    for (const QRectF& space : strengths) layout.Keep(space);
    layout.Lay(names_);
}

// Larger on screens with more pixels.
QFont DrawnTowns::FontOf(int rank) const {
    QFont font = pen_.font();
    font.setPixelSize(int(std::lround(kNamePixels[rank - 1] * view_.scale)));
    if (rank == 1) font.setWeight(QFont::Bold);
    return font;
}

void DrawnTowns::DrawNames() {
    for (const PlaceNames::Name& name : names_) {
        if (name.lies.isEmpty()) continue;
        const auto found = pen_.Write(name.text, FontOf(name.rank), name.rank == 1 ? kSignal : kInk, kPaper);
        if (found) pen_.Letters(*found, name.lies.topLeft(), presence_ * presence_);
    }
}

void DrawnTowns::DrawFlags() {
    pen_.Beside(flagged_, [this](const TileGO* hex) { Flags(*hex); });
}

void DrawnTowns::Flags(const TileGO& hex) {
    for (const auto& leaving : hex.extras()->leavingFlags) Flag(*leaving, 1);
    const QRectF space = FlagSpace(hex);
    const bool covers = RankOf(*hex.tile) > 1 && std::ranges::any_of(names_, [&](const auto& name) {
                            return name.lies.intersects(space);
                        });
    if (!covers) Flag(*hex.extras()->flagGO, FlagScale(hex));
}

void DrawnTowns::Flag(const VPFlag& flag, double enlarged) {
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
