// What the steps of fights have in common.
#pragma once

#include "core/world/notification.h"

#include <optional>

class TileGO;
class UnitGO;
struct Unit;

float DistanceBetween(const TileGO& from, const TileGO& to);
bool IsWithinRange(const UnitGO& gun, const TileGO& hex);

void TellPeersOfSound(const QString& sound, const TileGO& hex);
// Heard where the player sees the hex; peers are told.
void PlayAttackSound(const QString& sound, const TileGO& hex);
void ShowWord(const TileGO& hex, const char* text);  // shows its translation
void TellOwner(const UnitGO& unitGO, NotificationTypes type, const QString& text, bool isImportant,
               int32_t unitID = 0);
QString PlaceOf(const UnitGO& unitGO);  // the end of a line of history: " (Paris)."

// A hit also lowers the entrenchment if the attacker CanRemoveEntrenchment. One by guns, planes or ships
// weakens later barrages of the turn.
void WearDown(const Unit& attacker, Unit& target);
// Flying bombs do random damage, whatever they hit. None for all other units.
struct DamageRange {
    int from = 0, to = 0;
};
std::optional<DamageRange> FindRandomDamage(const Unit& attacker);

// A shot in answer or in support costs ammunition, but no action.
void GiveBackAction(UnitGO& unitGO);
