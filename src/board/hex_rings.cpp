/*
 * Rings grow in a quarter second, then turn without end until HideRing shrinks them and removes
 * them after the same time.
 */
#include "board/hex_rings.h"

#include "board/board.h"

void ShowRing(const TileGO& hex) {
    TownRing& ring = Board::instance->overlays.townRings.Make();
    ring.hex = &hex;
    Tween(ring, ring.scale, 1.3f, 0.25f, {.ease = Ease::InOutBack});
    Tween(ring, ring.degrees, 360, 5, {.delay = 0.25f, .isEndless = true});
}

void HideRing(const TileGO& hex) {
    auto& rings = Board::instance->overlays.townRings;
    for (const auto& ring : rings.objects()) {
        // A ring already on its way out is skipped, so one shown anew can be hidden.
        if (ring->hex != &hex || ring->HasEnded()) continue;
        Tween(*ring, ring->scale, 0, 0.25f, {.ease = Ease::InBack});
        return rings.Remove(*ring, 0.25f);
    }
}
