// Tells people that relations between nations have changed: whoever sits at a screen now, and all whom it
// concerns in their next turns. News is a text's key, or kept words (units/kept_words.h).
#pragma once

#include "base/symbol.h"

#include <QString>

#include <vector>

struct Player;

void TellRelation(const Player& player, const Player& other, const char* text);  // a key
// Also to peers. The second country may be empty; where nobody is concerned, all people are.
void TellAll(Symbol country, Symbol other, const QString& news,
             const std::vector<const Player*>& concerned = {});
// Those who make peace, and whoever goes on fighting one of them: friends may be left alone.
std::vector<const Player*> ConcernedByPeace(const std::vector<const Player*>& makers);
// Two new allies, their friends, and the enemies of one: whoever fights both has heard of his war.
std::vector<const Player*> ConcernedByAlliance(const std::vector<const Player*>& allies);

// Tells a player who changes sides which wars begin and end for him, and tells the people against whom.
class ChangeOfWars {
  public:
    explicit ChangeOfWars(const Player& player);  // made before the change
    void LeaveOut(const Player& enemy);           // this war is told elsewhere
    void Tell() const;                            // afterwards, also to peers

  private:
    const Player& player_;
    std::vector<const Player*> enemies_;
};
