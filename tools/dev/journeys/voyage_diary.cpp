/*
 * Keeps one entry a morning for a unit on its way and judges from each pair of neighbouring
 * entries which rules were put to the test and which were broken. Note looks at the unit, compares
 * it with the entry before and stores it; NoteOrders then corrects that entry to the state after
 * the player's orders, so the next comparison starts from there. Conclude judges a unit that
 * hasn't moved at the end. Verdicts gather in met and complaints.
 */
#include "voyage_diary.h"

#include "battle/moves/kept_waypoints.h"
#include "battle/moves/waypoints.h"
#include "coasts.h"
#include "core/players/player.h"
#include "core/units/unit_owner.h"
#include "core/world/hex_grid.h"
#include "i18n/translate.h"
#include "overland.h"
#include "sent_units.h"

namespace {

constexpr size_t kForEver = 5;  // mornings on the same hex

QString WriteHex(const Tile& tile) {
    return QString("%1:%2").arg(tile.PosX).arg(tile.PosY);
}

// How many hexes the unit marches to the side of the place, through friends' country.
int32_t FindRoad(const Unit& unit, const Tile& from, const Tile& place) {
    return Overland(unit, from, &place).ToSideOf(place);
}

// Whether the unit should march there. Where the road is far round, a ship may be better.
bool LeadsRoad(const Unit& unit, const Tile& from, const Tile& place) {
    const int32_t steps = FindRoad(unit, from, place);
    // The road may be at most half as long again as the straight distance: for 10 hexes 15 steps
    // will do, 16 won't. Whole numbers avoid rounding.
    return steps != Overland::kNone && 2 * steps <= 3 * Utils::GetHeuristicDistance(from, place);
}

}  // namespace

VoyageDiary::VoyageDiary(std::shared_ptr<Unit> sent, std::vector<Tile*> places, bool isBesieging)
    : unit(std::move(sent)), way(std::move(places)), isSiege(isBesieging) {}

void VoyageDiary::Complain(VoyageRule rule, const QString& of) {
    // A broken rule counts as met too, even where the caller hasn't noted it, as when boarding
    // fails.
    met.insert(rule);
    complaints.try_emplace(rule, of);
}

VoyageDiary::Morning VoyageDiary::Look() const {
    const Tile* const place = PlaceOf(*unit);
    if (!place) return {};
    Morning now{.place = place,
                .waypoint = FindWaypoint(*unit, 0),
                .waypointsLeft = unit->Waypoints ? unit->Waypoints->size() : 0,
                .isAfloat = unit->IsOnBoat,
                .reads = DescribeHalt(*unit->unitGO)};
    now.goal = now.waypoint;
    const Tile* const next = FindWaypoint(*unit, 1);
    now.isByPort = next && now.waypoint->enumType == TileTypes::HARBOUR &&
                   unit->OwnerPlayer->IsAlliedWith(now.waypoint->ownerPlayer);
    // The port must have no road at all to the next place; a mere detour doesn't make a voyage.
    now.isVoyage = now.isByPort && now.waypoint != conquest_ &&
                   FindRoad(*unit, *now.waypoint, *next) == Overland::kNone &&
                   LeadsShip(*unit, *now.waypoint, *next);
    if (now.isVoyage || (now.isByPort && place == now.waypoint)) now.goal = next;
    return now;
}

void VoyageDiary::Note() {
    const Morning now = Look();
    // Look has already read the old conquest_. The new one matters on a later morning, when the
    // port has changed hands and is friendly.
    if (now.waypoint && unit->OwnerPlayer->IsAtWarWith(now.waypoint->ownerPlayer)) conquest_ = now.waypoint;
    if (!mornings_.empty() && now.place && mornings_.back().waypoint) {
        const Morning& before = mornings_.back();
        // Once the boat has left the port's hex and the unit goes on to another waypoint, the port
        // no longer counts as the coast it sailed from. A change while it still lay in the port is
        // ignored.
        if (before.isAfloat && before.place != port_ && now.waypoint != before.waypoint) port_ = nullptr;
        if (now.isAfloat) JudgeCourse(now);
        // The entry before shows the state after that day's orders: troops that boarded then count
        // as afloat, and their next morning ashore is judged as a landing.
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
        const bool isKept = holder && holder != unit.get();
        met.insert(now.isAfloat ? VoyageRule::SailOn : isKept ? VoyageRule::Queue : VoyageRule::Board);
    }
    mornings_.push_back(now);
}

void VoyageDiary::NoteOrders() {
    Morning& now = mornings_.back();
    // Must come before the next two lines, which overwrite the morning's state: only a unit that
    // was ashore then and is afloat now has just boarded.
    if (unit->IsOnBoat && !now.isAfloat) port_ = now.place;
    now.isAfloat = unit->IsOnBoat;
    now.place = PlaceOf(*unit);  // beaten troops fall back
    // Without an attack of the unit's own, this ends when the town's count since its capture
    // reaches 4.
    now.staysAtSea =
        isSiege && now.isAfloat && (unit->HasAttacked || way.front()->NumberOfTurnsSinceVPGotCaptured <= 3);
}

bool VoyageDiary::asksForShip() const {
    return !mornings_.empty() && mornings_.back().reads == Translate("tutorial.task.loadShip");
}

void VoyageDiary::JudgeAshore(const Morning& before, const Morning& now) {
    const bool asks = before.reads == Translate("tutorial.task.loadShip");
    const bool isDestroyed = before.reads == Translate("refusal.destroyed");
    if (before.isVoyage) {
        if (before.place == before.waypoint && !asks && !isDestroyed)
            Complain(VoyageRule::Board, "in the port its player reads \"" + before.reads + '"');
        // The road is looked for again today: if land has changed hands and a road now leads on,
        // leaving the port out is no breach.
        const bool isStillVoyage = FindRoad(*unit, *before.waypoint, *before.goal) == Overland::kNone;
        if (before.place != before.waypoint && now.waypointsLeft < before.waypointsLeft && isStillVoyage)
            Complain(VoyageRule::Board, "passes the port " + WriteHex(*before.waypoint) + " by");
        return;
    }
    if (before.isByPort) met.insert(VoyageRule::March);
    if (asks && LeadsRoad(*unit, *before.place, *before.goal))
        Complain(VoyageRule::March, "asks for a ship to " + WriteHex(*before.goal) + ", where a road leads");
}

void VoyageDiary::JudgeSiege(const Morning& now) {
    met.insert(VoyageRule::Siege);
    if (Utils::GetHeuristicDistance(*now.place, *way.front()) > 1)
        Complain(VoyageRule::Siege, "leaves its place beside the town");
}

void VoyageDiary::JudgeCourse(const Morning& now) {
    constexpr int32_t kAway = 3;  // hexes
    met.insert(VoyageRule::Course);
    bool wasAway = false;
    // Walks back over the nights afloat with the same waypoint. With distances from today of 1, 2,
    // 3 and 1, the 3 sets wasAway and the older 1 then counts as a return; the newest 1 doesn't.
    // One return is forgiven, and the second draws the complaint.
    for (auto night = mornings_.rbegin(); night != mornings_.rend(); ++night) {
        if (!night->isAfloat || night->waypoint != now.waypoint) return;
        const int32_t distance = Utils::GetHeuristicDistance(*night->place, *now.place);
        wasAway |= distance >= kAway;
        if (!wasAway || distance > 1) continue;
        if (++returns_ > 1) Complain(VoyageRule::Course, "sails to and fro");
        return;
    }
}

void VoyageDiary::JudgeLanding(const Morning& before, const Morning& now) {
    const bool isPassing = before.isVoyage && before.place != before.waypoint;
    if (isPassing && (now.waypoint == before.waypoint || now.place == before.waypoint))
        return Complain(VoyageRule::SailOn, "goes ashore on its way, at " + WriteHex(*now.place));
    const Tile& goal = *before.goal;
    met.insert(VoyageRule::Land);
    // A flood finds its own start unless a stranger holds it, so this asks only whether the goal
    // is closed to the unit.
    if (Overland(*unit, goal).To(goal) == Overland::kNone) return;  // a neutral nation's by now
    const int32_t onward = Overland(*unit, *now.place).ToSideOf(goal);
    if (onward == Overland::kNone)
        Complain(VoyageRule::Land,
                 "lands at " + WriteHex(*now.place) + ", where no way leads on to " + WriteHex(goal));
    if (!port_) return;
    met.insert(VoyageRule::Leave);
    // Emptying port_ as it is read lets each boarding be judged by one landing at most.
    const Overland left(*unit, *std::exchange(port_, nullptr));
    const int32_t fromPort = left.ToSideOf(goal);
    // From a port 9 hexes off the goal, landing at 6 is nearer and at 9 isn't. A kNone onward must
    // be ruled out first, since -1 would pass as less than 9.
    const bool isNearer = onward != Overland::kNone && (fromPort == Overland::kNone || onward < fromPort);
    if (left.To(*now.place) != Overland::kNone && !isNearer)
        Complain(VoyageRule::Leave, QString("lands again at %1, %2 hexes from %3, and not %4")
                                        .arg(WriteHex(*now.place))
                                        .arg(onward)
                                        .arg(WriteHex(goal))
                                        .arg(fromPort));
}

void VoyageDiary::Conclude() {
    if (mornings_.size() < kForEver || !mornings_.back().waypoint) return;
    Morning last = mornings_.back();
    // The newest text of the last five mornings is used, since the last one may have none. The
    // size check above keeps this range and the next inside the list.
    for (auto morning = mornings_.rbegin(); last.reads.isEmpty() && morning < mornings_.rbegin() + kForEver;
         ++morning)
        last.reads = morning->reads;
    const bool rests = std::all_of(mornings_.end() - kForEver, mornings_.end(),
                                   [&](const Morning& morning) { return morning.place == last.place; });
    if (rests) last.isAfloat ? JudgeRestAtSea(last) : JudgeRestAshore(last);
}

void VoyageDiary::JudgeRestAshore(const Morning& last) {
    const VoyageRule rule = last.isVoyage ? VoyageRule::Queue : VoyageRule::March;
    met.insert(rule);
    const Tile& place = *last.waypoint;
    const auto find = [&](Overland::Others others) {
        const Overland road(*unit, *last.place, &place, others);
        // An occupied place can't be entered, and with Avoided the flood doesn't step on it, so a
        // hex beside it will do.
        return place.GroundUnit ? road.ToSideOf(place) : road.To(place);
    };
    const int32_t road = find(Overland::Others::Ignored), freeRoad = find(Overland::Others::Avoided);
    // With a road of 6, a free one of 7 is good enough and one of 8 counts as barred. Where no
    // road leads at all, both are kNone and the unit is excused too.
    const bool isBarred = freeRoad == Overland::kNone || freeRoad > road + 1;  // or led far round others
    const Unit* const holder = place.GroundUnit.get();
    const bool isKept =
        holder && (last.reads == Translate("halt.friends") || !AreOwnersAllied(*unit, *holder));
    const bool isCold = last.reads == Translate("halt.winter");
    const bool needsShip =
        last.reads == Translate("info-troops at sea") && !LeadsRoad(*unit, *last.place, place);
    // An empty text is a breach even with good cause, as the player learns nothing from it.
    if (last.reads.isEmpty() || !(isBarred || isKept || isCold || needsShip))
        Complain(rule, "waits for ever, and its player reads \"" + last.reads + '"');
}

void VoyageDiary::JudgeRestAtSea(const Morning& last) {
    if (last.staysAtSea) return;
    const VoyageRule rule = last.isVoyage ? VoyageRule::SailOn : VoyageRule::Land;
    const QString what = "stays at sea for ever, and its player reads \"" + last.reads + '"';
    met.insert(rule);
    // A unit that is still far from the port which it has to pass may be barred by an enemy's ships.
    const bool isAtPort = last.isVoyage && Utils::GetHeuristicDistance(*last.place, *last.waypoint) <= 1;
    if (last.reads.isEmpty() || isAtPort) return Complain(rule, what);
    const Tile* const landing = last.isVoyage ? nullptr : FindLanding(*unit, *last.place, *last.goal, port_);
    if (landing) Complain(rule, what + ", though it could land at " + WriteHex(*landing));
}

QString VoyageDiary::ToText() const {
    QStringList places, nights;
    for (const Tile* place : way) places << WriteHex(*place);
    // Nights on one hex are written as one: three in a boat at 12:7 give 12:7~(3). The mark comes
    // from the first of them, and an entry without a hex ends the text, since the unit has left
    // the map.
    for (size_t first = 0, next = 0; first < mornings_.size(); first = next) {
        const Morning& morning = mornings_[first];
        while (next < mornings_.size() && mornings_[next].place == morning.place) ++next;
        if (!morning.place) break;
        nights << WriteHex(*morning.place) + (morning.isAfloat ? "~" : "") +
                      (next - first > 1 ? QString("(%1)").arg(next - first) : QString());
    }
    return "sent to " + places.join(", ") + ": " + nights.join(' ');
}
