/*
 * Looks up kinds of terrain by name and season and copies their properties onto hexes. A
 * TileCatalogue indexes the list of GetAllTiles once; UpdateTilesData makes one for its pass over
 * the map and hands each kind found to UpdateTileProperties. The index shares the records with the
 * lists it was made from, so a change to a record shows in both.
 */
#include "core/world/tile_catalogue.h"

#include "core/content/mod_base.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_roles.h"
#include "core/world/tile_words.h"

TileCatalogue::TileCatalogue(Precedence precedence) {
    const std::vector<std::shared_ptr<Tile>> kinds = Utils::GetAllTiles();
    // Relies on GetAllTiles putting the shipped kinds first: their number is the place where the
    // mods' kinds begin.
    const auto modded = kinds.begin() + static_cast<ptrdiff_t>(OfficialTiles::GetInstance().Tiles->size());
    const auto add = [this](const std::shared_ptr<Tile>& kind) {
        // try_emplace keeps the first entry of a name and season, so the order of adding decides
        // who wins. If mods A and B, in this order, add the same kind, EarlierMod yields that of A
        // and LaterMod, which goes backwards, that of B; a shipped kind beats both.
        kinds_.try_emplace({kind->Name, kind->Season}, kind);
    };
    std::for_each(kinds.begin(), modded, add);
    if (precedence == EarlierMod) {
        std::for_each(modded, kinds.end(), add);
    } else {
        std::for_each(kinds.rbegin(), std::make_reverse_iterator(modded), add);
    }
}

const Tile* TileCatalogue::find(Symbol name, Symbol season) const {
    const auto found = kinds_.find({name, season});
    return found == kinds_.end() ? nullptr : found->second.get();
}

const Tile& TileCatalogue::originalOf(const Tile& tile) const {
    const bool isDamaged = tile.NumberOfTurnsAtLowProd != 0 || tile.IsBridgeDestroyed;
    const Tile* kind = find(isDamaged ? TileWords::WithoutDestroyed(tile.Name) : tile.Name, tile.Season);
    return kind ? *kind : tile;
}

namespace Utils {

std::vector<std::shared_ptr<Tile>> GetAllTiles() {
    std::vector<std::shared_ptr<Tile>> tiles;
    tiles.reserve(600);
    const auto add = [&tiles](const std::vector<std::shared_ptr<Tile>>& list) {
        tiles.insert(tiles.end(), list.begin(), list.end());
    };
    add(*OfficialTiles::GetInstance().Tiles);
    for (const auto& mod : ModBase::activeMods) add(mod->CustomTiles.ListOfCustomTiles);
    return tiles;
}

const Tile& GetOriginalTile(const Tile& tile) {
    // The catalogue is gone on return, but its record lives on in the lists that share it. For an
    // unknown kind the result is the argument itself, so it lasts no longer than that.
    return TileCatalogue().originalOf(tile);
}

void UpdateTileProperties(Tile& target, const Tile& source, bool nonDestructive) {
    CopyRole(source, target, TileRole::OfKind);
    if (!nonDestructive) return;
    // Zero means that the editor set nothing. With 10 from the catalogue and 25 from the editor,
    // the hex ends up with 25.
    if (target.EditorOverwrite_income != 0) target.MoneyProductionPerTurn = target.EditorOverwrite_income;
    if (target.EditorOverwrite_manpower != 0) target.Manpower = target.EditorOverwrite_manpower;
    target.SetRuntimeOptimizations();  // a hex with an income can be a convoy route
}

void RenameDesertKind(Tile& tile) {
    static const std::unordered_map<Symbol, Symbol> kNames = {{"Desert1", "Plain"},
                                                              {"DesertHill", "Hill"},
                                                              {"DesertVillage", "Village"},
                                                              {"Desert forest", "ThinForest"},
                                                              {"DesertAirport", "Airport"}};
    const auto found = kNames.find(tile.Name);
    // Reads the derived season, so SetTileSeason must have run since Season last changed.
    if (tile.enumSeason == TileSeason::DESERT && found != kNames.end()) tile.Name = found->second;
}

void UpdateTilesData(Map& map, bool nonDestructive) {
    static const Symbol kWinter = "Winter", kDesert = "Desert", kEnclosedCoast = "Coast31", kLake = "Lake";
    const TileCatalogue catalogue(TileCatalogue::LaterMod);
    // Must come before IsWinter is read in the next line.
    map.SetIsWinterBasedOnCurrentDate();
    const bool canFreeze = map.IsWinter && map.AllowSnowInWinter;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        const Symbol name =
            tile->NumberOfTurnsAtLowProd != 0 ? TileWords::WithoutDestroyed(tile->Name) : tile->Name;
        // Looked up by the words the hex came with, before it may be renamed to a lake or turned
        // to winter below.
        const Tile* kind = catalogue.find(name, tile->Season);
        if (tile->Name == kEnclosedCoast) tile->Name = kLake;  // maps from before there were lakes
        tile->isFrozen = canFreeze && tile->CanFreezeInWinter && tile->Season != kDesert;
        if (kind) UpdateTileProperties(*tile, *kind, nonDestructive);
        if (tile->isFrozen) tile->Season = kWinter;
        // Needed although UpdateTileProperties derives too: the season may have become winter
        // since, and a hex of unknown kind was not updated.
        tile->SetRuntimeOptimizations();
    }
}

}  // namespace Utils
