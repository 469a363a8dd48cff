// A new campaign: country, front and year, then its first scenario is ready.
#pragma once

#include "menus/campaign_starts.h"
#include "menus/ironman.h"
#include "menus/menu_panel.h"
#include "menus/scenario_sheet.h"

// One of several choices, such as a year.
class ChoiceRow : public QObject {
    Q_OBJECT
    CONTROL(Toggle, toggle)
    CONTROL(Picture, flag)
    CONTROL(Label, note)  // tells that a new player does well to begin there

  public:
    QString value;
};

class CampaignMenu : public MenuPanel {
    Q_OBJECT
    CONTROL_ROWS(ChoiceRow, countries_Toggles)
    CONTROL_ROWS(ChoiceRow, fronts_Toggles)
    CONTROL_ROWS(ChoiceRow, dates_Toggles)
    CONTROL(Control, loading)
    CONTROL(ScenarioSheet, sheet)
    CONTROL(IronmanMark, ironman)
    CONTROL(Button, startCampaignButton)

  public:
    static inline Handle<CampaignMenu> instance;

    void SelectCountry_Toggle(const QString& country);
    void SelectFront_Toggle(const QString& front);
    void SelectDate_Toggle(const QString& year);
    void StartNewCampaign();

  protected:
    void OnCreate() override;
    void OnShow() override;

  private:
    void Choose(const CampaignChoice& choice);
    void ShowScenario(bool isThere);
    Routine Load(QFileInfo scenario);

    CampaignChoice choice_;
    RunningRoutine loading_;
};
