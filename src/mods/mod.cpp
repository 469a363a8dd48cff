/*
 * Turns a mod's CSV tables into changes and new records. LoadCSVFile picks a loader by kind; the
 * loader parses the text, sets the mod's flag for that kind if any row came out, and decides where
 * each row goes. Rows for shipped units and tiles are only stored in the mod, to be applied when
 * ModsManager rebuilds the catalogues. Other rows act at once on records of this mod and the
 * earlier ones, or add a record. Mods must therefore be loaded in order, each given those before
 * it.
 */
#include "mods/mod.h"

#include "base/log.h"
#include "core/content/official_catalogues.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/world/database.h"
#include "core/world/tile.h"

#include <set>

namespace {

template <typename Item>
using Items = std::vector<std::shared_ptr<Item>>;

// Where a mod's new records of one kind stand.
const Items<Unit>& ListOf(const ModBase& mod, const Unit*) {
    return mod.CustomUnits.ListOfCustomUnits;
}
const Items<Tile>& ListOf(const ModBase& mod, const Tile*) {
    return mod.CustomTiles.ListOfCustomTiles;
}
const Items<Hero>& ListOf(const ModBase& mod, const Hero*) {
    return mod.ModdedHeroes.heroes;
}

// Picks by type as ListOf does, but gives the store itself, for changing.
CustomUnits& StoreOf(ModBase& mod, const Unit*) {
    return mod.CustomUnits;
}
CustomTiles& StoreOf(ModBase& mod, const Tile*) {
    return mod.CustomTiles;
}
ModdedHeroes& StoreOf(ModBase& mod, const Hero*) {
    return mod.ModdedHeroes;
}

// Applies a row to a record of another mod, whose own file stays as it is.
template <typename Item>
void Lend(const CSVPatch<Item>& patch, ModBase& other, const Item* target) {
    // The target must come from this mod's own list: the search result is used without a check.
    // CSVIndex was built from the same list, so its targets do.
    const auto& items = ListOf(other, target);
    const auto item =
        std::find_if(items.begin(), items.end(), [&](auto& one) { return one.get() == target; });
    for (const auto& [member, value] : patch.Values) StoreOf(other, target).Lend(*item, *member, value);
}

// Each row changes a shipped record later, changes records of mods now, or becomes a new record of this mod.
template <typename Item, typename IsShipped, typename Store>
void ResolveCSVPatches(const CSVTable<Item>& table, const std::vector<CSVPatch<Item>>& patches,
                       const ModBase& mod, const Mod::Earlier& earlier, IsShipped isShipped,
                       std::vector<CSVPatch<Item>>* ofShipped, Store& store) {
    // Stays null; it only tells ListOf which kind is meant.
    const Item* kind = nullptr;
    CSVIndex<Item> own(table, ListOf(mod, kind));
    std::vector<CSVIndex<Item>> ofOthers;
    // One index per earlier mod, at the same position as in earlier, which the loop below relies
    // on.
    for (const auto& other : earlier) ofOthers.emplace_back(table, ListOf(*other, kind));

    for (const CSVPatch<Item>& patch : patches) {
        // Without a list for shipped records, isShipped isn't asked at all.
        if (ofShipped && isShipped(patch)) {
            ofShipped->push_back(patch);
            continue;
        }
        // A name that this mod has once and two earlier mods have once each gives three targets,
        // and the row changes all three.
        std::vector<Item*> targets = own.Targets(patch);
        for (size_t i = 0; i < earlier.size(); ++i) {
            for (Item* target : ofOthers[i].Targets(patch)) {
                Lend(patch, *earlier[i], target);
                targets.push_back(target);
            }
        }
        for (Item* target : targets) patch.ApplyTo(*target);
        if (!targets.empty()) continue;
        const std::shared_ptr<Item> item = table.CreateItem(patch);
        // Makes the new record known to the rows that follow: a second row with the same unknown
        // name changes it instead of adding another.
        own.add(table, *item);
        store.AddFromCSV(item);
    }
}

std::set<std::pair<QString, QString>> ShippedTiles() {
    std::set<std::pair<QString, QString>> keys;
    for (const auto& tile : *OfficialTiles::GetInstance().Tiles)
        keys.emplace(tile->Season.text(), tile->Name.text());
    return keys;
}

void LoadCountries(Mod& mod, const QString& text, const QString& sourceName, QStringList& errors) {
    const std::vector<Symbol> names = CSVTables::ParseCountries(text, sourceName, errors);
    if (names.empty()) return;
    // Set even when every name is known already and nothing is added.
    mod.HasCountriesCSV = true;
    const std::vector<Symbol> known = Database::Countries();
    for (const Symbol name : names) {
        // A country the game already knows is passed over, so a table may list it without harm.
        if (std::find(known.begin(), known.end(), name) == known.end()) mod.CustomCountries.AddFromCSV(name);
    }
}

void LoadTiles(Mod& mod, const QString& text, const QString& sourceName, const Mod::Earlier& earlier,
               QStringList& errors) {
    const auto patches = CSVTables::Tiles().Parse(text, sourceName, errors);
    if (patches.empty()) return;
    mod.HasTilesCSV = true;
    const auto shipped = ShippedTiles();
    const auto isShipped = [&shipped](const CSVPatch<Tile>& patch) {
        return shipped.contains({patch.KeyValues[0], patch.KeyValues[1]});
    };
    ResolveCSVPatches(CSVTables::Tiles(), patches, mod, earlier, isShipped, &mod.TileCSVPatches,
                      mod.CustomTiles);
}

void LoadUnits(Mod& mod, const QString& text, const QString& sourceName, const Mod::Earlier& earlier,
               QStringList& errors) {
    const auto patches = CSVTables::Units().Parse(text, sourceName, errors);
    if (patches.empty()) return;
    mod.HasUnitsCSV = true;
    const auto isShipped = [](const CSVPatch<Unit>& patch) {
        return OfficialUnits::IsOfficialUnit(patch.KeyValues[0], patch.KeyValues[1]);
    };
    ResolveCSVPatches(CSVTables::Units(), patches, mod, earlier, isShipped, &mod.UnitCSVPatches,
                      mod.CustomUnits);
    // Comes after the rows, so that it sees the units they added or changed.
    mod.CustomUnits.CheckInvalidData();
}

void LoadHeroes(Mod& mod, const QString& text, const QString& sourceName, const Mod::Earlier& earlier,
                QStringList& errors) {
    const auto patches = CSVTables::Heroes().Parse(text, sourceName, errors);
    if (patches.empty()) return;
    mod.HasHeroesCSV = true;
    const auto isShipped = [](const CSVPatch<Hero>&) { return false; };
    // Heroes have no list of changes to shipped records: a row changes heroes of mods or adds one.
    // Item is named here because it can't be deduced from nullptr.
    ResolveCSVPatches<Hero>(CSVTables::Heroes(), patches, mod, earlier, isShipped, nullptr, mod.ModdedHeroes);
}

}  // namespace

void GameModification::Log(const QString& text, ::Log::Level level) const {
    mod->Log(text, level);
}

Mod::Mod(const QString& name, const QString& installLocation) {
    Name = name;
    InstallLocation = installLocation;
}

// Any CSV table with at least one usable row counts, even if it changes only shipped records.
bool Mod::HasGameplayImpact() const {
    return !GameModifications.empty() || HasUnitsCSV || HasTilesCSV || HasHeroesCSV || HasCountriesCSV ||
           ModBase::HasGameplayImpact();
}

void Mod::LoadCSVFile(CSVTableKind kind, const QString& text, const QString& sourceName,
                      const Earlier& earlier, QStringList& errors) {
    switch (kind) {
        case CSVTableKind::Countries:
            return LoadCountries(*this, text, sourceName, errors);
        case CSVTableKind::Tiles:
            return LoadTiles(*this, text, sourceName, earlier, errors);
        case CSVTableKind::Units:
            return LoadUnits(*this, text, sourceName, earlier, errors);
        case CSVTableKind::Heroes:
            return LoadHeroes(*this, text, sourceName, earlier, errors);
    }
    // Reached only for a number outside the enum. ContentLoad catches it and lists it among the
    // table's errors.
    throw std::invalid_argument("No loader for " + std::to_string(int(kind)));
}

// For tiles and units, changes to shipped records in the editors' files count as well as new
// records.
std::vector<CSVTableKind> Mod::GetCSVKindsAlsoDefinedInBinaryFiles() const {
    std::vector<CSVTableKind> kinds;
    if (HasCountriesCSV && CustomCountries.BinaryCount() > 0) kinds.push_back(CSVTableKind::Countries);
    if (HasTilesCSV && (!ModifiedBaseTiles.tiles.empty() || CustomTiles.BinaryCount() > 0))
        kinds.push_back(CSVTableKind::Tiles);
    if (HasUnitsCSV && (!ModifiedBaseUnits.Units.empty() || CustomUnits.BinaryCount() > 0))
        kinds.push_back(CSVTableKind::Units);
    if (HasHeroesCSV && ModdedHeroes.BinaryCount() > 0) kinds.push_back(CSVTableKind::Heroes);
    return kinds;
}

void Mod::LoadAssemblies() {
    // Leaves the list empty, so that from here on only tables and what ModBase finds give the mod
    // gameplay impact.
    GameModifications.clear();
}

void Mod::UnloadMod() {
    // The modifications are told, but stay in the list.
    for (const auto& modification : GameModifications) modification->OnModUnloaded();
}
