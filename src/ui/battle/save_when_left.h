// Keeps the game when the player turns to another window, if that is wanted.
#pragma once

#include "host/component.h"

class SaveWhenLeft : public Component {
    Q_OBJECT

  protected:
    void OnFocus(bool has) override;
};
