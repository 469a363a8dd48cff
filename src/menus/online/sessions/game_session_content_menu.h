// The seats of a game that waits for players.
#pragma once

#include "menus/online/online_screen.h"
#include "menus/online/sessions/seat_row.h"

class GameSessionContentMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(Label, scenario_text)
    CONTROL(Label, description_text)
    CONTROL(Label, mods_text)
    CONTROL(UsernameToProfile, host)
    CONTROL_ROWS(GameContentSlotUI, seats)
    CONTROL(Button, deleteGame_button)
    CONTROL(Button, close_button)

  public:
    // Fetches the session first if its record isn't given.
    void OpenWithSessionId(QUuid id, QString password = {},
                           std::optional<ServerDTOs::GameSessionDetails> session = {});
    void Renew();  // others may have taken seats since
    // The seats as this list has them, which nobody has asked for. If the game isn't open any more, its sheet
    // closes; unlike Renew, this never leads the player to the war.
    void ShowNews(const std::vector<ServerDTOs::GameSessionDetails>& openGames);
    bool isLookedAt() const { return shown() || isFetching_; }

  protected:
    void OnCreate() override;

  private:
    using Seat = ServerDTOs::PlayerSlotItem;

    void ShowSession();
    void SetupSlots();
    void OnClick_JoinSlot(const Seat& seat);
    Later<void> JoinSlotAsync(Seat seat);
    void Act(std::function<Later<bool>()> action);
    void OnClick_DeleteGame();

    QUuid currentSessionId_;
    QString currentSessionPassword_;
    ServerDTOs::GameSessionDetails currentSession_;
    bool isPerformingAction_ = false;
    bool isFetching_ = false;
};
