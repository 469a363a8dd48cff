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
std::vector<std::shared_ptr<AIWaitInstruction>> TakeAll();  // what has been queued since

// 0 when all those hexes lie in the fog or the player has chosen to see `actor` act fast.
float TimeToWatch(const Player* actor, std::initializer_list<const TileGO*> hexes, float slow, float normal);

// Of what a computer does, the person at the screen wants to see what changes his own war: a unit of his that
// is hard hit, a town that is stormed or falls, an enemy where there was none. The rest passes at once,
// unless he has chosen to see everything.
bool IsWorthWatching(const UnitGO& actor, const TileGO& aim);
// Whether the actor hits a unit of that person, and doesn't just fly above it.
bool IsFelt(const UnitGO& actor, const TileGO& aim);

}  // namespace Pacing
