// In its flags each player knows how it stands to the nation whose turn it is and to the person at the
// screen. Treaties keep them true; whoever else changes relations, or one of these two, calls this.
#pragma once

void RefreshAlliancesAndWarsForCurrentPlayers();
