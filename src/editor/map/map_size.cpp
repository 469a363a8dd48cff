/*
 * Adds or removes columns or rows on one side of a map and carries along what refers to hexes by
 * number or place. ResizeEditedMap rounds and checks the wish with AdmitResize, resizes a copy of
 * the game, then saves and opens that copy. ResizeMap builds the new grid first; the helpers after
 * it test places and tiles against this grid, so they can't run earlier. A Shift holds how far old
 * places move, which is nothing when the right or upper side changes.
 */
#include "editor/map/map_size.h"

#include "core/persistence/boxed.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/reason.h"
#include "core/players/drawings.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "editor/map/editor_notice.h"
#include "editor/map/events/event_places.h"
#include "editor/map/map_files.h"
#include "editor/map/units/unit_places.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "view/scenario_picture.h"

namespace {

std::shared_ptr<Tile> NewSea(int column, int row) {
    auto sea = std::make_shared<Tile>();
    sea->Name = sea->Type = "Sea";
    sea->Season = "Summer";
    sea->MPCost = 1;
    sea->PosX = int16_t(column);
    sea->PosY = int16_t(row);
    return sea;
}

// Moves places along with the map. `Move` gives false when their hex was removed.
struct Shift {
    const Map& map;
    int columns = 0, rows = 0;

    template <typename Number>
    bool Move(Number& column, Number& row) const {
        // The numbers are changed even when the answer is false: with two columns removed on the
        // left, column 1 becomes -1, which no grid contains, and the caller has to drop the place.
        column = Number(column + columns);
        row = Number(row + rows);
        return map.TilesTable.contains(column, row);
    }
    template <typename Number>
    void MovePlace(Number& x, Number& y) const {  // in the units of the map's plane
        x += Number(columns * HexLayout::kColumnStep);
        y += Number(rows * HexLayout::kRowStep);
    }
};

void MoveEvents(Map& map, const Shift& shift) {
    ForgetTowns(map, [&](Coordinates& place) { return !shift.Move(place.posX, place.posY); });
    for (const std::shared_ptr<Event>& event : map.Events) {
        // The test also does the moving, so it must run just once for an action. Actions that name
        // no hex stop at NamesHex and are kept as they are.
        std::erase_if(event->EventActions, [&](const std::shared_ptr<EventAction>& action) {
            return NamesHex(*action) && !shift.Move(action->PosX, action->PosY);
        });
    }
}

void MovePlayer(Player& player, const Shift& shift) {
    std::erase_if(player.ClearedFOW, [&](Tile::Coordinates& place) { return !shift.Move(place.X, place.Y); });
    for (const std::shared_ptr<LineData>& line : player.LineDatas) {
        // Drawn points are moved but not dropped, even when they end up beyond the new edge.
        for (Grid<float>& point : line->Points) shift.MovePlace(point.at(0, 0), point.at(0, 1));
    }
    if (player.Overlay.IsSet()) shift.MovePlace(player.Overlay.PosX, player.Overlay.PosY);
    // Routes aren't moved but cleared, whichever side changed.
    for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) unit->Waypoints.reset();
}

void DropLostTowns(Map& map) {
    const auto held = std::exchange(map.listOfVPThatNeedsToBeHeld, {});
    // Only towns whose tile is still in the grid come back into the list.
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        if (const Symbol* faction = held.find(tile)) map.listOfVPThatNeedsToBeHeld.insert(tile, *faction);
    }
}

// Lists the nation's units anew: first those on the map, then the reserve.
void RebuildUnits(Player& player, const Map& map) {
    std::vector<std::shared_ptr<Unit>> units;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        for (const std::shared_ptr<Unit>& unit : {tile->GroundUnit, tile->AirUnit}) {
            if (unit && unit->OwnerName == player.Name) units.push_back(unit);
        }
    }
    // Units that are neither in the grid nor in reserve fall out of the list here, such as those
    // on removed hexes.
    std::copy_if(player.ListOfUnits.begin(), player.ListOfUnits.end(), std::back_inserter(units),
                 [](const auto& unit) { return unit->IsReserve; });
    for (const std::shared_ptr<Unit>& unit : units) unit->OwnerName = player.Name;
    player.ListOfUnits = std::move(units);
}

}  // namespace

std::optional<int> AdmitResize(const Map& map, MapSide side, int wish) {
    const bool isWidth = side == MapSide::LEFT || side == MapSide::RIGHT;
    // An odd wish on the left is rounded away from zero: 3 gives 3 + 1 = 4, and -3 gives -3 - 1 =
    // -4, as the remainder keeps the sign.
    const int change = side == MapSide::LEFT ? wish + wish % 2 : wish;
    const int size = (isWidth ? map.SizeX : map.SizeY) + change;
    // The upper limit binds growth alone, so a map that is already larger can still be shrunk.
    const bool isPossible = change != 0 && size >= 1 && (change < 0 || size <= MapFiles::kMostSide);
    return isPossible ? std::optional(change) : std::nullopt;
}

void ResizeMap(GameData& game, MapSide side, int change) {
    Map& map = *game.map;
    const bool isWidth = side == MapSide::LEFT || side == MapSide::RIGHT;
    const Shift shift{map, side == MapSide::LEFT ? change : 0, side == MapSide::DOWN ? change : 0};
    Grid<std::shared_ptr<Tile>> tiles(map.SizeX + (isWidth ? change : 0), map.SizeY + (isWidth ? 0 : change));
    for (int column = 0; column < tiles.columns(); ++column) {
        for (int row = 0; row < tiles.rows(); ++row) {
            // With two columns added on the left, new column 0 asks for old column -2 and gets
            // sea, while column 2 gets old column 0. With two removed, column 0 gets old column 2.
            const int from = column - shift.columns, fromRow = row - shift.rows;
            std::shared_ptr<Tile>& tile = tiles.at(column, row);
            tile = map.TilesTable.contains(from, fromRow) ? map.TilesTable.at(from, fromRow)
                                                          : NewSea(column, row);
            // Kept tiles are the same objects as before, so they need their new numbers.
            tile->PosX = int16_t(column);
            tile->PosY = int16_t(row);
        }
    }
    map.TilesTable = std::move(tiles);
    map.SizeX = map.TilesTable.columns();
    map.SizeY = map.TilesTable.rows();
    map.IsOfficial = false;
    DropLostTowns(map);
    MoveEvents(map, shift);
    if (!map.OverlayPath.isEmpty()) shift.MovePlace(map.OverlayPosX, map.OverlayPosY);
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        RebuildUnits(*player, map);
        MovePlayer(*player, shift);
    }
    ListKillGoals(game);
}

void ResizeEditedMap(MapSide side, int wish, std::function<void()> prepare) {
    const GameData& edited = GameData::Instance();
    const std::optional<int> change = AdmitResize(*edited.map, side, wish);
    if (!change) return EditorNotice::instance->TellProblem(Translate("error-invalid input resize"));
    // A copy is resized, because the board shows the map itself until the copy is opened.
    const auto copy =
        Utils::ConvertByteArrayToObject(Utils::ObjectToBlob(Boxed::borrow(GameData::Instance())))
            .to<std::shared_ptr<GameData>>();
    ResizeMap(*copy, side, *change);
    // A map named Front that is now 60 by 40 goes to Front_resized_60x40.
    const QFileInfo file = MapFiles::OwnFile(EditedMap::mapName + "_resized_" +
                                             QString("%1x%2").arg(copy->map->SizeX).arg(copy->map->SizeY));
    copy->map->FileName = file.completeBaseName();  // the map's title stays
    // The lambda shares ownership of the copy, which thus lives until the player has answered.
    MapFiles::ReplaceWithConsent(file, [copy, file, prepare] {
        try {
            copy->Save(file);
            ScenarioPicture(QFileInfo(file.filePath()), *copy->map);  // draws it for the lists
            MapFiles::Open(file, prepare);
        } catch (const std::exception& error) {
            EditorNotice::instance->TellProblem(Translate("error-map not saved") + WordGap() +
                                                ReasonOf(error));
        }
    });
}
