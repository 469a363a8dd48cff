// What each nation has done in the whole scenario, as columns of a table.
#pragma once

#include "ui/battle/nations/nation_table.h"

float RatioOfLosses(const Player& player);  // enemy units destroyed for each own loss, cut to two places
std::vector<NationColumn> EndOfGameColumns();
