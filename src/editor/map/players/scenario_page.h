// What belongs to the scenario under edit as a whole: its calendar, rules, goals, weather, texts and
// campaign.
#pragma once

#include "ui/value_row.h"

// A goal that one side can reach, and which side that is.
class GoalRow : public QObject {
    Q_OBJECT
    CONTROL(ValueRow, amount)
    CONTROL(Dropdown, faction)

  public:
    using QObject::QObject;
};

class ScenarioPage : public QObject {
    Q_OBJECT
    CONTROL(Dropdown, tabs)
    CONTROL_ROWS(ValueRow, calendar)
    CONTROL_ROWS(ValueRow, rules)
    CONTROL(ValueRow, turnLimit)
    CONTROL_ROWS(GoalRow, goals)
    CONTROL_ROWS(ValueRow, weather)
    CONTROL_ROWS(ValueRow, forecast)
    CONTROL_ROWS(ValueRow, months)
    CONTROL(ValueRow, scenarioName)
    CONTROL_ROWS(ValueRow, texts)
    CONTROL(ValueRow, isCampaign)
    CONTROL_ROWS(ValueRow, campaign)
    CONTROL_ROWS(ValueRow, nextMaps)

  public:
    explicit ScenarioPage(QObject* parent);
    void Show();

  private:
    void OfferCalendarAndRules();
    void OfferGoals();
    void OfferWeather();
    void OfferTexts();
    void OfferCampaign();
};
