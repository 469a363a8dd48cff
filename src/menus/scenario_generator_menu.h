// The scenario generator's settings, and the button that makes a war of them. While it is shown, the players
// of the running game are those of the panel.
#pragma once

#include "core/settings/scenario_generator_data.h"
#include "host/controls/form_fields.h"
#include "menus/menu_panel.h"

#include <variant>

class Steps;
struct Player;

// How much of something the land shall have.
class GeneratorAmountRow : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL(Slider, slider)
    CONTROL(Label, text)

  public:
    std::variant<int32_t ScenarioGeneratorData::*, float ScenarioGeneratorData::*> amount;

    void ShowText();
};

class GeneratorPlayerRow : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL(Picture, flag)
    CONTROL(Toggle, playsFirst)
    CONTROL(Toggle, isComputer)
    CONTROL(Dropdown, countries)
    CONTROL(Dropdown, factions)

  public:
    Symbol player;  // the player's name

    void Show(const Player& shown);
};

// Shown while a war is being made.
class GenerationWindow : public LockingPanel {
    Q_OBJECT
    CONTROL(Label, stage)
    CONTROL(Slider, progress)
    CONTROL(Button, stop)

  public:
    void Follow(const Steps& steps);
};

class ScenarioGeneratorMenu : public MenuPanel {
    Q_OBJECT
    CONTROL(NumberField, sizeX_inputfield)
    CONTROL(NumberField, sizeY_inputfield)
    CONTROL(NumberField, year_inputfield)
    CONTROL(NumberField, month_inputfield)
    CONTROL(NumberField, day_inputfield)
    CONTROL(NumberField, daysPerTurn_inputfield)
    CONTROL(Dropdown, biome_dropdown)
    CONTROL_ROWS(GeneratorAmountRow, yields)  // what towns bring in
    CONTROL_ROWS(GeneratorAmountRow, amounts)
    CONTROL(Toggle, islandsOnlyToggle)
    CONTROL(Toggle, riversGenerationToggle)
    CONTROL(Toggle, roadGenerationToggle)
    CONTROL(Toggle, railroadsGenerationToggle)
    CONTROL(Toggle, airfieldGenerationToggle)
    CONTROL(Toggle, factoriesGenerationToggle)
    CONTROL(Toggle, spawnUnitsToggle)

    CONTROL(NumberField, numberOfPlayers_inputfield)
    CONTROL(Toggle, randomizedFactionToggle)  // each country for itself
    CONTROL(Button, randomCountries)
    CONTROL(Button, switchAI)
    CONTROL_ROWS(GeneratorPlayerRow, players)

    CONTROL(TextField, seed_inputfield)
    CONTROL(Button, reload)  // the settings as they were kept
    CONTROL(Button, generate)
    CONTROL(Label, comingWar)  // who will fight whom, or what is missing for a war

  public:
    static inline Handle<ScenarioGeneratorMenu> instance;

    void LoadScenarioGeneratorData();  // the kept settings
    void ChangeAmountOfPlayers();      // to what its field says
    void SetRandomCountryForAll();
    void SetAIForAll();
    void StartGenerationProcess_Button();
    void Leave() override;  // gives up the war that is being made, if there is one

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnShow() override;
    void OnHide() override;
    void OnFrame() override;

  private:
    void ApplyScenarioGeneratorData(const ScenarioGeneratorData& shown);
    void ApplyPlayersData(const std::vector<ScenarioGeneratorData::PlayerData>& entries);
    void RefreshPlayersSlotUI();
    void SetPlaysFirst(Symbol first);
    ScenarioGeneratorData CreateScenarioGeneratorDataFromUI() const;
    void SaveScenarioGeneratorData();
    QString FindProblem() const;  // why no war can be made of the settings
    bool AreWeGoodToStartGenerating() const;
    Routine CR_ChangeAmountOfPlayers();
    Routine CR_Generate(ScenarioGeneratorData settings);
    void StopGenerating();

    int32_t currentScenarioSeed_ = 0;
    RunningRoutine CR_changingAmount_, generating_;
    Handle<GenerationWindow> window_;
};
