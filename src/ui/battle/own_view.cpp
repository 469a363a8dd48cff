/*
 * Keeps the camera where each person at a shared screen left it. OnFrame watches whose turn it is,
 * stores the camera's place when a person's turn ends and brings it back when his next one begins;
 * a first turn starts at the place that FindHome picks. In a realtime room the camera is set once
 * at most.
 */
#include "ui/battle/own_view.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "ports/peers.h"
#include "units/unit.h"
#include "units/unit_words.h"
#include "view/camera_go.h"
#include "view/capitals.h"

static const InScene<OwnView> kOwnViewInScene({Scene::Game}, {.creation = -4});

namespace {

// Compares squares, so no root is needed; a point exactly at the distance isn't close.
bool IsClose(QPointF one, QPointF other, double distance) {
    const QPointF way = other - one;
    return QPointF::dotProduct(way, way) < distance * distance;
}

std::vector<QPointF> FindTroops(const Player& player) {
    std::vector<QPointF> troops;
    for (const auto& unit : player.ListOfUnits) {
        if (unit->unitGO && unit->MaxMP > 0 && unit->Type != UnitTypes::Plane)
            troops.push_back(unit->unitGO->position.toPointF());
    }
    return troops;
}

// Those who stand before the enemy's towns.
std::vector<QPointF> FindFront(const Player& player, std::vector<QPointF> troops) {
    constexpr double kStrikingDistance = 60;  // about 13 hexes
    std::vector<QPointF> enemyTowns;
    for (const TileGO* town : Session::now().victoryPoints) {
        if (player.IsAtWarWith(town->tile->ownerPlayer)) enemyTowns.push_back(town->position());
    }
    // Without any enemy town none_of is true for every unit, so the front is empty.
    std::erase_if(troops, [&](QPointF place) {
        return std::none_of(enemyTowns.begin(), enemyTowns.end(),
                            [&](QPointF town) { return IsClose(place, town, kStrikingDistance); });
    });
    return troops;
}

struct Crowd {
    size_t size = 0;
    QPointF middle;
};

// Takes each unit in turn as a centre and averages the places around it. The centre counts itself,
// so size is never 0 in the division. Of units at 0, 30 and 60 on a line, the middle one has both
// others within 35: the crowd is 3, its middle 30. Among equal crowds the first stays.
Crowd FindThickestCrowd(const std::vector<QPointF>& troops) {
    constexpr double kCrowd = 35;  // about 7 hexes
    Crowd thickest;
    for (const QPointF centre : troops) {
        QPointF sum;
        size_t size = 0;
        for (const QPointF other : troops) {
            if (!IsClose(centre, other, kCrowd)) continue;
            sum += other;
            ++size;
        }
        if (size > thickest.size) thickest = {size, sum / double(size)};
    }
    return thickest;
}

// A nation's front, else its capital, else its army, else one of its towns.
std::optional<QPointF> FindHome(const Player& player) {
    constexpr size_t kScouts = 3;  // they aren't the front: at sea the fleet is
    const std::vector<QPointF> troops = FindTroops(player);
    const Crowd front = FindThickestCrowd(FindFront(player, troops)), army = FindThickestCrowd(troops);
    // A front crowd of 1 to 3 gives the army's middle, one of 4 its own. The front is part of the
    // army, so the army can't be empty here.
    if (front.size > 0) return front.size > kScouts ? front.middle : army.middle;
    const TileGO* home = nullptr;
    for (const TileGO* hex : Session::now().victoryPoints) {
        if (hex->tile->ownerPlayer != &player) continue;
        if (IsCapital(*hex->tile)) return hex->position();
        home = hex;
    }
    if (army.size > 0) return army.middle;
    return home ? std::optional(home->position()) : std::nullopt;
}

}  // namespace

// In a room everybody has a camera of his own: it begins at home, and other people's turns leave it alone.
void OwnView::OpenInRoom() {
    const Player* player = Session::now().humanPlayer;
    // isOpen_ is set before the other tests, so this is tried only once, whatever they say.
    if (std::exchange(isOpen_, true) || CameraGO::instance->isWhereItWas || !player) return;
    if (const auto place = FindHome(*player)) CameraGO::instance->position = *place;
}

void OwnView::OnFrame() {
    if (Peers::IsRealtimeMultiplayer()) return OpenInRoom();
    const Player* current = Session::now().currPlayer;
    const Player* playing = current && !current->IsComputer ? current : nullptr;
    if (playing == playing_) return;
    CameraGO& camera = *CameraGO::instance;
    // Must run before playing_ changes, while it still names the person whose view this is.
    if (playing_) places_[playing_] = camera.position;
    playing_ = playing;
    if (!playing) return;
    // If the same person plays again after the computer and FollowAIMoves is off, the camera stays
    // where it is, even if it was moved meanwhile.
    const bool hasLookedElsewhere = playing != last_ || PlayerSettings::Instance().FollowAIMoves;
    last_ = playing;
    if (!hasLookedElsewhere) return;
    const auto left = places_.find(playing);
    const std::optional<QPointF> place = left != places_.end() ? left->second : FindHome(*playing);
    if (place) camera.position = *place;
}
