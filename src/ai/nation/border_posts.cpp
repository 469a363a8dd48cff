/*
 * Decides which units can guard a nation's borders and on which hexes they should stand. The own
 * land that guards and towns can reach is found first; the border hexes on it that are worth
 * guarding are then grouped by neighbour and ranked by danger. Each border gets a quota of posts,
 * which PostChoice fills one by one, striking off the hexes that a new post covers. The guards
 * have to be gathered first, as they are among the starting points of the search for reachable
 * land.
 */
#include "ai/nation/border_posts.h"

#include "ai/borders.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "base/numbers.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"

#include <tuple>

namespace {

constexpr int32_t kFarFromTowns = 7;

bool IsUncrossedRiver(const Tile& tile) {
    // A destroyed bridge counts as none.
    return tile.enumType == TileTypes::RIVER && (!tile.Bridge || tile.IsBridgeDestroyed);
}

// The nation's land that its guards and towns can walk to.
TileMarks FindReachableLand(const Player& player, const std::vector<std::shared_ptr<Unit>>& guards) {
    TileMarks land;
    land.begin(GameData::Instance().map->links.size());
    std::vector<const Tile*> queue;
    const auto add = [&](const Tile* tile) {
        if (land.mark(tile->index)) queue.push_back(tile);
    };
    for (const auto& guard : guards) add(guard->unitGO->tileGO->tile);
    // Towns are starting points too, so land that no guard can reach still counts if a town is
    // connected to it.
    for (const Tile* town : Turn::now().townsAtStart) {
        const TileTypes kind = town->enumType;
        if (kind != TileTypes::SEA && kind != TileTypes::MOUNTAIN) add(town);
    }
    for (size_t next = 0; next < queue.size(); ++next) {
        // Only a starting hex can be such a river, as isOpen bars all others. It is marked, but
        // the search does not spread from it.
        if (IsUncrossedRiver(*queue[next])) continue;
        for (const Tile* near : queue[next]->neighbours) {
            const bool isOpen = near->terrainOwner == &player && near->enumType != TileTypes::SEA &&
                                near->enumType != TileTypes::MOUNTAIN && !IsUncrossedRiver(*near);
            if (isOpen) add(near);
        }
    }
    return land;
}

// The stretch of own hexes facing one neighbour. FindBorders sets the neighbour, which the other
// functions follow without a null check.
struct Border {
    const Player* neighbour = nullptr;
    int32_t danger = 0;
    std::vector<Tile*> tiles;  // the most threatened first

    size_t GetQuota() const {
        const size_t tilesOfGuard = danger >= 3 ? 2 : danger >= 1 ? 3 : 4;
        // Rounds up: 7 hexes at danger 1 need (7 + 2) / 3 = 3 guards, at danger 3 they need (7 +
        // 1) / 2 = 4.
        return std::max<size_t>((tiles.size() + tilesOfGuard - 1) / tilesOfGuard, 1);
    }
    bool IsAcross(const Tile& tile) const { return tile.terrainOwner == neighbour; }
};

// Units that cannot move are passed over. The owner is not looked at, so callers first make sure
// that the hex lies across the border.
const Unit* FindForeignUnit(const Tile& tile) {
    const Unit* const unit = tile.GroundUnit.get();
    return unit && unit->MaxMP > 0 ? unit : nullptr;
}

int32_t GetDanger(const Unit& unit) {
    // Damages of 10, 8 and 2, a cost of 255 and an armour of 3 give 20 + 25 + 6 = 51.
    return unit.SoftDamage + unit.HardDamage + unit.AirDamage + Truncate<int32_t>(float(unit.Cost) * 0.1f) +
           2 * unit.Armour;
}

int32_t GetThreat(const Border& border, const Tile& tile) {
    // From a computer nation without a faction no threat is counted, whatever stands at the
    // border.
    const bool isHarmless =
        border.neighbour->IsComputer && border.neighbour->Faction == Player::DEFAULT_FACTION;
    int32_t threat = 0;
    for (const Tile* near : tile.neighbours) {
        const Unit* const unit = border.IsAcross(*near) && !isHarmless ? FindForeignUnit(*near) : nullptr;
        if (unit) threat += GetDanger(*unit);
    }
    return threat;
}

bool IsWorthGuarding(const Border& border, const Tile& tile) {
    bool isOpen = false, isWatched = false;
    for (const Tile* near : tile.neighbours) {
        if (!border.IsAcross(*near)) continue;
        isOpen |= IsEasyGround(*near);
        isWatched |= FindForeignUnit(*near) != nullptr;
    }
    // The ground has to be easy on both sides; otherwise neither troops across the border nor a
    // near town makes the hex worth a guard.
    if (!IsEasyGround(tile) || !isOpen) return false;
    const auto& towns = Turn::now().townsAtStart;
    // Foreign troops beside the hex settle the matter before the towns are gone through.
    return isWatched || std::any_of(towns.begin(), towns.end(), [&tile](const Tile* town) {
               return Utils::GetHeuristicDistance(*town, tile) < kFarFromTowns;
           });
}

bool TouchesForeignBridge(const Border& border, const Tile& tile) {
    return std::any_of(tile.neighbours.begin(), tile.neighbours.end(), [&border](const Tile* near) {
        return border.IsAcross(*near) && near->Bridge && !near->IsBridgeDestroyed;
    });
}

std::vector<Border> FindBorders(Player& player, const TileMarks& reachable) {
    std::vector<Border> borders;
    for (const BorderData& data : GetBorders(player, *GameData::Instance().map, false)) {
        Border border{data.OtherPlayer, GetDangerLevel(*data.OtherPlayer, player), {}};
        for (Tile* tile : data.My) {
            if (reachable.isMarked(tile->index) && IsWorthGuarding(border, *tile))
                border.tiles.push_back(tile);
        }
        // The sorts run from the least to the most important key and need equal hexes to keep
        // their order: hexes at a foreign bridge come first, then the more threatened, then those
        // with the lower index.
        SortLowestFirst(border.tiles, [](const Tile* tile) { return tile->index; });
        SortHighestFirst(border.tiles, [&](const Tile* tile) { return GetThreat(border, *tile); });
        SortHighestFirst(border.tiles, [&](const Tile* tile) { return TouchesForeignBridge(border, *tile); });
        // Borders without a hex are dropped, so each PostChoice starts with something to choose
        // from.
        if (!border.tiles.empty()) borders.push_back(std::move(border));
    }
    SortHighestFirst(borders, [](const Border& border) { return border.neighbour->ListOfUnits.size(); });
    // Danger outweighs the neighbour's number of units, which decides only between equally
    // dangerous ones.
    SortHighestFirst(borders, [](const Border& border) { return border.danger; });
    return borders;
}

// A post covers the hexes beside it.
class PostChoice {
  public:
    // Border and set are kept by reference and must outlive the choice.
    PostChoice(const Player& player, const Border& border, const OrderedSet<const Tile*>& allBorders)
        : player_(player), border_(border), allBorders_(allBorders) {
        for (const Tile* tile : border.tiles) remaining_.insert(tile);
    }
    bool isDone() const { return remaining_.empty(); }

    // Must not be called once isDone, as FindBest then returns null. It takes the best remaining
    // hex, or a better one to defend beside it, and strikes off both with all their neighbours, so
    // none of these gets a post later.
    Tile* Next() {
        Tile* const best = FindBest();
        Tile* const post = FindBetterBeside(*best);
        for (const Tile* tile : {best, post}) {
            remaining_.remove(tile);
            for (const Tile* near : tile->neighbours) remaining_.remove(near);
        }
        return post;
    }

  private:
    // The tuple is compared from left to right: a hex that covers 3 beats one that covers 2,
    // whatever the threat.
    auto Rate(const Tile& tile) const {
        int32_t covered = 1, threat = 0;
        for (const Tile* near : tile.neighbours) {
            covered += remaining_.contains(near);
            if (!border_.IsAcross(*near) || !IsEasyGround(*near)) continue;
            const Unit* const unit = FindForeignUnit(*near);
            // Easy ground across the border counts 1 even without troops: a unit of danger 51 and
            // two empty hexes make 53.
            threat += unit ? GetDanger(*unit) : 1;
        }
        return std::tuple(covered, threat, tile.DamageModificator, tile.amountOfNeighbours);
    }

    Tile* FindBest() const {
        Tile* best = nullptr;
        for (Tile* tile : border_.tiles) {
            // On equal ratings the earlier hex stays, so the order from FindBorders decides.
            if (remaining_.contains(tile) && (!best || Rate(*tile) > Rate(*best))) best = tile;
        }
        return best;
    }

    bool IsOwn(const Unit* unit) const { return unit && unit->OwnerPlayer == &player_; }

    Tile* FindBetterBeside(Tile& best) const {
        Tile* post = &best;
        // A post where an own unit already stands is not moved, which saves that unit the walk.
        if (IsOwn(best.GroundUnit.get())) return post;
        for (Tile* near : best.neighbours) {
            const bool isFree = !near->GroundUnit || IsOwn(near->GroundUnit.get());
            // The post may shift only to an uncovered border hex in own land that no foreign unit
            // holds, and only for a higher DamageModificator.
            if (IsEasyGround(*near) && near->terrainOwner == &player_ && allBorders_.contains(near) &&
                remaining_.contains(near) && isFree && near->DamageModificator > post->DamageModificator) {
                post = near;
            }
        }
        return post;
    }

    const Player& player_;
    const Border& border_;
    const OrderedSet<const Tile*>& allBorders_;
    OrderedSet<const Tile*> remaining_;
};

bool IsGuard(const Unit& unit, const Player& player) {
    const Symbol family = unit.FilterType;
    // The last two conditions matter beyond this function: the callers follow unitGO and tileGO of
    // each gathered guard without a check.
    if (unit.IsDead || unit.IsReserve || unit.IsDefensive || unit.MaxMP == 0 || unit.IsCommander ||
        unit.IsPartisans || unit.IsMissile || unit.IsTrain || unit.IsArmouredTrain ||
        unit.Type == UnitTypes::Plane || unit.Type == UnitTypes::Boat || family == UnitFilters::Artillery ||
        family == UnitFilters::AA || !unit.unitGO || !unit.unitGO->tileGO) {
        return false;
    }
    const Tile& tile = *unit.unitGO->tileGO->tile;
    // Units in towns stay where they are, and those outside their own land are not called back.
    return !tile.IsVictoryPoint && tile.terrainOwner == &player;
}

}  // namespace

std::vector<std::shared_ptr<Unit>> GatherUnitsForBorderDefense(const Player& player) {
    std::vector<std::shared_ptr<Unit>> guards;
    for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) {
        if (IsGuard(*unit, player)) guards.push_back(unit);
    }
    return guards;
}

// Borders are served in order of danger. There may be more posts than guards, which lets the
// caller count how many are missing.
std::vector<Tile*> ChooseBorderPosts(Player& player, const std::vector<std::shared_ptr<Unit>>& guards) {
    const std::vector<Border> borders = FindBorders(player, FindReachableLand(player, guards));
    OrderedSet<const Tile*> allTiles;
    size_t ideal = 0;
    for (const Border& border : borders) {
        ideal += border.GetQuota();
        for (const Tile* tile : border.tiles) allTiles.insert(tile);
    }
    std::vector<Tile*> posts;
    const size_t most = std::max(guards.size(), ideal);
    for (const Border& border : borders) {
        PostChoice choice(player, border, allTiles);
        // A border may end below its quota: when 2 posts already cover all its hexes, a third is
        // not placed. The isDone check also guards the call of Next.
        for (size_t i = 0; i < border.GetQuota() && !choice.isDone() && posts.size() < most; ++i)
            posts.push_back(choice.Next());
    }
    return posts;
}
