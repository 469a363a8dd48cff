// In which copies of a hex its members take part. Each member names its roles in Tile::record().
#pragma once

#include "core/persistence/record.h"
#include "core/world/tile.h"

namespace TileRole {

constexpr Roles OfKind = {2};    // every hex of a kind of terrain has it from the catalogue
constexpr Roles Modded = {4};    // a mod's definition of a shipped kind replaces it
constexpr Roles Built = {8};     // changes where something is built
constexpr Roles Picked = {16};   // the map editor's brush takes it from the palette,
constexpr Roles Sampled = {32};  // from a hex of the map,
constexpr Roles Painted = {64};  // and leaves it on the hexes that it paints

}  // namespace TileRole

// Also renews what follows from the copied words.
inline void CopyRole(const Tile& from, Tile& to, Roles role) {
    CopyRole<Tile>(from, to, role);
    to.SetRuntimeOptimizations();
}
inline void CopySent(const Tile& sent, Tile& own) {
    CopySent<Tile>(sent, own);
    own.SetRuntimeOptimizations();
}
