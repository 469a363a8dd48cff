// Keys become orders here, and Escape closes what lies open. The panels themselves are components beside this
// one.
#pragma once

#include "host/component.h"
#include "i18n/game_languages.h"

class UIManager : public Component {
    Q_OBJECT

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void RenameUnits();
    void ReadKeys();
    void Escape();

    GameLanguages language_{};  // of the units' names
};
