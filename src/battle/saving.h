// How the running battle is written.
#pragma once

class QString;

// Records know nothing of a shot that waits or of a walk between two hexes: before the running game is
// written, sent or compared, all of it is put on record.
void PutOnRecord();

// Adds the time since the last call; to be called before the battle is saved or sent.
void CountTimePlayed();
void SaveBattle(const QString& name);  // throws when it fails
// Saves that the game makes by itself: when one fails, the player is told and the game goes on.
void SaveByTheWay(const QString& name);
void SaveInNextSlot();  // in a slot that the player allows for such saves; the oldest makes room
void SaveCampaignBackup();
