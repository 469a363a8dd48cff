// Guns, staffs, scouts and carriers keep away from what they are sent to.
#pragma once

class TileGO;
struct GoalSearch;

// Where it goes instead of the goal itself; none when it is best placed where it stands.
TileGO* KeepDistance(const GoalSearch& search, TileGO& goal);
