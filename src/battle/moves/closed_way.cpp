/*
 * Finds out why a unit cannot get to a hex and puts the reason into words. WriteClosedWay searches
 * for a journey and turns the way it ended into a written form, where an empty string means that
 * nothing is in the way. The Describe functions make readable text of that form only at the end,
 * so that reasons can be compared before. TellOfHalt passes a reason on to the owner as a
 * notification.
 */
#include "battle/moves/closed_way.h"

#include "battle/moves/journey.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "i18n/phrases.h"

// Land of a nation with which the unit's owner is at peace is closed, however near it is.
static QString WritePeace(const UnitGO& unitGO, const Tile& tile) {
    const Player* const owner = unitGO.unit->OwnerPlayer;
    const Player* const host = tile.terrainOwner;
    if (!owner || !host || owner->IsAlliedWith(host) || owner->IsAtWarWith(host)) return {};
    return WriteWords({"txt-no war income penalty", " ", {KeptWord::Nation, host->Country}});
}

static QString ReadReason(const QString& written) {
    return written.isEmpty() ? QString() : ReadWords(written);
}

QString DescribePeace(const UnitGO& unitGO, const Tile& tile) {
    return ReadReason(WritePeace(unitGO, tile));
}

// A destroyed bridge counts as none.
static bool NeedsBridge(const Unit& unit, const Tile& target) {
    const bool isBridged = target.Bridge && !target.IsBridgeDestroyed;
    return target.enumType == TileTypes::RIVER && !isBridged && unit.Type != UnitTypes::Boat &&
           !unit.CanMoveOnRivers();
}

// Whether a ship would lie without fuel on a morning before it has arrived. In the middle of a day the ship
// still sails on. Land units find fuel on their way.
static bool RunsDry(const Unit& unit, const std::vector<TileGO*>& path) {
    // Fuel is checked only when the movement left does not pay for the next hex, which is where a
    // new day begins. Take two hexes of cost 2 and fuel 2: with 2 movement left the ship starts
    // the second day at fuel 0 and runs dry, with 4 it arrives the same day.
    if (unit.Type != UnitTypes::Boat || Rules::now().infiniteAmmoAndFuel) return false;
    int32_t fuel = unit.CurrAutonomy, movement = unit.CurrMP;
    for (const TileGO* hex : path) {
        const int32_t cost = hex->tile->MPCost;
        if (movement < cost) {
            if (fuel <= 0) return true;
            // Movement left over from the day before is lost, not added.
            movement = unit.MaxMP;
        }
        movement -= cost;
        fuel -= cost;
    }
    return false;
}

QString WriteNeedOfShip(const Tile& port) {
    return WriteWords({port.NumberOfTurnsAtLowProd > 0 ? "refusal.destroyed" : "tutorial.task.loadShip"});
}

// The start is the stop if one is given, otherwise the unit's own hex. The order of the tests sets
// which reason wins: lack of fuel comes first because it can spoil a path that was found, and
// peace is named before the sea.
QString WriteClosedWay(const UnitGO& unitGO, const Tile& target, const Tile* stop) {
    const Tile& start = stop ? *stop : *unitGO.tileGO->tile;
    const Journey journey = FindJourneyFrom(start, *unitGO.unit, target);
    if (RunsDry(*unitGO.unit, journey.path)) return WriteWords({"info-too little fuel"});
    const bool isBeside = Utils::GetHeuristicDistance(start, target) <= 1;
    using End = Journey::End;
    // A full target right beside the start gives no reason, but farther away it is reported as
    // blocked by friends.
    if (!journey.path.empty() || (journey.end == End::FullTarget && isBeside) || &target == &start) return {};
    if (journey.end == End::FuelsEnd) return WriteWords({"halt.fuel"});
    if (journey.end == End::Friends || journey.end == End::FullTarget) return WriteWords({"halt.friends"});
    if (journey.end == End::Enemy) return WriteWords({"halt.enemy"});
    if (const QString peace = WritePeace(unitGO, target); !peace.isEmpty()) return peace;
    // From a harbour the answer is what the port needs before a ship can be had; elsewhere it is
    // that troops are at sea.
    if (journey.end == End::Sea) {
        const bool isInPort = start.enumType == TileTypes::HARBOUR;
        return isInPort ? WriteNeedOfShip(start) : WriteWords({"info-troops at sea"});
    }
    return WriteWords({NeedsBridge(*unitGO.unit, target) ? "info-needs bridge" : "info-obstructed path"});
}

// The unit must have a counter on a hex, as the news is placed there. Its name is appended, so
// names already in the description stay.
void TellOfHalt(const Unit& unit, const QString& reason) {
    Notification& news = Notification::Unread({.Type = NotificationTypes::UNIT_CANNOT_FIND_PATH,
                                               .OwnerName = unit.OwnerName,
                                               .IsImportant = true,
                                               .Reason = reason},
                                              unit.unitGO->tileGO->position());
    news.Description += unit.WriteName();
}

// The written forms are compared, not the readable ones. They match when the journey from the stop
// failed for want of a ship, and only then is the port's name, or its kind of tile if it has none,
// put with the reason.
QString DescribeClosedWay(const UnitGO& unitGO, const Tile& target, const Tile* stop) {
    const QString written = WriteClosedWay(unitGO, target, stop);
    const QString reason = ReadReason(written);
    // The words stand at the target: what the unit needs in a port before that names the port.
    if (!stop || written != WriteNeedOfShip(*stop)) return reason;
    return Captioned(stop->CityName.isEmpty() ? stop->GetLocalizedDisplayName() : stop->CityName, reason);
}
