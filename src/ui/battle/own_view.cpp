#include "ui/battle/own_view.h"

#include "battle/tile_go.h"
#include "battle/unit_go.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "units/unit.h"
#include "units/unit_words.h"
#include "view/camera_go.h"
#include "view/capitals.h"

static const InScene<OwnView> kInScene({Scene::Game}, {.creation = -4});

namespace {

std::optional<QPointF> MiddleOfArmy(const Player& player) {
    QPointF sum;
    int count = 0;
    for (const auto& unit : player.ListOfUnits) {
        if (!unit->unitGO) continue;
        sum += unit->unitGO->position.toPointF();
        ++count;
    }
    return count == 0 ? std::nullopt : std::optional(sum / count);
}

// Where the war is: the thickest crowd of its troops before the enemy's towns.
std::optional<QPointF> FindFront(const Player& player) {
    constexpr double kStrikingDistance = 60, kCrowd = 35;  // about 15 and 9 hexes
    const auto isClose = [](QPointF one, QPointF other, double distance) {
        const QPointF way = other - one;
        return QPointF::dotProduct(way, way) < distance * distance;
    };
    std::vector<QPointF> enemyTowns, troops;
    for (const TileGO* town : Session::now().victoryPoints) {
        if (player.IsAtWarWith(town->tile->ownerPlayer)) enemyTowns.push_back(town->position());
    }
    for (const auto& unit : player.ListOfUnits) {
        if (!unit->unitGO || unit->MaxMP == 0 || unit->Type == UnitTypes::Plane) continue;
        const QPointF place = unit->unitGO->position.toPointF();
        if (std::any_of(enemyTowns.begin(), enemyTowns.end(),
                        [&](QPointF town) { return isClose(place, town, kStrikingDistance); }))
            troops.push_back(place);
    }
    std::optional<QPointF> front;
    size_t most = 0;
    for (const QPointF centre : troops) {
        QPointF sum;
        size_t crowd = 0;
        for (const QPointF other : troops) {
            if (!isClose(centre, other, kCrowd)) continue;
            sum += other;
            ++crowd;
        }
        if (crowd > most) front = sum / double(most = crowd);
    }
    return front;
}

// A nation's front, else its capital, else the middle of its army, else one of its towns.
std::optional<QPointF> FindHome(const Player& player) {
    if (const auto front = FindFront(player)) return front;
    const TileGO* home = nullptr;
    for (const TileGO* hex : Session::now().victoryPoints) {
        if (hex->tile->ownerPlayer != &player) continue;
        if (IsCapital(*hex->tile)) return hex->position();
        home = hex;
    }
    const auto army = MiddleOfArmy(player);
    return army || !home ? army : std::optional(home->position());
}

}  // namespace

void OwnView::OnFrame() {
    const Player* current = Session::now().currPlayer;
    const Player* playing = current && !current->IsComputer ? current : nullptr;
    if (playing == playing_) return;
    CameraGO& camera = *CameraGO::instance;
    if (playing_) places_[playing_] = camera.position;
    playing_ = playing;
    if (!playing) return;
    const bool hasLookedElsewhere = playing != last_ || PlayerSettings::Instance().FollowAIMoves;
    last_ = playing;
    if (!hasLookedElsewhere) return;
    const auto left = places_.find(playing);
    const std::optional<QPointF> place = left != places_.end() ? left->second : FindHome(*playing);
    if (place) camera.position = *place;
}
