// The events of the map under edit: a list by country, and the chosen one as a sentence with everything that
// it is made of. The list's order is the order in which a battle looks at the events.
#pragma once

#include "editor/map/events/event_action_slot.h"
#include "editor/map/events/event_form.h"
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

    void Changed();  // the chosen event, by a control
    int selectedPlace() const;

    // Where an unfinished event is named, its name is a link, which leads to what it lacks.
    static QString NameWithLink(const Event& event);
    static void FollowLink(const QString& link);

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

    void FillRow(EventListSlotGO& row, int place);
    void LeadTo(const QString& question);  // to the control that answers it
    void LeadToAction(int action, const QString& word);
    bool AddActions(int most);  // rows that are missing; false once all are there
    Routine CR_AddActions();

    std::weak_ptr<Event> former_;  // comes back when the window does
    std::vector<Line> lines_;
    RunningRoutine adding_;
};
