#include "ui/battle/map/map_switches.h"

#include "board/board.h"
#include "board/counter_view.h"
#include "core/settings/key_hint.h"
#include "host/scenes.h"
#include "ports/map_looks.h"
#include "ports/sounds.h"
#include "ui/battle/ui_manager.h"
#include "view/building_icons.h"
#include "view/new_minimap.h"
#include "view/supply_map.h"

static const InScene<MapSwitches> kMapSwitchesInScene({Scene::Game}, {.creation = Creation::Panels});

bool MapSwitches::showsAir() {
    return CounterView::now().showAirUnit;
}

void MapSwitches::OnDestroy() {
    instance = nullptr;
    showsBuildingIcons = false;
}

void MapSwitches::OnCreate() {
    instance = this;
    ExplainWithKey(politicalMap, "kbd-toggle political map", &PlayerSettings::TogglePoliticalMap);
    ExplainWithKey(politicalMapOpacity, "sldr-opacity");
    ExplainWithKey(supplyMap, "kbd-toggleSuppliesMap", &PlayerSettings::ToggleSuppliesMap);
    ExplainWithKey(nato, "tooltip-nato button", &PlayerSettings::SwitchNATOGraphics);
    ExplainWithKey(layer, "tooltip-swap land air view button");
    ExplainWithKey(buildings, "tooltip-show buildings button", &PlayerSettings::ShowBuilding);
    ExplainWithKey(hideUnits, "kbd-hide all units", &PlayerSettings::HideAllUnits);
    ExplainWithKey(minimap, "kbd-toggle minimap", &PlayerSettings::ManageMinimap);

    const auto heard = [](auto act) {
        return [act] {
            Sounds::PlayUISound("Click");
            act();
        };
    };
    politicalMap.onClick = heard([] { Board::instance->TogglePoliticalMap(); });
    politicalMapOpacity.SetRange(0.1f, 1);
    politicalMapOpacity.onValueChanged = [](float value) { Board::instance->SetPoliticalMapOpacity(value); };
    supplyMap.onClick = heard([] { MapLooks::ToggleSupplyMap(); });
    nato.onClick = [] { UIManager::instance->SwitchNATOrepresentation(); };
    layer.onClick = [] { UIManager::instance->ShowHideAirGroundUnit(); };
    buildings.onClick = heard([] { showsBuildingIcons = !showsBuildingIcons; });
    hideUnits.onClick =
        heard([] { UIManager::instance->ShowHideAllUnits(Board::instance->overlays.hidesUnits); });
    minimap.onClick = heard([] {
        auto* map = Scenes::Root().Find<NewMinimap>();
        map->SetShown(!map->shown());
    });
}

void MapSwitches::OnFrame() {
    politicalMapOpacity.SetVisible(Board::instance->isPoliticalMapShown());
    politicalMapOpacity.SetValueWithoutNotify(Board::instance->politicalMapOpacity());
    ShowSupplyLegend(MapLooks::IsSupplyMapShown());
    if (std::exchange(showedAir_, showsAir()) != showsAir()) Q_EMIT refreshed();
}

void MapSwitches::ShowSupplyLegend(bool isShown) {
    if (isShown != supplyColours_.isEmpty()) return;
    supplyColours_.clear();
    if (isShown) {
        for (const float percentage : {100.0f, 40.0f, 0.0f}) {
            supplyColours_.push_back(SupplyMap::Print(SupplyMap::GetSupplyColor(percentage)));
        }
    }
    Q_EMIT refreshed();
}
