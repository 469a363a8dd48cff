// Occupied towns rise against those who hold them.
#pragma once

struct Player;

// In its own country's towns that enemies hold. True when some have risen.
bool SpawnPartisans(Player& player);
