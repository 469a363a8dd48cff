// A scenario whose events can be counted. In every round they pay each nation one more: whoever has had them
// twice, or lacks some, earns too much or too little for good. Others answer wars that people declare.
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

    // Prints them. `wars`: "Finland|Sweden" was declared, and all have heard it.
    int CountFaults(const GameData& game, const std::set<QString>& wars) const;

  private:
    const QTemporaryDir folder_;
    std::unordered_map<Symbol, int> incomes_;  // before the war
};
