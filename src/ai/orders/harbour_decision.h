// A land unit in a port boards a ship when it isn't needed ashore, and leaves it when it is.
#pragma once

struct Situation;
class UnitGO;

void EmbarkOrDisembarkInHarbour(const Situation& situation, UnitGO& unitGO);
