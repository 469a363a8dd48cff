// Occupied towns rise against those who hold them.
#pragma once

struct Player;

void SpawnPartisans(Player& player);  // in its own country's towns that enemies hold
