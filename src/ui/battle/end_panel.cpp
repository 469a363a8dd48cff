#include "ui/battle/end_panel.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ports/shell.h"
#include "ui/battle/game_menu.h"

static const InScene<EndPanel> kInScene({Scene::Game}, {.creation = -5, .isHidden = true});

void EndPanel::OnCreate() {
    Install(Shell::EndTheGame, [this](GameOutcomes outcome) { Open(outcome); });
    Localize(closeEndOfGameMenu_button, "btn-continue");
    closeEndOfGameMenu_button.onClick = [this] {
        GameData::Instance().gameFinishedButContinue = true;  // nobody wins or loses any more
        Session::now().isOver = false;
        Hide();
    };
    Localize(mainMenu_Button, "btn-quit main menu");
    mainMenu_Button.onClick = [] { GameMenu::instance->GoToMainMenu(); };
}

void EndPanel::Open(GameOutcomes outcome) {
    const Session& session = Session::now();
    const Map& map = *GameData::Instance().map;
    const Player* reader = session.humanPlayer ? session.humanPlayer : session.currPlayer;
    Session::now().isOver = true;
    isVictory_ = outcome == GameOutcomes::VICTORY;
    victoryDefeat_Text = LocalizationManager::Translate(isVictory_ ? "txt-victory" : "txt-defeat");
    const QString own = !reader      ? QString()
                        : isVictory_ ? reader->ScenarioVictoryText
                                     : reader->ScenarioDefeatText;
    const QString& common = isVictory_ ? map.ScenarioVictoryText : map.ScenarioDefeatText;
    endOfScenario_Text = Markup::Escape(own.isEmpty() ? common : own);
    const int minutes = int(map.timePlayed / 60000);
    timePlayed_Text = LocalizationManager::Translate("txt-time complete scenario") +
                      QString("%1:%2").arg(minutes / 60).arg(minutes % 60, 2, 10, QChar('0'));
    Show();
}
