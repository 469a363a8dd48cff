/*
 * Shows the table of losses either at the end of a scenario or in the middle of a battle. Open is
 * reached through Shell::EndTheGame and adds the verdict, the scenario's text and the time played;
 * ShowStatsMidGame leaves these empty. Both fill the table through GenerateEndOfGameStatistics and
 * set the same three buttons, because the one panel serves both uses. The session's isOver is set
 * by Open and taken back only when the player goes on.
 */
#include "ui/battle/end_panel.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ports/shell.h"
#include "ports/sounds.h"
#include "ui/battle/end_statistics.h"
#include "ui/battle/game_menu.h"
#include "ui/battle/game_speed.h"
#include "ui/battle/graph_panel.h"
#include "ui/battle/ui_manager.h"

// It exists from the start of the scene, though hidden, so that instance and the port are there
// when the battle ends.
static const InScene<EndPanel> kInScene({Scene::Game}, {.creation = -5, .isHidden = true});

void EndPanel::OnCreate() {
    instance = this;
    Install(Shell::EndTheGame, [this](GameOutcomes outcome) { Open(outcome); });
    statistics.SetColumns(EndOfGameColumns());
    statistics.onHeading = [this](const QString& column) { GenerateEndOfGameStatistics(column); };
    Localize(charts, "btn-visualize data");
    charts.onClick = [] {
        Sounds::PlayUISound("Click");
        GraphPanelGO::instance->ManageGraphPanel();
    };
    closeEndOfGameMenu_button.onClick = [this] { CloseEndOfGameStatsPanel(); };
    Localize(continue_Button, "btn-continue");
    continue_Button.onClick = [this] {
        GameData::Instance().gameFinishedButContinue = true;  // nobody wins or loses any more
        Session::now().isOver = false;
        Hide();
    };
    Localize(mainMenu_Button, "btn-quit main menu");
    mainMenu_Button.onClick = [] { GameMenu::instance->GoToMainMenu(); };
}

void EndPanel::OnDestroy() {
    instance = nullptr;
}

void EndPanel::GenerateEndOfGameStatistics(const QString& filter) {
    // The ratios follow the losses of the moment, so they are worked out before each filling.
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        player->ratio = RatioOfLosses(*player);
    }
    statistics.Fill(
        [](const Player& player) { return LocalizationManager::GetLocalizedCountry(player.Country.text()); });
    // The direction lies in UIManager and turns with each call, whatever the column: a second
    // click on a heading reverses the order. When Sort refuses the filter, the table is ordered by
    // Country, and the direction turns all the same.
    bool& isAscending = UIManager::instance->_ascending;
    if (!statistics.Sort(filter, isAscending)) statistics.Sort("Country", true);
    isAscending = !isAscending;
}

void EndPanel::ShowStatsMidGame() {
    for (Label* text : {&timePlayed_Text, &endOfScenario_Text, &victoryDefeat_Text}) *text = QString();
    // The menu closes first, which sets the clock to 1, so the toggle after it pauses. In the
    // opposite order the battle would run on behind the table.
    GameMenu::instance->ManageInGameMenu();
    GameSpeed::instance->PauseUnpause();
    closeEndOfGameMenu_button.SetVisible(true);
    mainMenu_Button.SetVisible(false);
    continue_Button.SetVisible(false);
    GenerateEndOfGameStatistics({});
    Show();
}

void EndPanel::CloseEndOfGameStatsPanel() {
    Sounds::PlayUISound("Click");
    Hide();
    // PauseUnpause is a toggle: without this check, closing the panel over a running battle would
    // stop it.
    if (Clock::TimeScale() == 0) GameSpeed::instance->PauseUnpause();
}

void EndPanel::Open(GameOutcomes outcome) {
    const Session& session = Session::now();
    const Map& map = *GameData::Instance().map;
    const Player* reader = session.humanPlayer ? session.humanPlayer : session.currPlayer;
    Session::now().isOver = true;
    isVictory_ = outcome == GameOutcomes::VICTORY;
    victoryDefeat_Text = LocalizationManager::Translate(isVictory_ ? "txt-victory" : "txt-defeat");
    // The player's own text goes before the map's. Without a reader it stays empty, and the map's
    // is taken.
    const QString own = !reader      ? QString()
                        : isVictory_ ? reader->ScenarioVictoryText
                                     : reader->ScenarioDefeatText;
    const QString& common = isVictory_ ? map.ScenarioVictoryText : map.ScenarioDefeatText;
    endOfScenario_Text = Markup::Escape(own.isEmpty() ? common : own);
    const int minutes = int(map.timePlayed / 60000);
    // 7,500,000 ms are 125 minutes and give "2:05"; the minutes are padded to two digits.
    timePlayed_Text = LocalizationManager::Translate("txt-time complete scenario") +
                      QString("%1:%2").arg(minutes / 60).arg(minutes % 60, 2, 10, QChar('0'));
    // At the end the panel can't simply be closed: the player either goes on, which clears isOver,
    // or leaves.
    closeEndOfGameMenu_button.SetVisible(false);
    mainMenu_Button.SetVisible(true);
    continue_Button.SetVisible(true);
    GenerateEndOfGameStatistics({});
    Show();
}
