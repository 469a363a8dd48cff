/*
 * Loads, writes and repairs the stores of a mod. A store in memory can hold more than its file:
 * entries from the mod's tables, and values that other mods' tables have lent to its records.
 * ToBytes leaves both out while it writes and then puts the lent values back; Save and the hashes
 * of ModBase rest on its result. The set of unreadable files passes from Load to Save, which sets
 * such a file aside before it writes a new one.
 */
#include "core/content/mod_stores.h"

#include "base/files.h"
#include "core/content/mod_files.h"
#include "core/persistence/object_blob.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

#include <QFileInfo>

const RecordType& CustomUnits::record() {
    static const RecordType type =
        RecordType::of<CustomUnits>("CustomUnits", RecordType::Class,
                                    {
                                        Property("ListOfCustomUnits", &CustomUnits::ListOfCustomUnits),
                                        Unstored("_itemsFromCSV", &CustomUnits::_itemsFromCSV),
                                    });
    return type;
}

const RecordType& CustomTiles::record() {
    static const RecordType type =
        RecordType::of<CustomTiles>("CustomTiles", RecordType::Class,
                                    {
                                        Property("ListOfCustomTiles", &CustomTiles::ListOfCustomTiles),
                                        Unstored("_itemsFromCSV", &CustomTiles::_itemsFromCSV),
                                    });
    return type;
}

const RecordType& CustomCountries::record() {
    static const RecordType type = RecordType::of<CustomCountries>(
        "CustomCountries", RecordType::Class,
        {
            Property("ListOfCustomCountries", &CustomCountries::ListOfCustomCountries),
            Unstored("_itemsFromCSV", &CustomCountries::_itemsFromCSV),
        });
    return type;
}

// After a load, CheckInvalidData moves what `units` holds into `Units`, so the two names, which
// differ only in case, both have to be described here.
const RecordType& ModifiedBaseUnits::record() {
    static const RecordType type =
        RecordType::of<ModifiedBaseUnits>("ModifiedBaseUnits", RecordType::Class,
                                          {
                                              Property("Units", &ModifiedBaseUnits::Units),
                                              Property("units", &ModifiedBaseUnits::units),
                                          });
    return type;
}

const RecordType& ModifiedBaseTiles::record() {
    static const RecordType type =
        RecordType::of<ModifiedBaseTiles>("ModifiedBaseTiles", RecordType::Class,
                                          {
                                              Property("tiles", &ModifiedBaseTiles::tiles),
                                          });
    return type;
}

const RecordType& ModdedHeroes::record() {
    static const RecordType type =
        RecordType::of<ModdedHeroes>("ModdedHeroes", RecordType::Class,
                                     {
                                         Property("heroes", &ModdedHeroes::heroes),
                                         Unstored("_itemsFromCSV", &ModdedHeroes::_itemsFromCSV),
                                     });
    return type;
}

namespace {

// The list of a store's new entries.
auto& EntriesOf(CustomUnits& store) {
    return store.ListOfCustomUnits;
}
auto& EntriesOf(CustomTiles& store) {
    return store.ListOfCustomTiles;
}
auto& EntriesOf(CustomCountries& store) {
    return store.ListOfCustomCountries;
}
auto& EntriesOf(ModdedHeroes& store) {
    return store.heroes;
}

// True for the stores built on ModList; the two that hold changes to shipped content have no set
// of table items.
template <typename Store>
constexpr bool kHasTables = requires(Store& store) {
    store._itemsFromCSV;
};

// Copies the store but not the records behind its shared pointers: a change to a unit through the
// copy reaches the mod's own unit. ToBytes has to undo what it does to them.
template <typename Store>
Store WithoutTables(const Store& store) {
    Store own = store;
    if constexpr (kHasTables<Store>) {
        std::erase_if(EntriesOf(own),
                      [&store](const auto& item) { return store._itemsFromCSV.contains(item); });
    }
    return own;
}

// Puts the records' own values back, except where somebody has written another one since. Gives the values
// that were lent, in the order in which to lend them again.
std::vector<LentValue> TakeBack(const std::vector<LentValue>& all) {
    std::vector<LentValue> lent;
    // Backwards, so that a member lent twice steps down through its values. With 3 of its own, 5
    // lent and then 8 lent, it goes from 8 to 5 to 3. Forwards, the first loan would find 8
    // instead of 5 and be skipped, and 5 would be written as the mod's own.
    for (auto value = all.rbegin(); value != all.rend(); ++value) {
        void* const place = value->member->in(value->record.get());
        if (!value->member->type->equal(place, value->lent.data())) continue;
        value->member->type->assign(place, value->own.data());
        lent.insert(lent.begin(), *value);
    }
    return lent;
}

std::vector<std::shared_ptr<Unit>> ClassesIn(const CustomUnits& store) {
    return store.ListOfCustomUnits;
}
std::vector<std::shared_ptr<Unit>> ClassesIn(const ModifiedBaseUnits& store) {
    return store.Units;
}
// Taken by the stores without units, for which the loops over classes in ToBytes then do nothing.
std::vector<std::shared_ptr<Unit>> ClassesIn(const auto&) {
    return {};
}

// The stores of changes have no EntriesOf, so each needs an overload of its own.
bool IsEmpty(ModifiedBaseUnits& store) {
    return store.Units.empty();
}
bool IsEmpty(ModifiedBaseTiles& store) {
    return store.tiles.empty();
}
bool IsEmpty(auto& store) {
    return EntriesOf(store).empty();
}

}  // namespace

// The folder is named like the file without its ending: in a mod folder M, the units are at
// M/Custom units/Custom units.txt.
template <typename Store>
QString ModStore<Store>::PathIn(const QString& modFolder) {
    return modFolder + '/' + QFileInfo(Store::FILENAME).completeBaseName() + '/' + Store::FILENAME;
}

template <typename Store>
void ModStore<Store>::Load(const QString& fullPath) {
    if (fullPath.isEmpty() || !QFileInfo::exists(fullPath)) return;
    // If reading or converting throws, the path stays in the set, and Save knows that the file
    // still holds something it must keep.
    unreadableFiles_.insert(fullPath);  // until the file has been read
    const auto stored = Utils::ConvertByteArrayToObject(Files::Read(fullPath, ModContent::kLargestFile))
                            .template to<std::shared_ptr<Store>>();
    if (!stored) throw StoredDataError("The file holds no content of that kind.");
    unreadableFiles_.remove(fullPath);
    // The move below replaces the whole store with its base classes, so the unreadable paths and
    // the table items have to be carried into the new one first.
    stored->unreadableFiles_ = std::move(unreadableFiles_);
    Store& store = static_cast<Store&>(*this);
    if constexpr (kHasTables<Store>) stored->_itemsFromCSV = std::move(store._itemsFromCSV);
    store = std::move(*stored);
    // Called on the Store type, so that a store's own version is chosen over the empty one of
    // ModStore.
    store.CheckInvalidData();
}

// The old value has to be copied before the new one overwrites it. If the member already holds a
// loan, that loan becomes the "own" value of this one, and TakeBack undoes them in reverse. The
// member is kept by its address and must outlive the store's list of loans.
template <typename Store>
void ModStore<Store>::Lend(std::shared_ptr<void> record, const Member& member, const Boxed& value) {
    const auto own = member.type->create();
    member.type->assign(own.get(), member.in(record.get()));
    member.type->assign(member.in(record.get()), value.data());
    lent_.push_back({std::move(record), &member, Boxed(*member.type, own), value});
}

template <typename Store>
void ModStore<Store>::Save(const QString& fullPath) {
    // A path without a slash names no folder; nothing is written and no error is raised.
    if (!fullPath.contains('/')) return;
    if (unreadableFiles_.contains(fullPath)) {
        Store own = WithoutTables(static_cast<const Store&>(*this));
        // Table items don't count: a store that holds nothing else is empty here, and the
        // unreadable file stays in its place.
        if (IsEmpty(own)) return;
        // Comes before the path is taken out and the file written: if it throws, the file is still
        // noted as unreadable and hasn't been replaced.
        Files::KeepUnreadable(fullPath);
        unreadableFiles_.remove(fullPath);
    }
    Files::Write(fullPath, ToBytes());
}

template <typename Store>
QByteArray ModStore<Store>::ToBytes() const {
    // The records are shared with the live store, so although the method is const they change from
    // here on and are put back before it returns.
    Store own = WithoutTables(static_cast<const Store&>(*this));
    const std::vector<LentValue> lent = TakeBack(lent_);
    const std::vector<std::shared_ptr<Unit>> classes = ClassesIn(own);
    std::vector<int32_t> prices;  // reckoned by the rules of the last battle
    for (const std::shared_ptr<Unit>& unit : classes) {
        // Runs after TakeBack, so it sees the units with their own values and not with lent ones.
        Utils::PatchUnit(*unit);
        // Prices go into the bytes as 0; otherwise a battle that changes them would make the store
        // look edited to SaveIfChanged.
        prices.push_back(std::exchange(unit->Cost, 0));
    }
    const QByteArray bytes = Utils::ObjectToBlob(Boxed::borrow(own));
    // Only loans that TakeBack undid are renewed, in their first order: with 5 and then 8 lent,
    // the member ends at 8 again.
    for (const LentValue& value : lent)
        value.member->type->assign(value.member->in(value.record.get()), value.lent.data());
    for (size_t i = classes.size(); i-- > 0;) {  // backwards, since a class may stand there twice
        // Cost is set after this call, so the noted price stands whatever the call does to it. For
        // a class listed twice, the first visit noted the true price, say 40, and the second what
        // was left after it had been set to 0; going backwards, 40 is written last.
        if (!lent.empty()) Utils::PatchUnit(*classes[i]);
        classes[i]->Cost = prices[i];
    }
    return bytes;
}

template <typename Store>
void ModStore<Store>::Reset() {
    // The unreadable paths outlive a reset, because those files are still on disk and Save must
    // still set them aside.
    Store empty;
    empty.unreadableFiles_ = std::move(unreadableFiles_);
    static_cast<Store&>(*this) = std::move(empty);
}

// The list makes the item part of the mod's content, and the set keeps it out of the file. The set
// gets its copy first, since the list takes the item by move.
template <typename Store, typename Item>
void ModList<Store, Item>::AddFromCSV(Item item) {
    _itemsFromCSV.insert(item);
    EntriesOf(static_cast<Store&>(*this)).push_back(std::move(item));
}

// With 5 entries, 2 of them from tables, this gives 3.
template <typename Store, typename Item>
int32_t ModList<Store, Item>::BinaryCount() const {
    Store own = WithoutTables(static_cast<const Store&>(*this));
    return int32_t(EntriesOf(own).size());
}

// The templates are defined here and not in the header, so a new store needs a line here, and one
// for ModList if it takes items from tables.
template class ModStore<CustomUnits>;
template class ModStore<CustomTiles>;
template class ModStore<CustomCountries>;
template class ModStore<ModdedHeroes>;
template class ModStore<ModifiedBaseUnits>;
template class ModStore<ModifiedBaseTiles>;
template class ModList<CustomUnits, std::shared_ptr<Unit>>;
template class ModList<CustomTiles, std::shared_ptr<Tile>>;
template class ModList<CustomCountries, Symbol>;
template class ModList<ModdedHeroes, std::shared_ptr<Hero>>;

namespace {

// Which units a commander leads when its author didn't say.
QString DefaultTargets(const Unit& commander) {
    // FilterType decides first, and Type only for what is left. A commander that fits no case gets
    // a null string, so its targets stay unset.
    if (commander.FilterType == UnitFilters::Boat) return "FilterBoat";
    if (commander.FilterType == UnitFilters::Infantry) {
        return "FilterInfantryFilterArtilleryFilterAntitank";
    }
    if (commander.FilterType == UnitFilters::Tank) return "FilterTankFilterArtilleryFilterAntitank";
    return commander.Type == UnitTypes::Plane ? "FilterAAFilterFighterFilterCASFilterBomber" : QString();
}

}  // namespace

void CustomUnits::CheckInvalidData() {
    for (const std::shared_ptr<Unit>& unit : ListOfCustomUnits) {
        unit->SetDefaultAuthorizedRotation();
        if (unit->IsCommander && unit->CommanderTargets.isNull()) {
            unit->CommanderTargets = DefaultTargets(*unit);
        }
    }
}

void ModifiedBaseUnits::CheckInvalidData() {
    // Emptied once they are taken over, or units deleted since would come back.
    for (const auto& [key, unit] : std::exchange(units, {})) {
        // Compares pointers: a unit held in both places is added once, but an equal record at
        // another address counts as another unit.
        if (std::find(Units.begin(), Units.end(), unit) == Units.end()) Units.push_back(unit);
    }
    // Has to follow the takeover, so that units from older files get their rotation too.
    for (const std::shared_ptr<Unit>& unit : Units) unit->SetDefaultAuthorizedRotation();
}
