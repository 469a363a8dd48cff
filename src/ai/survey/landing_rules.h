// History tells who may land on foreign shores, and when.
#pragma once

struct Situation;

void ReadScenarioName(Situation& situation);
bool MayLandNow(const Situation& situation);
