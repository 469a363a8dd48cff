/*
 * Colours the hexes where one player's land units stand by how well supplied those units are.
 * FindHexes takes the scarcer of ammunition and autonomy as a percentage; GetLack turns it into
 * the index of a band, and GetSupplyColor reads the colour at that index. OnCreate hands the
 * visible flag and its switch to the MapLooks ports.
 */
#include "view/supply_map.h"

#include "board/board.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "ports/map_looks.h"

#include <limits>

static const InScene<SupplyMap> kSupplyMapInScene({Scene::Game});

namespace {

constexpr float kAlpha = 0.55f;

struct Band {
    float from;  // percent
    float red, green;
};
// Falling order matters, because GetLack counts the thresholds above a value and uses the count as
// an index. At 50 percent, 90 and 65 lie above, so the index is 2. The last threshold lies below
// any real share and keeps the index within 4.
constexpr Band kBands[] = {
    {90, 0, 0.8f}, {65, 0.4f, 0.8f}, {40, 0.9f, 0.9f}, {15, 0.9f, 0.5f}, {-1e9f, 0.9f, 0.1f}};

// A unit without room for a kind of supplies never lacks it.
float ShareOf(int16_t left, int16_t most) {
    return most < 1 ? std::numeric_limits<float>::max() : float(left) / float(most);
}

}  // namespace

int SupplyMap::GetLack(float percentage) {
    return int(std::ranges::count_if(kBands, [&](const Band& band) { return percentage < band.from; }));
}

QColor SupplyMap::GetSupplyColor(float percentage) {
    const Band& band = kBands[GetLack(percentage)];
    return QColor::fromRgbF(band.red, band.green, 0, kAlpha);
}

// Qt gives a hue of -1 for greys, which fromHsvF would reject, hence the floor at 0.
QColor SupplyMap::Print(const QColor& color) {
    return QColor::fromHsvF(std::max(0.0f, color.hsvHueF()), color.hsvSaturationF() * 0.6f,
                            color.valueF() * 0.8f, color.alphaF());
}

void SupplyMap::OnCreate() {
    instance = this;
    Install(MapLooks::IsSupplyMapShown, [this] { return isVisible_; });
    Install(MapLooks::ToggleSupplyMap, [this] { Toggle(); });
}

void SupplyMap::Toggle() {
    isVisible_ = !isVisible_;
    if (isVisible_ && Board::instance->isPoliticalMapShown()) Board::instance->TogglePoliticalMap();
}

std::vector<SupplyMap::Hex> SupplyMap::FindHexes() const {
    std::vector<Hex> hexes;
    // In an enemy's turn too, the person at the screen sees only his own army.
    const Seats& seats = Seats::now();
    const Player* const player = seats.here() ? seats.here() : Turn::now().currPlayer;
    if (!isVisible_ || !player) return hexes;
    for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) {
        const TileGO* const hex = unit->unitGO ? unit->unitGO->tileGO : nullptr;
        // Skips units that aren't the one in the tile's ground place.
        if (!hex || hex->tile->GroundUnit != unit || unit->Type == UnitTypes::Boat) continue;
        const float share =
            std::min(ShareOf(unit->CurrAmmo, unit->MaxAmmo), ShareOf(unit->CurrAutonomy, unit->MaxAutonomy));
        hexes.push_back({hex, GetSupplyColor(share * 100), GetLack(share * 100)});
    }
    return hexes;
}
