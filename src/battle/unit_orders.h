// What a person can order a unit to do besides moving and attacking. Each order has a question that tells
// whether it can be given now, which buttons, keys and the computer player all ask.
#pragma once

#include "core/refusal.h"

class UnitGO;
struct Unit;

// Whether the unit is at a harbour, an airport or rails that it can use, or sits in a train
bool HasTransportAround(const UnitGO& unitGO);
Refusal AskEmbarkDisembark(const UnitGO& unitGO);
enum class Transport { Train, Ship, Plane };
Transport TransportFor(const UnitGO& unitGO);  // what fits the unit's place
void EmbarkDisembark(UnitGO& unitGO);

bool KnowsBridges(const UnitGO& unitGO);
Refusal AskBridge(const UnitGO& unitGO);
void BlowUpRepairBridge(UnitGO& unitGO);

Refusal AskDrop(const UnitGO& unitGO);  // paratroopers in their planes

// Takes back the unit's last walk, as long as nothing has come of it.
Refusal AskUndo(const UnitGO& unitGO);
void UndoMove(UnitGO& unitGO);

// Sells the unit: half of its price comes back, less when it is damaged.
Refusal AskDisband(const UnitGO& unitGO);
void DisbandUnit(UnitGO& unitGO);

void CycleSleep(UnitGO& unitGO);  // awake, skips this turn, sleeps until an enemy comes
void ToggleSkip(UnitGO& unitGO);
