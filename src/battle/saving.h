// How the running battle is written.
#pragma once

class QString;

// Records know nothing of a shot that waits or of a walk between two hexes: before the running game is
// written, sent or compared, all of it is put on record.
void PutOnRecord();

void CountTimePlayed();  // what has gone by since the last time; whoever saves or sends the battle does so
void SaveBattle(const QString& name);  // throws when it fails
// Saves that the game makes by itself: when one fails, the player is told and the game goes on.
void SaveByTheWay(const QString& name);
void SaveInNextSlot();  // of those that the player allows for them; the oldest makes room
void SaveCampaignBackup();
