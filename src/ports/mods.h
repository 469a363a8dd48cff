// What the mod manager tells of the mods that the player has switched on.
#pragma once

#include "ports/port.h"

#include <vector>

namespace Mods {

// A name, "#" and a signature of the content for each mod that changes rules.
inline Port<std::vector<QString>()> GetGameplayModSignatures{"Mods::GetGameplayModSignatures"};
inline Port<std::vector<QString>(const std::vector<QString>& stored)> FindModSignatureMismatches{
    "Mods::FindModSignatureMismatches"};
// Editors change what is in force at once, also what no mod keeps. This brings back what the mods' files say.
inline Port<void()> DropUnkeptChanges{"Mods::DropUnkeptChanges"};
inline Port<void()> LoadAllMods{"Mods::LoadAllMods"};  // anew, with pictures of the quality in the settings

}  // namespace Mods
