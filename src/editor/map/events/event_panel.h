// The events of the map under edit: a list by country, and the chosen event as a sentence with all its parts.
// In a battle events are checked in the order of this list.
#pragma once

#include "editor/map/events/event_action_slot.h"
#include "editor/map/events/event_form.h"
#include "host/controls/long_list.h"
#include "menus/menu_panel.h"

class EventListSlotGO : public LongListRow {
    Q_OBJECT
    CONTROL(Label, heading)  // only in rows that are headings
    CONTROL(Label, eventName_text)
    CONTROL(Label, trigger_text)
    CONTROL(Label, action_text)  // the event's first action
    CONTROL(Control, warning_image)
    CONTROL(Button, select_button)
    CONTROL(Button, clone_button)
    CONTROL(Button, delete_button)
};

class EventPanelGO : public MenuPanel {
    Q_OBJECT
    CONTROL_LONG_LIST(EventListSlotGO, list)
    CONTROL(Label, empty)  // shown before there is any event
    CONTROL(Label, hint)   // shown while no event is chosen
    CONTROL(Button, addEvent_button)
    // The chosen event.
    CONTROL(EventForm, form)
    CONTROL(Label, sentence)
    CONTROL_ROWS(EventActionSlotGO, actions)
    CONTROL(Button, addAction_button)
    Q_PROPERTY(int selectedPlace READ selectedPlace NOTIFY listed)

  public:
    static inline Handle<EventPanelGO> instance;

    void Open() { Show(); }
    void Close() { Hide(); }
    void SelectEvent(const std::shared_ptr<Event>& event);
    void RefreshEventList();  // sorts the map's events
    void RefreshActions();

    void AddEvent_Button();
    void CloneEvent_Button(const Event& event);
    void DeleteEvent_Button(const Event& event);
    void AddAction_Button();

    void Changed();  // a control has changed the chosen event
    int selectedPlace() const;

    // The event's name as a link to what it lacks, for texts that speak of an unfinished event.
    static QString NameWithLink(const Event& event);
    static void FollowLink(const QString& link);

  Q_SIGNALS:
    void listed();
    void chosen();          // another event was chosen
    void led(int action);   // brings the action into sight
    void added(int place);  // brings the new event into sight in the list

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

  private:
    struct Line {
        std::shared_ptr<Event> event;  // or a heading
        QString heading;
    };

    void FillRow(EventListSlotGO& row, int place);
    void LeadTo(const QString& question);  // to the control that answers the question
    void LeadToAction(int action, const QString& word);
    bool AddActions(int most);  // adds up to `most` missing rows; false once all are there
    Routine CR_AddActions();

    std::weak_ptr<Event> former_;  // the event that is chosen again when the window opens again
    std::vector<Line> lines_;
    RunningRoutine adding_;
};
