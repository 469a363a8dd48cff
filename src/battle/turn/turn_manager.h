// The main loop of a battle: it passes the turn from nation to nation. A new round begins with the nation
// that opens rounds.
#pragma once

#include "host/component.h"

#include <optional>

class TurnManager : public Component {
    Q_OBJECT

  public:
    static inline Handle<TurnManager> instance;

    // A person ends the turn: why not now, or what to ask first.
    struct EndOfTurn {
        bool isRefused = false;
        QString text;  // empty for a refusal that needs no words
    };
    EndOfTurn AskEndOfTurn() const;
    void ButtonNextTurn();  // asks, then goes on
    // The player has confirmed: his units take the towns in which they stand and walk on, then his turn ends.
    void NextTurnConfirmation();
    bool isTurnEnding() const { return waypoints_.IsRunning(); }  // units still walk on
    // Ends the current player's turn. All other devices of a room do the same, without telling.
    void NextTurn();
    void PlayOn();  // the scenario has ended: nobody wins or loses any more

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    Routine CR_MoveUnitsWaypoints();
    RunningRoutine waypoints_;
};
