#include "core/content/mod_base.h"

std::vector<std::shared_ptr<ModBase>> ModBase::activeMods;

bool ModBase::HasGameplayImpact() const {
    return !CustomUnits.ListOfCustomUnits.empty() || !CustomTiles.ListOfCustomTiles.empty() ||
           !CustomCountries.ListOfCustomCountries.empty() || !ModdedHeroes.heroes.empty() ||
           !ModifiedBaseUnits.Units.empty() || !ModifiedBaseTiles.tiles.empty();
}

void ModBase::Log(const QString& text, ::Log::Level level) const {
    ::Log::Write(level, "[MOD:" + Name + "] " + text);
}

std::vector<Symbol> ModBase::GetModdedCountries() {
    std::vector<Symbol> countries;
    for (const std::shared_ptr<ModBase>& mod : activeMods) {
        const auto& ofMod = mod->CustomCountries.ListOfCustomCountries;
        countries.insert(countries.end(), ofMod.begin(), ofMod.end());
    }
    return countries;
}

size_t ModBase::ModdedCountriesCount() {
    return GetModdedCountries().size();
}
