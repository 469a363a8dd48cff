/*
 * Keeps the battle's top line up to date by looking at the game on each frame instead of being
 * told of changes. OnCreate sets the tooltips and what the buttons do; OnFrame then compares the
 * nation, its economy and the round with what it showed last, and rewrites a group when its values
 * differ. IsEconomySeen decides whether the treasury may be read, and FingerprintOf stands in for
 * the many values behind the figures. Nothing is refreshed while no nation has the turn.
 */
#include "ui/battle/top_bar.h"

#include "board/tile_go.h"
#include "core/display_utils.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/key_hint.h"
#include "core/settings/player_settings.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "core/world/weather.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/game/game_speed.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/turn_played.h"
#include "ui/sound_panel.h"
#include "ui/with_click.h"

static const InScene<TopBar> kTopBarInScene({Scene::Game}, {.creation = Creation::Panels});

namespace {

// Whether the treasury of the nation whose turn it is may be shown: not that of another side.
bool IsEconomySeen() {
    const Seats& seats = Seats::now();
    const Player& current = *Turn::now().currPlayer;
    // In a real-time room the local player's own alliance flag decides, and without a local player
    // the treasury stays hidden.
    if (Peers::IsRealtimeMultiplayer()) {
        const Player* local = GameData::Instance().TryFindLocalPlayer();
        return local && local->isAlliedWithCurrentPlayer;
    }
    // With no person seated here nothing is withheld.
    if (!seats.here()) return true;
    // Computer nations of the default faction don't count as friends of one another or of a person
    // there. If both the person and a computer have that faction, the factions are equal, yet the
    // computer's treasury stays hidden; on the person's own turn it is shown, since he is no
    // computer.
    const bool isIndifferent = current.IsComputer && current.Faction == Player::DEFAULT_FACTION;
    return current.Faction == seats.here()->Faction && !isIndifferent;
}

// A hash that changes with all that money, income and manpower depend on: the army, the towns, their state,
// the policies.
size_t FingerprintOf(const Player& player) {
    // Each step feeds the hash so far into the next. A value that ReadIncome or ReadManpower comes
    // to depend on belongs in here too, or the bar keeps the old figure until something else
    // changes.
    size_t print = qHashMulti(0, player.MoneyAmount, player.ManpowerAvailable, player.FixedIncome,
                              player.BonusIncome, player.BonusManpower, player.IncomeModifier,
                              player.IsAtWar(), GameData::Instance().map->turnCount);
    for (const auto& policy : player.ListActivePolicies) print = qHashMulti(print, int(policy->Type));
    for (const auto& unit : player.ListOfUnits) {
        print = qHashMulti(print, unit->ID, unit->Cost, unit->manpowerCost, unit->IsReserve);
    }
    for (const Tile* town : Towns::now().victoryPoints) {
        const Tile& tile = *town;
        // Owners are compared by address, so the function needs the game's own Player and not a
        // copy. A town taken or lost changes the hash, because its index joins or leaves it.
        if (tile.ownerPlayer == &player) print = qHashMulti(print, tile.index, tile.NumberOfTurnsAtLowProd);
    }
    return print;
}

// Game speed: 7 Days per turn
QString Pace(int days) {
    return Captioned(Translate("txt-game speed"), Counted("txt-number of days per turn", days));
}

}  // namespace

QString GetWeatherSprite(const WeatherPredictionData& forecast) {
    // The order counts: a forecast without any accuracy shows as unpredictable, whatever weather
    // it names. Of the rest, only BAD gets a picture of rain or snow, and snow needs both a winter
    // date and a map that allows it. BAD in winter on a map without snow gives rain.
    if (forecast.predictionAccuracy <= 0) return "UI/Weather/Unpredictable";
    if (forecast.predictedWeather != WeatherType::BAD) return "UI/Weather/Clear";
    const bool isSnow = Map::IsDateWinter(forecast.date) && GameData::Instance().map->AllowSnowInWinter;
    return isSnow ? "UI/Weather/Snow" : "UI/Weather/Rain";
}

void TopBar::OnCreate() {
    LocalizeTooltip(currentPlayerFlag_image, "tooltip-current player");
    LocalizeTooltip(playerMoneyAmount_Text, "tooltip-money amount");
    LocalizeTooltip(manpower_Text, "tooltip-available manpower");
    LocalizeTooltip(numberOfVP_Text, "tooltip-vps info");
    LocalizeTooltip(coreUnit_Text, "tooltip-core units info");
    const int days = GameData::Instance().map->NumberOfDaysThatGoesByPerTurn;
    // The lambda holds its own copy of the days, as the local variable is gone by the time the
    // tooltip is asked for.
    LocalizeTooltip(date, [days] { return Translate("tooltip-date") + '\n' + Pace(days); });
    LocalizeTooltip(turn, "tooltip-turns");
    LocalizeTooltip(menu, "tooltip-settings button");
    ExplainWithKey(slower, "kbd-time slow down", &PlayerSettings::TimeSlowDown);
    ExplainWithKey(pause, "kbd-pause game", &PlayerSettings::PauseGame);
    ExplainWithKey(faster, "kbd-time speed up", &PlayerSettings::TimeSpeedUp);

    slower.onClick = [] { GameSpeed::instance->SlowDown(); };
    pause.onClick = [] { GameSpeed::instance->PauseUnpause(); };
    faster.onClick = [] { GameSpeed::instance->SpeedUp(); };
    menu.onClick = [] {
        PanelBar::instance->CloseAll();  // the menu lies on an empty table
        Sounds::PlayUISound("Click");
        GameMenu::instance->ManageInGameMenu();
    };
    LocalizeTooltip(sound, "txt-sound tracks");
    sound.onClick = WithClick([] {
        auto* panel = Scenes::Root().Find<SoundPanel>();
        panel->SetShown(!panel->shown());
    });
    for (Button* button : {&slower, &pause, &faster}) button->SetVisible(!Peers::IsRealtimeMultiplayer());
    coreUnit_Text.SetVisible(GameData::Instance().map->IsCampaign);
}

void TopBar::OnFrame() {
    const Player* const player = Turn::now().currPlayer;
    // What follows reads the current player without a check, IsEconomySeen included, so this test
    // has to stay in front.
    if (!player) return;
    if (nation_.IsNew(player->Country)) {
        currentPlayerFlag_image.SetPath("Flags/" + player->Country.text());
        nation = Markup::Escape(LocalizedCountry(player->Country.text()));
    }
    // The player is part of the comparison, so a new nation is drawn even if its figures hash
    // alike. So is the right to see them, which can change while the figures stay the same.
    if (economy_.IsNew(player, IsEconomySeen(), FingerprintOf(*player))) ShowEconomy(*player);
    const Towns& towns = Towns::now();
    numberOfVP_Text.SetVisible(towns.majorVPsAmount > 0);
    numberOfVP_Text = QString("%1 / %2").arg(Turn::now().majorTownsHeld).arg(towns.majorVPsAmount);
    const Map& map = *GameData::Instance().map;
    // TurnPlayed can change while turnCount doesn't. In a battle of 20 turns the count reaches 21,
    // and once the session is over TurnPlayed falls back to 20; comparing the count alone would
    // leave 21 on the bar.
    if (round_.IsNew(map.turnCount, TurnPlayed(), map.NumberOfTurnsToWin, Turn::now().isBadWeather)) {
        ShowTurnNumberAndDate();
        RefreshTurnWeatherUI();
    }
}

void TopBar::ShowEconomy(const Player& player) {
    const bool isSeen = IsEconomySeen();
    playerMoneyAmount_Text = isSeen ? QString::number(player.MoneyAmount) : "???";
    const int32_t income = ReadIncome(player).net;
    // A negative number brings its own sign, so only the plus is added: 40 gives "(+40)", 0 gives
    // "(+0)" and -15 gives "(-15)".
    playerIncomePerTurn_text = (income >= 0 ? "(+" : "(") + QString::number(income) + ')';
    manpower_Text.SetVisible(Rules::now().manpower);
    manpower_Text = isSeen ? Utils::GetManpowerForUI(ReadManpower(player).available) : "???";
    // The core units are those of the person seated here, not of the nation whose turn it is.
    const Player* const person = Seats::now().here();
    coreUnit_Text.SetVisible(GameData::Instance().map->IsCampaign &&
                             (isSeen || !Peers::IsRealtimeMultiplayer()));
    if (!GameData::Instance().map->IsCampaign || !person) return;
    coreUnit_Text =
        QString("%1/%2").arg(person->CountCurrCoreUnits()).arg(Utils::GetMaxCoreUnitsNumber(*person));
}

void TopBar::ShowTurnNumberAndDate() {
    const Map& map = *GameData::Instance().map;
    date = LocalizedDate(map.Date);
    // A limit of 0 means that there is none, and the turn stands alone: "12" instead of "12 / 20".
    turn = Translate("txt-turn") + ' ' + QString::number(TurnPlayed()) +
           (map.NumberOfTurnsToWin > 0 ? " / " + QString::number(map.NumberOfTurnsToWin) : QString());
}

void TopBar::RefreshTurnWeatherUI() {
    // This is a copy, so the clear weather set below for battles without weather never reaches the
    // map's own forecast. Full accuracy and CLEAR together lead GetWeatherSprite to the clear
    // picture.
    WeatherPredictionData weather = GameData::Instance().map->GetCurrentTurnWeatherPredictionData();
    if (!Rules::now().weather || GameData::Instance().map->DisableWeather) {
        weather.predictionAccuracy = 100;
        weather.actualWeather = weather.predictedWeather = WeatherType::CLEAR;
    }
    weather_image.SetPath(GetWeatherSprite(weather));
    LocalizeTooltip(weather_image, Turn::now().isBadWeather ? "tooltip-bad weather info" : "tooltip-weather");
}
