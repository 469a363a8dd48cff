// What only the machine can do for the game: its screen, clipboard and browser.
#pragma once

class GameWindow;

// Installs it while it lives.
class Machine {
  public:
    explicit Machine(GameWindow& window);
    ~Machine();
    Machine(const Machine&) = delete;
    Machine& operator=(const Machine&) = delete;
};
