/*
 * Puts a unit on a hex, or clears the hex, for as long as a BorrowedGround lives.
 */
#include "ai/borrowed.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/world/tile.h"

// Without a holder there is no unit to move, so `place_` borrows the spare `nowhere_`, which is
// declared first and so outlives it.
BorrowedGround::BorrowedGround(TileGO& hex, UnitGO* holder)
    : slot_(hex.groundUnitGO, holder),
      record_(hex.tile->GroundUnit, holder ? holder->unit : nullptr),
      place_(holder ? holder->tileGO : nowhere_, &hex) {}
