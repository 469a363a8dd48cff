// Plays for a person by the computer's rules, while all other nations still see a person. It writes down what
// happens to the person between two of his turns without an order of his.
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
    // Opens the scenario as the menu does. `idle`: so many of the person's units in a hundred get no orders
    // in a turn; with 100 he only ends his turns.
    StandIn(const QString& scenario, const QString& country, int idle = 0);

    void PlayRounds(int rounds);
    void StepThroughEvents();  // runs the events of all rounds to come; nobody moves

    const std::vector<Surprise>& surprises() const { return surprises_; }
    const std::vector<int32_t>& incomes() const { return incomes_; }  // one for each round that was played
    int32_t infantryPrice() const { return infantryPrice_; }          // before the person's first turn
    void PrintBattle() const;  // how often the person was attacked, and what he has lost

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
    void Note(Surprise surprise);  // adds the date

    Player* person_ = nullptr;
    PortInstallations ports_;
    OrderedMap<Symbol, Relation> relations_;  // at the end of the person's last turn
    std::vector<Tile*> towns_;                // that the person held at the end of his last turn
    std::vector<Surprise> surprises_;
    std::vector<int32_t> incomes_;
    int32_t infantryPrice_ = 0;
    const int idle_;
    struct Standing {
        std::weak_ptr<Unit> unit;
        uint8_t actionPoints, movementPoints;
    };
    std::vector<Standing> standing_;  // units that get no orders, until the person's turn has passed
    std::vector<int> attacks_;        // how often enemies attacked the person between two of his turns
};
