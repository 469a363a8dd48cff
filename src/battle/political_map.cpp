/*
 * Colours the hexes by the nation that holds them and writes the nations' names across their
 * connected areas. The first toggle builds the layer of hexes over several frames, and later ones
 * reuse it. A refresh recolours that layer and then works out the names anew, so both follow the
 * same terrainOwner values. The shown and generating flags, together with politicalHexes_, decide
 * what a toggle does.
 */
#include "battle/map_go.h"
#include "battle/sprites.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "i18n/localization_manager.h"
#include "ports/map_camera.h"
#include "ports/map_looks.h"
#include "units/unit.h"
#include "units/unit_words.h"

#include <unordered_map>

namespace {

// A name's width follows from the tiles that it stands over, its opacity from the camera's height.
const Curve kNameWidth{{{2, 12}, {20, 24}, {100, 50}, {500, 100}, {2000, 210}, {8000, 380}}};
// The key is the camera's orthographic size: at 12 the names are invisible, at 60 nearly solid
// with 0.95.
const Curve kNamesAlpha{{{12, 0}, {30, 0.55f}, {60, 0.95f}, {200, 1}}};

// Makes up a building of the nation just to look up its background sprite, whose middle gives the
// colour. Without such a sprite the neutral side is white and others are magenta.
QColor PoliticalColorOf(const Player& player, float opacity) {
    Unit building;
    building.FilterType = UnitFilters::Building;
    building.Country = player.Country;
    const Sprite background = Utils::GetUnitBackground(building);
    QColor color = player.Country == "Neutral" ? Qt::white : Qt::magenta;
    if (background.name != "Null") color = Utils::MiddleOf(background, color);
    color.setAlphaF(opacity);
    return color;
}

}  // namespace

void MapGO::TogglePoliticalMap() {
    if (isPoliticalMapShown_) {
        isPoliticalMapShown_ = false;
    } else if (isPoliticalMapGenerating_) {
        // Must be tested before politicalHexes_, which is set as soon as the generation starts: a
        // second toggle would otherwise show a half-filled layer.
        return;
    } else if (politicalHexes_) {
        ShowPoliticalMap();
    } else {
        StartRoutine(CR_GenerateAndShowPoliticalMap());
    }
}

void MapGO::ShowPoliticalMap() {
    if (SupplyMapOverlay::IsVisible()) SupplyMapOverlay::ToggleSupplyMap(Session::now().currPlayer);
    // The map doesn't count as shown yet, so without true the refresh would return at once.
    RefreshPoliticalMap(true);
    // Set before the call below, which leaves the names' opacity alone while the map is hidden.
    isPoliticalMapShown_ = true;
    UpdateCountryNamesOpacity();
}

Routine MapGO::CR_GenerateAndShowPoliticalMap() {
    isPoliticalMapGenerating_ = true;
    co_await CR_GeneratePoliticalMap();
    isPoliticalMapGenerating_ = false;
    ShowPoliticalMap();
}

Routine MapGO::CR_GeneratePoliticalMap() {
    const Map& map = *GameData::Instance().map;
    // Spreads the work over about sixty frames at most. A map of 300 by 200 hexes places 1000 in a
    // frame; one of 200 by 100 would get 333 and is raised to 500.
    const int hexesPerFrame = std::max(500, map.SizeX * map.SizeY / 60);
    politicalHexes_.emplace(map.SizeX, map.SizeY);
    int placed = 0;
    for (TileGO& hex : hexes_) {
        const Tile& tile = *hex.tile;
        if (!tile.terrainOwner) continue;
        // White is only a mark that the hex is held: the refresh skips clear hexes and gives this
        // one its owner's colour.
        politicalHexes_->at(tile.PosX, tile.PosY).color = Qt::white;
        if (++placed % hexesPerFrame == 0) co_await NextFrame();
    }
}

void MapGO::RefreshPoliticalMap(bool overwriteBeingDisabled) {
    if (!isPoliticalMapShown_ && !overwriteBeingDisabled) return;
    const GameData& game = GameData::Instance();
    std::unordered_map<const Player*, QColor> colors;
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        colors[player.get()] = PoliticalColorOf(*player, opacity_);
    }
    if (politicalHexes_) {
        for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
            PoliticalHexRenderer& hex = politicalHexes_->at(tile->PosX, tile->PosY);
            if (!tile->terrainOwner || !hex.color.alpha()) continue;
            hex.SetSpriteAndColor(colors[tile->terrainOwner], tile->isOccupied);
        }
    }
    ++politicalRevision_;
    GenerateCountryNames();
}

// The value is kept even while the map is hidden. The refresh then does nothing, and the next
// showing uses the new opacity.
void MapGO::SetPoliticalMapOpacity(float opacity) {
    opacity_ = std::clamp(opacity, 0.1f, 1.0f);  // a clear hex would count as one that nobody holds
    RefreshPoliticalMap(false);
}

// Finds each nation's connected areas by a flood fill over neighbours, and puts a name at the mean
// position of the area's hexes.
void MapGO::GenerateCountryNames() {
    countryNames_.clear();
    struct PoliticalArea {
        int tilesAmount = 0;
        QPointF sumOfAllTilesWorldPositions;
    };
    std::unordered_map<const Player*, std::vector<PoliticalArea>> areas;
    // The marks stay on the tiles after a run, so they are cleared before the next one.
    for (TileGO& hex : hexes_) hex.tile->isPartOfArea = false;
    std::vector<Tile*> queue;
    for (TileGO& hex : hexes_) {
        const Player* owner = hex.tile->terrainOwner;
        if (!owner || hex.tile->isPartOfArea) continue;
        PoliticalArea area;
        // The first hex is queued but neither marked nor counted: a neighbour finds it again and
        // counts it then. Two joined hexes thus give 2, while a lone one stays at 0 and gets no
        // name.
        queue.assign(1, hex.tile);
        // Goes by index because the queue grows inside the loop, which would invalidate iterators.
        for (size_t next = 0; next < queue.size(); ++next) {
            for (Tile* neighbour : queue[next]->neighbours) {
                // An area isn't followed across the map's seam, since a mean of positions from
                // both edges would put the name far from either.
                if (neighbour->isPartOfArea || neighbour->terrainOwner != owner ||
                    Utils::IsCrossingMapSeam(*queue[next], *neighbour)) {
                    continue;
                }
                ++area.tilesAmount;
                area.sumOfAllTilesWorldPositions += neighbour->tileGO->position();
                neighbour->isPartOfArea = true;
                queue.push_back(neighbour);
            }
        }
        if (area.tilesAmount > 1) areas[owner].push_back(area);
    }
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        const QString text =
            LocalizationManager::GetLocalizedCountry(QString(player->Country.text()).remove('.'));
        for (const PoliticalArea& area : areas[player.get()]) {
            countryNames_.push_back({text, area.sumOfAllTilesWorldPositions / area.tilesAmount,
                                     kNameWidth.At(float(area.tilesAmount))});
        }
    }
}

void MapGO::UpdateCountryNamesOpacity() {
    if (isPoliticalMapShown_) countryNamesAlpha_ = kNamesAlpha.At(MapCamera::OrthographicSize());
}
