#include "editor/map/events/event_panel.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/editor_button.h"
#include "editor/map/events/describe_event.h"
#include "editor/map/hand.h"
#include "editor/map/players/nation_list.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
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

bool HasGroup(const Event& event) {
    return !event.Group.isEmpty() && event.Group != "None";
}

bool UsesTownList(const Event& event) {
    return event.IsWill() || event.CheckType == CheckTypes::VPS_LOSSES ||
           event.CheckType == CheckTypes::VPS_LOSSES_ONE_OF;
}

// What needs work comes first, then the events of each country, then all others.
void SortEvents(std::vector<std::shared_ptr<Event>>& events) {
    const QCollator collator(LocalizationManager::GetCultureInfo());
    using Key = std::tuple<bool, bool, QCollatorSortKey, QCollatorSortKey>;
    std::vector<std::pair<Key, std::shared_ptr<Event>>> sorted;
    for (const auto& event : events) {
        sorted.emplace_back(Key(event->IsEventReady(false), !HasGroup(*event), collator.sortKey(event->Group),
                                collator.sortKey(event->Name)),
                            event);
    }
    std::stable_sort(sorted.begin(), sorted.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (size_t i = 0; i < events.size(); ++i) events[i] = sorted[i].second;
}

constexpr int kLastTurn = std::numeric_limits<int16_t>::max();

void WarnOfHex() {
    Dialogs::ShowMessage(Translate("error-tile does not exist"), 2);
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
    BindEvent();
    BindTrigger();
    BindConditions();

    for (Control* control :
         std::initializer_list<Control*>{&sentence, &place, &VPsToBeLost_dropdown, &addVPLoss_button,
                                         &removeVPLoss_button, &addAction_button})
        control->setParent(&_selectedEventStats);  // in sight only with it
}

void EventPanelGO::OnShow() {
    MenuPanel::OnShow();
    ListCountries();
    const auto former = former_.lock();
    const auto& events = TheMap().Events;
    SelectEvent(std::find(events.begin(), events.end(), former) == events.end() ? nullptr : former);
}

// Those of the players, and what events still name.
void EventPanelGO::ListCountries() {
    auto& countries = _availableScenariosCountries;
    countries = {"None"};
    const auto add = [&](Symbol country) {
        if (!country.isEmpty() && std::find(countries.begin(), countries.end(), country) == countries.end())
            countries.push_back(country);
    };
    for (const auto& player : GameData::Instance().listOfPlayers) add(player->Country);
    for (const auto& event : TheMap().Events) {
        add(event->Group);
        add(event->MasterPlayer);
    }
}

void EventPanelGO::OnHide() {
    former_ = std::exchange(_selectedEvent, nullptr);
    _selectedEventStats.SetVisible(false);
    adding_.Stop();
    actions.Clear();
    Q_EMIT listed();
    MenuPanel::OnHide();
}

void EventPanelGO::SelectEvent(const std::shared_ptr<Event>& event) {
    if (TextField::IsTyping()) LeaveOpenField();  // what was written belongs to the event before
    _selectedEvent = event;
    _selectedEventStats.SetVisible(event != nullptr);
    hint.SetVisible(!event);
    RefreshSelectedEventInfos();
    RefreshActions();
    Q_EMIT chosen();
}

// --- The list

void EventPanelGO::RefreshEventList() {
    auto& events = TheMap().Events;
    SortEvents(events);
    lines_.clear();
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
    row.warning_image.SetVisible(event && !event->IsEventReady(true));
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
    row.select_button.onClick = WithClick([this, event = event] { SelectEvent(event); });
    row.clone_button.onClick = [this, event = event] { CloneEvent_Button(*event); };
    row.delete_button.onClick = [this, event = event] { DeleteEvent_Button(*event); };
}

int EventPanelGO::selectedPlace() const {
    const auto found = std::find_if(lines_.begin(), lines_.end(), [&](const Line& line) {
        return line.event && line.event == _selectedEvent;
    });
    return found == lines_.end() ? -1 : int(found - lines_.begin());
}

void EventPanelGO::AddEvent_Button() {
    Sounds::PlayUISound("Click");
    const auto event = Event::New(TheMap().GetNewEventID());
    TheMap().Events.push_back(event);
    SelectEvent(nullptr);
    const auto line =
        std::find_if(lines_.begin(), lines_.end(), [&](const Line& one) { return one.event == event; });
    const int place = int(line - lines_.begin());
    list.ScrollTo(place);
    Q_EMIT added(place);
    // Return opens it.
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
    SelectEvent(nullptr);
}

// --- The chosen event

void EventPanelGO::Changed() {
    if (_selectedEvent) sentence = DescribeEvent(*_selectedEvent);
    for (int place = 0; place < actions.size(); ++place) actions[place].ShowHint();
    RefreshEventList();
}

void EventPanelGO::RefreshSelectedEventInfos() {
    if (!_selectedEvent) return;
    for (ValueRow* value : values_) value->FillChoices();
    ShowValues();
    ShowControls();
    RefreshVPsToBeLostDropdown();
}

void EventPanelGO::ShowValues() {
    for (ValueRow* value : values_) value->Show();
    if (UsesTownList(*_selectedEvent)) {
        const auto& towns = _selectedEvent->VPsToBeLost;
        const auto show = [&](ValueRow& value, int16_t Coordinates::*part) {
            value.written().SetValueWithoutNotify(towns.empty() ? QString()
                                                                : QString::number(towns.front().*part));
        };
        show(posX_inputfield, &Coordinates::posX);
        show(posY_inputfield, &Coordinates::posY);
    }
    ShowPlace();
}

// By column and row, whether there is such a hex or not
std::optional<QPoint> EventPanelGO::WrittenHex() const {
    bool hasColumn = false, hasRow = false;
    const QPoint hex(posX_inputfield.written().value().toInt(&hasColumn),
                     posY_inputfield.written().value().toInt(&hasRow));
    return hasColumn && hasRow ? std::optional(hex) : std::nullopt;
}

// What lies where the two fields point.
void EventPanelGO::ShowPlace() {
    const std::optional<QPoint> hex = WrittenHex();
    place = hex ? Markup::Escape(NameOfHex(hex->x(), hex->y())) : QString();
}

void EventPanelGO::ShowControls() {
    using enum CheckTypes;
    const CheckTypes type = _selectedEvent->CheckType;
    const bool isLoss = type == VP_LOSS || UsesTownList(*_selectedEvent);
    const bool isTreaty = type == WAR_DECLARATION || type == ALLIANCE_MADE;
    const auto show = [](std::initializer_list<Control*> controls, bool isShown) {
        for (Control* control : controls) control->SetVisible(isShown);
    };
    show({turn_inputfield.control()}, type == TURN_COUNT);
    show({year_inputfield.control(), month_inputfield.control(), day_inputfield.control()}, type == DATE);
    show({posX_inputfield.control(), posY_inputfield.control(), &place}, isLoss);
    show({&VPsToBeLost_dropdown, &addVPLoss_button, &removeVPLoss_button}, UsesTownList(*_selectedEvent));
    show({player1check_dropdown.control(), player2check_dropdown.control()}, isTreaty);
    show({unitID_inputfield.control()}, type == UNIT_DESTROYED);
    show({_notBeforeTurn_inputfield.control()},
         (isLoss && type != NONE) || isTreaty || type == UNIT_DESTROYED);
}

template <typename Value>
void EventPanelGO::Offer(ValueRow& row, const char* caption, const char* meaning, Value value) {
    row.Offer(caption, meaning, std::move(value));
    row.setParent(&_selectedEventStats);  // in sight only with it
    row.onWritten = [] { Sounds::PlayUISound("Click"); };
    if (row.kind == "number") row.written().filter = TextField::WholeNumber;
    values_.push_back(&row);
}

template <typename V>
WrittenValue EventPanelGO::Number(V Event::*member, int64_t from, int64_t to,
                                  std::optional<int64_t> otherwise, std::function<void()> warn) {
    const NumberRule rule{.from = from,
                          .to = to,
                          .ifBlank = otherwise,
                          .ifUnreadable = otherwise,
                          .shows = NumberRule::WhatIsStored};
    return NumberIn([this] { return _selectedEvent.get(); }, member, rule, [this] { Changed(); },
                    std::move(warn));
}

template <typename V>
ChosenValue EventPanelGO::Country(V Event::*member) {
    return {.options =
                [this] {
                    QStringList names;
                    for (const Symbol country : _availableScenariosCountries)
                        names << LocalizedCountry(country);
                    return names;
                },
            .read =
                [this, member] {
                    const auto& countries = _availableScenariosCountries;
                    const auto found =
                        std::find(countries.begin(), countries.end(), Symbol((*_selectedEvent).*member));
                    return found == countries.end() ? 0 : int(found - countries.begin());
                },
            .write =
                [this, member](int index) {
                    (*_selectedEvent).*member = _availableScenariosCountries.at(size_t(index));
                    Changed();
                }};
}

void EventPanelGO::BindEvent() {
    Offer(eventName_inputfield, "txt-name", "tooltip-event name",
          TextIn([this] { return _selectedEvent ? &_selectedEvent->Name : nullptr; }, WrittenValue::Line,
                 [this] { Changed(); }));
    Localize(eventName_inputfield.written(), "inpt-enter even name");
    Offer(group_dropdown, "txt-event listed under", "tooltip-event group", Country(&Event::Group));
}

// --- When

void EventPanelGO::SetEventCheckType(CheckTypes type) {
    _selectedEvent->SetCheckType(type);
    RefreshSelectedEventInfos();
    Changed();
}

void EventPanelGO::BindTrigger() {
    Offer(checkType_dropdown, "txt-event trigger", "tooltip-event trigger",
          ChosenValue{.options =
                          [] {
                              QStringList types;
                              for (int type = 0; type <= int(CheckTypes::UNIT_DESTROYED); ++type)
                                  types << Event::TranslateEventCheck(CheckTypes(type));
                              return types;
                          },
                      .read = [this] { return int(_selectedEvent->CheckType); },
                      .write = [this](int index) { SetEventCheckType(CheckTypes(index)); }});
    Offer(turn_inputfield, "txt-turn", "tooltip-event turn trigger",
          Number(&Event::CheckTurnCount, 0, kLastTurn));
    using ID = std::numeric_limits<int32_t>;
    Offer(unitID_inputfield, "txt-unit ID", "tooltip-event unit trigger",
          Number(&Event::CheckUnitID, ID::min(), ID::max(), 0));
    Offer(year_inputfield, "txt-year", "tooltip-event year trigger", PartOfDate(DatePart::Year, 9999));
    Offer(month_inputfield, "txt-month", "tooltip-event month trigger", PartOfDate(DatePart::Month, 12));
    Offer(day_inputfield, "txt-day", "tooltip-event day trigger", PartOfDate(DatePart::Day, 31));
    for (ValueRow* part : {&year_inputfield, &month_inputfield, &day_inputfield}) {
        part->onWritten += [this] {
            if (_selectedEvent) ShowValues();
        };
    }

    const auto offerPlace = [this](ValueRow& row, const char* caption, const char* meaning,
                                   int16_t Event::*member, auto Map::*size) {
        WrittenValue value = Number(member, 0, 0);
        value.write = [this, member, size](QString& written) {  // the map's size comes with the event
            return Number(member, 0, TheMap().*size - 1, {}, WarnOfHex).write(written);
        };
        Offer(row, caption, meaning, std::move(value));
        row.written().onValueChanged += [this](const QString&) { ShowPlace(); };
    };
    offerPlace(posX_inputfield, "txt-column", "tooltip-event list x coord", &Event::CheckTileCoordinateX,
               &Map::SizeX);
    offerPlace(posY_inputfield, "txt-row", "tooltip-event list y coord", &Event::CheckTileCoordinateY,
               &Map::SizeY);
    LocalizeTooltip(VPsToBeLost_dropdown, "tooltip-event list vps trigger");
    LocalizeTooltip(addVPLoss_button, "tooltip-event add vp");
    LocalizeTooltip(removeVPLoss_button, "tooltip-event remove vp");
    addVPLoss_button.onClick = [this] { AddEventVPLosses(); };
    removeVPLoss_button.onClick = [this] { RemoveEventVPLosses(); };

    // The first choice only says that nobody was chosen yet.
    const auto offerPlayer = [this](ValueRow& row, const char* caption, const char* meaning,
                                    Symbol Event::*check) {
        Offer(
            row, caption, meaning,
            ChosenValue{
                .options =
                    [] { return QStringList(Translate("txt-no player selected")) + Nations::PlainTitles(); },
                .read = [this, check] { return Nations::PlaceInList((*_selectedEvent).*check); },
                .write =
                    [this, check](int index) {
                        if (index > 0) (*_selectedEvent).*check = Nations::NameInList(index);
                        ShowValues();
                        Changed();
                    }});
    };
    offerPlayer(player1check_dropdown, "txt-player", "tooltip-event trigger declaring war",
                &Event::Player1Check);
    offerPlayer(player2check_dropdown, "txt-other player", "tooltip-event trigger declared war on",
                &Event::Player2Check);
}

WrittenValue EventPanelGO::PartOfDate(DatePart part, int last) {
    return {.kind = WrittenValue::Number,
            .read =
                [this, part] {
                    return _selectedEvent ? QString::number(GetPart(_selectedEvent->CheckDate, part))
                                          : QString();
                },
            .write =
                [this, part](QString& written) {
                    bool isNumber = false;
                    const int number = written.toInt(&isNumber);
                    const int otherwise = part == DatePart::Year ? 1939 : 1;
                    Date& date = _selectedEvent->CheckDate;
                    const auto wanted = isNumber ? WithPart(date, part, number) : std::nullopt;
                    date = wanted.value_or(WithPart(date, part, otherwise).value_or(date));
                    Changed();
                    return isNumber && !wanted ? Translate("error-no such day") : QString();
                },
            .from = 1,
            .to = double(last)};
}

void EventPanelGO::RefreshVPsToBeLostDropdown() {
    QStringList towns;
    for (const Coordinates town : _selectedEvent->VPsToBeLost) {
        towns << QString("%1 : %2, ").arg(town.posX).arg(town.posY) + NameOfHex(town.posX, town.posY);
    }
    removeVPLoss_button.SetInteractable(!towns.isEmpty());
    if (towns.isEmpty()) towns << Translate("drpdwn-no vps added");
    VPsToBeLost_dropdown.SetOptions(towns);
    VPsToBeLost_dropdown.SetValueWithoutNotify(0);
}

void EventPanelGO::AddEventVPLosses() {
    Sounds::PlayUISound("Click");
    const std::optional<QPoint> hex = WrittenHex();
    if (!hex || !TheMap().FindTile(hex->x(), hex->y())) return WarnOfHex();
    const Coordinates place{int16_t(hex->x()), int16_t(hex->y())};
    auto& towns = _selectedEvent->VPsToBeLost;
    if (std::find(towns.begin(), towns.end(), place) != towns.end())
        return Dialogs::ShowMessage(Translate("error-tile already added"), 2);
    towns.push_back(place);
    RefreshVPsToBeLostDropdown();
    VPsToBeLost_dropdown.SetValueWithoutNotify(int(towns.size()) - 1);
    Changed();
}

void EventPanelGO::RemoveEventVPLosses() {
    Sounds::PlayUISound("Click");
    auto& towns = _selectedEvent->VPsToBeLost;
    if (!towns.empty()) towns.erase(towns.begin() + VPsToBeLost_dropdown.value());
    RefreshVPsToBeLostDropdown();
    Changed();
}

// --- If

void EventPanelGO::BindConditions() {
    Offer(_notBeforeTurn_inputfield, "txt-not before turn", "tooltip-event not before",
          Number(&Event::DontCheckBeforeTurnCount, 0, kLastTurn));
    Offer(chance_inputfield, "txt-chances amount", "tooltip-executions chances",
          Number(&Event::Chance, 0, 100));
    Offer(executions_inputfield, "txt-executions amount", "tooltip-executions amount",
          Number(&Event::MaxExecutions, 1, std::numeric_limits<int32_t>::max()));
    Offer(masterPlayer_dropdown, "txt-event master", "tooltip-event master player",
          Country(&Event::MasterPlayer));

    const auto offerFlag = [this](ValueRow& row, const char* caption, const char* meaning, bool Event::*flag,
                                  bool Event::*opposite = nullptr) {
        Offer(row, caption, meaning,
              SwitchedValue{.read = [this, flag] { return (*_selectedEvent).*flag; },
                            .write =
                                [this, flag, opposite](bool isOn) {
                                    (*_selectedEvent).*flag = isOn;
                                    if (opposite && isOn) (*_selectedEvent).*opposite = false;
                                    ShowValues();
                                    Changed();
                                }});
    };
    offerFlag(AIonlyEvent_toggle, "tggl-AI only event", "tooltip-AI only event", &Event::AIonly,
              &Event::HumansOnly);
    offerFlag(humanOnlyEvent_toggle, "tggl-humans only", "tooltip-humans only event", &Event::HumansOnly,
              &Event::AIonly);
    offerFlag(historicalFocus_toggle, "tggl-historical focus only", "tooltip-historical focus only",
              &Event::HistoricalFocusOnly);
    offerFlag(forceHumanApplyEvent_toggle, "tggl-force apply to humans", "tooltip-force apply to humans",
              &Event::ForceHumanApplyEvent);
}

// --- Then

bool EventPanelGO::AddActions(int most) {
    const auto& all = _selectedEvent->EventActions;
    for (; most > 0 && size_t(actions.size()) < all.size(); --most) {
        const auto& action = all[size_t(actions.size())];
        actions.Add([&](EventActionSlotGO& row) { row.Setup(_selectedEvent, action); });
    }
    return size_t(actions.size()) < all.size();
}

Routine EventPanelGO::CR_AddActions() {
    constexpr int kInAFrame = 4;
    do co_await NextFrame();
    while (AddActions(kInAFrame));
}

// The rows of the event before serve this one. What is out of sight comes in the next frames: an event of a
// great war has a hundred actions.
void EventPanelGO::RefreshActions() {
    constexpr int kInSight = 12;
    adding_.Stop();
    const int count = _selectedEvent ? int(_selectedEvent->EventActions.size()) : 0;
    while (actions.size() > count) actions.RemoveAt(actions.size() - 1);
    for (int place = 0; place < actions.size(); ++place)
        actions[place].Setup(_selectedEvent, _selectedEvent->EventActions[size_t(place)]);
    if (count > 0 && AddActions(kInSight - actions.size())) adding_ = StartRoutine(CR_AddActions());
    Changed();
}

void EventPanelGO::AddAction_Button() {
    Sounds::PlayUISound("Click");
    const auto action = EventAction::New();
    const Player* player = HasGroup(*_selectedEvent)
                               ? GameData::Instance().TryFindPlayerByCountry(_selectedEvent->Group)
                               : nullptr;
    if (player) {
        action->TargetPlayerName1 = player->Name;
        action->UnitCountry = player->Country;
    }
    _selectedEvent->EventActions.push_back(action);
    RefreshActions();
    LeadToAction(int(_selectedEvent->EventActions.size()) - 1, "action");
}

// The screen gives it a place, then makes its controls.
void EventPanelGO::LeadToAction(int action, const QString& word) {
    AddActions(action + 1 - actions.size());
    const auto isThere = [this, action] { return action < actions.size(); };
    CallLater("ShowAction", 0, [this, action, isThere] {
        if (isThere()) Q_EMIT led(action);
    });
    CallLater("LeadToAction", 0.1f, [this, action, word, isThere] {
        if (isThere()) actions[action].Find(word)->SetFocused(true);
    });
}

void EventPanelGO::LeadTo(const QString& question) {
    const QStringList words = question.split(' ');
    const int place = words.value(1).toInt();
    if (words.size() == 2 && size_t(place) < _selectedEvent->EventActions.size())
        return LeadToAction(place, words[0]);
    Control& control =
        words[0] == "add" ? static_cast<Control&>(addAction_button) : *checkType_dropdown.control();
    control.SetFocused(true);
}
