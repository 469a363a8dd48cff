// The weather of this turn and what the forecast says of the next ones.
#pragma once

#include "host/controls/controls.h"
#include "ui/battle/hover_panel.h"

struct WeatherPredictionData;

class WeatherSlotGO : public QObject {
    Q_OBJECT
    CONTROL(Picture, image)
    CONTROL(Label, predictionAccuracy_text)
    CONTROL(Label, turnCount_text)

  public:
    void Setup(const WeatherPredictionData& forecast);
};

class WeatherTooltipGO : public HoverPanel {
    Q_OBJECT
    CONTROL_ROWS(WeatherSlotGO, slots_)

  protected:
    void OnCreate() override;

  private:
    void Open();
};
