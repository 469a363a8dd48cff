// Trains, ships and planes: how a unit changes the way it travels.
#pragma once

struct Unit;
class UnitGO;

void EmbarkDisembarkTrain(UnitGO& unitGO);
void EmbarkDisembarkBoat(UnitGO& unitGO);
void EmbarkDisembarkPlane(UnitGO& unitGO);  // paratroopers, at an airport
void LoadParatrooper(UnitGO& unitGO);
void DropParatrooper(UnitGO& unitGO);
void LandParatrooper(UnitGO& unitGO);  // what peers repeat of a drop: shots at it are calls of their own
bool HasAvailableRailroadNearby(const UnitGO& unitGO);
