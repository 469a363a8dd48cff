/*
 * Walks a nation's guards towards its border posts, one turn's step at a time. The coroutine
 * gathers and resupplies the guards, has the posts chosen, and sets aside guards and posts that
 * need no move. Then each open post gets the first candidate that finds a way to it, the nearest
 * being asked first. A guard serves one post at most, and the number of posts left without one
 * goes to the situation.
 */
#include "ai/ai.h"
#include "ai/nation/border_posts.h"
#include "ai/orders/movement.h"
#include "ai/orders/supplies.h"
#include "ai/phases.h"
#include "battle/moves/path_search.h"
#include "battle/moves/walk.h"
#include "battle/selection_overlays.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"

namespace {

using Guards = std::vector<std::shared_ptr<Unit>>;

bool IsHeldByOwn(const Tile& post, const Player& player) {
    return post.GroundUnit && post.GroundUnit->OwnerPlayer == &player;
}

// The guards nearest to the post first; none goes to another island.
Guards FindCandidates(const Guards& guards, const Tile& post) {
    Guards candidates;
    for (const std::shared_ptr<Unit>& guard : guards) {
        // This check lets the distances below follow unitGO without a test of their own.
        if (guard->unitGO && guard->unitGO->tileGO->tile->landAreaIndex == post.landAreaIndex)
            candidates.push_back(guard);
    }
    const auto nearest =
        std::min_element(candidates.begin(), candidates.end(), [&](const auto& a, const auto& b) {
            const auto distance = [&post](const Unit& unit) {
                return Utils::GetHeuristicDistance(*unit.unitGO->tileGO->tile, post);
            };
            return distance(*a) < distance(*b);
        });
    // Only the nearest guard moves to the front, the others keep their order: distances of 5, 2
    // and 4 become 2, 5 and 4.
    if (nearest != candidates.end()) std::rotate(candidates.begin(), nearest, nearest + 1);
    return candidates;
}

// All hexes from which any guard could ever walk to a post. They are looked up when a first guard has found
// no way: else each of the others would search the whole country in vain.
class LandAroundPost {
  public:
    LandAroundPost(const Player& player, const Tile& post) : player_(player), post_(post) {}

    // Nothing is cut off before LookUp has run. Guards on boats are exempt, since the marks follow
    // only ground that can be walked.
    bool IsCutOff(const UnitGO& guard) const {
        return isKnown_ && !guard.unit->IsOnBoat && !hexes_.isMarked(guard.tileGO->index);
    }

    // Spreads from the post over the links between hexes until no new one is found. A second call
    // returns at once, so several failing guards cost one search.
    void LookUp() {
        if (std::exchange(isKnown_, true)) return;
        const HexLinks& links = GameData::Instance().map->links;
        hexes_.begin(links.size());
        hexes_.mark(post_.index);
        std::vector<int32_t> queue{post_.index};
        for (size_t next = 0; next < queue.size(); ++next) {
            for (const int32_t hex : links.of(queue[next])) {
                // A hex is marked before its ground is tested: the rim around the walkable land is
                // marked too, though the search does not spread from it. A guard that stands there
                // is thus not taken for cut off.
                if (hexes_.mark(hex) && IsWalkable(links.tile(hex))) queue.push_back(hex);
            }
        }
    }

  private:
    // For one kind of troops or another
    bool IsWalkable(const Tile& tile) const {
        if (tile.enumType == TileTypes::SEA && !tile.isFrozen && !tile.Bridge) return false;
        const Player* const owner = tile.terrainOwner;
        // Land without an owner is open; that of a nation neither allied nor at war with the
        // player stops the search.
        return !owner || player_.IsAlliedWith(owner) || player_.IsAtWarWith(owner);
    }

    const Player& player_;
    const Tile& post_;
    bool isKnown_ = false;
    TileMarks hexes_;
};

// The hex that the guard reaches this turn on its way to the post.
TileGO* FindStep(UnitGO& guard, Tile& post, LandAroundPost& land) {
    // Old paths go first, so that none is left over from an earlier search when this returns early
    // or finds nothing.
    guard.AIpathToVP.clear();
    guard.currentPath.clear();
    if (land.IsCutOff(guard)) return nullptr;
    GetPathToTile(guard, post, true);
    // The search leaves its result in currentPath; the copy keeps the whole way to the post.
    guard.AIpathToVP = guard.currentPath;
    if (guard.AIpathToVP.empty()) {
        land.LookUp();
        return nullptr;
    }
    ShowPotentialPaths(guard);
    return GetClickedTile(guard, post.tileGO, true);
}

}  // namespace

Routine CR_GuardBorders(AI& ai) {
    Situation& situation = ai.situation;
    Player& player = *situation.player;
    Guards guards = GatherUnitsForBorderDefense(player);
    for (const std::shared_ptr<Unit>& guard : guards) DoResupply(situation, *guard->unitGO, false);
    std::vector<Tile*> posts = ChooseBorderPosts(player, guards);
    std::erase_if(guards, [&posts](const std::shared_ptr<Unit>& guard) {
        // A guard on a chosen post must not be called to another one, or it would leave its own
        // open.
        const bool isAtPost =
            std::find(posts.begin(), posts.end(), guard->unitGO->tileGO->tile) != posts.end();
        return isAtPost || guard->ActionPoints == 0;
    });
    std::erase_if(posts, [&player](const Tile* post) { return IsHeldByOwn(*post, player); });
    // Counts posts, not arrivals: of 6 posts with 2 held and 3 guards sent, 1 is missing, even if
    // those guards are still on their way.
    auto missing = int32_t(posts.size());
    for (size_t i = 0; i < posts.size() && !guards.empty() && ai.HasTurn(); ++i) {
        ai.UpdateLoadingBar(float(i) / float(posts.size()));
        // Whoever stands here is no unit that held the post for the player at the start; the post
        // stays counted as missing.
        if (posts[i]->GroundUnit) continue;
        co_await ai.CR_LetOthersBreathe();
        const Guards candidates = FindCandidates(guards, *posts[i]);
        // Made anew for each post, as the marks hold for that post only.
        LandAroundPost land(player, *posts[i]);
        for (const std::shared_ptr<Unit>& guard : candidates) {
            if (!guard->unitGO) continue;  // the guard was disbanded while a person watched
            UnitGO& unitGO = *guard->unitGO;
            TileGO* const step = FindStep(unitGO, *posts[i], land);
            if (!step) continue;
            co_await ai.CR_Focus(unitGO, *step);
            // Other code runs during each wait, so the guard may have lost its unitGO since the
            // last check.
            if (!guard->unitGO) continue;
            const auto quickly = ai.HurryUnseen(unitGO, *step);
            if (MoveUnitToTile(unitGO, *step)) {
                while (guard->unitGO && guard->unitGO->isMoving) co_await NextFrame();
            }
            co_await ai.CR_Watch();
            // The guard is used up whether or not the move began. The reference points into
            // candidates, which is a copy, so erasing from guards does not touch it.
            std::erase(guards, guard);
            --missing;
            break;
        }
    }
    situation.numberOfBorderGuardsNeeded = missing;
}
