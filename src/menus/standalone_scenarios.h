// Single games on this device: every scenario that can be played, who plays its nations, and by which rules.
#pragma once

#include "menus/ironman.h"
#include "menus/menu_panel.h"
#include "menus/scenario_rows.h"
#include "menus/scenario_sheet.h"

#include <optional>

class StandaloneScenariosMenu : public MenuPanel {
    Q_OBJECT
    CONTROL(TextField, mapSearch_inputfield)
    CONTROL_ROWS(ScenarioRow, scenarios)
    CONTROL(Button, browse)  // the folder of the player's own maps
    CONTROL(Control, loadingScenarioPanel)

    // The chosen scenario
    CONTROL(ScenarioSheet, sheet)
    CONTROL_ROWS(NationRow, nations)
    CONTROL(Toggle, FFAToggle)
    CONTROL(Toggle, lockFileToggle)
    CONTROL(Toggle, offlineMultiplayerToggle)
    CONTROL(IronmanMark, ironman)
    CONTROL(Button, startButton)
    CONTROL(Button, watchButton)  // while nobody leads a nation

  public:
    static inline Handle<StandaloneScenariosMenu> instance;

    void ShowTakingTurns();  // for people who share this device
    void RefreshListOfMaps();
    void MapChoice(const QFileInfo& file);
    void ChooseNation(NationRow& nation);
    void ChangeConfiguration(NationRow& nation, bool isPerson);
    void ChangePlayerIncome(NationRow& nation, float tenths);
    void SetPlaysFirst(const Player& first);
    void Start2PlayersGame();

  protected:
    void OnCreate() override;
    void OnShow() override;

  private:
    void ShowChoice(bool isThere);
    void ListNations();
    void LeadOneNation();
    void RefreshStart();
    void SuggestTurns();
    Routine CR_LoadMap(QFileInfo file);
    Routine CR_CheckFiles();

    RunningRoutine CR_loadingMap_;
    std::optional<QFileInfo> selectedMap_;
    bool hasDecidedOnTurns_ = false;  // the player has moved the switch
};
