// The window for all that belongs to a scenario but its map: the list of nations in their order of play, and
// beside it the chosen nation or the scenario itself.
#pragma once

#include "editor/map/players/nation_page.h"
#include "editor/map/players/scenario_page.h"
#include "menus/menu_panel.h"

class PlayerSlotMapEditor : public QObject {
    Q_OBJECT
    CONTROL(Button, playerSelection_button)
    CONTROL(Picture, flag)
    CONTROL(Label, place)
    CONTROL(Label, name)
    CONTROL(Label, faction)
    Q_PROPERTY(bool isComputer MEMBER isComputer CONSTANT)
    Q_PROPERTY(bool isPlayingFirst MEMBER isPlayingFirst CONSTANT)
    Q_PROPERTY(bool isChosen MEMBER isChosen CONSTANT)

  public:
    void Setup(const Player& nation, int order, bool chosen);

    bool isComputer = false;
    bool isPlayingFirst = false;
    bool isChosen = false;
};

class ScenarioSettings : public MenuPanel {
    Q_OBJECT
    CONTROL(Button, scenario_button)
    CONTROL_ROWS(PlayerSlotMapEditor, listOfPlayers)
    CONTROL(Button, addPlayer)
    CONTROL(Button, isMapReady)
    CONTROL(Label, error_Description)
    CONTROL(ScenarioPage, scenario)
    CONTROL(NationPage, nation)
    Q_PROPERTY(bool showsNation READ showsNation NOTIFY refreshed)

  public:
    static inline Handle<ScenarioSettings> instance;

    bool showsNation() const { return showsNation_; }
    void SelectPlayer(Player* player);  // null shows the scenario itself
    void AddNewPlayer();
    void CheckMapReadyToPlay();

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;
    void OnShow() override;

  private:
    void RefreshListOfPlayerSlots();

    bool showsNation_ = false;
};
