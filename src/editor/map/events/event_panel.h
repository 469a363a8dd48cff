// The events of the map under edit: a list by country, and the chosen one as a sentence with everything that
// it is made of. The list's order is the order in which a battle looks at the events.
#pragma once

#include "editor/map/events/event_action_slot.h"
#include "editor/map/players/calendar.h"
#include "host/controls/long_list.h"
#include "menus/menu_panel.h"

class EventListSlotGO : public LongListRow {
    Q_OBJECT
    CONTROL(Label, heading)  // such a row has nothing else
    CONTROL(Label, eventName_text)
    CONTROL(Label, trigger_text)
    CONTROL(Label, action_text)  // the first one's
    CONTROL(Control, warning_image)
    CONTROL(Button, select_button)
    CONTROL(Button, clone_button)
    CONTROL(Button, delete_button)
};

class EventPanelGO : public MenuPanel {
    Q_OBJECT
    CONTROL_LONG_LIST(EventListSlotGO, list)
    CONTROL(Label, empty)  // in place of the first event
    CONTROL(Label, hint)   // while none is chosen
    CONTROL(Button, addEvent_button)
    // The chosen event
    CONTROL(Control, _selectedEventStats)
    CONTROL(Label, sentence)
    CONTROL(TextField, eventName_inputfield)
    CONTROL(Dropdown, group_dropdown)
    // When
    CONTROL(Dropdown, checkType_dropdown)
    CONTROL(NumberField, turn_inputfield)
    CONTROL(NumberField, day_inputfield)
    CONTROL(NumberField, month_inputfield)
    CONTROL(NumberField, year_inputfield)
    CONTROL(NumberField, posX_inputfield)
    CONTROL(NumberField, posY_inputfield)
    CONTROL(Label, place)  // what lies there
    CONTROL(Dropdown, VPsToBeLost_dropdown)
    CONTROL(Button, addVPLoss_button)
    CONTROL(Button, removeVPLoss_button)
    CONTROL(Dropdown, player1check_dropdown)
    CONTROL(Dropdown, player2check_dropdown)
    CONTROL(NumberField, unitID_inputfield)
    // If
    CONTROL(NumberField, _notBeforeTurn_inputfield)
    CONTROL(NumberField, chance_inputfield)
    CONTROL(NumberField, executions_inputfield)
    CONTROL(Dropdown, masterPlayer_dropdown)
    CONTROL(Toggle, AIonlyEvent_toggle)
    CONTROL(Toggle, humanOnlyEvent_toggle)
    CONTROL(Toggle, historicalFocus_toggle)
    CONTROL(Toggle, forceHumanApplyEvent_toggle)
    // Then
    CONTROL_ROWS(EventActionSlotGO, actions)
    CONTROL(Button, addAction_button)
    Q_PROPERTY(int selectedPlace READ selectedPlace NOTIFY listed)

  public:
    static inline EventPanelGO* instance = nullptr;

    void Open() { Show(); }
    void Close() { Hide(); }
    void SelectEvent(const std::shared_ptr<Event>& event);
    void RefreshEventList();  // sorts the map's events
    void RefreshSelectedEventInfos();
    void RefreshActions();
    void RefreshVPsToBeLostDropdown();

    void AddEvent_Button();
    void CloneEvent_Button(const Event& event);
    void DeleteEvent_Button(const Event& event);
    void AddAction_Button();
    void AddEventVPLosses();
    void RemoveEventVPLosses();

    void Changed();  // the chosen event, by a control
    int selectedPlace() const;

  Q_SIGNALS:
    void listed();
    void chosen();          // another one
    void led(int action);   // it comes into sight
    void added(int place);  // the list shows where a new event stands

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override;

  private:
    struct Line {
        std::shared_ptr<Event> event;  // or a heading
        QString heading;
    };

    void ListCountries();
    void BindEvent();
    void BindTrigger();
    void BindConditions();
    void SetEventCheckType(CheckTypes type);
    void ShowControls();  // those of the trigger
    void ShowValues();
    void ShowPlace();
    void BindDatePart(NumberField& field, const char* tooltip, DatePart part, int last);
    void FillRow(EventListSlotGO& row, int place);
    void LeadTo(const QString& question);  // to the control that answers it
    void LeadToAction(int action, const QString& word);

    std::shared_ptr<Event> _selectedEvent;
    std::weak_ptr<Event> former_;  // comes back when the window does
    std::vector<Symbol> _availableScenariosCountries;
    std::vector<Line> lines_;
};
