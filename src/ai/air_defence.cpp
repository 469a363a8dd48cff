/*
 * Decides whether a plane's attack on a tile is worth the fire it would meet. The visible enemy
 * defences on the tile and around it are added up as one threat, which is then weighed against the
 * damage the plane would do and its remaining health. Tiles that aren't visible add nothing.
 */
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "base/numbers.h"
#include "board/unit_go.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

int32_t RateAgainstPlanes(const Unit& unit) {
    // Halves go to the even number: 2.5 gives 2, and 3.5 gives 4.
    return RoundHalfEven<int32_t>(float(unit.AirDamage) * unit.GetHPPercent(true));
}

int32_t RateFighter(const Tile& tile) {
    const Unit* const plane = tile.AirUnit.get();
    const bool counts = IsArmedEnemy(plane) && plane->FilterType == UnitFilters::Fighter;
    return counts ? RateAgainstPlanes(*plane) : 0;
}

int32_t RateDefencesOn(const Tile& tile) {
    if (!tile.isVisible()) return 0;
    const Unit* const below = tile.GroundUnit.get();
    const bool fires = IsArmedEnemy(below) &&
                       (below->FilterType == UnitFilters::AA || below->FilterType == UnitFilters::Boat);
    // Bad weather takes out the fighters, but the guns on the tile itself still count.
    return (fires ? RateAgainstPlanes(*below) : 0) + (Turn::now().isBadWeather ? 0 : RateFighter(tile));
}

bool SupportsAgainstPlanes(const Unit& unit) {
    return unit.FilterType == UnitFilters::AA || unit.IsDestroyer || UnitWords::HasCruiser(unit.Name);
}

// Neighbours help with fighters and, unless the rules forbid it, with guns. In bad weather they
// don't help at all.
int32_t RateDefencesAround(const Tile& tile) {
    if (Turn::now().isBadWeather) return 0;
    const bool doGunsHelp = !Rules::now().noAAsupportDuringAirFight;
    int32_t threat = 0;
    for (const Tile* neighbour : tile.neighbours) {
        if (!neighbour->isVisible()) continue;
        const Unit* const below = neighbour->GroundUnit.get();
        if (doGunsHelp && IsArmedEnemy(below) && SupportsAgainstPlanes(*below))
            threat += RateAgainstPlanes(*below);
        threat += RateFighter(*neighbour);
    }
    return threat;
}

}  // namespace

bool CanPlaneAttackSafely(const Situation& situation, const UnitGO& plane, const Tile& tile,
                          int32_t ownDamageDealt) {
    const Unit& unit = *plane.unit;
    if (unit.IsMissile) return true;
    const int32_t threatAround = RateDefencesAround(tile);
    const int32_t threat = RateDefencesOn(tile) + threatAround;
    if (threat < 1) return true;
    // No gain makes up for losing the plane. Past this line CurrHP is above zero, so the division
    // below holds.
    if (threat >= unit.CurrHP) return false;
    float boldness = threatAround > 0 ? 0.2f : 0.3f;
    if (situation.areWeWinning) boldness += 0.15f;
    if (tile.IsVictoryPoint) boldness += 0.15f;
    const float gain = float(ownDamageDealt) / float(threat);
    const float loss = float(threat) / float(unit.CurrHP);
    // With threat 5, health 10, damage 4 and help from neighbours, 0.8 * 0.2 - 0.5 * 0.8 = -0.24
    // forbids the attack. When winning, against a victory point, boldness is 0.5 and 0.4 - 0.25 =
    // 0.15 allows it.
    return gain * boldness - loss * (1 - boldness) >= 0;
}
