// The catalogues that come with the program.
#pragma once

// Lays them into the player's data folder, from where everybody reads them, and loads them. A failure is
// thrown.
void WriteAllFilesToDisk();
