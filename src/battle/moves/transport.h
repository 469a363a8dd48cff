// Trains, ships and planes: how a unit changes the way it travels.
#pragma once

struct Unit;
class UnitGO;

void EmbarkDisembarkTrain(UnitGO& unitGO);
void EmbarkDisembarkBoat(UnitGO& unitGO);
void EmbarkDisembarkPlane(UnitGO& unitGO);  // paratroopers, at an airport
// For paratroopers: in the air to board their planes, or on the ground to leave them.
bool HasRoomToChange(const UnitGO& unitGO);
void LoadParatrooper(UnitGO& unitGO);
void DropParatrooper(UnitGO& unitGO);
// The part of a drop that peers repeat: they hear of the shots at it by calls of their own.
void LandParatrooper(UnitGO& unitGO);
bool HasAvailableRailroadNearby(const UnitGO& unitGO);
