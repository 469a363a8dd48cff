// What the menus tell of the scenario that is loaded, before it begins.
#pragma once

#include "host/controls/controls.h"

#include <QFileInfo>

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
    void Clear();

  private:
    void Describe(const QFileInfo& file);  // the game in memory, which was read from it
};

// Reads a scenario into memory. What was there before goes, unless this fails.
void LoadScenario(const QFileInfo& file);
