#include "fronts.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"

#include <QHash>

#include <algorithm>
#include <cmath>

namespace {

// A unit that stands further than seven hexes from all others is at another front.
constexpr double kGap = 7 * 5.1;

struct Post {
    std::shared_ptr<Unit> unit;
    QPointF place;
};
using Posts = std::vector<Post>;

double Distance(const Post& a, const Post& b) {
    return std::hypot(a.place.x() - b.place.x(), a.place.y() - b.place.y());
}

// Takes a front out of `posts`: the first unit, all that stand near it, all that stand near those, and so on.
Posts TakeFront(Posts& posts) {
    Posts front{posts.front()};
    posts.erase(posts.begin());
    for (size_t i = 0; i < front.size(); ++i) {
        const Post from = front[i];
        const auto isFar = [&from](const Post& post) { return Distance(post, from) > kGap; };
        const auto near = std::stable_partition(posts.begin(), posts.end(), isFar);
        front.insert(front.end(), near, posts.end());
        posts.erase(near, posts.end());
    }
    return front;
}

// Sorts a front from one end of its longer side to the other, beginning at the end that is nearer to the
// first unit. A unit that was left behind comes soon.
Posts WalkAlong(Posts front) {
    const auto range = [&front](auto coordinate) {
        const auto [low, high] = std::ranges::minmax(front, {}, coordinate);
        return std::pair(coordinate(low), coordinate(high));
    };
    const auto x = [](const Post& post) { return post.place.x(); };
    const auto y = [](const Post& post) { return post.place.y(); };
    const auto [left, right] = range(x);
    const auto [bottom, top] = range(y);
    const bool isWide = right - left >= top - bottom;
    const double low = isWide ? left : bottom, high = isWide ? right : top;
    const auto along = [&](const Post& post) { return isWide ? x(post) : y(post); };
    const double way = along(front.front()) - low <= high - along(front.front()) ? 1 : -1;
    const auto progress = [&](const Post& post) { return way * along(post); };
    for (auto next = front.begin(); next != front.end(); ++next) {
        const auto cost = [&](const Post& post) {
            return progress(post) + (next == front.begin() ? 0 : Distance(post, next[-1]));
        };
        std::iter_swap(next, std::ranges::min_element(next, front.end(), {}, cost));
    }
    return front;
}

}  // namespace

void OrderByFronts(GameData& game) {
    QHash<const Unit*, QPointF> places;
    for (const auto& tile : game.map->TilesTable) {
        for (const auto& unit : {tile->GroundUnit, tile->AirUnit}) {
            if (unit) places[unit.get()] = HexLayout::Centre(tile->PosX, tile->PosY);
        }
    }
    for (const auto& player : game.listOfPlayers) {
        Posts posts;
        for (const auto& unit : player->ListOfUnits) posts.push_back({unit, places[unit.get()]});
        player->ListOfUnits.clear();
        while (!posts.empty()) {
            for (const Post& post : WalkAlong(TakeFront(posts))) player->ListOfUnits.push_back(post.unit);
        }
    }
}
