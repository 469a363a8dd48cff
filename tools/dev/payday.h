// A scenario whose events can be counted. In every round one raises each nation's income by one: where it has
// run twice or not at all, the income stays wrong for good. Others answer wars that people declare.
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

    // Prints the faults. `wars`: those that were declared and that the room knows of, as "Finland|Sweden".
    int CountFaults(const GameData& game, const std::set<QString>& wars) const;

  private:
    const QTemporaryDir folder_;
    std::unordered_map<Symbol, int> incomes_;  // before the war
};
