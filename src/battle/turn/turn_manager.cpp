#include "battle/turn/turn_manager.h"

#include "base/log.h"
#include "battle/campaign.h"
#include "battle/combat/pending_fire.h"
#include "battle/combat/targets.h"
#include "battle/deployment_zone.h"
#include "battle/events/event_processing.h"
#include "battle/moves/capture.h"
#include "battle/moves/kept_ports.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/quick_movement.h"
#include "battle/moves/waypoints.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/technology.h"
#include "battle/saving.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/deed.h"
#include "battle/turn/map_refresh.h"
#include "battle/turn/nations.h"
#include "battle/turn/new_turn.h"
#include "battle/turn/partisans.h"
#include "battle/turn/seating.h"
#include "battle/turn/stand_in_note.h"
#include "battle/turn/told_turn.h"
#include "battle/turn/unit_upkeep.h"
#include "battle/turn/weather_change.h"
#include "battle/victory.h"
#include "board/board.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/agreement.h"
#include "calls/masters_events.h"
#include "calls/shared_dice.h"
#include "calls/tell.h"
#include "calls/war_digest.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/players/whose_turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/computer_player.h"
#include "ports/dialogs.h"
#include "ports/map_camera.h"
#include "ports/map_looks.h"
#include "ports/peers.h"
#include "ports/shell.h"
#include "ports/turns.h"
#include "ports/tutorial.h"

#include <QElapsedTimer>

static const InScene<TurnManager> kTurnManagerInScene({Scene::Game}, {.creation = Creation::Conductor,
                                                                      .frame = FrameStep::Turns});

void TurnManager::OnCreate() {
    instance = this;
    Install(Turns::ProcessSingleEvent, ProcessSingleEvent);
}

void TurnManager::OnFirstFrame() {
    if (!Turn::now().currPlayer) return;
    const Peers::Scope scope(Peers::Doing::EachByItself);  // every device of a room opens the scene
    const Opening opening = GameData::Instance().opening;
    ManageNotifications(opening);
    CheckIfEndOfScenario();
    DoMapFogOfWar(opening);
    ManageMoneyAndDestroyedTiles(opening);
    if (opening == Opening::New) return AgreeOnTurn();
    AgreeOnlyOnHexes();
    const GameOutcomes end = EndOfCampaignBattle();
    if (end != GameOutcomes::NONE) Shell::EndTheGame(end);
}

// Whether an event has taken the current nation out of the game in the middle of its turn.
static bool HasTurnOfNobody() {
    return !Departed::now().departedPlayers.empty() && !Session::now().isOver &&
           HasLeft(GameData::Instance(), Turn::now().currPlayer);
}

void TurnManager::OnFrame() {
    if (HasTurnOfNobody() && (!Peers::IsRealtimeMultiplayer() || Peers::IsMasterClient())) {
        ComputerPlayer::StopPlaying(*Turn::now().currPlayer);
        NextTurn();
    }
    if (Seats::now().isHandOverDue() && !Session::now().isOver) Seating::BeginHere();
}

TurnManager::EndOfTurn TurnManager::AskEndOfTurn() const {
    const Selection& selection = Selection::now();
    const Player* player = Turn::now().currPlayer;
    const bool isBusy = !player || player->IsComputer || InputLock::isUIOpen() || waypoints_.IsRunning() ||
                        HasTurnOfNobody() || (selection.selectedUnitGO && selection.selectedUnitGO->isMoving);
    if (isBusy) return {.isRefused = true};
    if (MustAwaitPeers()) return {.isRefused = true, .text = Translate("error-not player turn")};
    const char* question = CanStartResearch(*player)  ? "info-end turn research available"
                           : AreHQPointsFull(*player) ? "info-end turn HQ points"
                           : CanDeployAnyone(*player) ? "info-end turn units available"
                                                      : "confirmation.endTurn";
    return {.text = Translate(question)};
}

void TurnManager::ButtonNextTurn() {
    const EndOfTurn answer = AskEndOfTurn();
    if (!answer.isRefused) {
        Dialogs::ShowConfirmationWindow(answer.text, [] {
            // The friend whose nation this player leads may have come back meanwhile.
            if (instance && !MustAwaitPeers()) instance->NextTurnConfirmation();
        });
    } else if (!answer.text.isEmpty()) {
        Dialogs::ShowMessage(answer.text, 2);
    }
}

void TurnManager::NextTurnConfirmation() {
    if (!waypoints_.IsRunning()) waypoints_ = StartRoutine(CR_MoveUnitsWaypoints());
}

namespace {

using Army = std::vector<std::shared_ptr<Unit>>;

// Whether the unit can still walk on this turn. Another unit's walk may have changed whose turn it is, or who
// owns this unit.
bool HasWaypointsToWalk(const Unit& unit) {
    return !unit.IsDead && unit.unitGO && !unit.unitGO->isMoving &&
           unit.OwnerPlayer == Turn::now().currPlayer && GoesOn(unit) && unit.ActionPoints > 0 &&
           unit.NumberOfTimesTheUnitMoved <= 1 && unit.CurrMP > 0 &&
           !(unit.IsRecon && unit.HasMoved && unit.IsOnBoat);
}

bool IsKeptFromWaypoint(const std::shared_ptr<Unit>& unit) {
    return HasWaypointsToWalk(*unit) && IsAtTakenWaypoint(*unit->unitGO);
}

// Units leave ports first. Then those come who sail from there, before others rest in a port for the night.
void PutPortsFirst(Army& army) {
    std::ranges::stable_partition(army, [](const auto& unit) {
        const Tile* const next = HasWaypointsToWalk(*unit) ? FindFirstWaypoint(*unit) : nullptr;
        return next && SailsOnFrom(*next, *unit);
    });
    std::ranges::stable_partition(army, [](const auto& unit) {
        return HasWaypointsToWalk(*unit) && unit->unitGO->tileGO->tile->enumType == TileTypes::HARBOUR;
    });
}

// Units stand in towns of allies. Owners who have become enemies since lose these towns.
void TakeTownsOfFormerFriends(const Player& player) {
    const auto units = player.ListOfUnits;
    for (const std::shared_ptr<Unit>& unit : units) {
        if (!unit->IsDead && unit->unitGO && unit->unitGO->tileGO)
            TryCaptureTile(*unit->unitGO, *unit->unitGO->tileGO->tile);
    }
}

// Units walk one after the other. Those that found their way blocked try again as long as any other unit
// moves. Hundreds of units take long to find their ways, so the screen is redrawn in between.
Routine CR_WalkToWaypoints(Army units) {
    constexpr qint64 kBusy = 30;  // milliseconds
    QElapsedTimer sinceFrame;
    sinceFrame.start();
    for (size_t left = units.size() + 1; units.size() < left;) {
        left = units.size();
        Army waiting;
        for (const auto& unit : units) {
            if (!HasWaypointsToWalk(*unit)) continue;
            const Handle<UnitGO> walker = unit->unitGO;
            if (!MoveToWayPoint(*walker)) waiting.push_back(unit);
            while ((walker && walker->isMoving) || Peers::Scope::isMasterAwaited()) co_await NextFrame();
            if (!MapCamera::IsWatched() || sinceFrame.elapsed() < kBusy) continue;
            UnselectUnit();  // the card of the last unit would flash up
            co_await NextFrame();
            sinceFrame.restart();
        }
        units = waiting;
    }
}

// A unit attacked in this turn also falls back in it: peers take its walk only from the player who has the
// turn. What the master's events answer belongs to the turn, too.
Routine CR_LetFightsEnd() {
    const auto isMoving = [](const auto& unitGO) { return unitGO->isMoving; };
    for (PendingFire::FireAll();
         Peers::Scope::isMasterAwaited() || std::ranges::any_of(Board::instance->units().objects(), isMoving);
         PendingFire::FireAll())
        co_await NextFrame();
}

}  // namespace

Routine TurnManager::CR_MoveUnitsWaypoints() {
    const Player* player = Turn::now().currPlayer;
    TakeTownsOfFormerFriends(*player);
    LeaveKeptPorts(*player);
    {
        const QuickMovement quickly;
        Army kept, free;
        for (const auto& unit : player->ListOfUnits) {
            const bool isKept = IsKeptFromWaypoint(unit), goesOn = isKept && unit->Waypoints->size() > 1;
            if (goesOn)
                GiveUpWaypoint(*unit);  // before the unit there leaves: else all would queue for its place
            (isKept && !goesOn ? kept : free).push_back(unit);
        }
        PutPortsFirst(free);
        co_await CR_WalkToWaypoints(free);
        // Where a friendly unit stays, such as a garrison, it is enough to have come to its side.
        for (const auto& unit : kept) {
            if (IsKeptFromWaypoint(unit)) GiveUpWaypoint(*unit);
        }
        co_await CR_WalkToWaypoints(kept);
    }
    co_await CR_LetFightsEnd();
    // What the units did may have taken the nation out of the game, and its turn is the next one's by now.
    if (player == Turn::now().currPlayer) NextTurn();
}

// The change of turns, step by step. Every device of a room takes the same steps and must come to the same
// game.
namespace {

struct TurnChange {
    GameData& game = GameData::Instance();
    Map& map = *game.map;
    bool isRoundHandedOn = false;

    Player& player() const { return *Turn::now().currPlayer; }
    bool isNewRound() const { return player().IsPlayingFirst && !isRoundHandedOn; }
};

void TellTutorial(TurnChange&) {
    Tutorial::PerformAction(TutorialActions::END_TURN);
}

// Runs before peers hear of the turn: which supplies reach the units depends on what the units have seen on
// their way, and only the device that played the turn knows that.
void SupplyOutgoingUnits(const TurnChange& turn) {
    if (!Peers::Scope::isTold()) return;
    const Peers::Scope scope(Peers::Doing::EachByItself);  // peers hear of the turn as a whole
    SpendFuelOfParkedPlanes();
    if (!turn.player().IsComputer) ManageAutoResupply(true);
}

void TellPeers(TurnChange& turn) {
    TellTurn(turn.player());
    Peers::Tell(Calls::SyncNotifications{turn.map.Notifications});
    Peers::Tell(Calls::EndTurn{});
}

// Only the device that played the turn has kept the nations' books up to date.
void AgreeOnBooks(TurnChange& turn) {
    if (!Peers::IsRealtimeMultiplayer()) return;
    KeepBooks();
    // If the devices' games drift apart, their logs tell in which round that began.
    if (turn.isNewRound())
        Log::Info(
            QString("[Sync] round %1: %2").arg(turn.map.turnCount).arg(DigestOfWar(), 16, 16, QChar('0')));
}

void LeaveUnitsAndPanels(TurnChange&) {
    Shell::CloseTurnPanels();
    UnselectUnit();
    ClearTargetedUnits();
    Selection::now().selectedUnitGO = nullptr;  // which UnselectUnit keeps in a halted game
    Selection::now().unitToDeploy.reset();
    for (const auto& unitGO : Board::instance->units().objects()) unitGO->canUndo = false;
    Turn::now().majorTownsHeld = 0;
}

// A computer's units forget the waypoints that a person has given them: by the time a person leads the nation
// again, the units stand elsewhere.
void ForgetFormerOrders(const Player& nation) {
    if (!nation.IsComputer) return;
    for (const auto& unit : nation.ListOfUnits) unit->ForgetWaypoints();
}

void CloseOutgoingTurn(TurnChange& turn) {
    Player& outgoing = turn.player();
    NoteStandIn(outgoing);
    ForgetFormerOrders(outgoing);
    outgoing.NumberOfPartisansLost = std::max<int16_t>(0, int16_t(outgoing.NumberOfPartisansLost - 1));
    SpawnPartisans(outgoing);
    outgoing.BackupTurnStatsAndReset();
    outgoing.AddTurnStats();
    outgoing.ClearedFOW.clear();
}

void SetNextPlayerPlaying(TurnChange& turn) {
    Seating::PassTurn();
    ComputersTurn::now().startAITurn = turn.player().IsComputer;
    MapLooks::ShowLinesOf(&turn.player());
}

void AdvanceResearch(TurnChange& turn) {
    ProcessPlayerResearch(turn.player());
}

// The great navies sail with fewer men from 1939 to 1945.
void ReckonCrewsOfNewYear(const GameData& game) {
    for (const auto& player : game.listOfPlayers) {
        for (const auto& unit : player->ListOfUnits) unit->CalculateAndSetManpowerCost();
    }
}

void BeginRound(TurnChange& turn) {
    if (!turn.isNewRound()) return;
    ++turn.map.turnCount;
    for (Tile* town : Towns::now().victoryPoints) {
        uint8_t& rounds = town->NumberOfTurnsSinceVPGotCaptured;
        if (rounds <= 253) ++rounds;  // 254 stays; 255 was never captured
    }
    if (turn.map.NumberOfDaysThatGoesByPerTurn >= 1) {
        const int year = turn.map.Date.year();
        turn.map.Date = turn.map.Date.addDays(turn.map.NumberOfDaysThatGoesByPerTurn);
        if (turn.map.Date.year() != year) ReckonCrewsOfNewYear(turn.game);
    }
    ManageWeather();
    ProcessTruces();
    ProcessEvents();
}

// Comes after the events of a new round and the income: the player whose turn begins hears of them at once.
void BringNews(TurnChange&) {
    ManageNotifications(Opening::New);
}

void RefreshUnits(TurnChange&) {
    RefreshUnitsOfNewPlayer();
}

// The next summary of the player whose turn begins leaves out what he has read by now. Where only one person
// plays, the counts start anew. Where several play, the others have yet to read them, so each player's record
// notes how much he has read.
void FileWhatWasTold(const TurnChange& turn) {
    Player& reader = turn.player();
    if (reader.IsComputer) return;
    if (CountPeople(turn.game) > 1) {
        reader.UnitsDestroyedTold = reader.TurnUnitsDestroyed;
        reader.UnitsLostTold = reader.TurnUnitsLost;
        reader.UnitsBoughtTold = reader.TurnUnitsBought;
        return;
    }
    for (const auto& player : turn.game.listOfPlayers) {
        player->TurnUnitsDestroyedBackup += std::exchange(player->TurnUnitsDestroyed, 0);
        player->TurnUnitsLostBackup += std::exchange(player->TurnUnitsLost, 0);
        player->TurnUnitsBoughtBackup += std::exchange(player->TurnUnitsBought, 0);
        player->TurnMoneySpentBackup += std::exchange(player->TurnMoneySpent, 0);
    }
}

void ShowSummary(TurnChange& turn) {
    Player& reader = turn.player();
    reader.TurnUnitsDestroyedBackup -= std::exchange(reader.UnitsDestroyedTold, 0);
    reader.TurnUnitsLostBackup -= std::exchange(reader.UnitsLostTold, 0);
    reader.TurnUnitsBoughtBackup -= std::exchange(reader.UnitsBoughtTold, 0);
    if (Session::now().isOver)
        return;  // the end has a panel of its own; should people play on, the next summary tells all
    if (!PlayerSettings::Instance().SkipEndTurnSummary) Shell::ShowPreviousTurnSummary();
    if (turn.map.turnCount == 1) Shell::ExplainScenario();
    FileWhatWasTold(turn);
}

// Drops what the nation of the turn before has counted and seen.
void ForgetOldSide(TurnChange&) {
    Turn::now().majorTownsHeld = 0;
    ResetRadarSpottings();
}

void CheckTheEnd(TurnChange&) {
    CheckIfEndOfScenario();
}

void RefreshMap(TurnChange&) {
    DoMapFogOfWar(Opening::New);
}

void TakeIncome(TurnChange&) {
    ManageMoneyAndDestroyedTiles(Opening::New);
}

void ServeNewPlayersUnits(TurnChange& turn) {
    SufferBadWeather();
    CheckPlaneFuel();
    if (!turn.player().IsComputer) ManageAutoResupply(false);
}

// Saves a guest's game once the master has told what events did as the round began. A guest who was away
// hears of several rounds at once: only the last is saved, so that his older saves stay.
Routine CR_SaveWithEvents(int32_t round) {
    co_await Until([] { return Peers::MastersEvents::now().areOver(); });
    if (GameData::Instance().map->turnCount == round) SaveInNextSlot();
}

void Autosave(TurnChange& turn) {
    if (!turn.isNewRound()) return;
    CountTimePlayed();
    const int32_t frequency = PlayerSettings::Instance().AutosavesFrequency;
    const bool isDue = frequency >= 1 && turn.map.turnCount % frequency == 0;
    if (!isDue || turn.game.isPBEM || turn.game.isFromMapEditor) return;
    if (Peers::MastersEvents::now().areOver()) return SaveInNextSlot();
    TurnManager::instance->StartRoutine(CR_SaveWithEvents(turn.map.turnCount));
}

void WorkOutIncome(TurnChange&) {
    KeepBooks();
}

void HandOver(TurnChange&) {
    Seating::HandOver();
}

constexpr void (*kTurnChange[])(TurnChange&) = {
    AgreeOnBooks,    TellTutorial,  LeaveUnitsAndPanels, CloseOutgoingTurn, SetNextPlayerPlaying,
    AdvanceResearch, BeginRound,    RefreshUnits,        ShowSummary,       ForgetOldSide,
    CheckTheEnd,     RefreshMap,    TakeIncome,          BringNews,         ServeNewPlayersUnits,
    Autosave,        WorkOutIncome, CheckTheEnd,         HandOver,
};

}  // namespace

void TurnManager::NextTurn() {
    const Player* outgoing = Turn::now().currPlayer;
    PendingFire::FireAll();
    // The nation has left the game, and the next nation has the turn already.
    if (Turn::now().currPlayer != outgoing) return;
    TurnChange turn;
    turn.isRoundHandedOn = std::exchange(Departed::now().isRoundHandedOn, false);
    SupplyOutgoingUnits(turn);
    TellPeers(turn);
    const Symbol former = outgoing->Name;
    const bool isMaster = Peers::IsMasterClient();
    const Agreement before = isMaster ? Agreement::OnNationsAndTowns() : Agreement();
    std::optional<Deed> deed;
    if (isMaster) {
        deed.emplace();
        Peers::EventsNews::Begin();  // also without events: guests wait for this word
    } else {
        Peers::MastersEvents::now().BeginTurn();
    }
    {
        const SharedDice dice{};
        const Peers::Scope scope(Peers::Doing::TurnsChange);
        for (const auto step : kTurnChange) step(turn);
    }
    // The master's events and partisans came between the steps, and have changed what followed. Their news
    // takes the place of all that guests have read so far.
    if (Peers::EventsNews::AreAny()) {
        const Peers::Scope scope(Peers::Doing::MasterDecides);
        before.TellChanges();
        Peers::Tell(Calls::SyncNotifications{turn.map.Notifications});
    }
    // Guests begin no turn without the master's word, whether or not partisans have risen.
    if (Peers::IsRealtimeMultiplayer() && !isMaster)
        Peers::MastersEvents::now().Note(
            {.kind = Peers::MastersEvents::Task::Kind::Partisans, .nation = former});
    deed.reset();
    AgreeOnNextTurn();
}

void TurnManager::PlayOn() {
    GameData::Instance().gameFinishedButContinue = true;
    Session::now().isOver = false;
    Seating::PlayOn();
}
