// One action of the event that is edited: what it does, and the controls that this needs.
#pragma once

#include "core/world/scenario_events.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/value_row.h"

class EventActionSlotGO : public QObject {
    Q_OBJECT
    CONTROL(ValueRow, actionType_dropdown)
    CONTROL(ValueRow, playerTarget1_dropdown)
    CONTROL(ValueRow, playerTarget2_dropdown)
    CONTROL(ValueRow, season_dropdown)
    CONTROL(ValueRow, tiles_dropdown)
    CONTROL(Picture, tile_image)
    CONTROL(ValueRow, allCountries_dropdown)
    CONTROL(ValueRow, moneyAmount_inputfield)
    CONTROL(ValueRow, HQpoints_inputfield)
    CONTROL(ValueRow, targetFaction_inputfield)
    CONTROL(ValueRow, targetIdeology_inputfield)
    CONTROL(ValueRow, targetCountryChange_inputfield)
    CONTROL(ValueRow, textMessage_inputfield)
    CONTROL(ValueRow, cityName_inputfield)
    CONTROL(ValueRow, posX_inputfield)
    CONTROL(ValueRow, posY_inputfield)
    CONTROL(Label, place)  // the town or terrain of the hex
    CONTROL(Label, hint)   // warns that nobody could take a town on this hex
    CONTROL(ValueRow, unitLevel_inputfield)
    CONTROL(ValueRow, playerIndex_inputfield)
    CONTROL(ValueRow, checkOriginalOwner_toggle)
    CONTROL(Button, unit_button)  // carries the unit's name
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Button, clone_button)
    CONTROL(Button, delete_button)

  public:
    // Can be called again for another action: to make new controls takes long.
    void Setup(const std::shared_ptr<Event>& event, const std::shared_ptr<EventAction>& action);
    void RefreshDropdownsOptions();
    void RefreshPossibilities();
    void RefreshAllValues();
    void ShowHint();  // to be called when another action may have changed the terrain of the hex
    const std::shared_ptr<EventAction>& GetEventAction() const { return _eventAction; }

    void SetActionType(ActionTypes type);
    void SetUnit();  // opens the store, where the author picks the unit
    void OnBoughtUnit();
    void CloneAction_Button();
    void DeleteAction_Button();

    UnitPortrait* portrait() { return &portrait_; }
    Control* Find(const QString& word);  // the control that answers a question, see describe_event.h

  private:
    void OfferLists();
    void OfferTexts();
    void OfferNumbers();
    void BindButtons();
    template <typename Value>
    void Offer(ValueRow& row, const char* caption, const char* meaning, Value value);
    ChosenValue Nation(Symbol EventAction::*member);
    void ShowPlace();
    void Changed();  // the action has changed

    std::shared_ptr<Event> _event;
    std::shared_ptr<EventAction> _eventAction;
    std::vector<ActionTypes> types_;
    std::vector<Symbol> tiles_;
    std::vector<ValueRow*> values_, unfilled_;  // rows that get their choices when they are first shown
    UnitPortrait portrait_{this};
};
