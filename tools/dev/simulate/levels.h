// Computer players of several levels in one game, so that a change of the opponent can be told from luck.
#pragma once

#include <QString>

#include <utility>
#include <vector>

struct Player;

class Levels {
  public:
    // "Axis=hard,Japan=easy,*=normal": the first side or nation that fits counts. Throws on unknown levels.
    explicit Levels(const QString& text);
    void Apply() const;  // to the game that was just opened

  private:
    int LevelOf(const Player& player) const;  // 0: no level is given for the player

    std::vector<std::pair<QString, int>> levels_;
};
