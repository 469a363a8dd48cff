#include "ui/battle/map/own_view.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "host/device.h"
#include "host/scenes.h"
#include "ports/peers.h"
#include "view/camera_go.h"
#include "view/capitals.h"
#include "view/drawn_counters.h"

#include <QLineF>

static const InScene<OwnView> kOwnViewInScene({Scene::Game}, {.creation = Creation::Overlays});

namespace {

bool IsClose(QPointF one, QPointF other, double distance) {
    const QPointF way = other - one;
    return QPointF::dotProduct(way, way) < distance * distance;
}

// Where the nation's units wait for orders; all its units when each of them sleeps.
std::vector<QPointF> FindTroops(const Player& player) {
    std::vector<QPointF> awake, all;
    for (const auto& unit : player.ListOfUnits) {
        if (!unit->unitGO || unit->MaxMP == 0 || unit->Type == UnitTypes::Plane) continue;
        all.push_back(unit->unitGO->position.toPointF());
        if (unit->AsleepState == AsleepStates::NONE) awake.push_back(all.back());
    }
    return awake.empty() ? all : awake;
}

// Those of its troops that stand before towns of the enemy.
std::vector<QPointF> FindFront(const Player& player, std::vector<QPointF> troops) {
    constexpr double kStrikingDistance = 60;  // about 13 hexes
    std::vector<QPointF> enemyTowns;
    for (const Tile* town : Towns::now().victoryPoints) {
        if (player.IsAtWarWith(town->ownerPlayer)) enemyTowns.push_back(town->tileGO->position());
    }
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

// The crowd's middle is where one of its units stands: in the centre of a loose ring there would be nobody.
Crowd FindThickestCrowd(const std::vector<QPointF>& troops) {
    constexpr double kCrowd = 22;  // about 5 hexes: as much as the opening view shows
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
    const auto isNearer = [&](QPointF one, QPointF other) {
        return QLineF(one, thickest.middle).length() < QLineF(other, thickest.middle).length();
    };
    if (thickest.size > 0) thickest.middle = *std::min_element(troops.begin(), troops.end(), isNearer);
    return thickest;
}

std::optional<QPointF> FindNearestToEnemy(const Player& player, const std::vector<QPointF>& troops) {
    std::optional<QPointF> nearest;
    double least = 0;
    for (const Tile* town : Towns::now().victoryPoints) {
        if (!player.IsAtWarWith(town->ownerPlayer)) continue;
        for (const QPointF place : troops) {
            const double away = QLineF(place, town->tileGO->position()).length();
            if (nearest && away >= least) continue;
            nearest = place;
            least = away;
        }
    }
    return nearest;
}

// Where a nation's first turn begins: at its front, else its capital, else its unit nearest to the enemy,
// else one of its towns.
std::optional<QPointF> FindHome(const Player& player) {
    constexpr size_t kScouts = 3;  // so few units aren't the front: at sea the fleet is
    const std::vector<QPointF> troops = FindTroops(player);
    const Crowd front = FindThickestCrowd(FindFront(player, troops)), army = FindThickestCrowd(troops);
    // A nation whose units stand alone, one in each town, has no fleet elsewhere.
    const bool isScattered = army.size <= 2 * kScouts;
    if (front.size > kScouts) return front.middle;
    if (front.size > 0) return isScattered ? FindNearestToEnemy(player, troops) : army.middle;
    const TileGO* home = nullptr;
    for (const Tile* hex : Towns::now().victoryPoints) {
        if (hex->ownerPlayer != &player) continue;
        if (IsCapital(*hex)) return hex->tileGO->position();
        home = hex->tileGO;
    }
    if (const auto nearest = FindNearestToEnemy(player, troops); nearest && isScattered) return nearest;
    if (army.size > 0) return army.middle;
    return home ? std::optional(home->position()) : std::nullopt;
}

}  // namespace

// Zooms in so that a counter's picture, strength and marks can be read. The player can look further around.
void OwnView::ComeClose() {
    constexpr double kCounter = 60;       // pixels of a counter's width; more in a larger interface
    constexpr float kQuietBelow = 29.9f;  // from 30 on all units that can act blink
    if (std::exchange(isClose_, true)) return;
    CameraGO& camera = *CameraGO::instance;
    const float pixel = std::max(Screen::PixelRatio(), PlayerSettings::Instance().UIScale);
    const double high = camera.PictureSize().height() / double(pixel);
    const float close = float(high / 2 * CounterWidth() / kCounter);
    camera.SetZoom(std::min({camera.orthographicSize, close, kQuietBelow}));
}

// In a room each player has a camera of his own. It begins at home, also when he takes over another nation,
// and follows the others' moves until his turn.
void OwnView::FollowRoom() {
    OpenInRoom();
    const Player* const player = Turn::now().currPlayer;
    const Player* const own = player && player == Seats::now().here() ? player : nullptr;
    if (std::exchange(nationOnTurn_, own) != own && own) CameraGO::instance->ComeBack();
}

void OwnView::OpenInRoom() {
    const Player* const player = Seats::now().here();
    const bool isKept = !std::exchange(isOpen_, true) && CameraGO::instance->isWhereItWas;
    if (std::exchange(localNation_, player) == player || isKept || !player) return;
    if (const auto place = FindHome(*player)) {
        CameraGO::instance->position = *place;
        ComeClose();
        CameraGO::instance->LeaveTable();
    }
}

void OwnView::WaitAtHome() {
    const Player* player = Seats::now().here();
    const auto place = player ? FindHome(*player) : std::nullopt;
    if (!place) return;
    CameraGO::instance->position = *place;
    ComeClose();
    CameraGO::instance->LeaveTable();
}

void OwnView::OnFrame() {
    if (Peers::IsRealtimeMultiplayer()) return FollowRoom();
    const Player* current = Turn::now().currPlayer;
    const Player* playing = current && !current->IsComputer ? current : nullptr;
    if (current && !std::exchange(isOpen_, true) && !playing) WaitAtHome();
    if (playing == nationOnTurn_) return;
    CameraGO& camera = *CameraGO::instance;
    if (nationOnTurn_) places_[nationOnTurn_] = camera.position;
    nationOnTurn_ = playing;
    if (!playing) return;
    if (std::exchange(lastNation_, playing) == playing) return camera.ComeBack();
    const auto left = places_.find(playing);
    const std::optional<QPointF> place = left != places_.end() ? left->second : FindHome(*playing);
    if (!place) return;
    camera.MoveCameraToPosition(*place, 0);
    ComeClose();
    if (left == places_.end()) camera.LeaveTable();
}
