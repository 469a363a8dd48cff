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
void LandParatrooper(UnitGO& unitGO);  // what peers repeat of a drop: shots at it are calls of their own
bool HasAvailableRailroadNearby(const UnitGO& unitGO);
