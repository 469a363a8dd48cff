/*
 * Wires the battle's map tools once in OnCreate and refreshes them in OnFrame. The buttons hold no
 * game state of their own: a press goes to MapGO, TurnManager or a panel that is looked up in the
 * scene at that moment. OnFrame rebuilds the scenario line from the current map, so a new date
 * shows without any signal, and then handles the keys. Start and end turn share the flow of the
 * battle: the first hides itself, shows the second and starts the scenario.
 */
#include "ui/map_tools.h"

#include "battle/map_go.h"
#include "battle/turn/turn_manager.h"
#include "core/persistence/game_data.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ui/sound_panel.h"
#include "view/new_minimap.h"
#include "view/sound_manager.h"

static const InScene<MapTools> kInScene({Scene::Game}, {.creation = 20});

void MapTools::OnCreate() {
    const Map& map = *GameData::Instance().map;
    politicalMap.SetTooltip(LocalizationManager::Translate("kbd-toggle political map"));
    politicalMap.onClick = [] { MapGO::instance->TogglePoliticalMap(); };
    politicalMapOpacity.SetTooltip(LocalizationManager::Translate("sldr-opacity"));
    politicalMapOpacity.SetRange(0.1f, 1);
    // Shows the opacity already in force; the callback is attached only afterwards and serves the
    // player's own changes.
    politicalMapOpacity.SetValueWithoutNotify(MapGO::instance->politicalMapOpacity());
    politicalMapOpacity.onValueChanged = [](float value) { MapGO::instance->SetPoliticalMapOpacity(value); };
    minimap.SetTooltip(LocalizationManager::Translate("kbd-toggle minimap"));
    minimap.onClick = [] {
        auto* map = Scenes::Root().Find<NewMinimap>();
        map->SetShown(!map->shown());
    };
    // A map saved in turn 5 offers to resume, one in turn 1 to start.
    Localize(start, map.turnCount > 1 ? "btn-resume" : "btn-start");
    start.SetWanted(true);
    start.onClick = [this] {
        start.SetVisible(false);
        endTurn.SetVisible(true);
        MapGO::instance->StartScenario();
    };
    Localize(endTurn, "tutorial.task.endTurn");
    endTurn.SetVisible(false);
    endTurn.onClick = [] { TurnManager::instance->ButtonNextTurn(); };
    sound.SetTooltip(LocalizationManager::Translate("txt-sound tracks"));
    sound.onClick = [] {
        auto* panel = Scenes::Root().Find<SoundPanel>();
        panel->SetShown(!panel->shown());
    };
    Localize(quit, "btn-quit main menu");
    quit.onClick = [] {
        SoundManager::instance->SaveSoundSettings();
        Scenes::Load(Scene::MainMenu);
    };
}

void MapTools::OnFrame() {
    const Map& map = *GameData::Instance().map;
    scenario = Markup::Escape(LocalizationManager::GetLocalizedScenario(map.ScenarioName)) + "  ·  " +
               LocalizationManager::GetLocalizedDate(map.Date);
    politicalMapOpacity.SetVisible(MapGO::instance->isPoliticalMapShown());
    // Keys typed into a text field must not switch anything, but the label and the slider above
    // are still kept up to date.
    if (TextField::IsTyping()) return;
    const PlayerSettings& settings = PlayerSettings::Instance();
    if (Input::WasPressed(settings.ManageMinimap)) politicalMap.Click();
    if (!Input::WasPressed(settings.SwitchNATOGraphics)) return;
    Session::now().isNATO = !Session::now().isNATO;
    // The flag is flipped first, then the units already on the map set their sprites again; those
    // that have ended are passed over.
    for (const auto& unitGO : MapGO::instance->units().objects()) {
        if (!unitGO->HasEnded()) unitGO->SetSprite();
    }
}
