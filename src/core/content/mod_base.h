// The content of a mod, and the mods that the player has switched on.
#pragma once

#include "core/content/mod_stores.h"

// A mod as rules see it. The mod manager reads mods from their folders and keeps the list of active ones.
struct ModBase {
    virtual ~ModBase() = default;

    // It changes the game and not only how it looks.
    virtual bool HasGameplayImpact() const;

    QString Name;
    QString InstallLocation;  // its folder
    ::CustomUnits CustomUnits;
    ::CustomTiles CustomTiles;
    ::CustomCountries CustomCountries;
    ::ModdedHeroes ModdedHeroes;
    ::ModifiedBaseUnits ModifiedBaseUnits;
    ::ModifiedBaseTiles ModifiedBaseTiles;

    static std::vector<std::shared_ptr<ModBase>> activeMods;  // in load order
    static std::vector<Symbol> GetModdedCountries();          // in that order too
    static size_t ModdedCountriesCount();
};
