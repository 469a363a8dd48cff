// Who is told that nations stand otherwise to each other: whoever sits at a screen, and the people whom it
// concerns in their next turns.
#pragma once

#include <QString>

#include <vector>

struct Player;

void TellRelation(const Player& player, const Player& other, const char* text);  // a key
void TellFate(const Player& player, const QString& text);                        // of him alone

// Whoever changes sides is told whom he fights from now on, and so are the people among them.
class NewWars {
  public:
    explicit NewWars(const Player& player);  // before he does
    void Tell() const;                       // afterwards, also to peers

  private:
    const Player& player_;
    std::vector<const Player*> others_;  // whom he doesn't fight yet
};
