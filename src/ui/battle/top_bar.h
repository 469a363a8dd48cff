// The line at the upper edge of the battle: who plays, what the nation has, date and weather, pace and menu.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

struct WeatherPredictionData;

class TopBar : public Component {
    Q_OBJECT
    CONTROL(Picture, currentPlayerFlag_image)
    CONTROL(Label, nation)
    CONTROL(Label, playerMoneyAmount_Text)
    CONTROL(Label, playerIncomePerTurn_text)
    CONTROL(Label, manpower_Text)
    CONTROL(Label, numberOfVP_Text)
    CONTROL(Label, coreUnit_Text)
    CONTROL(Label, date)
    CONTROL(Label, turn)
    CONTROL(Picture, weather_image)
    CONTROL(Button, slower)
    CONTROL(Button, pause)
    CONTROL(Button, faster)
    CONTROL(Button, sound)
    CONTROL(Button, menu)

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;

  private:
    void RefreshCurrentPlayerFlag();
    void RefreshMoneyAmountUI();
    void RefreshIncomePerTurnUI();
    void RefreshManpower();
    void RefreshCoreUnits();
    void UpdateVPtext();
    void ShowTurnNumberAndDate();
    void RefreshTurnWeatherUI();
};

QString GetWeatherSprite(const WeatherPredictionData& forecast);  // its path
