/*
 * Ties a map's tiles to the hexes that show them, and unties them when the board closes. The
 * constructor links both ways before it dresses the hexes, then listens for the pointer.
 * FindTargetsAt() turns a pixel into the counter and hex there, whose handlers pass the event on
 * to the functions in `pointer`.
 */
#include "board/board.h"

#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "ports/map_camera.h"

Board::Board(Map& map) : map_(map), hexes_(size_t(map.SizeX) * size_t(map.SizeY)) {
    instance = this;
    Sight::now().begin(hexes_.size());
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        // The tiles keep pointers into hexes_, so it must not be resized after this.
        TileGO& hex = hexes_[size_t(tile->index)];
        hex.tile = tile.get();
        hex.index = tile->index;
        tile->tileGO = &hex;
        tiles_.push_back(tile);
    }
    for (TileGO& hex : hexes_) {
        if (hex.tile->IsVictoryPoint) hex.SetVPFlag();
        hex.SetCityName();
        hex.SetSprite();
    }
    pointerListener_ = Pointer::onFindTargets +=
        [this](QPointF pixel, std::vector<PointerTarget*>& found) { FindTargetsAt(pixel, found); };
}

Board::~Board() {
    Close();
}

void Board::Close() {
    // The destructor closes again after an explicit Close(); the second call must do nothing.
    if (HasEnded()) return;
    // The listener holds `this` and must not outlive the board.
    Pointer::onFindTargets.Remove(pointerListener_);
    for (TileGO& hex : hexes_) {
        hex.tile->tileGO = nullptr;
        hex.End();
    }
    for (const auto& unitGO : units_.objects()) {
        if (unitGO->HasEnded()) continue;
        unitGO->unit->unitGO = nullptr;
        unitGO->End();
    }
    End();
}

void Board::FindTargetsAt(QPointF pixel, std::vector<PointerTarget*>& found) const {
    const QPoint place = HexLayout::HexAt(MapCamera::PlaceAt(pixel));
    const Tile* tile = map_.FindTile(place.x(), place.y());
    if (!tile || !tile->tileGO) return;
    // The counter goes in ahead of the hex it covers.
    if (UnitGO* unitGO = tile->tileGO->FindShownUnit()) found.push_back(unitGO);
    found.push_back(tile->tileGO);
}

namespace {

template <typename Thing>
void Do(std::function<void(Thing&)> PointerDeeds::*deed, Thing& thing) {
    const auto& does = Board::instance->pointer.*deed;
    // Deeds that the owner left empty are skipped.
    if (does) does(thing);
}

}  // namespace

void TileGO::OnPointerEnter() {
    Do(&PointerDeeds::enterHex, *this);
}
void TileGO::OnPointerOver() {
    Do(&PointerDeeds::overHex, *this);
}
void TileGO::OnPointerUp() {
    Do(&PointerDeeds::releaseOnHex, *this);
}
void UnitGO::OnPointerOver() {
    Do(&PointerDeeds::overUnit, *this);
}
void UnitGO::OnPointerExit() {
    Do(&PointerDeeds::leaveUnit, *this);
}
