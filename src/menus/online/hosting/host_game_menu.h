// Hosts a game, by turns or for people who play at the same time: a scenario, a map or a saved game, who
// plays its nations, and who may join.
#pragma once

#include "menus/online/online_screen.h"
#include "menus/scenario_rows.h"
#include "menus/scenario_sheet.h"

class HostGameMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(TextField, search_inputfield)
    CONTROL(Button, browse)  // the folder of the player's own maps
    CONTROL_ROWS(ScenarioRow, scenarios)
    CONTROL(Control, scenarioLoadingIndicator)

    // The chosen game
    CONTROL(ScenarioSheet, sheet)
    CONTROL_ROWS(NationRow, nations)
    CONTROL(TextField, description_inputfield)
    CONTROL(PasswordInputfieldUI, password_inputfield)
    CONTROL(Button, hostPBEMgame_button)
    CONTROL(Button, hostRealtimeGame_button)

  public:
    void ShowSave(const QFileInfo& save);  // chooses it, and lists no other
    void RefreshScenariosList();
    void SelectScenario(const QFileInfo& file);
    void ChangeConfiguration(NationRow& nation, bool isPerson);
    void SetIncomeModifier(NationRow& nation, float tenths);
    void SetPlaysFirst(const Player& first);
    void RefreshStartGameButtonState();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

  private:
    void PrepareForm();
    void AddSaves();
    void ListNations();
    Routine CR_LoadMap(QFileInfo file);
    Later<void> UploadGameData();

    RunningRoutine CR_loadingMap_;
    std::optional<QFileInfo> selectedMap_;
    bool isHostingGame_ = false;
};
