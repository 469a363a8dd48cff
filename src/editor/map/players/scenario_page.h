// What belongs to the scenario under edit as a whole: its calendar, rules, goals, weather, texts and
// campaign.
#pragma once

#include "editor/map/setting_rows.h"

// A goal that one side can reach, and which side that is.
class GoalRow : public QObject {
    Q_OBJECT
    CONTROL(NumberRow, amount)
    CONTROL(Dropdown, faction)

  public:
    using QObject::QObject;
};

class ScenarioPage : public QObject {
    Q_OBJECT
    CONTROL(Dropdown, tabs)
    CONTROL_ROWS(NumberRow, calendar)
    CONTROL_ROWS(SwitchRow, rules)
    CONTROL(NumberRow, turnLimit)
    CONTROL_ROWS(GoalRow, goals)
    CONTROL_ROWS(SwitchRow, weather)
    CONTROL_ROWS(NumberRow, forecast)
    CONTROL_ROWS(NumberRow, months)
    CONTROL(TextRow, scenarioName)
    CONTROL_ROWS(TextRow, texts)
    CONTROL(SwitchRow, isCampaign)
    CONTROL_ROWS(NumberRow, campaign)
    CONTROL_ROWS(TextRow, nextMaps)

  public:
    explicit ScenarioPage(QObject* parent);
    void Show();
};
