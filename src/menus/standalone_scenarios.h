// Single games on this device: every scenario that can be played, who plays its nations, and by which rules.
#pragma once

#include "menus/ironman.h"
#include "menus/menu_panel.h"
#include "menus/scenario_sheet.h"

#include <optional>

struct Player;

// A line of the list: a scenario, or the heading of a group.
class ScenarioRow : public QObject {
    Q_OBJECT
    CONTROL(Button, choose)
    CONTROL(Label, heading)
    CONTROL(Label, extent)  // how long it lasts and how many units it has
    CONTROL(Control, wonAllies)
    CONTROL(Control, wonAxis)
    Q_PROPERTY(QString picture MEMBER picture CONSTANT)
    Q_PROPERTY(bool isChosen READ isChosen WRITE SetChosen NOTIFY chosenChanged)

  public:
    QString picture;
    QFileInfo file;

    void Offer(const QFileInfo& scenario, const QString& name);
    bool isChosen() const { return isChosen_; }
    void SetChosen(bool isChosen);

  Q_SIGNALS:
    void chosenChanged();

  private:
    bool isChosen_ = false;
};

class NationRow : public QObject {
    Q_OBJECT
    CONTROL(Picture, flag)
    CONTROL(Label, country)
    CONTROL(Toggle, isPerson)
    CONTROL(Toggle, playsFirst)
    CONTROL(Slider, income)
    CONTROL(Label, incomeText)

  public:
    Player* player = nullptr;

    void Offer(Player& nation);  // as it is set up now
    void ShowIncome();
};

class StandaloneScenariosMenu : public MenuPanel {
    Q_OBJECT
    CONTROL(TextField, mapSearch_inputfield)
    CONTROL_ROWS(ScenarioRow, scenarios)
    CONTROL(Button, browse)  // the folder of the player's own maps
    CONTROL(Control, loadingScenarioPanel)

    // The chosen scenario
    CONTROL(ScenarioSheet, sheet)
    CONTROL_ROWS(NationRow, nations)
    CONTROL(Toggle, FFAToggle)
    CONTROL(Toggle, lockFileToggle)
    CONTROL(Toggle, offlineMultiplayerToggle)
    CONTROL(IronmanMark, ironman)
    CONTROL(Button, startButton)
    CONTROL(Button, watchButton)  // while nobody leads a nation

  public:
    static inline StandaloneScenariosMenu* instance = nullptr;

    void RefreshListOfMaps();
    void MapChoice(const QFileInfo& file);
    void ChangeConfiguration(NationRow& nation, bool isPerson);
    void ChangePlayerIncome(NationRow& nation, float tenths);
    void SetPlaysFirst(const Player& first);
    void Start2PlayersGame();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnDestroy() override;

  private:
    void List(const std::vector<QFileInfo>& files, const std::function<QString(const QFileInfo&)>& group,
              const std::function<QString(const QFileInfo&)>& name);
    void ShowChoice(bool isThere);
    void ListNations();
    void RefreshStart();
    void SuggestTurns();
    Routine CR_LoadMap(QFileInfo file);
    Routine CR_CheckFiles();

    RunningRoutine CR_loadingMap_;
    std::optional<QFileInfo> selectedMap_;
    bool hasDecidedOnTurns_ = false;  // the player has moved the switch
};

QString MapsFolder();  // of the player's own scenarios
