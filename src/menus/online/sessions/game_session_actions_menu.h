// What the player can do in a game that is under way.
#pragma once

#include "menus/online/online_screen.h"
#include "menus/online/sessions/seat_row.h"

class GameSessionActionsMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(Label, scenario_text)
    CONTROL(Label, description_text)
    CONTROL(Label, turn_text)
    CONTROL_ROWS(GameContentSlotUI, seats)
    CONTROL(Button, playTurn_button)
    CONTROL(Button, leave_button)
    CONTROL(Button, forfeit_button)
    CONTROL(Button, deleteGame_button)
    CONTROL(Button, close_button)  // where the sheet covers the list

  public:
    void OpenForGameSession(const ServerDTOs::GameSessionDetails& session);
    void RefreshButtonsInteractivity(const ServerDTOs::GameSessionDetails& session);

  protected:
    void OnCreate() override;
    void OnHide() override;

  private:
    Later<void> PlayTurn();
    void Act(std::function<Later<bool>(QUuid session)> action);  // closes the screen when it has worked
    void OnActionPerformed();

    ServerDTOs::GameSessionDetails session_;
    bool isPerformingAction_ = false;
};
