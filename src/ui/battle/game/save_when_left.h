// Keeps the game whenever the player leaves it: for another game, the menu or his day's work, and, if that is
// wanted, for another window. Each game has a save of its own for that.
#pragma once

#include "host/component.h"

class SaveWhenLeft : public Component {
    Q_OBJECT

  public:
    // Writes the game and the settings, then leaves. Asks first whether to, when something can't be written.
    // Without a battle it just leaves. `taken` is the save of the game for which this one is left.
    static void Leave(std::function<void()> leave, const QString& taken = {});
    static void Quit();
    // Of a game by turns, which goes on at another device: nothing is kept here.
    static bool HasEndedTurn();

  protected:
    void OnCreate() override;
    void OnFocus(bool has) override;
    void OnQuit() override;

  private:
    static inline Handle<SaveWhenLeft> instance_;
    bool isQuitting_ = false;  // what could be written is written
};
