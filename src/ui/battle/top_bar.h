// The line at the upper edge of the battle: who plays, what the nation has, date and weather, pace and menu.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"
#include "ui/glance.h"

struct Player;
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
    void OnFrame() override;

  private:
    void ShowEconomy(const Player& player);
    void ShowTurnNumberAndDate();
    void RefreshTurnWeatherUI();

    Glance nation_;
    Glance economy_;
    Glance round_;
};

QString GetWeatherSprite(const WeatherPredictionData& forecast);  // the path of the forecast's picture
