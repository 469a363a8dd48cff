/*
 * Answers clicks and keys on a hex while units are edited, and lists the marks to be shown for
 * them. The chosen unit and hex are kept in the Hand, and the unit waiting to be placed in
 * Selection. Keys go on to StartOptions, which switches the settings at that hex; AddUnitMarks
 * reads the settings afresh from the units and the map.
 */
#include "editor/map/placement.h"

#include "battle/selection.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/hand.h"
#include "editor/map/inspector.h"
#include "editor/map/units/start_options.h"
#include "editor/map/units/victory_points.h"
#include "host/clock.h"
#include "host/input.h"
#include "ports/dialogs.h"

// Where two units share a hex, each click chooses the other one.
static std::shared_ptr<Unit> UnitClickedOn(const Tile& tile) {
    const auto& chosen = Hand::now().selectedUnitForRename;
    // With one unit on the ground and one in the air, a click gives the ground unit, unless that
    // is the chosen one: then it gives the other. An empty hex gives null.
    const bool isNextInTheAir = tile.AirUnit && tile.GroundUnit == chosen;
    return tile.GroundUnit && !isNextInTheAir ? tile.GroundUnit : tile.AirUnit;
}

void PerformClick(TileGO& hex) {
    if (const auto clicked = UnitClickedOn(*hex.tile)) Hand::now().selectedUnitForRename = clicked;
    Hand::now().selectedPlacedTile = &hex;
    if (const std::shared_ptr<Unit> unit = Selection::now().unitToDeploy.lock()) {
        const Refusal refusal = PlaceUnit(unit, hex);
        // On a refusal the inspector isn't opened, though the hex is already the chosen one.
        if (refusal.isGiven()) return Dialogs::ShowMessage(refusal.text(), 2);
        Hand::now().selectedUnitForRename = unit;
    }
    // Read after the placing, so that a unit just put on an empty hex opens the panel too.
    if (hex.tile->GroundUnit || hex.tile->AirUnit) Inspector::instance->Open("txt-units");
}

void RightClickOnTile(TileGO& hex) {
    Hand::now().selectedPlacedTile = &hex;
    Inspector::instance->Open("txt-town");
}

namespace {

// Some keys for units also move the camera: then only a short tap is meant for the unit.
bool WasTapped(KeyCode key) {
    constexpr int kLongestTap = 250;  // milliseconds
    static Stopwatch sincePress;
    const PlayerSettings& keys = PlayerSettings::Instance();
    const KeyCode ofCamera[] = {keys.MoveCameraUp, keys.MoveCameraDown, keys.MoveCameraLeft,
                                keys.MoveCameraRight};
    if (std::find(std::begin(ofCamera), std::end(ofCamera), key) == std::end(ofCamera))
        return Input::WasPressed(key);
    if (Input::WasPressed(key)) sincePress.Restart();
    // A camera key counts on release: held for 100 milliseconds it is a tap, for 400 it isn't.
    // Other keys have already answered at the press.
    return Input::WasReleased(key) && sincePress.ElapsedMilliseconds() < kLongestTap;
}

}  // namespace

void PressUnitKeys(TileGO& hex) {
    const PlayerSettings& keys = PlayerSettings::Instance();
    if (WasTapped(keys.SetDefensive)) {
        StartOptions::SwitchDefence(hex);
    } else if (WasTapped(keys.SetUnitAsGoal)) {
        StartOptions::SwitchKillGoal(hex);
    }
    if (WasTapped(keys.ChangeParatroopersState)) StartOptions::Tell(StartOptions::SwitchParatroopers(hex));
    if (WasTapped(keys.ChangeSubmarineState)) StartOptions::Tell(StartOptions::SwitchSubmarine(hex));
}

void AddUnitMarks(std::vector<HexMark>& marks) {
    for (const auto& counter : Board::instance->units().objects()) {
        if (counter->HasEnded() || !counter->IsCounterShown()) continue;
        const Unit& unit = *counter->unit;
        // The two marks lie at opposite offsets, so a unit with both settings shows both.
        if (unit.IsDefensive) marks.push_back({counter->tileGO, 0, "Marks/Defends", {-1.2f, -1.85f}});
        if (unit.IsKillGoal) marks.push_back({counter->tileGO, 0, "Marks/To destroy", {1.2f, 1.85f}});
    }
    for (const auto& [town, faction] : GameData::Instance().map->listOfVPThatNeedsToBeHeld) {
        QColor colour = ColourOfHolder(faction);
        colour.setAlpha(70);
        marks.push_back({town->tileGO, colour.rgba(), "Marks/To hold", {1.9f, -0.3f}});
    }
}
