// What a game goes through before its battle scene can be played.
#pragma once

#include "core/opening.h"

struct GameData;
struct Player;

void DropUnkeptChanges();              // shared and iron-man games go by the mods as their files have them
void PrepareCatalogue();               // all classes, priced
void SetupDiplomacyOnMapStarts();      // nations without relations take them from the factions
bool LoadPrevCampaignPlayers();        // core units, rank and policies come along, if a campaign goes on
void PreparePlayers(Opening opening);  // the players' research, ideology and units
void BeginOrResume(Opening opening);   // a new game gets its first values, a save is checked
void WarnIfModsDifferFromSave(const GameData& game);

void ForgetRelations(Player& player);  // for a game to come, which then takes them from the factions
