// A supply ship or plane gives its neighbour some of the ammunition and fuel that it carries.
#pragma once

#include <cstdint>

class UnitGO;

void ResupplyAlly(UnitGO& supplier, UnitGO& supplyTargetUnitGO);  // once a turn
int32_t GetResupplyAmount(int32_t current, int32_t max);          // of one kind of supplies
