/*
 * Fills the inspector's tab for the chosen hex and hands the author's changes on to StartOptions
 * and to the functions that place units. OnCreate wires the controls once. From then on OnFrame
 * compares the units with what was shown last, and calls ShowUnits or ShowValues only where
 * something differs, so most handlers change the data and leave the redrawing to the next frame.
 * Which unit is chosen is kept in Hand, not in the tab: the cards write it there, and OnFrame
 * corrects it when that unit no longer stands on the hex.
 */
#include "editor/map/units/units_tab.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/key_hint.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/tile.h"
#include "editor/map/hand.h"
#include "editor/map/inspector.h"
#include "editor/map/units/start_options.h"
#include "editor/map/units/unit_places.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/with_click.h"

static const InScene<UnitsTab> kUnitsTabInScene({Scene::MapEditor}, {.isHidden = true});
static const InspectorTab kUnitsTab({.place = 20, .caption = "txt-units", .panel = [] {
                                         return Scenes::Root().Find<UnitsTab>();
                                     }});

namespace {

// Null while no unit is chosen, so callers check it first. Hand keeps the unit alive, not this
// pointer.
Unit* TheUnit() {
    return Hand::now().selectedUnitForRename.get();
}

// The ground unit comes before the air unit, and empty places are dropped, so the list has none,
// one or two units. OnFrame relies on this order when it picks a unit by itself.
std::vector<std::shared_ptr<Unit>> UnitsOf(const TileGO& hex) {
    std::vector<std::shared_ptr<Unit>> units{hex.tile->GroundUnit, hex.tile->AirUnit};
    std::erase(units, nullptr);
    return units;
}

void RefreshCounter(const Unit& unit) {
    if (unit.unitGO) unit.unitGO->UpdateCounter();
}

// Both closures ask for TheUnit() when they run, not when the row is set up. That is why a row
// offered once in OnCreate works for whichever unit is chosen later. Without a unit, reading gives
// nothing and a written number is dropped.
WrittenValue OfUnit(const NumberRule& rule, std::optional<int64_t> (*read)(Unit&),
                    void (*write)(Unit&, int64_t)) {
    return NumberBy(
        rule, [read]() -> std::optional<int64_t> { return TheUnit() ? read(*TheUnit()) : std::nullopt; },
        [write](int64_t number) -> const char* {
            if (Unit* unit = TheUnit()) {
                write(*unit, number);
                RefreshCounter(*unit);
            }
            return nullptr;
        });
}

// Goes into the cards and also into the print that OnFrame compares, so a sign added here makes
// the cards redraw when it changes.
QStringList SignsOf(const Unit& unit) {
    QStringList signs;
    if (unit.IsDefensive) signs << "shield";
    if (unit.IsKillGoal) signs << "target";
    if (unit.NoAmmoTurn1) signs << "ammo";
    if (unit.NoEntrenchmentTurn1) signs << "trench";
    return signs;
}

// Sends the hex's units to the reserve and opens that, since the author wants to put them elsewhere.
void Relocate() {
    // The owner of the chosen unit gets the turn, which also lets the check below pass if nobody
    // had it before.
    if (TheUnit() && TheUnit()->OwnerPlayer) Turn::now().currPlayer = TheUnit()->OwnerPlayer;
    SendToReserve(TheHex());
    // A panel that is already open is left alone. Without a current player the units still go to
    // the reserve, but no panel opens.
    if (Turn::now().currPlayer && !ReservePanelGO::instance->shown()) {
        ReservePanelGO::instance->OpenReservePanel();
    }
}

}  // namespace

void UnitsTab::OnCreate() {
    Localize(empty, "txt-no unit here");
    Localize(forBoth, "txt-both units");
    Localize(customNameForUnit_Inputfield, "inpt-enter unit custom name");
    // Runs at each change of the text, not only at its end. ShowUnits fills the field without
    // notice, so a mere refresh doesn't rename anything.
    customNameForUnit_Inputfield.onValueChanged = [](const QString& name) {
        if (!TheUnit()) return;
        StartOptions::Rename(*TheUnit(), name);
        RefreshCounter(*TheUnit());
    };
    // The three rows change the chosen unit only, while the buttons and toggles further down are
    // given the whole hex.
    customHealthForUnit_Inputfield.Offer(
        "txt-starting health", "",
        OfUnit(
            StartOptions::kHealth,
            [](Unit& unit) -> std::optional<int64_t> { return StartOptions::GetHealth(unit); },
            StartOptions::SetHealth));
    unitLevelOnStart_Inputfield.Offer(
        "txt-starting level", "tooltip-editor unit level",
        OfUnit(
            StartOptions::kLevel, [](Unit& unit) -> std::optional<int64_t> { return unit.Lvl; },
            StartOptions::SetLevel));
    entrenchmentOnStart_Inputfield.Offer(
        "txt-starting entrenchment", "tooltip-starting entrenchment",
        OfUnit(
            StartOptions::kEntrenchment,
            [](Unit& unit) -> std::optional<int64_t> { return unit.EntrenchmentLevelOnStart; },
            StartOptions::SetEntrenchment));

    // An empty text leaves the button's caption as it is. The action looks up the hex when it is
    // pressed, so nothing here has to be wired again for another hex.
    const auto press = [](Button& button, const char* text, const char* tooltip, std::function<void()> act) {
        if (*text) Localize(button, text);
        LocalizeTooltip(button, tooltip);
        button.onClick = WithClick([act = std::move(act)] { act(); });
    };
    press(addLevelButton, "btn-add unit level", "tooltip-editor unit level",
          [] { StartOptions::Tell(StartOptions::StepLevel(TheHex(), 1)); });
    press(removeLevelButton, "btn-remove unit level", "tooltip-editor unit level",
          [] { StartOptions::Tell(StartOptions::StepLevel(TheHex(), -1)); });
    press(relocateUnitButton, "btn-to reserve", "tooltip-relocate unit", Relocate);
    press(removeUnitButton, "btn-remove", "tooltip-remove all units from tile",
          [] { RemoveUnits(TheHex()); });

    // The toggle's new state is ignored: the action gets only the hex and works from the data
    // there. ShowValues sets the toggle from the unit's own fields.
    const auto turn = [](Toggle& toggle, const char* text, const char* tooltip, KeyCode PlayerSettings::*key,
                         std::function<void()> act) {
        toggle.SetText(Translate(text));
        ExplainWithKey(toggle, tooltip, key);
        toggle.onValueChanged = WithClick([act = std::move(act)](bool) { act(); });
    };
    // This toggle and the next have no key of their own, hence the null in place of a setting.
    turn(noAmmoTurn1Button, "tggl-no supplies", "tooltip-set unit start no supplies", nullptr,
         [] { StartOptions::Tell(StartOptions::SwitchSupplies(TheHex())); });
    turn(noEntrenchmentTurn1Button, "tggl-no entrenchment", "tooltip-set unit start no entrenchment", nullptr,
         [] { StartOptions::Tell(StartOptions::SwitchEntrenchment(TheHex())); });
    turn(setDefensiveButton, "tggl-holds its ground", "tooltip-holds its ground",
         &PlayerSettings::SetDefensive, [] { StartOptions::SwitchDefence(TheHex()); });
    turn(setKillGoalButton, "tggl-target", "tooltip-target", &PlayerSettings::SetUnitAsGoal,
         [] { StartOptions::SwitchKillGoal(TheHex()); });
    turn(airborne, "tggl-airborne", "kbd-toggle paratroopers", &PlayerSettings::ChangeParatroopersState,
         [] { StartOptions::Tell(StartOptions::SwitchParatroopers(TheHex())); });
    turn(submerged, "tggl-submerged", "kbd-toggle submarine", &PlayerSettings::ChangeSubmarineState,
         [] { StartOptions::Tell(StartOptions::SwitchSubmarine(TheHex())); });
}

void UnitsTab::OnShow() {
    // Forgets what was shown last, so that the call below fills the tab even if the same units
    // still stand there, and does so before a frame passes with old contents.
    hex_ = values_ = {};
    OnFrame();
}

// The author may have chosen another hex, or other units may stand on it by now.
void UnitsTab::OnFrame() {
    if (!Hand::now().selectedPlacedTile) return;
    const auto units = UnitsOf(TheHex());
    auto& chosen = Hand::now().selectedUnitForRename;
    // Covers a unit that has left, another hex and no choice at all. With both units present the
    // ground unit is taken; on an empty hex the choice becomes null.
    if (std::find(units.begin(), units.end(), chosen) == units.end()) {
        chosen = units.empty() ? nullptr : units.front();
    }
    // Sums up what the cards show. Each unit's hash is the seed for the next, so the order counts
    // too; an empty hex gives 0.
    size_t print = 0;
    for (const auto& unit : units) {
        print = qHashMulti(print, unit->ID, unit->Type, unit->ForcedCustomName, unit->CustomName,
                           unit->OwnerPlayer ? unit->OwnerPlayer->Country : Symbol(), SignsOf(*unit));
    }
    const int32_t id = chosen ? chosen->ID : 0;
    // The id is compared as well, because choosing the other card changes no unit but moves the
    // highlight. This comes before the return below, so that the tab also shows when the last unit
    // has gone.
    if (hex_.IsNew(print, id)) ShowUnits();
    if (!chosen) return;
    const Unit& unit = *chosen;
    // A value that ShowValues displays must be listed here, or its control would keep the old
    // state. Health and entrenchment are refreshed by ShowUnits instead.
    if (values_.IsNew(id, unit.Lvl, unit.NoAmmoTurn1, unit.NoEntrenchmentTurn1, unit.IsDefensive,
                      unit.IsKillGoal, unit.IsDropable, unit.IsSubmerged)) {
        ShowValues();
    }
}

void UnitsTab::ShowUnits() {
    const auto& chosen = Hand::now().selectedUnitForRename;
    cards.Clear();
    for (const std::shared_ptr<Unit>& unit : UnitsOf(TheHex())) {
        cards.Add([&](UnitCard& card) {
            card.portrait()->Show(*unit);
            // Names can be typed freely, so characters that mean markup must be shown as plain
            // text.
            card.name = Markup::Escape(unit->GetUnitName());
            if (unit->OwnerPlayer) card.owner = LocalizedCountry(unit->OwnerPlayer->Country);
            card.isChosen = unit == chosen;
            card.signs = SignsOf(*unit);
            // The handler holds its own shared pointer, so the unit outlives its place on the hex
            // if need be. It only sets the choice; OnFrame sees the new id and rebuilds the cards.
            card.button.onClick = WithClick([unit] { Hand::now().selectedUnitForRename = unit; });
        });
    }
    empty.SetVisible(!chosen);
    forBoth.SetVisible(cards.size() > 1);
    if (!chosen) return;
    // Every typed letter renames the unit, which changes the print and leads back here. Without
    // this check the field would be refilled while the author is typing in it.
    if (!customNameForUnit_Inputfield.focused()) {
        customNameForUnit_Inputfield.SetValueWithoutNotify(chosen->GetUnitName());
    }
    unitID_Inputfield = QString::number(chosen->ID);
    customHealthForUnit_Inputfield.Show();
    entrenchmentOnStart_Inputfield.Show();
}

void UnitsTab::ShowValues() {
    // Needs a chosen unit: OnFrame returns before this call if there is none.
    const Unit& unit = *TheUnit();
    if (!unitLevelOnStart_Inputfield.control()->focused()) unitLevelOnStart_Inputfield.Show();
    // Set without notice, since onValueChanged would switch the option on the hex again.
    noAmmoTurn1Button.SetValueWithoutNotify(unit.NoAmmoTurn1);
    noEntrenchmentTurn1Button.SetValueWithoutNotify(unit.NoEntrenchmentTurn1);
    setDefensiveButton.SetValueWithoutNotify(unit.IsDefensive);
    setKillGoalButton.SetValueWithoutNotify(unit.IsKillGoal);
    // Only units of these kinds have such a state, so for others the toggle is hidden.
    airborne.SetVisible(unit.IsParatrooper);
    airborne.SetValueWithoutNotify(unit.IsDropable);
    submerged.SetVisible(unit.IsSubmarine);
    submerged.SetValueWithoutNotify(unit.IsSubmerged);
}
