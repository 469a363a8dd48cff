/*
 * Judges how a scenario stands for one player, the reader, and ends the game once that is settled.
 * Each condition has a check that returns a GameStates; building a Conditions runs them together
 * for one round, and verdict() picks which of them count for the scenario's mix.
 * CheckIfEndOfScenario() hands the outcome to the shell, while the other questions change nothing.
 * Living Unsettled objects put that check off, and the last one to go makes up for it. Major towns
 * are judged by a count kept in Turn, so RecountCapturedMajorVPs() has to run after towns change
 * hands.
 */
#include "battle/victory.h"

#include "base/log.h"
#include "battle/session.h"
#include "board/tile_go.h"
#include "calls/scope.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "ports/shell.h"

namespace {

// Unsettled keeps `happenings` equal to the number of its living objects, nested ones included.
struct Unfinished {
    int happenings = 0;
    bool isEndDue = false;  // somebody asked meanwhile whether the war has ended
};
OfBattle<Unfinished> unfinished;

const Map& TheMap() {
    return *GameData::Instance().map;
}

// How one condition stands for `reader`, the player who reads how the war ends.
enum class GameStates { NOT_SETUP, ONGOING, TURN_LIMIT_REACHED, VICTORY, DEFEAT };

bool IsSet(GameStates state) {
    return state != GameStates::NOT_SETUP;
}
bool IsDecided(GameStates state) {
    return state == GameStates::VICTORY || state == GameStates::DEFEAT;
}

Symbol FactionOf(const Player* player) {
    return player ? player->Faction : Symbol();
}
// Where the owner isn't linked, its name is looked up. With no player from either, the result is
// the empty Symbol.
Symbol FactionOf(const Unit& unit) {
    return FactionOf(unit.OwnerPlayer ? unit.OwnerPlayer
                                      : GameData::Instance().TryFindPlayerByName(unit.OwnerName));
}

GameStates Won(const Player* reader, Symbol faction) {
    return reader && reader->Faction == faction ? GameStates::VICTORY : GameStates::DEFEAT;
}
// The mirror of Won(): a reader of the losing faction gets DEFEAT, one of any other faction
// VICTORY. A null reader is on no side, so Won() gives it DEFEAT and Lost() gives it VICTORY.
GameStates Lost(const Player* reader, Symbol faction) {
    return Won(reader, faction) == GameStates::VICTORY ? GameStates::DEFEAT : GameStates::VICTORY;
}

// Each function checks one condition, and returns NOT_SETUP when the scenario doesn't have it.

GameStates CheckEndOfScenarioHoldingAllVPs(const Player* reader) {
    const auto& towns = Towns::now().victoryPoints;
    if (towns.empty()) return GameStates::NOT_SETUP;
    Symbol holder;
    // Towns without an owner don't stand in the way: with Axis, nobody, Axis, the Axis has won. A
    // town of the default faction or of a second one keeps the war going, and so does a map where
    // nobody owns a victory town.
    for (const Tile* town : towns) {
        const Player* owner = town->ownerPlayer;
        if (!owner) continue;
        if (owner->Faction == Player::DEFAULT_FACTION) return GameStates::ONGOING;
        if (holder.isEmpty()) holder = owner->Faction;
        if (owner->Faction != holder) return GameStates::ONGOING;
    }
    return holder.isEmpty() ? GameStates::ONGOING : Won(reader, holder);
}

GameStates CheckEndOfScenarioHoldingAllMajorVPs(const Player* reader) {
    const int all = Towns::now().majorVPsAmount;
    if (all == 0) return GameStates::NOT_SETUP;
    // Only the side whose turn it is can fulfil this, because majorTownsHeld is counted for the
    // current player.
    const Turn& turn = Turn::now();
    const Symbol faction = FactionOf(turn.currPlayer);
    if (turn.majorTownsHeld != all || faction == Player::DEFAULT_FACTION) return GameStates::ONGOING;
    return Won(reader, faction);
}

GameStates HasReachedTurnLimit(int32_t round) {
    const Map& map = TheMap();
    if (map.NumberOfTurnsToWin == 0) return GameStates::NOT_SETUP;
    // The last round still counts as play: with a limit of 20, round 20 is ONGOING and round 21 is
    // past the limit.
    return round > map.NumberOfTurnsToWin ? GameStates::TURN_LIMIT_REACHED : GameStates::ONGOING;
}

GameStates CheckEndOfScenarioHoldingVPs(const Player* reader, int32_t round) {
    const Map& map = TheMap();
    if (map.listOfVPThatNeedsToBeHeld.empty()) return GameStates::NOT_SETUP;
    if (round <= map.NumberOfTurnsToWin) return GameStates::ONGOING;
    // The first town that isn't in the hands of its intended faction settles the matter, so the
    // order of the list counts when several are lost.
    for (const auto& [town, faction] : map.listOfVPThatNeedsToBeHeld) {
        const Tile* tile = town ? map.FindTile(town->PosX, town->PosY) : nullptr;
        const Symbol holder = FactionOf(tile ? tile->ownerPlayer : nullptr);
        if (holder == faction) continue;
        // A nation that takes no side, as Vichy France in Casablanca, wins nothing by it, but the other side
        // has failed.
        return holder.isEmpty() || holder == Player::DEFAULT_FACTION ? Lost(reader, faction)
                                                                     : Won(reader, holder);
    }
    // Reached when each town is held as demanded; the faction of the first entry then stands for
    // the winner.
    return Won(reader, map.listOfVPThatNeedsToBeHeld.begin()->second);
}

GameStates CheckEndOfScenarioTargetsUnits(const Player* reader) {
    const auto& targets = TheMap().listOfUnitsThatNeedToBeKilled;
    if (targets.empty()) return GameStates::NOT_SETUP;
    // Of more than two factions the last two in the list count.
    Symbol first, second, before = FactionOf(*targets.begin()->first);
    // Each change of faction from one entry to the next overwrites the pair: A, A, B gives A and
    // B, while A, B, C ends with B and C. With a single faction both stay empty.
    for (const auto& [unit, isKilled] : targets) {
        const Symbol faction = FactionOf(*unit);
        if (faction != before) {
            first = before;
            second = faction;
        }
        before = faction;
    }
    int living = 0, livingOfFirst = 0;
    for (const auto& [unit, isKilled] : targets) {
        living += !isKilled;
        livingOfFirst += !isKilled && FactionOf(*unit) == first;
    }
    if (first.isEmpty()) return living > 0 ? GameStates::ONGOING : Lost(reader, before);
    // A side without a living target has lost. `first` is tested first, so it is the loser when
    // neither side has one left.
    if (livingOfFirst == 0) return Lost(reader, first);
    return livingOfFirst == living ? Lost(reader, second) : GameStates::ONGOING;
}

// `done` selects the running total to compare. It is each player's own, not the sum of a faction:
// with a goal of 100, two allies at 60 each haven't reached it. The first in the list of players
// who has reached it wins for the whole faction.
GameStates CheckGoal(const Player* reader, int32_t round, float Player::*done, int32_t goal, Symbol faction) {
    if (goal == 0) return GameStates::NOT_SETUP;
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        const bool counts = faction == "Both" || player->Faction == faction;
        if (counts && (*player).*done >= float(goal)) return Won(reader, player->Faction);
    }
    if (HasReachedTurnLimit(round) != GameStates::TURN_LIMIT_REACHED) return GameStates::ONGOING;
    // Once the limit has passed, a goal open to "Both" is missed by everybody, whoever reads; a
    // goal set for one faction is lost by that faction alone.
    return faction == "Both" ? GameStates::DEFEAT : Lost(reader, faction);
}

GameStates HasReachedMaxDamageToDeal(const Player* reader, int32_t round) {
    return CheckGoal(reader, round, &Player::TotalDamageDealt, TheMap().NumberOfDamageToWin,
                     TheMap().DamageToWinFaction);
}
GameStates HasReachedMaxTilesToBomb(const Player* reader, int32_t round) {
    return CheckGoal(reader, round, &Player::TotalTilesBombed, TheMap().NumberOfTilesToBombToWin,
                     TheMap().TilesToBombFaction);
}

// The names are indexed by the enum's value, so these three states must stay its first ones, in
// this order. They are logged and come back as DEFEAT.
GameOutcomes ConvertGameStateInGameResult(GameStates state) {
    if (state == GameStates::VICTORY) return GameOutcomes::VICTORY;
    if (state != GameStates::DEFEAT) {
        static constexpr const char* kNames[] = {"NOT_SETUP", "ONGOING", "TURN_LIMIT_REACHED"};
        Log::Error(QString("Cannot convert game state in game result: ") + kNames[size_t(state)]);
    }
    return GameOutcomes::DEFEAT;
}

// What all conditions together say. ONGOING means that the scenario goes on.
struct Conditions {
    // Members are initialised from top to bottom and the checks use `reader` and `round`, so these
    // two must stay in front. Conditions{&player} takes the map's present round; a second value,
    // as in ForetellOutcome(), replaces it.
    const Player* reader;
    int32_t round = TheMap().turnCount;
    GameStates allVPs = CheckEndOfScenarioHoldingAllVPs(reader);
    GameStates majorVPs = CheckEndOfScenarioHoldingAllMajorVPs(reader);
    GameStates limit = HasReachedTurnLimit(round);
    GameStates heldVPs = CheckEndOfScenarioHoldingVPs(reader, round);
    GameStates units = CheckEndOfScenarioTargetsUnits(reader);
    GameStates damage = HasReachedMaxDamageToDeal(reader, round);
    GameStates bombing = HasReachedMaxTilesToBomb(reader, round);

    bool hasVPs() const { return IsSet(allVPs) || IsSet(majorVPs); }
    bool isLimitReached() const { return limit == GameStates::TURN_LIMIT_REACHED; }

    GameStates byVPs() const {
        return IsDecided(majorVPs) ? majorVPs : IsDecided(allVPs) ? allVPs : GameStates::ONGOING;
    }
    GameStates byUnitsAndVPs() const {
        if (IsDecided(units)) return units;
        const auto& towns = Towns::now().victoryPoints;
        // front() needs a list that isn't empty; verdict() comes here only behind hasVPs().
        const Symbol holder = FactionOf(towns.front()->ownerPlayer);
        if (IsDecided(majorVPs)) {
            const auto major = std::find_if(towns.begin(), towns.end(),
                                            [](const Tile* town) { return town->PrimaryObjective; });
            const Symbol ofMajor = major == towns.end() ? Symbol() : FactionOf((*major)->ownerPlayer);
            // The major towns decide only while the first of them and the first victory town
            // belong to the same faction.
            return ofMajor == holder ? majorVPs : GameStates::ONGOING;
        }
        const Symbol hunted = FactionOf(*TheMap().listOfUnitsThatNeedToBeKilled.begin()->first);
        // Holding all towns ends the war only for the faction of the first target; for another
        // holder it goes on.
        return IsDecided(allVPs) && holder == hunted ? allVPs : GameStates::ONGOING;
    }
    GameStates byUnitsAndLimit() const {
        if (IsDecided(units)) return units;
        // Targets that are still alive have been protected.
        const Symbol hunted = FactionOf(*TheMap().listOfUnitsThatNeedToBeKilled.begin()->first);
        return isLimitReached() ? Won(reader, hunted) : GameStates::ONGOING;
    }
    // The order of the tests is the ranking. Wherever there is a limit, damage and then bombing
    // come before towns and units; without one they aren't consulted. With victory towns, towns to
    // be held and a limit of 20, byVPs() answers up to round 20 and heldVPs from round 21.
    GameStates verdict() const {
        const bool hasLimit = IsSet(limit), hasHeld = IsSet(heldVPs), hasUnits = IsSet(units);
        if (hasVPs() && !hasLimit && !hasHeld && !hasUnits) return byVPs();
        if (hasLimit && IsSet(damage)) return damage;
        if (hasLimit && IsSet(bombing)) return bombing;
        if (hasVPs() && hasLimit && !hasUnits) return hasHeld && isLimitReached() ? heldVPs : byVPs();
        if (hasUnits && !hasLimit && !hasHeld && hasVPs()) return byUnitsAndVPs();
        if (hasHeld && hasLimit && !hasUnits) return isLimitReached() ? heldVPs : GameStates::ONGOING;
        if (hasUnits && hasLimit && !hasHeld) return byUnitsAndLimit();
        return isLimitReached() ? heldVPs : GameStates::ONGOING;
    }
};

// Whether the nation of the last person in this war has left the game.
bool IsLastPersonOut() {
    const Player* reader = Seats::now().reader();
    const auto& players = GameData::Instance().listOfPlayers;
    // A reader who has left is no longer in the list. The war still goes on while another person
    // is in it.
    return !reader->IsComputer && std::none_of(players.begin(), players.end(), [reader](const auto& player) {
        return player.get() == reader || !player->IsComputer;
    });
}

}  // namespace

void RecountCapturedMajorVPs() {
    Turn& turn = Turn::now();
    const Player& player = *turn.currPlayer;
    // Players of the default faction share its name but no side, so each counts its own towns
    // only. In other factions the towns of allies count too.
    const bool isAlone = player.Faction == Player::DEFAULT_FACTION;
    turn.majorTownsHeld = int(std::ranges::count_if(Towns::now().victoryPoints, [&](const Tile* town) {
        const Player* owner = town->ownerPlayer;
        return town->IsVictoryPoint && town->PrimaryObjective && owner &&
               (isAlone ? owner == &player : owner->Faction == player.Faction);
    }));
}

bool HasWonByConditions(const Player& player) {
    return Conditions{&player}.verdict() == GameStates::VICTORY;
}

// Only the round is moved ahead; owners, targets and totals are read as they are now. Undecided
// states are kept from the conversion, which would log them and return DEFEAT.
GameOutcomes ForetellOutcome(const Player& player, int32_t round) {
    const GameStates verdict = Conditions{&player, round}.verdict();
    return IsDecided(verdict) ? ConvertGameStateInGameResult(verdict) : GameOutcomes::NONE;
}

bool HasLostByConditions(const Player& player) {
    return Conditions{&player}.verdict() == GameStates::DEFEAT;
}

void CheckIfEndOfScenario() {
    if (GameData::Instance().gameFinishedButContinue || Session::now().isOver || !Turn::now().currPlayer)
        return;
    // Too early to judge, so the question is only noted. The note is read when the last Unsettled
    // goes.
    if (unfinished->happenings > 0 || Peers::Scope::isMasterAwaited()) {
        unfinished->isEndDue = true;
        return;
    }
    if (IsLastPersonOut()) return Shell::EndTheGame(GameOutcomes::DEFEAT);
    const GameStates verdict = Conditions{Seats::now().reader()}.verdict();
    if (verdict == GameStates::ONGOING) return;
    const GameOutcomes outcome = ConvertGameStateInGameResult(verdict);
    Shell::EndTheGame(outcome);
}

Unsettled::Unsettled() {
    ++unfinished->happenings;
}

// With one object inside another the count goes from 2 to 1 to 0, and only the step to 0 acts. The
// flag is cleared before the check runs, so that the check can set it again if it has to wait once
// more.
Unsettled::~Unsettled() {
    if (--unfinished->happenings > 0) return;
    if (!std::exchange(unfinished->isEndDue, false) || !Turn::now().currPlayer) return;
    // This dereferences currPlayer, hence the test above, and must precede the check, which reads
    // the new count.
    RecountCapturedMajorVPs();
    CheckIfEndOfScenario();
}
