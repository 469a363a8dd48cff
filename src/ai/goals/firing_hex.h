// From where a warship reaches a hex with its guns.
#pragma once

class TileGO;
struct GoalSearch;

TileGO* FindHexToFireFrom(const GoalSearch& search, const TileGO& target);  // none when it can't get there
