// The scenario of ./dev storm, whose events can be counted. In every round an event raises each nation's
// income by one: when it has run twice or not at all, the income stays wrong for good. Other events answer
// wars that people declare.
#pragma once

#include "base/symbol.h"

#include <QTemporaryDir>

#include <set>
#include <unordered_map>

struct GameData;

class Payday {
  public:
    explicit Payday(const QString& scenario);
    QString path() const { return folder_.filePath("Payday.sav"); }

    // Prints the faults. `wars`: the declared wars that the room knows of, such as "Finland|Sweden".
    int CountFaults(const GameData& game, const std::set<QString>& wars) const;

  private:
    const QTemporaryDir folder_;
    std::unordered_map<Symbol, int> incomes_;  // of each nation, before the war
};
