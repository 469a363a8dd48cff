// How nations stand to each other. Both sides of a relation change together, and so do the peers' copies.
// What it costs to bring that about, and who is told, is diplomacy.h.
#pragma once

#include "base/symbol.h"

#include <cstdint>

struct Player;
enum class CheckTypes : int32_t;
enum class GameOutcomes : int32_t;

// `isDeclared`: events that wait for this declaration of war run. False when a friend's war is joined.
void AddWarWith(Player& player, Player& enemy, bool isDeclared);
void RemoveWarWith(Player& player, Player& enemy);
void AddAllianceWith(Player& player, Player& ally);
void RemoveAllianceWith(Player& player, Player& ally);
void AddTruceWith(Player& player, Player& other);  // for half a year
// How the scenario would end for the player during a truce of today, without a shot; NONE if it outlasts the
// truce.
GameOutcomes OutcomeDuringTruce(const Player& player);
void RemoveTruceWith(Player& player, Player& other);
void CountDownTruces(Player& player);  // once a round
void ChangeFaction(Player& player, Symbol faction, bool takesOverWars);

// Runs what a scenario has in store for the day when `one` declares war on `other` or becomes its ally. In a
// room only the master's device does something.
void RunTreatyEvents(CheckTypes check, const Player& one, const Player& other);
