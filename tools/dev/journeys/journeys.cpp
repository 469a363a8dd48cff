// Sends armies, ships, trains, planes and troops at sea far through a war, and tells who stands, turns back
// or goes a long way round.
#include "base/files.h"
#include "base/ordered.h"
#include "base/random.h"
#include "battle/moves/passage.h"
#include "battle/moves/path_search.h"
#include "battle/moves/reach.h"
#include "battle/moves/transport.h"
#include "battle/moves/waypoints.h"
#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "board/board.h"
#include "board/unit_go.h"
#include "command.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile_marks.h"
#include "core/world/towns.h"
#include "days_from_sea.h"
#include "open_scenario.h"
#include "sent_units.h"
#include "voyages.h"

#include <QTemporaryDir>

#include <cstdio>
#include <random>
#include <stdexcept>

namespace {

// The most units that are sent together to one target.
constexpr size_t kGroup = 12;
constexpr int32_t kNearest = 8, kFurthest = 60;  // hexes to a target
constexpr int32_t kCamp = 8;                     // hexes between the units of a group
constexpr size_t kAtRest = 5;                    // nights on the same hex
constexpr size_t kIsland = 400;                  // hexes of the largest land that counts as an island
constexpr int32_t kMostDays = 20;                // of the longest way of troops at sea, if nobody is on it

// One unit on its way and what is noted about it. The Send for groups sets direct and leaves days
// at 0, SendFleetOf does the opposite, so Print judges the first by the length of their way and
// the second by its time.
struct Traveller {
    std::shared_ptr<Unit> unit;
    QString kind;  // "troops to enemy's": how the unit travels, and whose the target is
    Tile* target = nullptr;
    int32_t direct = 0;  // hexes of the way that the game finds as the unit is sent
    int32_t days = 0;    // that troops at sea take if nobody is in their way
    int32_t walked = 0;
    std::vector<int32_t> nights;
    size_t drivenBack = 0;  // the last night after which an enemy has driven the unit back
    int returns = 0;        // times that the unit came back, of its own accord, to a hex that it had left
    int offers = 0;         // how often the next-unit command has stopped at the unit
    QString halt;           // what the player read last of why the unit waits
};

// The order of the tests counts: a ship is told by its filter before IsOnBoat is asked, so "at
// sea" means other units in boats. SendArmyOf groups units by these words, and Send and
// SendFleetOf compare them with "troops".
QString MeansOf(const Unit& unit) {
    return unit.Type == UnitTypes::Plane          ? "planes"
           : unit.FilterType == UnitFilters::Boat ? "ships"
           : unit.IsOnBoat                        ? "at sea"
           : unit.IsTrain || unit.IsArmouredTrain ? "trains"
                                                  : "troops";
}

// A free hex nearer to the target that the unit could reach in a turn. Hexes beside enemies count only on the
// way to an enemy's town: elsewhere nobody rests there.
const Tile* FindNearerRoom(const Traveller& traveller) {
    const Unit& unit = *traveller.unit;
    const auto distanceOf = [&](const Tile& tile) {
        return Utils::GetHeuristicDistance(tile, *traveller.target);
    };
    const auto isEnemyOn = [&](const Tile* tile) {
        return tile->GroundUnit && AreOwnersAtWar(unit, *tile->GroundUnit);
    };
    // The result arrives in a list on the unit's UnitGO. The exchange below takes it out and
    // leaves an empty list, so nothing of this search stays on the unit.
    FindPotentialTiles(*unit.unitGO);
    for (const TileGO* hex : std::exchange(unit.unitGO->listOfpotentialTiles, {})) {
        const Tile& tile = *hex->tile;
        const bool isFree = !(unit.Type == UnitTypes::Plane ? tile.AirUnit : tile.GroundUnit);
        const bool isSafe = unit.OwnerPlayer->IsAtWarWith(traveller.target->ownerPlayer) ||
                            std::ranges::none_of(tile.neighbours, isEnemyOn);
        // Only a strictly shorter distance counts, and for a unit in a boat only a hex that isn't
        // sea.
        if (isFree && isSafe && distanceOf(tile) < distanceOf(*PlaceOf(unit)) &&
            (!unit.IsOnBoat || tile.enumType != TileTypes::SEA))
            return &tile;
    }
    return nullptr;
}

// How many hexes the unit has to go to the town, or to the side of an enemy's.
int32_t FindDirectWay(UnitGO& unitGO, Tile& town) {
    // The way is left in currentPath of the UnitGO, and an empty path stands for no way.
    GetPathToTile(unitGO, town, true);
    if (!unitGO.unit->OwnerPlayer->IsAtWarWith(town.ownerPlayer)) return int32_t(unitGO.currentPath.size());
    // If no path leads into an enemy's town, the hexes around it are tried in turn until one gives
    // a path. That is the first that works, not necessarily the shortest.
    for (Tile* near : town.neighbours) {
        if (unitGO.currentPath.empty()) GetPathToTile(unitGO, *near, true);
    }
    return int32_t(unitGO.currentPath.size());
}

// Floods the land from the town and stops as soon as more than kIsland hexes are found: a land of
// 400 is an island, one of 401 is not, and a continent needn't be walked to its end.
bool IsOnIsland(const Tile& town) {
    const HexLinks& links = GameData::Instance().map->links;
    std::vector<int32_t> land{town.index};
    TileMarks marks;
    marks.begin(links.size());
    marks.mark(town.index);
    for (size_t next = 0; next < land.size() && land.size() <= kIsland; ++next) {
        for (const int32_t near : links.of(land[next])) {
            if (Passage::GroundOf(links.tile(near)) != Passage::Ground::Sea && marks.mark(near))
                land.push_back(near);
        }
    }
    return land.size() <= kIsland;
}

// The town must have an owner, and whoever is neither the player nor his ally is called an enemy.
// An island is named as such even if it has a port or a unit on it; otherwise the words run like
// "enemy's full port".
QString DescribePlace(const Tile& town, const Player& player) {
    const QString owner = town.ownerPlayer == &player               ? "own "
                          : town.ownerPlayer->IsAlliedWith(&player) ? "friend's "
                                                                    : "enemy's ";
    if (IsOnIsland(town)) return owner + "island";
    const bool isPort = std::ranges::any_of(town.neighbours, [](const Tile* near) { return IsSea(*near); });
    return owner + (town.GroundUnit ? "full " : "") + (isPort ? "port" : "inland");
}

// Sends the units once, in the constructor, then lets round after round be played while each
// Traveller gathers what happens to it. Print sums this up at the end.
class Journeys {
  public:
    Journeys(const QCommandLineParser& given)
        : isAsleep_(given.isSet("asleep")), dice_(given.value("seed").toUInt()) {
        for (const auto& player : GameData::Instance().listOfPlayers) {
            if (!player->IsAtWar() || player->IsComputer) continue;
            given.isSet("at-sea") ? SendFleetOf(*player) : SendArmyOf(*player);
        }
    }

    // LetAllPlay is given two callbacks, each for one player. Offer records a change of place
    // since the last note and why a unit waits; Note adds the hex where the unit stands to its
    // nights.
    void PlayRound() {
        const auto note = [this](const Player& player) {
            for (Traveller& traveller : travellers_) {
                if (traveller.unit->OwnerPlayer == &player) Note(traveller);
            }
        };
        LetAllPlay([this](const Player& player) { Offer(player); }, note);
    }

    void Print(bool isLong) const;

  private:
    void SendArmyOf(Player& player);
    void Send(std::vector<std::shared_ptr<Unit>> group, const Player& player);
    void SendFleetOf(const Player& player);
    void Send(Traveller traveller);
    Tile* FindTarget(Unit& unit, const Player& player, int whose);
    void Offer(const Player& player);
    static void Note(Traveller& traveller);

    const bool isAsleep_;
    std::mt19937 dice_;
    int groups_ = 0;
    std::vector<Traveller> travellers_;
    std::set<const Tile*> goals_;  // of troops at sea: each unit has one to itself
};

// Splits the army into camps: the first unit left takes up to 12 units, itself included, that
// travel by the same means and stand within 8 hexes of it. As the first unit passes its own test,
// each pass removes at least one and the loop ends.
void Journeys::SendArmyOf(Player& player) {
    std::vector<std::shared_ptr<Unit>> left;
    for (const auto& unit : player.ListOfUnits) {
        if (PlaceOf(*unit) && unit->MaxMP > 0 && !unit->IsMine) left.push_back(unit);
    }
    while (!left.empty()) {
        const Unit first = *left.front();
        const Tile& camp = *PlaceOf(first);
        std::vector<std::shared_ptr<Unit>> group;
        for (const auto& unit : left) {
            if (group.size() < kGroup && MeansOf(*unit) == MeansOf(first) &&
                Utils::GetHeuristicDistance(camp, *PlaceOf(*unit)) <= kCamp)
                group.push_back(unit);
        }
        std::erase_if(left, [&](const auto& unit) { return std::ranges::count(group, unit) > 0; });
        Send(group, player);
    }
}

void TakeTrain(Unit& unit) {
    if (HasAvailableRailroadNearby(*unit.unitGO) && !unit.IsTrain) unit.EmbarkDisembarkTrain();
}

// Where FindSeaFor gives no hex, the unit stays ashore.
void GoToSea(Unit& unit) {
    if (Tile* const sea = FindSeaFor(unit)) PutToSea(unit, *sea);
}

// Sends a group of units on a journey. Every third group stays where it is.
void Journeys::Send(std::vector<std::shared_ptr<Unit>> group, const Player& player) {
    // The count starts at 0 and runs on over the groups of all players, so the very first group
    // stays at home.
    const int number = groups_++;
    if (number % 3 == 0) {
        for (const auto& unit : group)
            unit->AsleepState = isAsleep_ ? AsleepStates::SLEEP : AsleepStates::NONE;
        return;
    }
    // Groups of troops with the numbers 1, 7 and 13 go to sea, 4, 10 and 16 try the train, and 2,
    // 5 and 8 go as they are.
    if (MeansOf(*group.front()) == "troops" && number % 3 == 1) {
        for (const auto& unit : group) number % 2 == 0 ? TakeTrain(*unit) : GoToSea(*unit);
    }
    static const char* const kWhose[] = {"own", "friend's", "enemy's"};
    const int whose = int(dice_() % 3);
    // The first unit chooses for the whole group. This comes after boarding, so the way is sought
    // for the unit in the form in which it travels.
    Tile* const target = FindTarget(*group.front(), player, whose);
    if (!target) return;
    for (const auto& unit : group) {
        // MeansOf is asked for each unit, since one may have got a train or a boat and the next
        // one not.
        Traveller traveller{.unit = unit, .kind = MeansOf(*unit) + " to " + kWhose[whose], .target = target};
        traveller.direct = FindDirectWay(*unit->unitGO, *target);
        if (traveller.direct > 0) Send(traveller);  // if there is no way, its player reads so at once
    }
}

void Journeys::Send(Traveller traveller) {
    Unit& unit = *traveller.unit;
    const Tile& target = *traveller.target;
    // The hex of departure is the first entry, so nights is never empty when Offer and Note call
    // back() on it.
    traveller.nights.push_back(PlaceOf(unit)->index);
    // Starts below zero by what the unit had walked before: with 50 now and 90 at the end, Print
    // gets -50 + 90 = 40.
    traveller.walked = -int32_t(unit.TotalDistance);
    // Drops the path that FindDirectWay may have left, so the unit starts with nothing but the
    // waypoint set below.
    unit.unitGO->currentPath.clear();
    unit.AsleepState = AsleepStates::NONE;
    unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
        1, std::vector<int32_t>{target.PosX, target.PosY});
    travellers_.push_back(std::move(traveller));
}

// Sends troops over the sea, each unit to a town of its own. All kinds of towns get their turn alike.
void Journeys::SendFleetOf(const Player& player) {
    std::map<QString, std::vector<Tile*>> places;
    for (Tile* town : Towns::now().victoryPoints) {
        const Player* const owner = town->ownerPlayer;
        // Towns of neutrals or of nobody are left out; DescribePlace relies on this, as it would
        // call a neutral an enemy.
        if (!IsSea(*town) && owner && (owner->IsAlliedWith(&player) || owner->IsAtWarWith(&player)))
            places[DescribePlace(*town, player)].push_back(town);
    }
    for (const auto& unit : player.ListOfUnits) {
        if (!PlaceOf(*unit) || unit->MaxMP == 0 || MeansOf(*unit) != "troops") continue;
        const Tile* const sea = FindSeaFor(*unit);
        if (!sea) continue;
        // Has to come before GoToSea: the search puts a copy aboard and needs the unit itself
        // ashore.
        const DaysFromSea days(*unit, *sea);
        // The kind is drawn first and a town within it after, so a kind with 2 towns comes up as
        // often as one with 50.
        auto& [kind, towns] = *std::next(places.begin(), ptrdiff_t(dice_() % places.size()));
        std::ranges::shuffle(towns, dice_);
        // Takes the first shuffled town that can be reached within 20 days and is nobody's goal
        // yet. If the drawn kind has none, the unit stays ashore; no other kind is tried.
        const auto target = std::ranges::find_if(towns, [&](const Tile* town) {
            return days.To(*town) > 0 && days.To(*town) <= kMostDays && !goals_.contains(town);
        });
        if (target == towns.end()) continue;
        goals_.insert(*target);
        GoToSea(*unit);
        Send({.unit = unit, .kind = kind, .target = *target, .days = days.To(**target)});
    }
}

// Collects the towns of the wanted side that lie 8 to 60 hexes away and draws among them until one
// has a way. A town can be drawn twice, so null after 20 failures doesn't prove that none can be
// reached.
Tile* Journeys::FindTarget(Unit& unit, const Player& player, int whose) {
    std::vector<Tile*> towns;
    for (Tile* town : Towns::now().victoryPoints) {
        const Player* const owner = town->ownerPlayer;
        const int32_t distance = Utils::GetHeuristicDistance(*PlaceOf(unit), *town);
        if (!owner || distance < kNearest || distance > kFurthest) continue;
        // Neutral owners get 3, which matches no value of whose, as that runs from 0 to 2.
        const int is = owner == &player               ? 0
                       : owner->IsAlliedWith(&player) ? 1
                       : owner->IsAtWarWith(&player)  ? 2
                                                      : 3;
        if (is == whose) towns.push_back(town);
    }
    for (int tries = 0; tries < 20 && !towns.empty(); ++tries) {
        Tile* const town = towns[dice_() % towns.size()];
        if (unit.FilterType == UnitFilters::Boat && !CanSail(unit, *town)) continue;
        if (FindDirectWay(*unit.unitGO, *town) > 0) return town;
    }
    return nullptr;
}

void Journeys::Offer(const Player& player) {
    for (Traveller& traveller : travellers_) {
        const Unit& unit = *traveller.unit;
        if (unit.OwnerPlayer != &player || !PlaceOf(unit)) continue;
        // Another hex than the last one noted means that the unit was moved since then. Taking the
        // size before the push makes drivenBack the index of the new entry, from which Note
        // counts.
        if (PlaceOf(unit)->index != traveller.nights.back()) {
            traveller.drivenBack = traveller.nights.size();
            traveller.nights.push_back(PlaceOf(unit)->index);
        }
        if (!unit.HasWaypoints()) continue;
        traveller.offers += !unit.IsOnJourney() && unit.AsleepState == AsleepStates::NONE;
        traveller.halt = DescribeHalt(*unit.unitGO);
    }
}

void Journeys::Note(Traveller& traveller) {
    const Tile* const place = PlaceOf(*traveller.unit);
    if (!place) return;
    std::vector<int32_t>& nights = traveller.nights;
    // Counts a return when the unit has moved to a hex found among its nights since it was driven
    // back. After nights A, B, C and a retreat to B, drivenBack is 3, so marching to C again is no
    // return.
    traveller.returns +=
        place->index != nights.back() &&
        std::count(nights.begin() + ptrdiff_t(traveller.drivenBack), nights.end(), place->index) > 0;
    nights.push_back(place->index);
}

struct Sum {
    int all = 0, lost = 0;
    int beside = 0, near = 0, far = 0;  // units beside the target, near it and far from it
    int move = 0, beforeRoom = 0;  // at the end: walks on; rests though there is room nearer to the target
    int silent = 0;                // waits, and doesn't say what for
    int late = 0;                  // later than at best, at sea
    int afloat = 0;                // waits in boats, where any ship sinks it
    int returns = 0, round = 0, offers = 0;

    // The columns follow the headings that Journeys::Print writes; order and widths have to be
    // changed in both.
    void Print(const QString& kind) const {
        std::printf("%-20s %5d %5d %6d %5d %5d %5d %5d %6d %8d %6d %7d %5d %6d\n", qPrintable(kind), all,
                    lost, beside, near, far, move, beforeRoom, silent, returns, round, offers, late, afloat);
    }
};

void Journeys::Print(bool isLong) const {
    OrderedMap<QString, Sum> sums;
    Sum total;
    for (const Traveller& traveller : travellers_) {
        const Unit& unit = *traveller.unit;
        const Tile* const place = PlaceOf(unit);
        const std::vector<int32_t>& nights = traveller.nights;
        // Needs more than 5 nights, the last 5 of them on one hex. In a shorter run nobody counts
        // as having stayed, and units with waypoints count as moving.
        const bool hasStayed =
            nights.size() > kAtRest && std::all_of(nights.end() - kAtRest, nights.end(),
                                                   [&](int32_t night) { return night == nights.back(); });
        const int32_t distance = place ? Utils::GetHeuristicDistance(*place, *traveller.target) : 0;
        const int32_t walked = traveller.walked + unit.TotalDistance;
        const bool isWaiting = place && unit.HasWaypoints() && hasStayed;
        // The index of the first night on the last hex. Entry 0 is the departure, so start, sea,
        // coast, town, town gives 3, which is late if the best way takes 2 days.
        const auto arrival = std::ranges::find(nights, nights.back()) - nights.begin();
        const bool isLate = place && distance <= 1 && traveller.days > 0 && arrival > traveller.days;
        // Allows twice the direct way and 5 hexes more: with 20 direct, 45 walked pass and 46 are
        // round.
        const bool isRound = traveller.direct > 0 && walked > 2 * traveller.direct + 5;
        // Room is sought only for a unit at rest more than one hex from its target; one still on
        // the march may yet get nearer.
        const Tile* room = place && distance > 1 && (!unit.HasWaypoints() || hasStayed)
                               ? FindNearerRoom(traveller)
                               : nullptr;
        for (Sum* const each : {&sums[traveller.kind], &total}) {
            Sum& sum = *each;
            ++sum.all;
            sum.returns += traveller.returns;
            sum.offers += traveller.offers;
            sum.round += isRound;
            sum.late += isLate;
            sum.afloat += isWaiting && unit.IsOnBoat;
            if (place) {
                // 0 or 1 hex counts as beside, 2 to 5 as near, 6 and more as far. A lost unit is
                // in none of the three.
                ++(distance <= 1 ? sum.beside : distance <= 5 ? sum.near : sum.far);
                sum.move += unit.HasWaypoints() && !hasStayed;
            } else {
                ++sum.lost;
            }
            sum.beforeRoom += room != nullptr;
            sum.silent += isWaiting && traveller.halt.isEmpty();
        }
        // Without the option for units only the table is printed. With it, a traveller is left out
        // if it has no room, fewer than 3 returns, isn't round or late, and is lost or has no
        // waypoints left.
        if (!isLong ||
            (!room && traveller.returns < 3 && !isRound && !isLate && (!place || !unit.HasWaypoints())))
            continue;
        // The temporary strings behind qPrintable live until the end of the whole printf
        // statement, so the pointers stay valid while it prints.
        std::printf("%s %s #%d to %d:%d, direct %d, days %d, walked %d, returns %d, %s%s%s%s%s:",
                    qPrintable(traveller.kind), qPrintable(unit.OwnerName.text()), unit.ID,
                    traveller.target->PosX, traveller.target->PosY, traveller.direct, traveller.days, walked,
                    traveller.returns, unit.HasWaypoints() ? "sent" : "at rest",
                    isWaiting ? qPrintable((unit.IsOnBoat ? ", afloat, " : ", ") + traveller.halt) : "",
                    isRound ? ", round" : "", isLate ? ", late" : "",
                    room ? qPrintable(QString(", room at %1:%2").arg(room->PosX).arg(room->PosY)) : "");
        for (const int32_t night : nights) {
            const Tile& tile = GameData::Instance().map->links.tile(night);
            std::printf(" %d:%d", tile.PosX, tile.PosY);
        }
        std::puts("");
    }
    std::printf("%-20s %5s %5s %6s %5s %5s %5s %5s %6s %8s %6s %7s %5s %6s\n", "units", "sent", "lost",
                "beside", "near", "far", "move", "room", "silent", "returns", "round", "offers", "late",
                "afloat");
    for (const auto& [kind, sum] : sums) sum.Print(kind);
    total.Print("all");
}

// Prepares settings and data, opens the game, plays the rounds and prints the result. The data
// folder has to be set before the shipped files are written, so that they go to the temporary one,
// which is removed on return.
int SendFar(const QCommandLineParser& given) {
    const QTemporaryDir folder;  // not the player's own games and settings
    Random::MakeRepeatable(1);
    PlayerSettings::Reset();
    PlayerSettings& settings = PlayerSettings::Instance();
    settings.InstantSeasonChange = settings.IsQuickMovement = true;
    settings.ownRules.infiniteAmmoAndFuel = true;
    settings.ShowBorders = false;
    settings.AutosavesAmount = 0;
    Files::SetDataFolder(folder.path());
    WriteAllFilesToDisk();
    const QString person = given.value("person");
    const auto read = Utils::ReadGame(FindScenario(given.positionalArguments().value(0)));
    // Checked before the game opens: with an unknown nation every player would become a computer
    // and nobody would be sent.
    if (!person.isEmpty() && !read->TryFindPlayerByCountry(person))
        throw std::runtime_error("there is no nation " + person.toStdString());
    const bool isCalm = given.isSet("at-sea") || given.isSet("by-port");
    OpenGame(read, Opening::New, [&person, isCalm](GameData& game) {
        // With no person named, nobody is a computer and each nation at war sends its units; with
        // one named, only that nation does.
        for (const auto& player : game.listOfPlayers)
            player->IsComputer = !person.isEmpty() && player->Country != person;
        game.map->Events.clear();
        game.map->DisableWeather |= isCalm;   // weather would slow the units by chance
        game.gameFinishedButContinue = true;  // the units march on, whoever has won
    });
    // The callback has just changed who is a computer, so the flag is set from the player whose
    // turn it is.
    ComputersTurn::now().startAITurn = Turn::now().currPlayer->IsComputer;
    // Voyages takes the place of Journeys here, and the command returns 1 when its Print gives
    // more than 0. The other modes return 0, whatever their table shows.
    if (given.isSet("by-port")) {
        Voyages voyages(given.value("seed").toUInt());
        for (int round = 0; round < given.value("rounds").toInt(); ++round) voyages.PlayRound();
        return voyages.Print() > 0;
    }
    Journeys journeys(given);
    for (int round = 0; round < given.value("rounds").toInt() && !Session::now().isOver; ++round)
        journeys.PlayRound();
    journeys.Print(given.isSet("units"));
    return 0;
}

// Without options 30 rounds are played with seed 1. The seed goes to the dice of Journeys or
// Voyages; Random is seeded apart from it, with a fixed 1, in SendFar.
const DevCommand kJourneys(
    {.name = "journeys",
     .what = "sends a war's units far, and tells who stands, turns back or goes round",
     .words = {{"GAME", "a scenario or a save"}},
     .options = {{"rounds", "for which they are left to themselves", "n", "30"},
                 {"seed", "of where they go", "n", "1"},
                 {"person", "whose units go, while all others play; else all do, and nobody fights",
                  "country"},
                 {"asleep", "whoever stays at home sleeps"},
                 {"at-sea", "only troops at sea, each to a place of its own, and nobody else"},
                 {"by-port",
                  "only troops by way of ports, and in boats to full, held and free places, and who does "
                  "otherwise than his player may expect"},
                 {"units", "each that does so, with its nights"}},
     .run = SendFar});

}  // namespace
