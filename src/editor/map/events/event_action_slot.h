// One action of the event that is edited: what it does, and the controls that this needs.
#pragma once

#include "core/world/scenario_events.h"
#include "host/controls/controls.h"
#include "host/controls/form_fields.h"
#include "ui/battle/unit_panels.h"

class EventActionSlotGO : public QObject {
    Q_OBJECT
    CONTROL(Dropdown, actionType_dropdown)
    CONTROL(Dropdown, playerTarget1_dropdown)
    CONTROL(Dropdown, playerTarget2_dropdown)
    CONTROL(Dropdown, season_dropdown)
    CONTROL(Dropdown, tiles_dropdown)
    CONTROL(Picture, tile_image)
    CONTROL(Dropdown, allCountries_dropdown)
    CONTROL(NumberField, moneyAmount_inputfield)
    CONTROL(NumberField, HQpoints_inputfield)
    CONTROL(TextField, targetFaction_inputfield)
    CONTROL(TextField, targetIdeology_inputfield)
    CONTROL(TextField, targetCountryChange_inputfield)
    CONTROL(TextField, textMessage_inputfield)
    CONTROL(TextField, cityName_inputfield)
    CONTROL(NumberField, posX_inputfield)
    CONTROL(NumberField, posY_inputfield)
    CONTROL(Label, place)  // what lies there
    CONTROL(NumberField, unitLevel_inputfield)
    CONTROL(NumberField, playerIndex_inputfield)
    CONTROL(Toggle, checkOriginalOwner_toggle)
    CONTROL(Button, unit_button)  // carries the unit's name
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Button, clone_button)
    CONTROL(Button, delete_button)

  public:
    void Setup(const std::shared_ptr<Event>& event, const std::shared_ptr<EventAction>& action);
    void RefreshDropdownsOptions();
    void RefreshPossibilities();
    void RefreshAllValues();
    const std::shared_ptr<EventAction>& GetEventAction() const { return _eventAction; }

    void SetActionType(ActionTypes type);
    void SetUnit();  // in the store
    void OnBoughtUnit();
    void CloneAction_Button();
    void DeleteAction_Button();

    UnitPortrait* portrait() { return &portrait_; }
    Control* Find(const QString& word);  // the control that answers a question, see describe_event.h

  private:
    void BindLists();
    void BindFields();
    void Changed();  // the action

    std::shared_ptr<Event> _event;
    std::shared_ptr<EventAction> _eventAction;
    std::vector<ActionTypes> types_;
    std::vector<Symbol> tiles_;
    UnitPortrait portrait_{this};
};
