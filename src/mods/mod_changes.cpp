// What the active mods make of the catalogues, and the files in which mods keep it.
#include "base/symbol_pair.h"
#include "core/content/official_catalogues.h"
#include "core/units/unit.h"
#include "core/world/tile.h"
#include "core/world/tile_roles.h"
#include "mods/mod.h"
#include "mods/mods_manager.h"

#include <unordered_map>

namespace {

// The key's order, country then name, must match KeyValues[0] and [1] of a row, or Apply would
// find nothing. For tiles it is season then name.
SymbolPair KeyOf(const Unit& unit) {
    return {unit.Country, unit.Name};
}
SymbolPair KeyOf(const Tile& tile) {
    return {tile.Season, tile.Name};
}

// Several entries of a catalogue may share a key: a change reaches all of them.
template <typename Item>
class Entries {
  public:
    // Holds plain pointers into the catalogue, so it must not outlive the catalogue's items or be
    // kept across a reset.
    explicit Entries(const std::vector<std::shared_ptr<Item>>& catalogue) {
        for (const auto& item : catalogue) items_[KeyOf(*item)].push_back(item.get());
    }
    template <typename Change>
    void Visit(const SymbolPair& key, Change change) const {
        const auto found = items_.find(key);
        // A change for a key the catalogue doesn't have is passed over.
        if (found == items_.end()) return;
        for (Item* item : found->second) change(*item);
    }
    // Rows are applied in their order: where two set the same value, the later one stays.
    void Apply(const std::vector<CSVPatch<Item>>& patches) const {
        for (const CSVPatch<Item>& patch : patches)
            Visit({patch.KeyValues[0], patch.KeyValues[1]}, [&](Item& item) { patch.ApplyTo(item); });
    }

  private:
    std::unordered_map<SymbolPair, std::vector<Item*>, SymbolPairHash> items_;
};

// One mod's full disk is no reason to lose what was changed in the others. Players of the same mod have the
// same files: a mod without changes isn't written, and one with changes is signed anew.
template <typename... Store>
void SaveAll(Store ModBase::*... stores) {
    // Only the first failure is kept. It is thrown again at the end, when every store of every mod
    // has had its turn.
    std::exception_ptr failure;
    for (const auto& mod : ModBase::activeMods) {
        bool isWritten = false;
        const auto save = [&](auto store) {
            try {
                isWritten |= mod->SaveIfChanged(store);
            } catch (...) {
                if (!failure) failure = std::current_exception();
            }
        };
        (save(stores), ...);
        // Signs once per mod, after all its stores, so that the signature covers each file just
        // written. It also does so when one store was written and another failed.
        if (auto* loaded = dynamic_cast<Mod*>(mod.get()); loaded && isWritten) loaded->Sign();
    }
    if (failure) std::rethrow_exception(failure);
}

}  // namespace

void ModsManager::ApplyModdedUnitsChanges() {
    // Starts from the shipped state each time. Otherwise changes would pile up with every call,
    // and those of a mod switched off would remain.
    OfficialUnits::ResetFromOriginal();
    // Built after the reset, from the catalogue as the reset leaves it.
    const Entries<Unit> entries(*OfficialUnits::GetInstance().Units);
    // In load order, so a later mod has the last word on a value that two of them set. Within one
    // mod, the tables come after the editors' changes.
    for (const auto& mod : ModBase::activeMods) {
        for (const auto& changed : mod->ModifiedBaseUnits.Units)
            entries.Visit(KeyOf(*changed), [&](Unit& unit) { unit.ApplyModdedUnitModifications(*changed); });
        entries.Apply(mod->UnitCSVPatches);
    }
}

// Works as for units: reset, index, then each mod's own changes and its tables on top.
void ModsManager::ApplyModdedTilesChanges() {
    OfficialTiles::ResetFromOriginal();
    const Entries<Tile> entries(*OfficialTiles::GetInstance().Tiles);
    for (const auto& mod : ModBase::activeMods) {
        for (const auto& [key, changed] : mod->ModifiedBaseTiles.tiles)
            entries.Visit(KeyOf(*changed), [&](Tile& tile) { ApplyModifiedBaseTile(tile, *changed); });
        entries.Apply(mod->TileCSVPatches);
    }
}

void ModsManager::ApplyModifiedBaseTile(Tile& baseGameTile, const Tile& changedTile) {
    CopyRole(changedTile, baseGameTile, TileRole::Modded);
}

// Gives the mods' own records, not copies: changing one changes the mod. A unit that two mods
// change appears twice, in load order.
std::vector<std::shared_ptr<Unit>> ModsManager::GetModdedUnitsChanges() {
    std::vector<std::shared_ptr<Unit>> changes;
    for (const auto& mod : ModBase::activeMods) {
        const auto& ofMod = mod->ModifiedBaseUnits.Units;
        changes.insert(changes.end(), ofMod.begin(), ofMod.end());
    }
    return changes;
}

std::vector<std::shared_ptr<Tile>> ModsManager::GetModdedTilesChanges() {
    std::vector<std::shared_ptr<Tile>> changes;
    for (const auto& mod : ModBase::activeMods) {
        for (const auto& [key, tile] : mod->ModifiedBaseTiles.tiles) changes.push_back(tile);
    }
    return changes;
}

std::vector<Symbol> ModsManager::GetModdedCountries(bool isSorted) {
    std::vector<Symbol> countries = ModBase::GetModdedCountries();
    if (isSorted) {
        // Compares the texts by character codes, so capitals come before small letters: "Zulu"
        // before "angola".
        std::sort(countries.begin(), countries.end(),
                  [](Symbol one, Symbol other) { return one.text() < other.text(); });
    }
    return countries;
}

void ModsManager::SaveUnitsAllMods() {
    // Both stores go in one call, so that a mod with changes in both is signed only once.
    SaveAll(&ModBase::CustomUnits, &ModBase::ModifiedBaseUnits);
}

void ModsManager::SaveTilesAllMods() {
    SaveAll(&ModBase::CustomTiles, &ModBase::ModifiedBaseTiles);
}

void ModsManager::SaveCountriesAllMods() {
    SaveAll(&ModBase::CustomCountries);
}

void ModsManager::SaveHeroesAllMods() {
    SaveAll(&ModBase::ModdedHeroes);
}
