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
// Those of the program, of the player and of active mods, those outside a folder "Maps" first
std::vector<QFileInfo> GetAllCustomUserMadeMaps();
// As players read it in the battle. Empty for a shipped scenario, and once somebody has renamed the file
// itself.
QString AuthorsTitle(const QFileInfo& scenario);
int PlaceAmongFirstBattles(const QFileInfo& scenario);  // that new players do well to begin with, or 0
// What follows one of those. Names have no ending.
std::optional<QFileInfo> FindNextFirstBattle(const QString& present);

// What a campaign goes on with: names have no ending. Some scenarios lie on two of a nation's fronts: the one
// on the front of the present scenario is meant.
std::optional<QFileInfo> FindNextOfficialCampaignScenario(const QString& name, Symbol nation,
                                                          const QString& present);
std::optional<QFileInfo> FindNextCustomCampaignScenario(const QString& name);  // or title

}  // namespace Utils
