// The research timeline: one family of units, in the years in which they were made. It shows what the nation
// knows, what it works on and what it could begin.
#pragma once

#include "base/symbol.h"
#include "host/clock.h"
#include "host/input_lock.h"
#include "ui/battle/store/unit_families.h"
#include "ui/battle/units/unit_figures.h"
#include "ui/battle/units/unit_panels.h"

class ResearchUnitSlot : public QObject {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Label, unitName_text)
    CONTROL(Label, progress_text)
    CONTROL(Button, button)
    CONTROL(Slider, progress_slider)
    Q_PROPERTY(State state MEMBER state NOTIFY changed)

  public:
    enum State { Known, UnderWay, Open, Locked };  // Locked: older units come first
    Q_ENUM(State)

    UnitPortrait* portrait() { return &portrait_; }
    void Setup(const std::shared_ptr<Unit>& shown);
    void Refresh();  // reads the unit's state for the current player

    std::shared_ptr<Unit> unit;  // of the catalogue
    State state = Locked;

  Q_SIGNALS:
    void changed();

  private:
    UnitPortrait portrait_{this};
};

class ResearchYear : public QObject {
    Q_OBJECT
    CONTROL(Label, year)
    CONTROL_ROWS(ResearchUnitSlot, units)
    Q_PROPERTY(bool isNow MEMBER isNow CONSTANT)

  public:
    bool isNow = false;
};

class ResearchMenu : public LockingPanel {
    Q_OBJECT
    CONTROL(Label, numberOfResearchPoints)
    CONTROL(UnitFamilies, families)
    CONTROL_ROWS(ResearchYear, years)
    CONTROL(Button, close)
    // The unit that the pointer or the keyboard is on
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Label, unitName)
    CONTROL(Label, cost)
    CONTROL(Label, researchTime)  // in turns
    CONTROL(Label, doneBy)        // the month in which the research would end
    CONTROL(Label, obstacle)      // why the research can't begin
    CONTROL(Button, decide)
    CONTROL(Button, cancel)  // a button of its own, so that the second click on "research" doesn't cancel it
    CONTROL_ROWS(UnitFigure, figures)
    CONTROL(FigureColumns, compared)  // the unit beside the one that the nation has for its work so far
    Q_PROPERTY(QObject* shownSlot READ shownSlot NOTIFY refreshed)
    // Columns: this year's, and that of the unit which is shown first.
    Q_PROPERTY(int thisYear MEMBER thisYear_ NOTIFY refreshed)
    Q_PROPERTY(int firstShownYear MEMBER firstShownYear_ NOTIFY refreshed)

  public:
    static inline Handle<ResearchMenu> instance;

    void ManageTechTreePanel();  // opens or closes it
    void SelectFilter(Symbol filterName);
    Symbol SelectedFilter() const { return _selectedFilter; }
    QObject* shownSlot() const { return shownSlot_; }
    UnitPortrait* portrait() { return &portrait_; }

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

  private:
    bool CanOpenTechTree() const;
    void SetupUnitsHeader();
    void CreateTimeline();
    void AddSlot(ResearchYear& year, const std::shared_ptr<Unit>& unit);
    void RefreshAllSlots();
    void ShowUnit(ResearchUnitSlot& slot);
    void SelectResearch(const std::shared_ptr<Unit>& unit);
    void Cancel(const std::shared_ptr<Unit>& unit);

    Symbol _selectedFilter = "FilterInfantry";
    ResearchUnitSlot* shownSlot_ = nullptr;
    Stopwatch sinceStart_;  // since research was last begun
    int thisYear_ = 0;
    int firstShownYear_ = 0;
    UnitPortrait portrait_{this};
};
