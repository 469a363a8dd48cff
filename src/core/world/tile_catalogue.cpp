#include "core/world/tile_catalogue.h"

#include "core/content/mod_stores.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_words.h"
#include "ports/mods.h"

namespace {

const std::vector<std::shared_ptr<Tile>>& OfficialList() {
    return *OfficialTiles::GetInstance().Tiles;
}

// Runs for every catalogue entry, the shipped ones first, until one is taken.
template <typename Take>
void ForEachCatalogueTile(Take take) {
    for (const std::shared_ptr<Tile>& tile : OfficialList()) {
        if (take(tile)) return;
    }
    for (const ActiveMod& mod : Mods::activeMods()) {
        if (!mod.tiles) continue;
        for (const std::shared_ptr<Tile>& tile : mod.tiles->ListOfCustomTiles) {
            if (take(tile)) return;
        }
    }
}

// Catalogue entries by name and season.
class Index {
  public:
    void add(const Tile& tile) { tiles_[{tile.Name, tile.Season}] = &tile; }
    const Tile* find(Symbol name, Symbol season) const {
        const auto found = tiles_.find({name, season});
        return found == tiles_.end() ? nullptr : found->second;
    }

  private:
    using Key = std::pair<Symbol, Symbol>;
    struct Hash {
        size_t operator()(const Key& key) const {
            return std::hash<Symbol>()(key.first) * 31 + std::hash<Symbol>()(key.second);
        }
    };
    std::unordered_map<Key, const Tile*, Hash> tiles_;
};

}  // namespace

namespace Utils {

std::vector<std::shared_ptr<Tile>> GetAllTiles() {
    std::vector<std::shared_ptr<Tile>> tiles;
    tiles.reserve(600);
    ForEachCatalogueTile([&tiles](const std::shared_ptr<Tile>& tile) {
        tiles.push_back(tile);
        return false;
    });
    return tiles;
}

const Tile& GetOriginalTile(const Tile& tile) {
    const bool isDamaged = tile.NumberOfTurnsAtLowProd != 0 || tile.IsBridgeDestroyed;
    const Symbol name = isDamaged ? TileWords::WithoutDestroyed(tile.Name) : tile.Name;
    const Tile* original = &tile;
    ForEachCatalogueTile([&](const std::shared_ptr<Tile>& entry) {
        if (entry->Season != tile.Season || entry->Name != name) return false;
        original = entry.get();
        return true;
    });
    return *original;
}

void UpdateTileProperties(Tile& target, const Tile& source, bool nonDestructive) {
    target.Type = source.Type;
    target.FilterType = source.FilterType;
    target.MPCost = source.MPCost;
    target.DamageModificator = source.DamageModificator;
    target.MoneyReward = source.MoneyReward;
    target.MoneyProductionPerTurn = source.MoneyProductionPerTurn;
    target.OccupiedMoneyProductionPerTurn = source.OccupiedMoneyProductionPerTurn;
    target.Manpower = source.Manpower;
    target.OccupiedManpower = source.OccupiedManpower;
    target.IsReinforcementTile = source.IsReinforcementTile;
    target.IsOfficial = source.IsOfficial;
    target.Railroad = source.Railroad;
    target.Bridge = source.Bridge;
    target.Capturable = source.Capturable;
    if (!nonDestructive) return;
    if (target.EditorOverwrite_income != 0) target.MoneyProductionPerTurn = target.EditorOverwrite_income;
    if (target.EditorOverwrite_manpower != 0) target.Manpower = target.EditorOverwrite_manpower;
}

void UpdateTilesData(bool nonDestructive) {
    static const Symbol kWinter = "Winter", kEnclosedCoast = "Coast31", kLake = "Lake";
    Index official, custom;
    for (const std::shared_ptr<Tile>& tile : OfficialList()) official.add(*tile);
    for (const ActiveMod& mod : Mods::activeMods()) {
        if (!mod.tiles) continue;
        for (const std::shared_ptr<Tile>& tile : mod.tiles->ListOfCustomTiles) custom.add(*tile);
    }
    Map& map = *GameData::Instance().map;
    map.SetIsWinterBasedOnCurrentDate();
    const bool canFreeze = map.IsWinter && map.AllowSnowInWinter;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        const Symbol name =
            tile->NumberOfTurnsAtLowProd != 0 ? TileWords::WithoutDestroyed(tile->Name) : tile->Name;
        const Tile* entry = official.find(name, tile->Season);
        if (!entry) entry = custom.find(name, tile->Season);
        if (tile->Name == kEnclosedCoast) tile->Name = kLake;  // maps from before there were lakes
        tile->isFrozen = canFreeze && tile->CanFreezeInWinter;
        if (entry) UpdateTileProperties(*tile, *entry, nonDestructive);
        if (tile->isFrozen) tile->Season = kWinter;
        tile->SetRuntimeOptimizations();
    }
}

}  // namespace Utils
