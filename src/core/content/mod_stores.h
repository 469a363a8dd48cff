// What a mod adds to the catalogues or changes in them: six stores, each with a folder and a file of its own
// in the mod's folder.
#pragma once

#include "base/ordered.h"
#include "base/symbol.h"
#include "core/persistence/boxed.h"

#include <QString>

#include <memory>
#include <vector>

struct Hero;
struct Tile;
struct Unit;

// A value that the table of another mod has put into a record. It is in force, but stays that table's own.
struct LentValue {
    std::shared_ptr<void> record;
    const Member* member;
    Boxed own, lent;
};

template <typename Store>
class ModStore {
  public:
    static QString PathIn(const QString& modFolder);

    // A missing file changes nothing; neither does one that can't be read, for which an error is thrown.
    void Load(const QString& fullPath);
    void Lend(std::shared_ptr<void> record, const Member& member, const Boxed& value);
    // Leaves out what came from tables, those of other mods too. A file that couldn't be loaded is never
    // replaced by an empty store; it is kept under another name when there is something to save.
    void Save(const QString& fullPath);
    // What Save writes: the same bytes as long as no author changes something, whatever battles are played.
    QByteArray ToBytes() const;
    void Reset();
    void CheckInvalidData() {}  // repairs what was loaded; some stores have their own

  private:
    OrderedSet<QString> unreadableFiles_;
    std::vector<LentValue> lent_;
};

// New entries of a catalogue. Those from a mod's CSV tables stay the tables' own: they are never written.
template <typename Store, typename Item>
class ModList : public ModStore<Store> {
  public:
    void AddFromCSV(Item item);
    int32_t BinaryCount() const;  // how many the store's own file holds

    OrderedSet<Item> _itemsFromCSV;
};

// Unit classes that a mod adds.
struct CustomUnits : ModList<CustomUnits, std::shared_ptr<Unit>> {
    static const RecordType& record();
    static constexpr const char* FILENAME = "Custom units.txt";
    void CheckInvalidData();

    std::vector<std::shared_ptr<Unit>> ListOfCustomUnits;
};

// Terrain that a mod adds, a record for each kind and season.
struct CustomTiles : ModList<CustomTiles, std::shared_ptr<Tile>> {
    static const RecordType& record();
    static constexpr const char* FILENAME = "Custom tiles.txt";

    std::vector<std::shared_ptr<Tile>> ListOfCustomTiles;
};

// Countries that a mod adds.
struct CustomCountries : ModList<CustomCountries, Symbol> {
    static const RecordType& record();
    static constexpr const char* FILENAME = "Custom countries.txt";

    std::vector<Symbol> ListOfCustomCountries;
};

// Heroes that a mod adds.
struct ModdedHeroes : ModList<ModdedHeroes, std::shared_ptr<Hero>> {
    static const RecordType& record();
    static constexpr const char* FILENAME = "Custom heroes.txt";

    std::vector<std::shared_ptr<Hero>> heroes;
};

// Changes of a mod to shipped unit classes, as whole records.
struct ModifiedBaseUnits : ModStore<ModifiedBaseUnits> {
    static const RecordType& record();
    static constexpr const char* FILENAME = "Modified base units.txt";
    void CheckInvalidData();

    std::vector<std::shared_ptr<Unit>> Units;
    OrderedMap<QString, std::shared_ptr<Unit>> units;  // where older files hold them
};

// Changes of a mod to shipped terrain, by name and season without a gap between them.
struct ModifiedBaseTiles : ModStore<ModifiedBaseTiles> {
    static const RecordType& record();
    static constexpr const char* FILENAME = "Modified base tiles.txt";

    OrderedMap<QString, std::shared_ptr<Tile>> tiles;
};
