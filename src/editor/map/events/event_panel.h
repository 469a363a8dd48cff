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
    CONTROL(ValueRow, eventName_inputfield)
    CONTROL(ValueRow, group_dropdown)
    // When
    CONTROL(ValueRow, checkType_dropdown)
    CONTROL(ValueRow, turn_inputfield)
    CONTROL(ValueRow, day_inputfield)
    CONTROL(ValueRow, month_inputfield)
    CONTROL(ValueRow, year_inputfield)
    CONTROL(ValueRow, posX_inputfield)
    CONTROL(ValueRow, posY_inputfield)
    CONTROL(Label, place)  // what lies there
    CONTROL(Dropdown, VPsToBeLost_dropdown)
    CONTROL(Button, addVPLoss_button)
    CONTROL(Button, removeVPLoss_button)
    CONTROL(ValueRow, player1check_dropdown)
    CONTROL(ValueRow, player2check_dropdown)
    CONTROL(ValueRow, unitID_inputfield)
    // If
    CONTROL(ValueRow, _notBeforeTurn_inputfield)
    CONTROL(ValueRow, chance_inputfield)
    CONTROL(ValueRow, executions_inputfield)
    CONTROL(ValueRow, masterPlayer_dropdown)
    CONTROL(ValueRow, AIonlyEvent_toggle)
    CONTROL(ValueRow, humanOnlyEvent_toggle)
    CONTROL(ValueRow, historicalFocus_toggle)
    CONTROL(ValueRow, forceHumanApplyEvent_toggle)
    // Then
    CONTROL_ROWS(EventActionSlotGO, actions)
    CONTROL(Button, addAction_button)
    Q_PROPERTY(int selectedPlace READ selectedPlace NOTIFY listed)

  public:
    static inline Handle<EventPanelGO> instance;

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

  private:
    struct Line {
        std::shared_ptr<Event> event;  // or a heading
        QString heading;
    };

    void ListCountries();
    void BindEvent();
    void BindTrigger();
    void BindDate();
    void BindPlace();
    void BindTreaty();
    void BindConditions();
    void SetEventCheckType(CheckTypes type);
    void ShowControls();  // those of the trigger
    void ShowValues();
    std::optional<QPoint> WrittenHex() const;
    void ShowPlace();
    template <typename Value>
    void Offer(ValueRow& row, const char* caption, const char* meaning, Value value);
    template <typename V>
    WrittenValue Number(V Event::*member, int64_t from, int64_t to, std::optional<int64_t> otherwise = {},
                        std::function<void()> warn = {});
    WrittenValue PartOfDate(DatePart part, int last);
    template <typename V>
    ChosenValue Country(V Event::*member);
    void FillRow(EventListSlotGO& row, int place);
    void LeadTo(const QString& question);  // to the control that answers it
    void LeadToAction(int action, const QString& word);
    bool AddActions(int most);  // rows that are missing; false once all are there
    Routine CR_AddActions();

    std::shared_ptr<Event> _selectedEvent;
    std::weak_ptr<Event> former_;  // comes back when the window does
    std::vector<Symbol> _availableScenariosCountries;
    std::vector<Line> lines_;
    std::vector<ValueRow*> values_;  // of the chosen event
    RunningRoutine adding_;
};
