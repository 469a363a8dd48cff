// Saves the game whenever the player leaves it for another game, the menu or for good, and, if his settings
// say so, when he turns to another window. Each game has a save of its own for that.
#pragma once

#include "host/component.h"

class SaveWhenLeft : public Component {
    Q_OBJECT

  public:
    // Writes the game and the settings, then calls `leave`. Asks first when something can't be written.
    // Without a battle it just leaves. `taken` is the save of the game for which this one is left.
    static void Leave(std::function<void()> leave, const QString& taken = {});
    static void Quit();
    // Whether the turn of a game by turns has gone on to another device: it isn't saved here any more.
    static bool HasEndedTurn();

  protected:
    void OnCreate() override;
    void OnFocus(bool has) override;
    void OnQuit() override;

  private:
    static inline Handle<SaveWhenLeft> instance_;
    bool isQuitting_ = false;  // the game is saved as far as that was possible
};
