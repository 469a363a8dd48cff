// In which order a nation's units play: scouts look first, planes clear the way, staffs follow last.
#pragma once

struct Situation;

void SortUnitsForPlay(const Situation& situation);  // the nation's own list takes this order, and keeps it
