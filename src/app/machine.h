// What only the machine can do for the game: its screen, clipboard and browser.
#pragma once

#include "ports/port.h"

class GameWindow;

// Installs these ports while it lives.
class Machine {
  public:
    explicit Machine(GameWindow& window);

  private:
    void InstallDesktop(GameWindow& window);
    void InstallScreen(GameWindow& window);

    PortInstallations ports_;
};
