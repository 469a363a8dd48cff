// How units begin the scenario, as its author sets it.
#pragma once

#include "ui/number_rule.h"

struct Unit;
class TileGO;

namespace StartOptions {

// Gives the unit a name of its own. The name of its class doesn't count as one.
void Rename(Unit& unit, const QString& name);

// The fields of one unit, each with the rule for the number that the author writes.
constexpr int kNone = -1;
inline const NumberRule kHealth{.least = 0, .most = 255, .to = 100};  // percent
inline const NumberRule kLevel{.least = 0, .most = 255, .from = 1, .to = 5, .ifBlank = 0};
inline const NumberRule kEntrenchment{.least = 0, .most = 255, .to = 10, .ifBlank = kNone};
int GetHealth(Unit& unit);  // a stored value that is impossible becomes 100
void SetHealth(Unit& unit, int64_t percent);
void SetLevel(Unit& unit, int64_t level);  // 0 is a new unit without experience
void SetEntrenchment(Unit& unit, int64_t level);

// These act on both units of a hex. They give the text for `Tell`, which is empty when nothing has changed.
QString StepLevel(TileGO& hex, int by);
QString SwitchSupplies(TileGO& hex);
QString SwitchEntrenchment(TileGO& hex);
void SwitchDefence(TileGO& hex);
void SwitchKillGoal(TileGO& hex);
// Moves them between the ground and the air, if their place there is free.
QString SwitchParatroopers(TileGO& hex);
QString SwitchSubmarine(TileGO& hex);
void Tell(const QString& answer);

}  // namespace StartOptions
