// The mods that the player has switched on.
#pragma once

#include "ports/port.h"

#include <vector>

struct CustomCountries;
struct CustomTiles;
struct CustomUnits;
struct ModdedHeroes;

// What one of them adds; a store that the mod lacks is none.
struct ActiveMod {
    QString name;
    bool hasGameplayImpact = false;
    CustomUnits* units = nullptr;
    CustomTiles* tiles = nullptr;
    CustomCountries* countries = nullptr;
    ModdedHeroes* heroes = nullptr;
};

namespace Mods {

inline Port<std::vector<ActiveMod>()> activeMods{"Mods::activeMods"};  // in load order
// A name, "#" and a signature of the content for each mod that changes rules.
inline Port<std::vector<QString>()> GetGameplayModSignatures{"Mods::GetGameplayModSignatures"};
inline Port<std::vector<QString>(const std::vector<QString>& stored)> FindModSignatureMismatches{
    "Mods::FindModSignatureMismatches"};

}  // namespace Mods
