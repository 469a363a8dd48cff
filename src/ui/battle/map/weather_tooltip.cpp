/*
 * Fills a panel over the top bar's weather picture with one slot for the current turn and one for
 * each turn of the full forecast. Opening it clears the old slots, builds new ones from a local
 * list and then shows the panel.
 */
#include "ui/battle/map/weather_tooltip.h"

#include "core/persistence/game_data.h"
#include "core/settings/rules.h"
#include "core/world/map.h"
#include "core/world/weather.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/tutorial.h"
#include "ui/battle/top_bar.h"

static const InScene<WeatherTooltipGO> kWeatherTooltipGOInScene({Scene::Game},
                                                                {.creation = Creation::Overlays,
                                                                 .isHidden = true});

void WeatherSlotGO::Setup(const WeatherPredictionData& forecast) {
    const bool isNow = forecast.turnNumber == GameData::Instance().map->turnCount;
    image.SetPath(GetWeatherSprite(forecast));
    turnCount_text = isNow ? Translate("txt-current weather")
                           : Translate("txt-turn") + ' ' + QString::number(forecast.turnNumber);
    // Accuracy is given to four significant digits, so 87.456 reads 87.46; the current turn leaves
    // it blank.
    predictionAccuracy_text =
        isNow ? QString() : Percent(QString::number(double(forecast.predictionAccuracy), 'g', 4));
}

void WeatherTooltipGO::OnCreate() {
    OpenOver(Scenes::Root().Find<TopBar>()->weather_image, [this] { Open(); });
}

void WeatherTooltipGO::Open() {
    const Map& map = *GameData::Instance().map;
    std::vector<WeatherPredictionData> turns = map.GetWeatherPredictionData(ForecastType::FULL);
    turns.insert(turns.begin(), map.GetCurrentTurnWeatherPredictionData());
    const bool isOff = !Rules::now().weather || map.DisableWeather;
    slots_.Clear();
    for (WeatherPredictionData& turn : turns) {
        // With weather switched off by the rules or the map, only the local copies turn clear at
        // 100 percent. This has to come before Setup, which picks the sprite from them.
        if (isOff) {
            turn.actualWeather = turn.predictedWeather = WeatherType::CLEAR;
            turn.predictionAccuracy = 100;
        }
        slots_.Add([&](WeatherSlotGO& slot) { slot.Setup(turn); });
    }
    Show();
    Tutorial::PerformAction(TutorialActions::OPEN_FORECAST_WINDOW);
}
