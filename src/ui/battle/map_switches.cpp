/*
 * Gives the map's switches their tooltips and ties each to the map, the session or the minimap.
 * Presses go out through handlers, while the opacity slider and the air view state are read back
 * every frame.
 */
#include "ui/battle/map_switches.h"

#include "battle/map_go.h"
#include "core/session.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/map_looks.h"
#include "ui/battle/ui_manager.h"
#include "view/new_minimap.h"

static const InScene<MapSwitches> kInScene({Scene::Game}, {.creation = -5});

bool MapSwitches::showsAir() {
    return Session::now().showAirUnit;
}

void MapSwitches::OnCreate() {
    const auto name = [](Control& control, const char* key) {
        control.SetTooltip(LocalizationManager::Translate(key));
    };
    name(politicalMap, "kbd-toggle political map");
    name(politicalMapOpacity, "sldr-opacity");
    name(supplyMap, "kbd-toggleSuppliesMap");
    name(nato, "tooltip-nato button");
    name(layer, "tooltip-swap land air view button");
    name(hideUnits, "kbd-hide all units");
    name(minimap, "kbd-toggle minimap");

    politicalMap.onClick = [] { MapGO::instance->TogglePoliticalMap(); };
    // The floor of 0.1 keeps the slider from fading the political map out entirely.
    politicalMapOpacity.SetRange(0.1f, 1);
    politicalMapOpacity.onValueChanged = [](float value) { MapGO::instance->SetPoliticalMapOpacity(value); };
    supplyMap.onClick = [] { MapLooks::ToggleSupplyMap(Session::now().currPlayer); };
    nato.onClick = [] { UIManager::instance->SwitchNATOrepresentation(); };
    layer.onClick = [] { UIManager::instance->ShowHideAirGroundUnit(true); };
    hideUnits.onClick = [] { UIManager::instance->ShowHideAllUnits(MapGO::instance->overlays.hidesUnits); };
    minimap.onClick = [] {
        auto* map = Scenes::Root().Find<NewMinimap>();
        map->SetShown(!map->shown());
    };
}

void MapSwitches::OnFrame() {
    politicalMapOpacity.SetVisible(MapGO::instance->isPoliticalMapShown());
    // Set without notifying, or a changed value would be sent back to the map through
    // onValueChanged.
    politicalMapOpacity.SetValueWithoutNotify(MapGO::instance->politicalMapOpacity());
    // The exchange stores the present state and hands back the last one. If false was stored and
    // the session now says true, refreshed goes out once; the next frame compares true with true.
    if (std::exchange(showedAir_, showsAir()) != showsAir()) Q_EMIT refreshed();
}
