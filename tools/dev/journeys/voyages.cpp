/*
 * Sends troops of the persons at war on journeys by port and by boat, plays rounds with them and
 * prints where they broke the rules. The constructor gathers the ports, then deals out tasks, and
 * each unit sent gets a diary. PlayRound lets the diaries live through their owners' mornings;
 * Print closes them and adds them up. The draws come from dice_, and goals_ keeps units that start
 * in boats from sharing a goal.
 */
#include "voyages.h"

#include "battle/combat/attack.h"
#include "battle/combat/targets.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/mover.h"
#include "battle/unit_orders.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/towns.h"
#include "days_from_sea.h"
#include "overland.h"
#include "sent_units.h"

#include <cstdio>

namespace {

constexpr int32_t kToPort = 20, kNextCoast = 15, kFurthestCoast = 60;  // hexes
constexpr int32_t kLongestVoyage = 15;                                 // at sea

// Print takes the name from here without checking that it was found, so a new rule needs an entry.
// The order is that of the printed table.
constexpr std::pair<VoyageRule, const char*> kRuleNames[] = {
    {VoyageRule::March, "march"},    {VoyageRule::Board, "board"},  {VoyageRule::Queue, "queue"},
    {VoyageRule::Land, "land"},      {VoyageRule::Siege, "siege"},  {VoyageRule::Leave, "leave"},
    {VoyageRule::SailOn, "sail on"}, {VoyageRule::Course, "course"}};

bool CanBeSent(const Unit& unit) {
    return PlaceOf(unit) && unit.MaxMP > 0 && IsAshore(unit) && !unit.IsMine && !unit.IsTrain &&
           !unit.IsArmouredTrain && unit.FilterType != UnitFilters::Building;
}

Tile* FindSeaBeside(const Tile& place, bool isFree = false) {
    const auto sea = std::ranges::find_if(place.neighbours, [isFree](const Tile* near) {
        return IsSea(*near) && !(isFree && near->GroundUnit);
    });
    return sea == place.neighbours.end() ? nullptr : *sea;
}

}  // namespace

Voyages::Voyages(uint32_t seed) : dice_(seed) {
    const GameData& game = GameData::Instance();
    for (const auto& tile : game.map->TilesTable) {
        // Each port kept here has sea beside it, which lets the senders use FindSeaBeside's result
        // unchecked. The list must be full before the armies are sent.
        if (tile->enumType == TileTypes::HARBOUR && tile->ownerPlayer && tile->NumberOfTurnsAtLowProd == 0 &&
            FindSeaBeside(*tile))
            ports_.push_back(tile.get());
    }
    for (const auto& player : game.listOfPlayers) {
        if (player->IsAtWar() && !player->IsComputer) SendArmyOf(*player);
    }
}

// Sends some of the player's troops. Those who stay keep places full, so that others find no room there.
void Voyages::SendArmyOf(const Player& player) {
    std::vector<std::shared_ptr<Unit>> troops;
    std::ranges::copy_if(player.ListOfUnits, std::back_inserter(troops),
                         [](const auto& unit) { return CanBeSent(*unit); });
    std::ranges::shuffle(troops, dice_);
    for (size_t number = 0; number < troops.size(); ++number) {
        const auto& unit = troops[number];
        const bool isInPort = std::ranges::count(ports_, PlaceOf(*unit)) > 0;
        // Of each ten in the shuffled list, two go by port, two by boat, one by boat past a port
        // and one beside a town; four stay. A unit whose sender finds no fitting place stays as
        // well.
        switch (number % 10) {
            case 0:
            case 1:
                isInPort ? SendAboardFromPort(unit) : SendByPort(unit);
                break;
            case 2:
            case 3:
                SendInBoats(unit, false);
                break;
            case 4:
                SendInBoats(unit, true);
                break;
            case 5:
                SendBesideTown(unit);
                break;
            default:
                break;
        }
    }
}

void Voyages::Send(const std::shared_ptr<Unit>& unit, const Way& way, bool isSiege) {
    unit->ForgetWaypoints();
    for (const Tile* place : way) AddOrRemoveWaypoint(*unit->unitGO, *place);
    diaries_.emplace_back(unit, way, isSiege);
}

void Voyages::SendByPort(const std::shared_ptr<Unit>& unit) {
    Tile* const port = FindPortNear(*unit);
    if (!port) return;
    Tile* const place = FindPlace(*unit, *FindSeaBeside(*port), dice_() % 2 ? kNextCoast : kFurthestCoast);
    if (!place) return;
    Way way{port, place};
    Tile* const stop = ports_[dice_() % ports_.size()];
    const bool isOnWay = unit->OwnerPlayer->IsAlliedWith(stop->ownerPlayer) &&
                         Utils::GetHeuristicDistance(*port, *stop) <= kFurthestCoast;
    // The stop goes between port and place, and only if it is neither of them, so the way has no
    // hex twice.
    if (isOnWay && std::ranges::count(way, stop) == 0) way.insert(way.begin() + 1, stop);
    Send(unit, way);
}

void Voyages::SendAboardFromPort(const std::shared_ptr<Unit>& unit) {
    Tile* const place = FindPlace(*unit, *FindSeaBeside(*PlaceOf(*unit)), kNextCoast);
    if (place) Send(unit, {PlaceOf(*unit), place});
}

void Voyages::SendInBoats(const std::shared_ptr<Unit>& unit, bool isByPort) {
    Tile* const sea = FindSeaFor(*unit);
    Tile* const place = sea ? FindPlace(*unit, *sea, kFurthestCoast) : nullptr;
    // A goal is claimed as soon as it is found; if another unit has it already, this one stays
    // ashore.
    if (!place || !goals_.insert(place).second) return;
    // The port must be sought before PutToSea, as the search marches from the hex where the unit
    // stands.
    Tile* const port = isByPort ? FindPortNear(*unit) : nullptr;
    // A port by another sea would be out of the ship's reach, so the unit then sails straight to
    // its place.
    const bool isOnWay = port && port != place && FindSeaBeside(*port)->seaAreaIndex == sea->seaAreaIndex;
    PutToSea(*unit, *sea);
    isOnWay ? Send(unit, {port, place}) : Send(unit, {place});
}

// Puts the unit to sea beside a town that it wants to enter: an enemy's with a garrison, or a friend's, as if
// he had taken it today.
void Voyages::SendBesideTown(const std::shared_ptr<Unit>& unit) {
    std::vector<Tile*> towns;
    for (Tile* town : Towns::now().victoryPoints) {
        const Unit* const holder = town->GroundUnit.get();
        const bool isHeld = holder && !IsSea(*town) && town->ownerPlayer == holder->OwnerPlayer &&
                            (AreOwnersAtWar(*unit, *holder) || AreOwnersAllied(*unit, *holder));
        if (isHeld && !goals_.contains(town) && FindSeaBeside(*town, true)) towns.push_back(town);
    }
    if (towns.empty()) return;
    Tile* const town = towns[dice_() % towns.size()];
    goals_.insert(town);
    // With the count at 0, the diary expects the unit to stay in its boat until the count passes
    // 3.
    if (AreOwnersAllied(*unit, *town->GroundUnit)) town->NumberOfTurnsSinceVPGotCaptured = 0;
    PutToSea(*unit, *FindSeaBeside(*town, true));
    Send(unit, {town}, true);
}

// One of the nearest ports, so that several units queue in some of them.
Tile* Voyages::FindPortNear(const Unit& unit) {
    constexpr size_t kNearest = 3;
    // The unit's own hex is given as the town, because naming one makes the flood keep out of
    // enemy country, except land of which that hex is the seat.
    const Overland march(unit, *PlaceOf(unit), PlaceOf(unit));
    std::vector<std::pair<int32_t, Tile*>> near;
    for (Tile* port : ports_) {
        const int32_t steps = march.To(*port);
        // Leaves out both kNone, which is -1, and 0, the port where the unit already stands.
        if (steps > 0 && steps <= kToPort && unit.OwnerPlayer->IsAlliedWith(port->ownerPlayer))
            near.emplace_back(steps, port);
    }
    // The index settles ties, so the same draw picks the same port.
    std::ranges::sort(near, {}, [](const auto& one) { return std::pair(one.first, one.second->index); });
    return near.empty() ? nullptr : near[dice_() % std::min(near.size(), kNearest)].second;
}

// A town to which a ship leads. Enemies' towns, full ones and free ones get their turn alike.
Tile* Voyages::FindPlace(const Unit& unit, const Tile& sea, int32_t furthest) {
    std::vector<Tile*> places[3];
    for (Tile* town : Towns::now().victoryPoints) {
        const Player* const owner = town->ownerPlayer;
        const int32_t distance = Utils::GetHeuristicDistance(sea, *town);
        // The lower bound also keeps a port of departure from becoming the goal, since it lies 1
        // hex from the sea beside it.
        if (IsSea(*town) || !owner || distance > furthest || distance < 3) continue;
        if (unit.OwnerPlayer->IsAtWarWith(owner)) places[0].push_back(town);
        if (unit.OwnerPlayer->IsAlliedWith(owner)) places[town->GroundUnit ? 1 : 2].push_back(town);
    }
    const DaysFromSea days(unit, sea);
    // The kind is drawn before the town, so a kind with 2 towns has the same chance as one with
    // 20. If the drawn kind has no town in reach, the unit gets no place.
    std::vector<Tile*>& towns = places[dice_() % std::size(places)];
    std::ranges::shuffle(towns, dice_);
    const auto place = std::ranges::find_if(
        towns, [&](const Tile* town) { return days.To(*town) > 0 && days.To(*town) <= kLongestVoyage; });
    return place == towns.end() ? nullptr : *place;
}

void Voyages::PlayRound() {
    LetAllPlay([this](const Player& player) {
        for (VoyageDiary& diary : diaries_) {
            if (diary.unit->OwnerPlayer == &player) Live(diary);
        }
    });
}

static void AttackTown(const Unit& unit, const Tile& town) {
    UnitGO* const holder = town.tileGO->groundUnitGO;
    // A given answer is a refusal, so the attack goes ahead only without one.
    if (holder && AreOwnersAtWar(unit, *holder->unit) && !AskAttack(*unit.unitGO, *holder).isGiven())
        AttackUnit(*unit.unitGO, holder);
}

static void BoardShip(VoyageDiary& diary) {
    UnitGO& unitGO = *diary.unit->unitGO;
    if (AskEmbarkDisembark(unitGO).isGiven())
        return diary.Complain(VoyageRule::Board, "asks for a ship, but can't board one");
    EmbarkDisembark(unitGO);
}

void Voyages::Live(VoyageDiary& diary) {
    // Note must see the unit before any order, and NoteOrders corrects the entry that Note has
    // just added. Note adds one even for a unit that is gone, and that entry, having no waypoint,
    // keeps Conclude from judging it as waiting.
    diary.Note();
    const Unit& unit = *diary.unit;
    if (!PlaceOf(unit)) return;
    if (diary.isSiege && unit.IsOnBoat) AttackTown(unit, *diary.way.front());
    if (diary.asksForShip() && !unit.IsOnBoat) BoardShip(diary);
    // Asked again because the attack may have cost the unit its place on the map.
    if (PlaceOf(unit)) diary.NoteOrders();
}

int Voyages::Print() {
    int complaints = 0;
    std::map<VoyageRule, std::pair<int, int>> sums;
    for (VoyageDiary& diary : diaries_) {
        // Conclude may add the last verdicts, so it must run before met and complaints are read.
        diary.Conclude();
        for (const VoyageRule rule : diary.met) ++sums[rule].first;
        for (const auto& [rule, complaint] : diary.complaints) {
            // A unit counts once for each rule it broke: two broken rules add 2 to the total
            // returned but 1 to each of their rows.
            ++sums[rule].second;
            ++complaints;
            const Unit& unit = *diary.unit;
            const char* const name =
                std::ranges::find(kRuleNames, rule, [](auto& one) { return one.first; })->second;
            std::printf("%s: %s %s #%d %s: %s\n", name, qPrintable(unit.OwnerName.text()),
                        qPrintable(unit.Name.text()), unit.ID, qPrintable(complaint),
                        qPrintable(diary.ToText()));
        }
    }
    std::printf("%-8s %5s %9s\n", "rule", "units", "otherwise");
    // Goes by the names, not by the sums, so a rule that no unit met still gets a row, with 0 and
    // 0.
    for (const auto& [rule, name] : kRuleNames)
        std::printf("%-8s %5d %9d\n", name, sums[rule].first, sums[rule].second);
    return complaints;
}
