// The fields of an event: its name, when it happens and on what conditions. The form is hidden while it has
// no event.
#pragma once

#include "core/world/scenario_events.h"
#include "editor/map/players/calendar.h"
#include "ui/value_row.h"

class EventForm : public Control {
    Q_OBJECT
    CONTROL(ValueRow, eventName_inputfield)
    CONTROL(ValueRow, group_dropdown)
    // When.
    CONTROL(ValueRow, checkType_dropdown)
    CONTROL(ValueRow, turn_inputfield)
    CONTROL(ValueRow, day_inputfield)
    CONTROL(ValueRow, month_inputfield)
    CONTROL(ValueRow, year_inputfield)
    CONTROL(ValueRow, posX_inputfield)
    CONTROL(ValueRow, posY_inputfield)
    CONTROL(Label, place)  // the town or terrain of the hex
    CONTROL(Dropdown, VPsToBeLost_dropdown)
    CONTROL(Button, addVPLoss_button)
    CONTROL(Button, removeVPLoss_button)
    CONTROL(ValueRow, player1check_dropdown)
    CONTROL(ValueRow, player2check_dropdown)
    CONTROL(ValueRow, unitID_inputfield)
    // If.
    CONTROL(ValueRow, _notBeforeTurn_inputfield)
    CONTROL(ValueRow, chance_inputfield)
    CONTROL(ValueRow, executions_inputfield)
    CONTROL(ValueRow, masterPlayer_dropdown)
    CONTROL(ValueRow, AIonlyEvent_toggle)
    CONTROL(ValueRow, humanOnlyEvent_toggle)
    CONTROL(ValueRow, historicalFocus_toggle)
    CONTROL(ValueRow, forceHumanApplyEvent_toggle)

  public:
    explicit EventForm(QObject* parent);
    void ListCountries();  // makes the list of countries that the form offers
    void Show(const std::shared_ptr<Event>& event);
    const std::shared_ptr<Event>& event() const { return event_; }

    std::function<void()> onChanged;  // called when a field has changed the event

  private:
    void BindEvent();
    void BindTrigger();
    void BindDate();
    void BindPlace();
    void BindTreaty();
    void BindConditions();
    void SetEventCheckType(CheckTypes type);
    void RefreshSelectedEventInfos();
    void ShowControls();  // shows the controls that the event's trigger needs
    void ShowValues();
    std::optional<QPoint> WrittenHex() const;
    void ShowPlace();
    void RefreshVPsToBeLostDropdown();
    void AddEventVPLosses();
    void RemoveEventVPLosses();
    template <typename Value>
    void Offer(ValueRow& row, const char* caption, const char* meaning, Value value);
    template <typename V>
    WrittenValue Number(V Event::*member, int64_t from, int64_t to, std::optional<int64_t> otherwise = {},
                        std::function<void()> warn = {});
    WrittenValue PartOfDate(DatePart part, int last);
    template <typename V>
    ChosenValue Country(V Event::*member);

    std::shared_ptr<Event> event_;
    std::vector<Symbol> countries_;
    std::vector<ValueRow*> values_;
};
