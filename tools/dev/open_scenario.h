// The battles that tools measure, photograph and play.
#pragma once

#include "core/opening.h"

#include <QString>

#include <functional>
#include <memory>

struct GameData;

// The file of a packaged scenario, or whatever lies at that path. Throws when there is neither.
QString FindScenario(const QString& name);

// Opens the scenario's battle. A person plays `nation`, given by its country, and has the first turn. When it
// is empty, the scenario says who plays which nation.
void OpenScenario(const QString& name, const QString& nation = {});
inline const QString kNobody = "nobody";  // as the nation: computers play alone

// Opens a game that was read. `prepare` may change it before anybody sees it.
void OpenGame(const std::shared_ptr<GameData>& game, Opening opening,
              const std::function<void(GameData&)>& prepare = {});
void LetComputersPlay(GameData& game);
