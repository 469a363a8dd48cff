// Puts a settlement onto the map.
#pragma once

#include "generator/context.h"

// Makes the hex a town or harbour of that region and gives it its factory and its airfield.
ScenarioSettlementCluster PlaceSettlementCluster(ScenarioGenerationContext& context, Tile& core,
                                                 ScenarioSettlementTier tier, int32_t ownerIndex,
                                                 bool isCapital);
// Whether there is room around the hex for the factory and airfield that it needs.
bool HasRoomForSupport(const ScenarioGenerationContext& context, const Tile& core,
                       ScenarioSettlementTier tier);

// The harbour that fits the coast around a hex; absent for a hex that can't be one. On a narrow sea, and on
// an island of one hex, only harbours that some nation needs are built.
Symbol GetHarbourName(const ScenarioGenerationContext& context, Tile& tile, ScenarioSettlementTier tier,
                      bool isNeeded = false);
bool TryMakeHarbour(ScenarioGenerationContext& context, const ScenarioSettlementCluster& settlement);
