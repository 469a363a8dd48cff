/*
 * Follows one unit on its way by ports or in boats, and checks its daily progress against the
 * VoyageRule list. Note comes first each day: it takes a fresh look, judges the previous entry by
 * it and then appends it. NoteOrders must follow, since it corrects that newest entry to what the
 * orders led to, so the next Note compares the evening of one day with the morning after. Conclude
 * judges the end of the diary, for a unit that no longer moves. What was tried gathers in the
 * rules met, what went wrong in the complaints.
 */
#include "voyage_diary.h"

#include "battle/moves/kept_waypoints.h"
#include "battle/moves/passage.h"
#include "battle/moves/waypoints.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit_owner.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "days_from_sea.h"
#include "i18n/translate.h"
#include "overland.h"
#include "sent_units.h"

namespace {

constexpr size_t kAtRest = 5;  // mornings on the same hex

QString Name(const Tile& tile) {
    return QString("%1:%2").arg(tile.PosX).arg(tile.PosY);
}

// Through friends' country, in hexes
int32_t FindRoad(const Unit& unit, const Tile& from, const Tile& place) {
    return Overland(unit, from, &place).ToSideOf(place);
}

// Where it is far round, a ship may be better.
bool LeadsRoad(const Unit& unit, const Tile& from, const Tile& place) {
    const int32_t steps = FindRoad(unit, from, place);
    // A road may be half as long again as the straight distance: for 10 hexes, 15 steps still
    // count as a road and 16 do not. Having no road is ruled out first, so that its marker is
    // never compared as a length.
    return steps != Overland::kNone && 2 * steps <= 3 * Utils::GetHeuristicDistance(from, place);
}

// Nobody boards a ship that leaves him half of the march.
bool LeadsShip(const Unit& unit, const Tile& port, const Tile& place) {
    // Measured once from the place outwards, so that the same march answers for the port and for
    // each hex of the map below.
    const Overland march(unit, place);
    const int32_t steps = march.To(port);
    // A port may touch several seas, so a coast counts if one of its sea hexes shares an area with
    // one of the port's.
    const auto isOnSeaOfPort = [&port](const Tile* sea) {
        return IsSea(*sea) && std::ranges::any_of(port.neighbours, [sea](const Tile* other) {
                   return IsSea(*other) && other->seaAreaIndex == sea->seaAreaIndex;
               });
    };
    return std::ranges::any_of(GameData::Instance().map->TilesTable, [&](const auto& tile) {
        const int32_t left = march.To(*tile);
        // With 20 steps from the port, a coast 9 steps from the place is worth the voyage and one
        // at 10 is not. If no road leads from the port at all, any coast joined to the place will
        // do.
        const bool isNearer = left != Overland::kNone && (steps == Overland::kNone || 2 * left < steps);
        return isNearer && std::ranges::any_of(tile->neighbours, isOnSeaOfPort);
    });
}

// Neutral straits are closed, and those where an enemy lies.
bool CanPass(const Unit& unit, const Tile& tile) {
    const Player* const host = tile.terrainOwner;
    // Unowned waters are open, and so are those of an ally or an enemy; what remains are owners
    // who are neither.
    const bool isOpen = !host || host->IsAlliedWith(unit.OwnerPlayer) || host->IsAtWarWith(unit.OwnerPlayer);
    return isOpen && !(tile.GroundUnit && AreOwnersAtWar(unit, *tile.GroundUnit));
}

// Beside enemies troops land only to fight them.
bool HasRoomAt(const Unit& unit, const Tile& tile, const Tile& place) {
    const auto isEnemys = [&unit](const Tile* near) {
        return near->GroundUnit && AreOwnersAtWar(unit, *near->GroundUnit);
    };
    // If the place itself belongs to an enemy, the neighbours are not looked at, for then the
    // landing is an attack.
    const bool isSafe =
        unit.OwnerPlayer->IsAtWarWith(place.ownerPlayer) || std::ranges::none_of(tile.neighbours, isEnemys);
    return isSafe && !tile.GroundUnit && !tile.isFrozen && Passage(unit, Passage::For::Stand).IsOpen(tile);
}

// The hex with room to which a ship brings the unit, but not far round, and from which it has the shortest
// march to the place; none that is as long as from the port where it went aboard
const Tile* FindLanding(const Unit& unit, const Tile& ship, const Tile& place, const Tile* port) {
    const HexLinks& links = GameData::Instance().map->links;
    const Overland march(unit, place);
    // The port serves as the mark to beat: only a strictly shorter march replaces it, and if none
    // does, the last line turns it back into nothing. Without a port, or with one that has no road
    // to the place, the first fit hex is taken and then improved on.
    const Tile* nearest = port && march.To(*port) != Overland::kNone ? port : nullptr;
    // Limits the voyage and the march together: 4 hexes from the place, they may come to 2 * 4 + 3
    // = 11 steps.
    const int32_t furthest = 2 * Utils::GetHeuristicDistance(ship, place) + 3;
    std::vector<int32_t> steps(links.size());
    std::vector<int32_t> sea{ship.index};
    // A search in widening rings: hexes are queued in order of their steps, so it can stop at the
    // first one that reaches the limit.
    for (size_t next = 0; next < sea.size() && steps[size_t(sea[next])] < furthest; ++next) {
        for (const int32_t to : links.of(sea[next])) {
            const Tile& tile = links.tile(to);
            // Zero means not reached yet, so a hex other than the start takes its count from the
            // first and shortest way to it.
            if (steps[size_t(to)] > 0 || !CanPass(unit, tile)) continue;
            steps[size_t(to)] = steps[size_t(sea[next])] + 1;
            const bool isNearer =
                march.To(tile) != Overland::kNone && (!nearest || march.To(tile) < march.To(*nearest));
            // Only sea hexes are queued. A land hex can end the voyage, but the ship does not go
            // on through it.
            if (IsSea(tile)) {
                sea.push_back(to);
            } else if (isNearer && steps[size_t(to)] + march.To(tile) <= furthest &&
                       HasRoomAt(unit, tile, place)) {
                nearest = &tile;
            }
        }
    }
    return nearest == port ? nullptr : nearest;
}

}  // namespace

// A siege needs at least one place, because its rules read the front of the way.
VoyageDiary::VoyageDiary(std::shared_ptr<Unit> sent, std::vector<Tile*> places, bool isBesieging)
    : unit(std::move(sent)), way(std::move(places)), isSiege(isBesieging) {}

void VoyageDiary::Complain(VoyageRule rule, const QString& of) {
    met.insert(rule);
    // Keeps the first complaint of each rule; later ones leave its text as it is.
    complaints.try_emplace(rule, of);
}

VoyageDiary::Morning VoyageDiary::Look() const {
    const Tile* const place = PlaceOf(*unit);
    // Off the map the entry stays empty, and without a waypoint it is not judged the next day.
    if (!place) return {};
    Morning now{.place = place,
                .waypoint = FindWaypoint(*unit, 0),
                .isAfloat = unit->IsOnBoat,
                .reads = DescribeHalt(*unit->unitGO)};
    now.goal = now.waypoint;
    const Tile* const next = FindWaypoint(*unit, 1);
    // The last waypoint is never a port to sail from, since there must be a next one. The port
    // must also be in allied hands.
    now.isByPort = next && now.waypoint->enumType == TileTypes::HARBOUR &&
                   unit->OwnerPlayer->IsAlliedWith(now.waypoint->ownerPlayer);
    // All three must hold: the port was not conquered on the way, no road joins it to the next
    // waypoint, and a ship would shorten the march enough.
    now.isVoyage = now.isByPort && now.waypoint != conquest_ &&
                   FindRoad(*unit, *now.waypoint, *next) == Overland::kNone &&
                   LeadsShip(*unit, *now.waypoint, *next);
    // On a march the goal moves on to the next waypoint only once the unit stands in the port; for
    // a voyage it does so from the start.
    if (now.isVoyage || (now.isByPort && place == now.waypoint)) now.goal = next;
    return now;
}

void VoyageDiary::Note() {
    const Morning now = Look();
    // Remembered while the port is still an enemy's. Once it is allied, Look could no longer tell
    // it from other ports.
    if (now.waypoint && unit->OwnerPlayer->IsAtWarWith(now.waypoint->ownerPlayer)) conquest_ = now.waypoint;
    if (!mornings_.empty() && now.place && mornings_.back().waypoint) {
        const Morning& before = mornings_.back();
        // Sailing from the port itself may change the waypoint, which does not count. A change
        // further out means that a stage is done, so the port is forgotten and the next landing is
        // not measured against it.
        if (before.isAfloat && before.place != port_ && now.waypoint != before.waypoint) port_ = nullptr;
        if (!before.isAfloat) {
            JudgeAshore(before, now);
        } else if (before.staysAtSea) {
            JudgeSiege(now);
        } else if (!now.isAfloat) {
            JudgeLanding(before, now);
        }
    }
    if (now.isVoyage) {
        const Unit* const holder = now.waypoint->GroundUnit.get();
        // The unit does not queue behind itself when it is the one that holds the port.
        const bool isKept = holder && holder != unit.get();
        met.insert(now.isAfloat ? VoyageRule::SailOn : isKept ? VoyageRule::Queue : VoyageRule::Board);
    }
    mornings_.push_back(now);
}

void VoyageDiary::NoteOrders() {
    Morning& now = mornings_.back();
    // Must come before the two updates below: it needs the old state to notice the boarding, and
    // the morning's hex as the port.
    if (unit->IsOnBoat && !now.isAfloat) port_ = now.place;
    now.isAfloat = unit->IsOnBoat;
    now.place = PlaceOf(*unit);  // beaten troops fall back
    // After its capture, a town still holds the boats for turns 0 to 3; from turn 4 on they are
    // free to land.
    now.staysAtSea =
        isSiege && now.isAfloat && (unit->HasAttacked || way.front()->NumberOfTurnsSinceVPGotCaptured <= 3);
}

bool VoyageDiary::asksForShip() const {
    return !mornings_.empty() && mornings_.back().reads == Translate("tutorial.task.loadShip");
}

void VoyageDiary::JudgeAshore(const Morning& before, const Morning& now) {
    const bool asks = before.reads == Translate("tutorial.task.loadShip");
    if (before.isVoyage) {
        if (before.place == before.waypoint && !asks)
            Complain(VoyageRule::Board, "in the port its player reads \"" + before.reads + '"');
        // Looked up again, because a road may have opened since the morning; then passing the port
        // by is no mistake.
        const bool isStillVoyage = FindRoad(*unit, *before.waypoint, *before.goal) == Overland::kNone;
        if (before.place != before.waypoint && now.waypoint != before.waypoint && isStillVoyage)
            Complain(VoyageRule::Board, "passes the port " + Name(*before.waypoint) + " by");
        return;
    }
    if (before.isByPort) met.insert(VoyageRule::March);
    if (asks && LeadsRoad(*unit, *before.place, *before.goal))
        Complain(VoyageRule::March, "asks for a ship to " + Name(*before.goal) + ", where a road leads");
}

void VoyageDiary::JudgeSiege(const Morning& now) {
    met.insert(VoyageRule::Siege);
    if (Utils::GetHeuristicDistance(*now.place, *way.front()) > 1)
        Complain(VoyageRule::Siege, "leaves its place beside the town");
}

void VoyageDiary::JudgeLanding(const Morning& before, const Morning& now) {
    // Still on its way to a port from which it is to sail on, so going ashore now would break the
    // voyage.
    const bool isPassing = before.isVoyage && before.place != before.waypoint;
    if (isPassing && (now.waypoint == before.waypoint || now.place == before.waypoint))
        return Complain(VoyageRule::SailOn, "goes ashore on its way, at " + Name(*now.place));
    const Tile& goal = *before.goal;
    met.insert(VoyageRule::Land);
    if (Overland(*unit, goal).To(goal) == Overland::kNone) return;  // it has become a neutral's
    const int32_t onward = Overland(*unit, *now.place).ToSideOf(goal);
    if (onward == Overland::kNone)
        Complain(VoyageRule::Land,
                 "lands at " + Name(*now.place) + ", where no way leads on to " + Name(goal));
    if (!port_) return;
    met.insert(VoyageRule::Leave);
    // Taking the port out of the diary here lets one boarding be judged by one landing only.
    const Overland left(*unit, *std::exchange(port_, nullptr));
    const int32_t fromPort = left.ToSideOf(goal);
    // From a port 9 hexes away, landing 6 hexes from the goal is a gain and landing 9 away is not.
    // Where the port has no road to the goal, any landing with one is a gain.
    const bool isNearer = onward != Overland::kNone && (fromPort == Overland::kNone || onward < fromPort);
    // Applies only if a road joins the port to the landing place, for otherwise the ship was
    // needed to get there.
    if (left.To(*now.place) != Overland::kNone && !isNearer)
        Complain(VoyageRule::Leave, QString("lands again at %1, %2 hexes from %3, and not %4")
                                        .arg(Name(*now.place))
                                        .arg(onward)
                                        .arg(Name(goal))
                                        .arg(fromPort));
}

void VoyageDiary::Conclude() {
    if (mornings_.size() < kAtRest || !mornings_.back().waypoint) return;
    Morning last = mornings_.back();
    // The newest reading may be empty, so the latest one that says something within the resting
    // mornings is used.
    for (auto morning = mornings_.rbegin(); last.reads.isEmpty() && morning < mornings_.rbegin() + kAtRest;
         ++morning)
        last.reads = morning->reads;
    const bool rests = std::all_of(mornings_.end() - kAtRest, mornings_.end(),
                                   [&](const Morning& morning) { return morning.place == last.place; });
    if (rests) last.isAfloat ? JudgeRestAtSea(last) : JudgeRestAshore(last);
}

void VoyageDiary::JudgeRestAshore(const Morning& last) {
    const VoyageRule rule = last.isVoyage ? VoyageRule::Queue : VoyageRule::March;
    met.insert(rule);
    const Tile& place = *last.waypoint;
    const auto find = [&](Overland::Others others) {
        const Overland road(*unit, *last.place, &place, others);
        // An occupied place cannot be entered, so reaching its side is enough.
        return place.GroundUnit ? road.ToSideOf(place) : road.To(place);
    };
    const int32_t road = find(Overland::Others::Ignored), freeRoad = find(Overland::Others::Avoided);
    // If others lengthen a road of 6 hexes to 7, it still counts as open; at 8 the unit may wait.
    const bool isBarred = freeRoad == Overland::kNone || freeRoad > road + 1;  // or too far round others
    const Unit* const holder = place.GroundUnit.get();
    const bool isKept =
        holder && (last.reads == Translate("halt.friends") || !AreOwnersAllied(*unit, *holder));
    const bool isCold = last.reads == Translate("halt.winter");
    const bool needsShip =
        last.reads == Translate("info-troops at sea") && !LeadsRoad(*unit, *last.place, place);
    // One good reason is enough to wait, but the player must also be told something.
    if (last.reads.isEmpty() || !(isBarred || isKept || isCold || needsShip))
        Complain(rule, "waits for ever, and its player reads \"" + last.reads + '"');
}

void VoyageDiary::JudgeRestAtSea(const Morning& last) {
    if (last.staysAtSea) return;
    const VoyageRule rule = last.isVoyage ? VoyageRule::SailOn : VoyageRule::Land;
    const QString what = "stays at sea for ever, and its player reads \"" + last.reads + '"';
    met.insert(rule);
    // Further away from a port on its way, an enemy's ships may bar it.
    const bool isAtPort = last.isVoyage && Utils::GetHeuristicDistance(*last.place, *last.waypoint) <= 1;
    if (last.reads.isEmpty() || isAtPort) return Complain(rule, what);
    // On a stage to a further port no landing is sought, so away from that port a unit with a
    // reading gets no complaint.
    const Tile* const landing = last.isVoyage ? nullptr : FindLanding(*unit, *last.place, *last.goal, port_);
    if (landing) Complain(rule, what + ", though it could land at " + Name(*landing));
}

QString VoyageDiary::ToText() const {
    QStringList places, nights;
    for (const Tile* place : way) places << Name(*place);
    // Joins mornings in a row on the same hex: three nights in a boat at 83:61 become "83:61~(3)".
    // The mark for boats comes from the first of them.
    for (size_t first = 0, next = 0; first < mornings_.size(); first = next) {
        const Morning& morning = mornings_[first];
        while (next < mornings_.size() && mornings_[next].place == morning.place) ++next;
        if (!morning.place) break;
        nights << Name(*morning.place) + (morning.isAfloat ? "~" : "") +
                      (next - first > 1 ? QString("(%1)").arg(next - first) : QString());
    }
    return "sent to " + places.join(", ") + ": " + nights.join(' ');
}
