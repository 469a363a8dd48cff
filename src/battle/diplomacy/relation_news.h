// Tells people that relations between nations have changed: the person at a screen now, and all others
// concerned in their next turns. News is a text's key, or kept words (units/kept_words.h).
#pragma once

#include "base/symbol.h"

#include <QString>

#include <vector>

struct Player;

void TellRelation(const Player& player, const Player& other, const char* text);  // `text` is a key
// Tells peers, too. The second country may be empty. All people are told when `concerned` is empty.
void TellAll(Symbol country, Symbol other, const QString& news,
             const std::vector<const Player*>& concerned = {});
// The nations that make peace, and those still at war with one of them, who may have lost an ally in that
// war.
std::vector<const Player*> ConcernedByPeace(const std::vector<const Player*>& makers);
// Two new allies, their friends, and nations at war with only one of them. Those at war with both have read
// of these wars themselves.
std::vector<const Player*> ConcernedByAlliance(const std::vector<const Player*>& allies);

// Tells a player who changes sides which wars begin and end by that, and tells the enemies in these wars.
class ChangeOfWars {
  public:
    explicit ChangeOfWars(const Player& player);  // made before the change
    void LeaveOut(const Player& enemy);           // the war with this enemy is told elsewhere
    void Tell() const;                            // after the change, also to peers

  private:
    const Player& player_;
    std::vector<const Player*> enemies_;
};
