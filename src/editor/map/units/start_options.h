// What an author sets of units for the scenario's first turn.
#pragma once

#include "ui/number_rule.h"

struct Unit;
class TileGO;

namespace StartOptions {

// What the author calls it. The name of its class is none.
void Rename(Unit& unit, const QString& name);

// The fields of one unit, each with what a number that was read does.
constexpr int kNone = -1;
inline const NumberRule kHealth{.least = 0, .most = 255, .to = 100};  // percent
inline const NumberRule kLevel{.least = 0, .most = 255, .from = 1, .to = 5, .ifBlank = 0};
inline const NumberRule kEntrenchment{.least = 0, .most = 255, .to = 10, .ifBlank = kNone};
int GetHealth(Unit& unit);  // what is stored and can't be becomes 100
void SetHealth(Unit& unit, int64_t percent);
void SetLevel(Unit& unit, int64_t level);  // 0: as new, without experience
void SetEntrenchment(Unit& unit, int64_t level);

// For both units of a hex. What they answer is for `Tell`; nothing when nothing happened.
QString StepLevel(TileGO& hex, int by);
QString SwitchSupplies(TileGO& hex);
QString SwitchEntrenchment(TileGO& hex);
void SwitchDefence(TileGO& hex);
void SwitchKillGoal(TileGO& hex);
QString SwitchParatroopers(TileGO& hex);  // between the ground and the air, where that is free
QString SwitchSubmarine(TileGO& hex);
void Tell(const QString& answer);

}  // namespace StartOptions
