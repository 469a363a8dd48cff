/*
 * Lets the author list, choose, edit, copy and delete the events of a map. SelectEvent puts an
 * event into the form, and RefreshActions fits the action rows to it, the first ones at once and
 * the rest over later frames. A new choice and an edit in the form both end in Changed, which
 * rewrites the sentence and calls RefreshEventList. That sorts the map's own events and builds
 * lines_, from which FillRow fills the list. What is chosen is recorded in form.event(), which is
 * null while nothing is.
 */
#include "editor/map/events/event_panel.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "editor/map/editor_button.h"
#include "editor/map/events/describe_event.h"
#include "editor/map/hand.h"
#include "editor/map/players/readiness.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

#include <QCollator>

static const InScene<EventPanelGO> kEventPanelGOInScene({Scene::MapEditor}, {.isHidden = true});
static const EditorButton kEventsButton({.place = 20,
                                         .icon = "lightning",
                                         .caption = "txt-events",
                                         .tooltip = "tooltip-edit events",
                                         .panel = [] { return EventPanelGO::instance; }});

namespace {

// An empty group and the text "None" both count as no country, so ready events of either kind
// share one heading at the end of the list.
bool HasGroup(const Event& event) {
    return !event.Group.isEmpty() && event.Group != "None";
}

// Unfinished events come first, then those of each country, then all others.
void SortEvents(std::vector<std::shared_ptr<Event>>& events) {
    const QCollator collator(LocalizationManager::GetCultureInfo());
    using Key = std::tuple<bool, bool, QCollatorSortKey, QCollatorSortKey>;
    std::vector<std::pair<Key, std::shared_ptr<Event>>> sorted;
    for (const auto& event : events) {
        // False sorts before true, so an unready event leads with (false, ...), a ready one with a
        // country with (true, false, ...) and a ready one without with (true, true, ...).
        sorted.emplace_back(Key(event->IsEventReady(false), !HasGroup(*event), collator.sortKey(event->Group),
                                collator.sortKey(event->Name)),
                            event);
    }
    // Events with equal keys keep their order, so repeated sorting does not shuffle the map's
    // list.
    std::stable_sort(sorted.begin(), sorted.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (size_t i = 0; i < events.size(); ++i) events[i] = sorted[i].second;
}

}  // namespace

// --- The window

void EventPanelGO::OnCreate() {
    instance = this;
    Localize(empty, "info-no events");
    Localize(hint, "info-choose event");
    Localize(addEvent_button, "btn-add event");
    Localize(addAction_button, "btn-add action");
    LocalizeTooltip(addEvent_button, "tooltip-add event");
    LocalizeTooltip(addAction_button, "tooltip-add action");
    addEvent_button.onClick = [this] { AddEvent_Button(); };
    addAction_button.onClick = [this] { AddAction_Button(); };
    list.fill = [this](EventListSlotGO& row, int place) { FillRow(row, place); };
    sentence.onLink = [this](const QString& question) { LeadTo(question); };
    form.onChanged = [this] { Changed(); };
    for (Control* control : std::initializer_list<Control*>{&sentence, &addAction_button})
        control->setParent(&form);  // hidden while the form is
}

void EventPanelGO::OnShow() {
    MenuPanel::OnShow();
    form.ListCountries();
    const auto former = former_.lock();
    const auto& events = TheMap().Events;
    // The former event is chosen again only if this map still has it. The search also catches an
    // event that was removed but is still held elsewhere.
    SelectEvent(std::find(events.begin(), events.end(), former) == events.end() ? nullptr : former);
}

void EventPanelGO::OnHide() {
    // Must be read before form.Show(nullptr) lets the event go.
    former_ = form.event();
    form.Show(nullptr);
    adding_.Stop();
    actions.Clear();
    Q_EMIT listed();
    MenuPanel::OnHide();
}

// Null chooses nothing. The list is rebuilt on the way, through RefreshActions and Changed, so a
// caller that has just altered the map's events needs no refresh of its own.
void EventPanelGO::SelectEvent(const std::shared_ptr<Event>& event) {
    if (TextField::IsTyping()) LeaveOpenField();  // the field's text belongs to the last event
    form.Show(event);
    hint.SetVisible(!event);
    RefreshActions();
    Q_EMIT chosen();
}

// --- The list

void EventPanelGO::RefreshEventList() {
    auto& events = TheMap().Events;
    SortEvents(events);
    lines_.clear();
    // A heading goes in wherever it differs from that of the event before, which relies on the
    // sorting above. Two unready events and three of one country give 1 + 2 + 1 + 3 = 7 lines, so
    // a place in the list is not an index into Events.
    QString heading;
    for (const auto& event : events) {
        const QString wanted = !event->IsEventReady(false) ? Translate("txt-events need set up")
                               : HasGroup(*event)          ? LocalizedCountry(event->Group)
                                                           : LocalizedCountry("None");
        if (wanted != heading) lines_.push_back({nullptr, heading = wanted});
        lines_.push_back({event, {}});
    }
    empty.SetVisible(events.empty());
    list.SetLength(int(lines_.size()));
    Q_EMIT listed();
}

void EventPanelGO::FillRow(EventListSlotGO& row, int place) {
    const auto& [event, heading] = lines_[size_t(place)];
    row.heading = Markup::Escape(heading);
    for (Control* control :
         std::initializer_list<Control*>{&row.eventName_text, &row.trigger_text, &row.action_text,
                                         &row.select_button, &row.clone_button, &row.delete_button}) {
        control->SetVisible(event != nullptr);
    }
    row.warning_image.SetVisible(event && !WillHappen(*event));
    if (!event) return;
    row.eventName_text = Markup::Escape(event->Name);
    row.trigger_text = Markup::Escape(DescribeTriggerInBrief(*event));
    const auto& actions = event->EventActions;
    row.action_text =
        actions.empty() ? QString() : Markup::Escape(Markup::ToPlain(DescribeAction(*actions.front(), 0)));
    row.select_button.SetTooltip("<b>" + Markup::Escape(event->Name) + "</b>\n" +
                                 Markup::Escape(Markup::ToPlain(DescribeEvent(*event))));
    LocalizeTooltip(row.warning_image, "tooltip-event wrong setup");
    LocalizeTooltip(row.clone_button, "tooltip-duplicate event");
    LocalizeTooltip(row.delete_button, "tooltip-delete event");
    // The handlers hold their own shared_ptr, because lines_ is cleared at each refresh and a
    // reference into it would dangle.
    row.select_button.onClick = WithClick([this, event = event] { SelectEvent(event); });
    row.clone_button.onClick = [this, event = event] { CloneEvent_Button(*event); };
    row.delete_button.onClick = [this, event = event] { DeleteEvent_Button(*event); };
}

int EventPanelGO::selectedPlace() const {
    const auto found = std::find_if(lines_.begin(), lines_.end(), [&](const Line& line) {
        // Headings have a null event, so without the first test the first heading would match
        // while nothing is chosen.
        return line.event && line.event == form.event();
    });
    return found == lines_.end() ? -1 : int(found - lines_.begin());
}

void EventPanelGO::AddEvent_Button() {
    Sounds::PlayUISound("Click");
    const auto event = Event::New(TheMap().GetNewEventID());
    TheMap().Events.push_back(event);
    // This rebuilds lines_, so the new event is found below at its sorted place.
    SelectEvent(nullptr);
    const auto line =
        std::find_if(lines_.begin(), lines_.end(), [&](const Line& one) { return one.event == event; });
    const int place = int(line - lines_.begin());
    list.ScrollTo(place);
    Q_EMIT added(place);
    // A press of Return then opens the new event.
    CallLater("LeadToEvent", 0, [this, place] {
        if (auto* row = static_cast<EventListSlotGO*>(list.Find(place))) row->select_button.SetFocused(true);
    });
}

void EventPanelGO::CloneEvent_Button(const Event& event) {
    Sounds::PlayUISound("Click");
    TheMap().Events.push_back(event.Clone());
    RefreshEventList();
}

void EventPanelGO::DeleteEvent_Button(const Event& event) {
    Sounds::PlayUISound("Click");
    TheMap().RemoveEvent(event.ID);
    // Comes after the removal because it rebuilds the list from the map. It also ends the choice
    // of any other event.
    SelectEvent(nullptr);
}

// --- The chosen event

void EventPanelGO::Changed() {
    if (form.event()) sentence = DescribeEvent(*form.event());
    for (int place = 0; place < actions.size(); ++place) actions[place].ShowHint();
    // An edit may have altered the readiness, group or name by which the list is sorted.
    RefreshEventList();
}

// Rows are added in order, so actions.size() is the index of the next action without a row. With
// `most` at zero or less nothing is added, but the result still tells whether rows are missing. An
// event must be chosen.
bool EventPanelGO::AddActions(int most) {
    const auto& all = form.event()->EventActions;
    for (; most > 0 && size_t(actions.size()) < all.size(); --most) {
        const auto& action = all[size_t(actions.size())];
        actions.Add([&](EventActionSlotGO& row) { row.Setup(form.event(), action); });
    }
    return size_t(actions.size()) < all.size();
}

Routine EventPanelGO::CR_AddActions() {
    constexpr int kInAFrame = 4;
    do co_await NextFrame();
    while (AddActions(kInAFrame));
}

// The last event's rows are used again. Rows out of sight are added in the next frames: an event of a great
// war has a hundred actions.
void EventPanelGO::RefreshActions() {
    constexpr int kInSight = 12;
    // The routine reads form.event() in each frame, so it must not run on once that is null, nor
    // beside a second routine.
    adding_.Stop();
    const int count = form.event() ? int(form.event()->EventActions.size()) : 0;
    while (actions.size() > count) actions.RemoveAt(actions.size() - 1);
    for (int place = 0; place < actions.size(); ++place)
        actions[place].Setup(form.event(), form.event()->EventActions[size_t(place)]);
    // With 30 actions and no rows yet, 12 are added now and the other 18 at 4 a frame, in 5
    // frames. With 20 rows used again, 12 - 20 = -8 adds none and the routine brings the last 10
    // in 3 frames.
    if (count > 0 && AddActions(kInSight - actions.size())) adding_ = StartRoutine(CR_AddActions());
    Changed();
}

void EventPanelGO::AddAction_Button() {
    Sounds::PlayUISound("Click");
    const auto action = EventAction::New();
    const Player* player =
        HasGroup(*form.event()) ? GameData::Instance().TryFindPlayerByCountry(form.event()->Group) : nullptr;
    if (player) {
        action->TargetPlayerName1 = player->Name;
        action->UnitCountry = player->Country;
    }
    form.event()->EventActions.push_back(action);
    RefreshActions();
    LeadToAction(int(form.event()->EventActions.size()) - 1, "action");
}

// First the screen brings the action's row into sight, then it makes the controls, of which one gets the
// keyboard.
void EventPanelGO::LeadToAction(int action, const QString& word) {
    // Makes the rows up to this one without waiting for the routine: for action 29 with 12 rows
    // there, 29 + 1 - 12 = 18.
    AddActions(action + 1 - actions.size());
    // Asked again when each delayed call runs, since another choice may have removed the row by
    // then.
    const auto isThere = [this, action] { return action < actions.size(); };
    CallLater("ShowAction", 0, [this, action, isThere] {
        if (isThere()) Q_EMIT led(action);
    });
    CallLater("LeadToAction", 0.1f, [this, action, word, isThere] {
        if (isThere()) actions[action].Find(word)->SetFocused(true);
    });
}

// The link's text must stay equal to the one that FollowLink builds for its comparison.
QString EventPanelGO::NameWithLink(const Event& event) {
    return QString("<link=event %1><u>%2</u></link>").arg(event.ID).arg(Markup::Escape(event.Name));
}

void EventPanelGO::FollowLink(const QString& link) {
    const auto& events = TheMap().Events;
    const auto found =
        std::ranges::find_if(events, [&](auto& event) { return link == QString("event %1").arg(event->ID); });
    if (found == events.end()) return;
    // Opening may choose the former event again, so the wanted one is chosen after it. The click
    // on the sentence's first link then ends in LeadTo.
    instance->Open();
    instance->SelectEvent(*found);
    instance->sentence.ClickLink(0);
}

// Two words name a control and an action's index: "action 2" leads to the "action" control of the
// third row. A negative index turns huge as size_t and fails the test. Otherwise "add" leads to
// the add button and anything else to the check type.
void EventPanelGO::LeadTo(const QString& question) {
    const QStringList words = question.split(' ');
    const int place = words.value(1).toInt();
    if (words.size() == 2 && size_t(place) < form.event()->EventActions.size())
        return LeadToAction(place, words[0]);
    Control& control =
        words[0] == "add" ? static_cast<Control&>(addAction_button) : *form.checkType_dropdown.control();
    control.SetFocused(true);
}
