/*
 * Connects the switches beside the minimap with the board, the counters and the overlays. Clicks
 * change state that mostly lives in those other objects, and OnFrame reads it back each frame, so
 * the controls also follow changes made elsewhere. The refreshed signal goes out only when the air
 * view or the supply legend has really changed.
 */
#include "ui/battle/map/map_switches.h"

#include "battle/combat/targets.h"
#include "board/board.h"
#include "board/counter_view.h"
#include "board/counters.h"
#include "board/selection.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/key_hint.h"
#include "host/scenes.h"
#include "ports/map_looks.h"
#include "ports/sounds.h"
#include "view/building_icons.h"
#include "view/new_minimap.h"
#include "view/supply_map.h"

static const InScene<MapSwitches> kMapSwitchesInScene({Scene::Game}, {.creation = Creation::Panels});

bool MapSwitches::showsAir() {
    return CounterView::now().showAirUnit;
}

void MapSwitches::ShowHideAllUnits(bool show) {
    const UnitGO* const selected = Selection::now().selectedUnitGO;
    const Player* const player = Turn::now().currPlayer;
    const bool isBusy = selected && selected->isMoving;
    // The request is dropped without a word when there is no current player, a computer plays or
    // the selected unit is moving. The overlay stores the opposite of `show`.
    if (!isBusy && player && !player->IsComputer) Board::instance->overlays.hidesUnits = !show;
}

// Shows the other one of two units that share a hex. Selecting a unit shows it too.
static void ShowHideAirGroundUnit() {
    // The marks on targets belong to the view before the switch. So the view is flipped first,
    // then every counter is uncovered and the old marks are cleared, and only then are targets
    // marked anew for the selected unit.
    CounterView& view = CounterView::now();
    view.showAirUnit = !view.showAirUnit;
    for (const auto& unitGO : Board::instance->units().objects()) unitGO->isCovered = false;
    ClearTargetedUnits();
    if (UnitGO* const selected = Selection::now().selectedUnitGO) ShowPotentialTargets(*selected);
}

static void SwitchNATOrepresentation() {
    CounterView::now().isNATO = !CounterView::now().isNATO;
    RedrawCounters();
}

void MapSwitches::OnDestroy() {
    // This flag isn't a member of the component, so it would otherwise outlast it.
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

    // Wraps an action so that the click is heard first, even if the action then does nothing, as
    // ShowHideAllUnits may.
    const auto heard = [](auto act) {
        return [act] {
            Sounds::PlayUISound("Click");
            act();
        };
    };
    politicalMap.onClick = heard([] { Board::instance->TogglePoliticalMap(); });
    // The slider ends at 0.1, so it can't make the political map vanish entirely; the button does
    // that.
    politicalMapOpacity.SetRange(0.1f, 1);
    politicalMapOpacity.onValueChanged = [](float value) { Board::instance->SetPoliticalMapOpacity(value); };
    supplyMap.onClick = heard([] { MapLooks::ToggleSupplyMap(); });
    nato.onClick = heard(SwitchNATOrepresentation);
    layer.onClick = heard(ShowHideAirGroundUnit);
    buildings.onClick = heard([] { showsBuildingIcons = !showsBuildingIcons; });
    // Passing the present state toggles it: while units are hidden, `show` is true and hidesUnits
    // becomes false.
    hideUnits.onClick = heard([] { ShowHideAllUnits(Board::instance->overlays.hidesUnits); });
    minimap.onClick = heard([] {
        auto* map = Scenes::Root().Find<NewMinimap>();
        map->SetShown(!map->shown());
    });
}

void MapSwitches::OnFrame() {
    politicalMapOpacity.SetVisible(Board::instance->isPoliticalMapShown());
    // Set without notice, or the slider would send the board's own value back to it in each frame.
    politicalMapOpacity.SetValueWithoutNotify(Board::instance->politicalMapOpacity());
    ShowSupplyLegend(MapLooks::IsSupplyMapShown());
    // The exchange stores the present view and yields that of the last frame, so the signal is
    // sent once per switch.
    if (std::exchange(showedAir_, showsAir()) != showsAir()) Q_EMIT refreshed();
}

void MapSwitches::ShowSupplyLegend(bool isShown) {
    // The list itself remembers whether the legend is shown. Shown with three colours gives true
    // != false, and hidden with none gives false != true: both return early. Only a mismatch goes
    // on to rebuild or empty it.
    if (isShown != supplyColours_.isEmpty()) return;
    supplyColours_.clear();
    if (isShown) {
        for (const float percentage : {100.0f, 40.0f, 0.0f}) {
            supplyColours_.push_back(SupplyMap::Print(SupplyMap::GetSupplyColor(percentage)));
        }
    }
    Q_EMIT refreshed();
}
