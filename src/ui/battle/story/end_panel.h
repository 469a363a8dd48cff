// Tells the player how the scenario has ended for him, with the figures of all nations. During the battle it
// shows the figures alone.
#pragma once

#include "host/input_lock.h"
#include "ui/battle/nations/nation_table.h"

enum class GameOutcomes : int32_t;
struct Refusal;

class EndPanel : public LockingPanel {
    Q_OBJECT
    CONTROL(Label, victoryDefeat_Text)
    CONTROL(Label, endOfScenario_Text)
    CONTROL(Picture, flag)      // of the nation that has won or lost
    CONTROL(Label, award_Text)  // of a won campaign scenario
    CONTROL(Label, rank)        // of the campaign's commander
    CONTROL(Label, nextRank)    // how near the next rank is
    CONTROL(Slider, experience)
    CONTROL(Label, timePlayed_Text)
    CONTROL(NationTable, statistics)
    CONTROL(Button, charts)
    CONTROL(Button, closeEndOfGameMenu_button)
    CONTROL(Button, continue_Button)
    CONTROL(Button, mainMenu_Button)
    CONTROL(Button, nextScenarioChoice1_Button)
    CONTROL(Button, nextScenarioChoice2_Button)
    CONTROL(Button, nextFirstBattle)  // opens the next of the battles with which new players begin
    Q_PROPERTY(bool isVictory MEMBER isVictory_ NOTIFY told)
    Q_PROPERTY(bool isMapOfNext MEMBER isMapOfNext_ NOTIFY told)  // the map below is the next person's

  public:
    static inline Handle<EndPanel> instance;

    void GenerateEndOfGameStatistics(const QString& filter);  // sorted by this column
    void ShowStatsMidGame();
    void CloseEndOfGameStatsPanel();
    // `outcome` is that of the player at this device. Does nothing in a battle that has ended.
    void EndTheGame(GameOutcomes outcome, bool isForfeited = false);
    void ContinueFinishedGame();
    static Refusal AskForfeit();
    void Forfeit();

  Q_SIGNALS:
    void told();

  protected:
    void OnCreate() override;
    void OnLateFrame() override;

  private:
    static bool IsMapOfNext();
    void Tell(GameOutcomes outcome);
    void ShowRank(const Player& leader);
    void ClearTexts();
    void ManageNextScenarioButtons(GameOutcomes outcome);

    bool isVictory_ = false;
    bool isMapOfNext_ = false;
    bool isNew_ = false;
    bool isUnsaved_ = false;
};
