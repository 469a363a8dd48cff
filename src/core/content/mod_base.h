// The content of a mod, and the mods that the player has switched on.
#pragma once

#include "base/log.h"
#include "core/content/mod_stores.h"
#include "core/csv/csv_table.h"
#include "core/persistence/mod_property_bag.h"

// A mod as rules and editors see it. The mod manager reads mods from their folders and keeps the list of
// active ones.
struct ModBase {
    virtual ~ModBase() = default;

    // Whether the mod changes the game and not only how it looks.
    virtual bool HasGameplayImpact() const;
    void Log(const QString& text, ::Log::Level level) const;  // as a line about this mod

    QString Name;
    QString InstallLocation;  // its folder
    ::CustomUnits CustomUnits;
    ::CustomTiles CustomTiles;
    ::CustomCountries CustomCountries;
    ::ModdedHeroes ModdedHeroes;
    ::ModifiedBaseUnits ModifiedBaseUnits;
    ::ModifiedBaseTiles ModifiedBaseTiles;
    const ModPropertyBag ModDataBag;

    // What the mod's tables say of shipped units and terrain, and which kinds of tables it has
    std::vector<CSVPatch<Unit>> UnitCSVPatches;
    std::vector<CSVPatch<Tile>> TileCSVPatches;
    bool HasUnitsCSV = false;
    bool HasTilesCSV = false;
    bool HasHeroesCSV = false;
    bool HasCountriesCSV = false;

    QString ContentSignature;  // of the files that change rules; empty until it is known

    template <typename Visit>
    void VisitStores(Visit visit) {
        visit(CustomUnits);
        visit(CustomTiles);
        visit(CustomCountries);
        visit(ModdedHeroes);
        visit(ModifiedBaseUnits);
        visit(ModifiedBaseTiles);
    }
    // The mod has been read, with its tables: only later changes have to be written.
    void NoteStoresAsRead();
    // Writes a store that has changed; false when there was nothing to write. A store that says again what it
    // said when it was read gets its file back as it was: players who share the mod recognise it by its
    // files. Throws a FileError.
    template <typename Store>
    bool SaveIfChanged(Store ModBase::*store);

    static std::vector<std::shared_ptr<ModBase>> activeMods;  // in load order
    static std::vector<QString> GameplayMods();               // names of the mods that change the game
    static std::vector<Symbol> GetModdedCountries();          // in load order too
    static size_t ModdedCountriesCount();

  private:
    struct StoredState {
        // Hashes of the store when it was last written and when it was read; null when unknown.
        QByteArray saved, read;
        QByteArray file;  // as it was read; null when there was none
    };
    QHash<QString, StoredState> states_;  // by the names of the stores' files
};
