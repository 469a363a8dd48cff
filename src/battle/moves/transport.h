// Trains, ships, planes and the sea's depth: how a unit changes the way it travels.
#pragma once

struct Unit;
class UnitGO;

void EmbarkDisembarkTrain(UnitGO& unitGO, bool sendRPC);
void EmbarkDisembarkBoat(UnitGO& unitGO, bool sendRPC);
void EmbarkDisembarkPlane(UnitGO& unitGO);  // paratroopers, at an airport
void LoadParatrooper(UnitGO& unitGO, bool sendRPC);
void DropParatrooper(UnitGO& unitGO, bool sendRPC);
void DiveUndiveSubmarine(UnitGO& unitGO, bool sendRPC);
bool HasAvailableRailroadNearby(const UnitGO& unitGO);
