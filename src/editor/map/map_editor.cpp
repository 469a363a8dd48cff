/*
 * Runs the editor's scene from its first record to its last mark. CreateTheMap completes the
 * scenario in GameData::Instance() and only then builds the board and spawns the units found on
 * its tiles. OnFirstFrame follows with the work that needs the finished board, such as dropping
 * units that got no place on it. EditedMap::isLoadedMapEditor tells a loaded map from a new one;
 * it has to be set before the scene starts and is cleared once the map stands. From then on
 * OnFrame turns keys into changes of the hand, the panels and the records, and OnLateFrame draws
 * the marks from the result.
 */
#include "editor/map/map_editor.h"

#include "base/log.h"
#include "base/random.h"
#include "battle/scene_start.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/description.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "editor/map/brush.h"
#include "editor/map/editor_bar.h"
#include "editor/map/editor_notice.h"
#include "editor/map/hand.h"
#include "editor/map/inspector.h"
#include "editor/map/land_tools.h"
#include "editor/map/map_files.h"
#include "editor/map/palette.h"
#include "editor/map/placement.h"
#include "editor/map/players/nation_strip.h"
#include "editor/map/strokes.h"
#include "editor/map/units/victory_points.h"
#include "host/clock.h"
#include "host/controls/text_field.h"
#include "host/host.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "ports/map_looks.h"
#include "ports/sounds.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/store/store.h"
#include "ui/dialogs.h"
#include "view/camera_go.h"

// After the camera, and before the panels, which need the map.
static const InScene<MapEditorGO> kMapEditorGOInScene({Scene::MapEditor}, {.creation = Creation::Conductor,
                                                                           .frame = FrameStep::Pointer});

// The button keeps no state: isOn reads the same board flag that the press toggles, so the key and
// the button can't disagree. While there is no board, it shows as off.
static const EditorButton kHideUnits(
    {.place = 90,
     .icon = "hide",
     .tooltip = "tooltip-hide units and panels",
     .bound = &PlayerSettings::HideAllUnits,
     .press = [] { MapEditorGO::instance->ShowHideAllUnitsOnTheMap(); },
     .isOn = [] { return Board::instance && Board::instance->overlays.hidesUnits; }});
namespace {

// Expects a TilesTable that already measures SizeX by SizeY, and gives each cell a tile of its
// own, since tiles are later edited one by one. Positions are stored as int16_t, so a side must
// not exceed what that type holds.
void FillWithPlains(Map& map) {
    for (int column = 0; column < map.SizeX; ++column) {
        for (int row = 0; row < map.SizeY; ++row) {
            auto tile = std::make_shared<Tile>();
            tile->Name = tile->Type = "Plain";
            tile->MPCost = 2;
            tile->Season = "Summer";
            tile->PosX = int16_t(column);
            tile->PosY = int16_t(row);
            map.TilesTable.at(column, row) = std::move(tile);
        }
    }
    map.Date = Date(1939, 9, 1);
    map.AllowSnowInWinter = true;
    map.XPPerScenario = 5;
    map.XPperSecondaryVP = 3;
}

// Units get their numbers and names anew, in the order of the nation's list.
void NumberUnits() {
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        player->SetupIdeology();
        // The old quantities have to go before the loop below assigns the units their numbers
        // again.
        player->UnitCategoriesQuantity.clear();
        player->CheckForMissingUnitsCategories();
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) {
            unit->CategoryID = 0;
            unit->CustomName.clear();
            // A plain pointer: the player is owned by listOfPlayers and has to stay there as long
            // as its units refer to it.
            unit->OwnerPlayer = player.get();
            player->AssignUnitCategoryID(*unit);
            Utils::UpdateUnitStatsOnTurnOne(*unit, Opening::New);
            unit->SetUnitCustomName();
        }
    }
}

// The camera begins in the middle of the map, which then lies in the middle of what the palette leaves free.
// After a play-test the camera returns to where it was.
void PlaceCamera() {
    constexpr double kPalette = 0.17;  // of the window's width
    CameraGO& camera = *CameraGO::instance;
    // The exchange empties EditedMap::view, so a kept view serves one start of the scene and the
    // next one begins in the middle again.
    if (const auto before = std::exchange(EditedMap::view, {})) {
        camera.position = before->first;
        return camera.SetZoom(before->second);
    }
    const QSizeF size = camera.PictureSize();
    // Twice orthographicSize is the visible height, and the picture's proportions turn it into the
    // width. With a picture of 1600 by 800 and an orthographicSize of 5, 20 units are visible
    // across; half of the palette's 0.17 makes 1.7, by which the camera moves to the left.
    camera.position.rx() -= kPalette / 2 * size.width() / size.height() * 2 * double(camera.orthographicSize);
}

// Drops units that are neither on the map nor in the reserve.
void DropLostUnits(Player& player) {
    // Must run after CreateTheMap has spawned the units: before that, a unit on the map has no
    // unitGO either and would be dropped with the lost ones.
    std::erase_if(player.ListOfUnits, [](const std::shared_ptr<Unit>& unit) {
        if (unit->IsReserve || unit->unitGO) return false;
        Log::Warning("Cannot find " + unit->Name.text() + ' ' + QString::number(unit->ID));
        return true;
    });
}

void BringUpToDate(Tile& tile) {
    Utils::SetAutoCoasts(tile);
    // The owner of a victory point is found by the name stored in the tile, which links it to the
    // player object of the present game.
    if (tile.IsVictoryPoint) tile.ownerPlayer = GameData::Instance().TryFindPlayerByName(tile.OwnerName);
    // This only sets the flag: a tile that was saved as frozen stays so in the other seasons too.
    if (tile.Season == Symbol("Winter") && tile.CanFreezeInWinter) tile.isFrozen = true;
    Utils::RenameDesertKind(tile);
}

bool IsCommandHeld() {
    return Input::IsHeld(KeyCode::LeftControl) || Input::IsHeld(KeyCode::LeftMeta);
}

}  // namespace

// The instance is set first, so that code reached while the map is built can already find the
// editor.
void MapEditorGO::OnCreate() {
    instance = this;
    CreateTheMap();
    Install(MapLooks::IsErasingOrDrawing,
            // While a tool is held, a press belongs to the brush and not to the camera.
            [] { return Hand::now().HoldsTool(); });
}

void MapEditorGO::CreateTheMap() {
    GameData& game = GameData::Instance();
    Map& map = *game.map;
    // A new map arrives as a bare grid of the chosen size. A loaded one must skip this, or its
    // land would be replaced with plains.
    if (!EditedMap::isLoadedMapEditor) FillWithPlains(map);
    if (map.ScenarioName.isEmpty()) map.ScenarioName = Map::UNTITLED;
    if (map.ScenarioDescription.isEmpty()) map.ScenarioDescription = kNoDescription;
    PrepareCatalogue();
    NumberUnits();
    for (const std::shared_ptr<Event>& event : map.Events) {
        if (event->Name.isEmpty()) event->SetDefaultName();
    }
    Utils::GetAllTilesNeighbours(map);
    Utils::UpdateTilesData(map, false);
    // Tiles made by FillWithPlains have just got their values; only those from a file may carry an
    // owner's name or a winter to settle.
    if (EditedMap::isLoadedMapEditor) {
        for (const std::shared_ptr<Tile>& tile : map.TilesTable) BringUpToDate(*tile);
    }
    board_ = std::make_unique<Board>(map);
    // Brush::instance must exist by now, so the brush has to be created ahead of this component.
    board_->pointer = Brush::instance->Deeds();
    board_->needsBorders = true;  // borders tell whose land a new town takes
    for (TileGO& hex : board_->hexes()) {
        // A hex can hold an air unit and a ground unit at once, and either may be null. Units are
        // taken from the tiles and not from the nations' lists, so those in the reserve get no
        // piece on the board.
        for (const std::shared_ptr<Unit>& unit : {hex.tile->AirUnit, hex.tile->GroundUnit}) {
            if (unit) SpawnTheUnit(unit, hex);
        }
    }
}

void MapEditorGO::OnFirstFrame() {
    // CreateTheMap has asked for the flag by now. MapFiles sets it anew whenever it opens or
    // creates a map.
    EditedMap::isLoadedMapEditor = false;
    GenerateBorders();
    PlaceCamera();
    // Seeds the generator of the rules from the clock, so that each session draws other numbers.
    // The cast keeps the low bits, which are the ones that change fastest.
    Random::rules().seed(uint32_t(Date::now().ticks()));
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) DropLostUnits(*player);
    GameData::Instance().gameFinishedButContinue = false;
}

void MapEditorGO::OnDestroy() {
    board_->Close();
}

void MapEditorGO::ShowHideAllUnitsOnTheMap() {
    Sounds::PlayUISound("Click");
    board_->overlays.hidesUnits = !board_->overlays.hidesUnits;
}

// Escape is heard before all else, also while a question is open. After that the order narrows
// what may happen: a question stops every key below it, and an open window stops all but saving.
void MapEditorGO::OnFrame() {
    HearEscape();
    // Set anew in each frame, so the palette comes back by itself when the reserve closes.
    PalettePanel::instance->SetShown(!isInterfaceHidden_ &&
                                     !ReservePanelGO::instance->shown());  // the reserve covers the palette
    UpdateMapCreationTime();
    if (ConfirmationWindowGO::active) return;  // the question is about the map as it is now
    if (Input::WasCommanded(KeyCode::S)) MapFiles::SaveTheMap();  // also while a window is open
    if (!InputLock::isUIOpen()) ReadKeys();
}

void MapEditorGO::OnLateFrame() {
    std::vector<HexMark>& marks = board_->overlays.marks;
    // The marks are rebuilt from nothing in each frame; without the clearing they would pile up.
    // Since this runs after OnFrame, a mode chosen in this frame already shows.
    marks.clear();
    AddGroundMarks(marks, Hand::now().paintMode);
    AddUnitMarks(marks);
    Brush::instance->Show(board_->overlays);
}

void MapEditorGO::ReadKeys() {
    Hand& hand = Hand::now();
    if (Input::WasPressed(KeyCode::Mouse1)) hand.selectedUnitForRename.reset();
    if (Input::WasPressed(KeyCode::F10)) ManageUI();
    if (IsCommandHeld()) {
        // While the author types, the undo of the land is held back, so that the key can't change
        // the map behind the text field.
        const bool isUndo = Input::WasCommanded(KeyCode::Z) && !TextField::IsTyping();
        if (isUndo) LandTools::instance->UndoNewest();
        // Returns even if nothing was undone, so that a digit pressed together with the command
        // key doesn't change the mode.
        return;
    }
    const std::pair<KeyCode, PaintMode> modes[] = {{KeyCode::Alpha1, PaintMode::TILE_PLACING},
                                                   {KeyCode::Alpha2, PaintMode::CAN_FREEZE},
                                                   {KeyCode::Alpha3, PaintMode::CAN_SEASON_CHANGE},
                                                   {KeyCode::Alpha4, PaintMode::UNIT_REMOVAL}};
    for (const auto& [key, mode] : modes) {
        // The first held key in the order of the list wins: with 2 and 4 held, the mode is
        // CAN_FREEZE. The return also skips the key for hiding units.
        if (Input::IsHeld(key)) return void(hand.paintMode = mode);
    }
    if (Input::WasPressed(PlayerSettings::Instance().HideAllUnits)) ShowHideAllUnitsOnTheMap();
}

// Each press closes one thing, from the topmost panel down to the tool. When nothing is left, it opens the
// scenario's settings.
void MapEditorGO::HearEscape() {
    // A dialog that has used the key ends the matter, so one press can't close both the dialog and
    // the panel under it.
    if (Dialog::HearKeys() || !Input::WasPressed(KeyCode::Escape)) return;
    if (EditorNotice::instance->shown()) return EditorNotice::instance->Hide();
    // The store may lie above the events.
    if (StoreGO::instance->shown()) return StoreGO::instance->CloseStorePanel();
    // CloseWindow tells whether a window was there to close; only if none was does the press reach
    // the tool.
    if (EditorBar::instance->CloseWindow()) return;
    Hand& hand = Hand::now();
    if (hand.HoldsTool()) return hand.DropTool();
    if (hand.selectedPlacedTile) {
        hand.selectedPlacedTile = nullptr;
        return;
    }
    EditorBar::instance->OpenFirstWindow();
}

void MapEditorGO::ManageUI() {
    Sounds::PlayUISound("Click");
    isInterfaceHidden_ = !isInterfaceHidden_;
    Hand::now().selectedPlacedTile = nullptr;
    EditorNotice::instance->Hide();
    // The palette also obeys OnFrame, which reads the same flag. Hiding it here without changing
    // the flag would last until the next frame.
    for (Component* panel : std::initializer_list<Component*>{EditorBar::instance, PalettePanel::instance,
                                                              Inspector::instance, NationStrip::instance})
        panel->SetShown(!isInterfaceHidden_);
}

// Counts the seconds of work, which are saved with the map: only while the pointer moves and the window has
// the focus.
void MapEditorGO::UpdateMapCreationTime() {
    _mapCreationTimer += Clock::RealFrameTime();
    if (_mapCreationTimer < 1) return;
    // Goes back to zero and doesn't keep the rest. With frames of 0.4 seconds the check comes
    // after 1.2 seconds and adds 1 at most.
    _mapCreationTimer = 0;
    // Compares with the place at the last check, about a second ago, and not with the last frame.
    // The place is noted without focus too, so a long way made in another window doesn't count on
    // return.
    const QPointF moved = Input::MousePosition() - std::exchange(_lastMousePosition, Input::MousePosition());
    // Compares the squared length, so 1e-10 stands for a movement of 0.00001.
    if (Host::HasFocus() && QPointF::dotProduct(moved, moved) >= 1e-10)
        GameData::Instance().map->CreationTotalTime += 1;
}
