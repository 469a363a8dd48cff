// A scenario that is chosen in a menu, with what the menus tell of it before it begins. It is set up beside
// the running game, whose place it takes only with the battle.
#pragma once

#include "host/controls/controls.h"

#include <QFileInfo>

#include <memory>

struct GameData;
struct Player;

class ScenarioSheet : public QObject {
    Q_OBJECT
    CONTROL(Picture, map_Image)
    CONTROL(Label, scenarioName_Text)
    CONTROL(Label, date)
    CONTROL(Label, turns)  // how long it lasts
    CONTROL(Label, mapSizeText)
    CONTROL(Label, description)

  public:
    using QObject::QObject;

    bool Load(const QFileInfo& file);  // and describes it; the player is told when it can't be read
    void Brief(const Player* reader);  // for a nation that a person leads; none before one is chosen
    void Clear();
    const std::shared_ptr<GameData>& game() const { return game_; }  // none before one is chosen

  private:
    void Describe(const QFileInfo& file);

    std::shared_ptr<GameData> game_;
};

// Throws for a scenario that nobody could play.
std::shared_ptr<GameData> ReadScenario(const QFileInfo& file);
