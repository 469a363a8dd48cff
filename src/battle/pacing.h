// Each animated action queues the time that a person needs to watch it. The computer player waits for all of
// them before its next unit acts.
#pragma once

#include <initializer_list>
#include <memory>
#include <vector>

struct Player;
class TileGO;
class UnitGO;

namespace Pacing {

// The action may still change its wait while it goes on.
struct AIWaitInstruction {
    float seconds = 0;  // of game time; 0 is one frame
};
std::shared_ptr<AIWaitInstruction> Queue(float seconds);
std::vector<std::shared_ptr<AIWaitInstruction>> TakeAll();  // all waits queued since the last call

// 0 when all those hexes lie in the fog or the player has chosen to see `actor` act fast.
float TimeToWatch(const Player* actor, std::initializer_list<const TileGO*> hexes, float slow, float normal);

// Whether the person at the screen wants to see this action of a computer player. It must change that
// person's own war: a unit is hard hit, a town is stormed or falls, an enemy appears. The rest passes at
// once, unless the person has chosen to see everything.
bool IsWorthWatching(const UnitGO& actor, const TileGO& aim);
// Whether the actor attacks a unit of the person at the screen, and doesn't just fly above it.
bool IsFelt(const UnitGO& actor, const TileGO& aim);

}  // namespace Pacing
