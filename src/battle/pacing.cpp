/*
 * Keeps one queue of waits, and judges whether and how long a person should watch an action. Queue
 * adds a wait and gives it back to the action; TakeAll hands over the whole queue and leaves it
 * empty. TimeToWatch sets a length from the fog and the speed settings, while IsWorthWatching and
 * IsFelt weigh the action itself as the player at this device sees it.
 */
#include "battle/pacing.h"

#include "battle/combat/damage_breakdown.h"
#include "battle/combat/targets.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

static OfBattle<std::vector<std::shared_ptr<Pacing::AIWaitInstruction>>> waits;

namespace Pacing {

std::shared_ptr<AIWaitInstruction> Queue(float seconds) {
    // Caller and queue share the object, so a later change of its seconds also reaches whoever has
    // taken the queue.
    return waits->emplace_back(std::make_shared<AIWaitInstruction>(AIWaitInstruction{seconds}));
}

std::vector<std::shared_ptr<AIWaitInstruction>> TakeAll() {
    return std::exchange(*waits, {});
}

float TimeToWatch(const Player* actor, std::initializer_list<const TileGO*> hexes, float slow, float normal) {
    // An empty list counts as all in the fog and gives 0.
    if (std::all_of(hexes.begin(), hexes.end(), [](const TileGO* hex) { return hex->isInFogOfWar(); }))
        return 0;
    const PlayerSettings& settings = PlayerSettings::Instance();
    // Someone who acts out of turn counts as a friend too, so FastAllies hurries such reactions.
    const bool isFriend =
        actor && (actor->IsAlliedWith(Seats::now().here()) || actor != Turn::now().currPlayer);
    if (settings.FastAI || (settings.FastAllies && isFriend)) return 0;
    return settings.IsAISlowMode ? slow : normal;
}

namespace {

constexpr int kFrontWidth = 3;  // hexes: an enemy this near to others is no news

// Whether the unit is at war with the viewer, or with a friend who sits at this device as well and couldn't
// see the attack at any other time.
bool IsAttackedBy(const UnitGO& enemy, const Player* player) {
    // Callers first make sure that there is a viewer: otherwise a null player would equal it and
    // be dereferenced below.
    const Player* const viewer = Seats::now().here();
    const bool isHere = player == viewer || (GameData::Instance().offlinePBEM && player &&
                                             !player->IsComputer && player->IsAlliedWith(viewer));
    return isHere && player->IsAtWarWith(enemy.unit->OwnerPlayer);
}

UnitGO* FindVictimOf(const UnitGO& enemy, const TileGO& hex) {
    // If both counters are under attack, the one on the ground is judged.
    for (UnitGO* unitGO : {hex.groundUnitGO, hex.airUnitGO}) {
        if (unitGO && IsAttackedBy(enemy, unitGO->unit->OwnerPlayer)) return unitGO;
    }
    return nullptr;
}

// The victim falls, or loses half of its men, or its town is stormed, which is news once a turn.
bool IsHardHit(const UnitGO& attacker, const UnitGO& victim) {
    const bool isNews = victim.tileGO->tile->IsVictoryPoint && !victim.unit->hasBeenAttackedThisTurn;
    if (isNews && !AskAttack(attacker, victim).isGiven()) return true;
    // Half of the men still left: at CurrHP 10, damage of 5 is a hard hit, 4 isn't.
    return 2 * GetPotentialDamage(*attacker.unit, &victim).FinalDamage >= victim.unit->CurrHP;
}

// A unit of the viewer finds itself beside an enemy where none was seen.
bool IsFirstContact(const UnitGO& enemy, const TileGO& aim, const Player& viewer) {
    if (!enemy.tileGO->isInFogOfWar() || aim.isInFogOfWar()) return false;
    const auto& beside = aim.tile->neighbours;
    if (std::none_of(beside.begin(), beside.end(),
                     [&](const Tile* near) { return FindVictimOf(enemy, *near->tileGO); })) {
        return false;
    }
    const auto around = Utils::GetAllTilesInRadiusAround(*aim.tile, kFrontWidth);
    // Only visible ground units count. The enemy itself doesn't, since it stands in the fog, as
    // tested above.
    return std::none_of(around.begin(), around.end(), [&](const Tile* near) {
        const UnitGO* other = near->tileGO->groundUnitGO;
        return other && !near->tileGO->isInFogOfWar() && viewer.IsAtWarWith(other->unit->OwnerPlayer);
    });
}

}  // namespace

bool IsFelt(const UnitGO& actor, const TileGO& aim) {
    const Player* const viewer = Seats::now().here();
    const auto isHit = [&](const UnitGO* unitGO) {
        return unitGO && IsAttackedBy(actor, unitGO->unit->OwnerPlayer) &&
               !AskAttack(actor, *unitGO).isGiven();
    };
    return viewer && !viewer->IsComputer && (isHit(aim.groundUnitGO) || isHit(aim.airUnitGO));
}

bool IsWorthWatching(const UnitGO& actor, const TileGO& aim) {
    const Player* const viewer = Seats::now().here();
    // Slow mode is asked before FastAI, so here it wins when both are on.
    if (!viewer || viewer->IsComputer || PlayerSettings::Instance().IsAISlowMode) return true;
    if (PlayerSettings::Instance().FastAI) return false;
    // A victim settles the answer; the checks below are for hexes without one.
    if (const UnitGO* victim = FindVictimOf(actor, aim)) return IsHardHit(actor, *victim);
    const Tile& tile = *aim.tile;
    if (tile.IsVictoryPoint && IsAttackedBy(actor, tile.ownerPlayer)) return true;
    return viewer->IsAtWarWith(actor.unit->OwnerPlayer) && IsFirstContact(actor, aim, *viewer);
}

}  // namespace Pacing
