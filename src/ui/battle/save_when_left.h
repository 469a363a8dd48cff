// Keeps the game when the player turns to another window, if that is wanted, and whenever the program ends.
#pragma once

#include "host/component.h"

class SaveWhenLeft : public Component {
    Q_OBJECT

  public:
    static void Save();  // in one file, so that the autosaves of earlier rounds stay

  protected:
    void OnFocus(bool has) override;
    void OnQuit() override;
};
