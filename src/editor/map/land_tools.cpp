/*
 * Offers the tools that change the land of a whole map, and keeps a history of generated rivers
 * and railways. The simple tools change the tiles and then refresh all that is shown.
 * LandTools::Generate instead records the ground of each hex before and after the generator's work
 * as one batch in history_. Undo takes the newest batch of a kind out again, and TakeBack decides
 * for each hex whether its old ground can return or whether a later change must stay.
 */
#include "editor/map/land_tools.h"

#include "base/log.h"
#include "base/random.h"
#include "board/board.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "editor/map/editor_button.h"
#include "editor/map/hand.h"
#include "editor/map/map_tool.h"
#include "editor/map/strokes.h"
#include "generator/railroads.h"
#include "generator/rivers.h"
#include "generator/roads.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"

#include <unordered_set>

static const InScene<LandTools> kLandToolsInScene({Scene::MapEditor}, {.creation = Creation::Orders});

namespace {

const Symbol kSummer = "Summer", kWinter = "Winter", kDesert = "Desert", kPlain = "Plain";

// Hexes that fail this are passed over by the change of seasons, both as the sample and as hexes
// to change.
bool HasSeasons(const Tile& tile) {
    return !tile.SeasonNeverChanges && tile.Season != kDesert &&
           !tile.Name.text().contains(u"jungle", Qt::CaseInsensitive);
}

// The season is kept, so a desert hex becomes desert plain.
void MakePlain(Tile& tile) {
    tile.Name = tile.Type = kPlain;
    tile.MPCost = 2;
    tile.DamageModificator = 0;
}

// Changes the map's land, then what is shown of it.
template <void (*Change)(Map&)>
void Apply() {
    Change(TheMap());
    RefreshWholeLand();
}

QString WhyNoRoads() {
    int ends = 0;
    for (const auto& tile : TheMap().TilesTable) {
        // Counts up only for a town or harbour that is a victory point, and stops at the second.
        // The empty text means that there is no refusal.
        if (tile->IsVictoryPoint && IsCityOrHarbour(*tile) && ++ends == 2) return {};
    }
    return Translate("info-roads need towns");
}

void GenerateRoads() {
    Map& map = TheMap();
    Utils::UpdateTilesData(map, false);
    const auto countRoads = [&map] {
        return std::ranges::count_if(map.TilesTable, [](const auto& tile) { return tile->hasRoads; });
    };
    // Success is judged by the number of hexes with roads: if 40 had them before and 40 have them
    // after, the author is told that no way was found.
    const auto before = countRoads();
    RoadGenerator::GenerateRoads(map);
    if (countRoads() == before) return Dialogs::ShowMessage(Translate("info-no way found"), 2);
    RefreshWholeLand();
}

const MapTool kLandTools[] = {
    MapTool({.section = MapTool::Land,
             .place = 10,
             .icon = "snow",
             .caption = "btn-swap map seasons",
             .tooltip = "tooltip-swap map seasons",
             .press = Apply<ChangeSeasonOfAllTiles>}),
    MapTool({.section = MapTool::Land,
             .place = 20,
             .icon = "shuffle",
             .caption = "btn-randomize terrain",
             .tooltip = "tooltip-terrain randomization",
             .press = Apply<RandomizeTerrain>,
             .question = "confirmation.randomTerrain"}),
    MapTool({.section = MapTool::Land,
             .place = 30,
             .icon = "terrain",
             .caption = "btn-reset terrain",
             .tooltip = "tooltip-reset terrain",
             .press = Apply<ResetTerrain>,
             .question = "confirmation.levelLand"}),
    MapTool({.section = MapTool::Land,
             .place = 40,
             .icon = "house",
             .caption = "btn-count cities",
             .tooltip = "tooltip-count cities",
             .press =
                 [] {
                     Dialogs::ShowMessage(
                         Translate("info-cities count") + QString::number(CountCities(TheMap())), 1.5f);
                 }}),
    MapTool({.section = MapTool::Ways,
             .place = 10,
             .icon = "plus",
             .caption = "btn-generate river",
             .tooltip = "tooltip-generateRiver",
             .press = [] { LandTools::instance->Generate(LandTools::River); }}),
    MapTool({.section = MapTool::Ways,
             .place = 20,
             .icon = "undo",
             .caption = "btn-undo river",
             .tooltip = "tooltip-undoRiverGeneration",
             .press = [] { LandTools::instance->Undo(LandTools::River); },
             .isPossible = [] { return LandTools::instance->CanUndo(LandTools::River); }}),
    MapTool({.section = MapTool::Ways,
             .place = 30,
             .icon = "plus",
             .caption = "btn-generate railway",
             .tooltip = "tooltip-generateRailroads",
             .press = [] { LandTools::instance->Generate(LandTools::Railroad); }}),
    MapTool({.section = MapTool::Ways,
             .place = 40,
             .icon = "undo",
             .caption = "btn-undo railway",
             .tooltip = "tooltip-undoRailroadsGeneration",
             .press = [] { LandTools::instance->Undo(LandTools::Railroad); },
             .isPossible = [] { return LandTools::instance->CanUndo(LandTools::Railroad); }}),
    MapTool({.section = MapTool::Ways,
             .place = 50,
             .icon = "plus",
             .caption = "btn-generate roads",
             .tooltip = "tooltip-generate roads",
             .press = GenerateRoads,
             .refusal = WhyNoRoads,
             .question = "confirmation.generateRoads"}),
};

const EditorButton kUndo({.group = EditorButton::File,
                          .place = 40,
                          .icon = "undo",
                          .tooltip = "tooltip-undo generated",
                          .press =
                              [] {
                                  Sounds::PlayUISound("Click");
                                  LandTools::instance->UndoNewest();
                              },
                          .refusal =
                              [] {
                                  // An empty text lets the press go ahead.
                                  return LandTools::instance->CanUndo() ? QString()
                                                                        : Translate("info-nothing generated");
                              }});

}  // namespace

int CountCities(const Map& map) {
    return int(std::ranges::count_if(map.TilesTable, [](const auto& tile) {
        return tile->Type == Symbol("City") || tile->Type == Symbol("Harbour");
    }));
}

void ChangeSeasonOfAllTiles(Map& map) {
    const Tile* sample = nullptr;  // the first hex with seasons in the last column that has one
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        if ((!sample || sample->PosX != tile->PosX) && HasSeasons(*tile)) sample = tile.get();
    }
    // One hex decides for the whole map, so hexes of mixed seasons all end up in the same one. If
    // the sample is in summer, all turn to winter; if it is in winter, or there is no sample, all
    // turn to summer.
    const bool isWinter = sample && sample->Season == kSummer;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        if (!HasSeasons(*tile)) continue;
        tile->Season = isWinter ? kWinter : kSummer;
        // In winter only hexes that can freeze are frozen, and the others keep their state. In
        // summer all of them thaw.
        if (!isWinter || tile->CanFreezeInWinter) tile->isFrozen = isWinter;
    }
}

void ResetTerrain(Map& map) {
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        const QString name = tile->Name.text();
        const bool isRough = name.contains("Hill") || name.contains("ThinForest") ||
                             name.contains("ThickForest") || name.contains("Bocage");
        // In the desert any hex of type Plain is reset too, whatever its name.
        if (isRough || (tile->Season == kDesert && tile->Type == kPlain)) MakePlain(*tile);
    }
}

void RandomizeTerrain(Map& map) {
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        // Hexes that already have woods or hills are passed over, so a second run adds more to the
        // plains that are left.
        if (tile->Name != kPlain) continue;
        // 0 and 1 give a hill, 2 a wooded hill, 3 to 20 thin forest, 21 to 40 thick forest, and
        // anything above leaves the plain. In the desert 2 and 21 to 40 also leave it: a 30 makes
        // thick forest on a summer hex and nothing on a desert one.
        const int dice = Random::rules().range(0, 101);
        const bool isDesert = tile->Season == kDesert;
        if (dice <= 1) {
            tile->Name = tile->Type = "Hill";
        } else if (dice == 2 && !isDesert) {
            tile->Name = "HillForest";
            tile->Type = "Hill";
        } else if (dice >= 3 && dice <= 20) {
            tile->Name = tile->Type = "ThinForest";
        } else if (dice >= 21 && dice <= 40 && !isDesert) {
            tile->Name = tile->Type = "ThickForest";
        }
    }
}

void LandTools::Generate(Kind kind) {
    Map& map = TheMap();
    Batch batch{kind, {}, {}};
    std::unordered_set<const Tile*> known;
    const TileCallback remember = [&](Tile& tile) {
        // A generator may report a hex more than once. Only the first report is kept, because
        // later ones would store ground that it has already changed.
        if (known.insert(&tile).second) batch.TileStates.push_back({&tile, Ground::Of(tile), {}});
    };
    const auto way = kind == River ? RiverGenerator::GenerateRivers(map, 1, remember)
                                   : RailroadGenerator::GenerateRailroads(map, 1, remember);
    if (kind == Railroad) batch.PairKey = RailroadGenerator::GetRailroadPairKey(way);
    if (!way.empty()) RefreshWholeLand();
    // Taken when all the work is done, since TakeBack later compares the hex with exactly this
    // state to see whether it was changed again.
    for (TileUndoState& state : batch.TileStates) state.after = Ground::Of(*state.tile);
    // A batch without hexes is not kept, as it would offer an undo that does nothing.
    if (!batch.TileStates.empty()) history_.push_back(std::move(batch));
    if (way.empty()) return Dialogs::ShowMessage(Translate("info-no way found"), 2);
    for (const Tile* tile : way) tile->tileGO->HighlightTile();
}

bool LandTools::CanUndo(Kind kind) const {
    return std::ranges::count(history_, kind, &Batch::kind) > 0;
}

void LandTools::Undo(Kind kind) {
    const char* name = kind == River ? "river" : "railroad";
    const auto found = std::find_if(history_.rbegin(), history_.rend(),
                                    [kind](const Batch& batch) { return batch.kind == kind; });
    if (found == history_.rend()) return Log::Info(QString("No %1 generation history to undo.").arg(name));
    // Moved out first, because the erase below destroys the element.
    const Batch batch = std::move(*found);
    // A reverse iterator's base lies one element further on, hence std::next. `later` is the index
    // of the first batch newer than the erased one: in river, railway, river, undoing the railway
    // erases index 1, and `later` is 1, now the second river.
    const auto later = size_t(history_.erase(std::next(found).base()) - history_.begin());
    std::vector<TileGO*> changed;
    for (const TileUndoState& state : batch.TileStates) {
        if (TakeBack(state, later)) changed.push_back(state.tile->tileGO);
    }
    RefreshLand(changed);
    if (kind == Railroad) RailroadGenerator::RemoveGeneratedRailroadPair(TheMap(), batch.PairKey);
    Log::Info(QString("Undid %1 generation. History size: %2")
                  .arg(name)
                  .arg(std::ranges::count(history_, kind, &Batch::kind)));
}

// Say a river turned ground A into B and a railway then turned B into C. Undoing the river finds C
// instead of B, so the hex stays, but the railway's `before` changes from B to A. Undoing the
// railway then gives A. If the author painted the hex in between, the railway's `before` is not B
// and is left alone.
bool LandTools::TakeBack(const TileUndoState& state, size_t later) {
    if (Ground::Of(*state.tile) == state.after) {
        state.before.GiveTo(*state.tile);
        return true;
    }
    // A later railway crosses the river here. Its undo must not bring the river back.
    for (; later < history_.size(); ++later) {
        for (TileUndoState& above : history_[later].TileStates) {
            if (above.tile == state.tile && above.before == state.after) above.before = state.before;
        }
    }
    // Tells Undo that this hex looks as before and needs no refresh.
    return false;
}

void LandTools::UndoNewest() {
    // Undo searches from the back, so with the last batch's kind it finds that very batch.
    if (CanUndo()) Undo(history_.back().kind);
}
