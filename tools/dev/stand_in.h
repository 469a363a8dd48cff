// Plays for a person by the computer's rules, while everybody else still sees a person. It writes down what
// happens to him between two of his turns without an order of his.
#pragma once

#include "base/ordered.h"
#include "base/symbol.h"
#include "played_game.h"
#include "ports/port.h"

#include <QStringList>

#include <memory>
#include <vector>

struct Player;
struct Tile;
struct Unit;

class StandIn {
  public:
    // Opens it as the menu does. So many of his units in a hundred get no orders in a turn; with 100 he only
    // ends his turns.
    StandIn(const QString& scenario, const QString& country, int idle = 0);

    void PlayRounds(int rounds);
    void StepThroughEvents();  // of all rounds that are still to come; nobody moves

    const std::vector<Surprise>& surprises() const { return surprises_; }
    const std::vector<int32_t>& incomes() const { return incomes_; }  // a round that he has played
    int32_t infantryPrice() const { return infantryPrice_; }          // before his first turn
    void PrintBattle() const;  // how often he was attacked, and what he has lost

  private:
    enum class Relation { None, War, Alliance };

    bool AwaitTurn();
    void PlayTurn();
    void LetStand();
    void GiveBackTheirTurn();
    void Remember();
    void Compare();
    void CompareRelations();
    void CompareTowns();
    void LookForIdleArms();
    Relation RelationTo(const Player& other) const;
    bool IsTold(const QStringList& names) const;
    void Note(Surprise surprise);  // with its date

    Player* person_ = nullptr;
    PortInstallations ports_;
    OrderedMap<Symbol, Relation> relations_;  // at the end of his turn
    std::vector<Tile*> towns_;                // that he held then
    std::vector<Surprise> surprises_;
    std::vector<int32_t> incomes_;
    int32_t infantryPrice_ = 0;
    const int idle_;
    struct Standing {
        std::weak_ptr<Unit> unit;
        uint8_t actionPoints, movementPoints;
    };
    std::vector<Standing> standing_;  // until his turn has passed
    std::vector<int> attacks_;        // of his enemies, between his turns
};
