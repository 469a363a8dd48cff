// Finding scenario files: those that come with the program and the player's own.
#pragma once

#include "base/symbol.h"

#include <QFileInfo>

#include <optional>
#include <vector>

namespace Utils {

QString MapsFolder();  // of the player's own scenarios
// Campaigns/NATION/FRONT/YEAR/NAME.sav
std::vector<QFileInfo> GetAllCampaignMaps();
// Single scenarios of the program, the player and active mods; files outside a folder "Maps" come first
std::vector<QFileInfo> GetAllCustomUserMadeMaps();
// The map's title, as players read it in the battle. Empty for a shipped scenario, and for a file that its
// player has renamed.
QString AuthorsTitle(const QFileInfo& scenario);
int PlaceAmongFirstBattles(const QFileInfo& scenario);  // of those for new players, from 1; else 0
// The battle for new players that follows this one. Names are those of files, without their ending.
std::optional<QFileInfo> FindNextFirstBattle(const QString& present);

// The scenario with which a campaign goes on, by the name of its file without the ending. Some lie on two of
// a nation's fronts: then that on the front of the `present` one is meant.
std::optional<QFileInfo> FindNextOfficialCampaignScenario(const QString& name, Symbol nation,
                                                          const QString& present);
std::optional<QFileInfo> FindNextCustomCampaignScenario(const QString& name);  // or title

}  // namespace Utils
