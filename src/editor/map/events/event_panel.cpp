#include "editor/map/events/event_panel.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/editor_button.h"
#include "editor/map/events/describe_event.h"
#include "editor/map/events/entry.h"
#include "editor/map/map_editor.h"
#include "editor/map/players/nations.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"

#include <QCollator>

static const InScene<EventPanelGO> kEventPanelGOInScene({Scene::MapEditor}, {.isHidden = true});
static const EditorButton kEventsButton({.place = 20,
                                         .icon = "lightning",
                                         .caption = "txt-events",
                                         .tooltip = "tooltip-edit events",
                                         .panel = [] { return EventPanelGO::instance; }});

using L = LocalizationManager;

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
    const QCollator collator(L::GetCultureInfo());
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
    Dialogs::ShowMessage(L::Translate("error-tile does not exist"), 2);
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

    // The members that follow lie on the chosen event's sheet, and are in sight only with it.
    const auto controls = findChildren<Control*>(Qt::FindDirectChildrenOnly);
    for (Control* control : controls.mid(controls.indexOf(&_selectedEventStats) + 1))
        control->setParent(&_selectedEventStats);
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
    actions.Clear();
    Q_EMIT listed();
    MenuPanel::OnHide();
}

void EventPanelGO::OnDestroy() {
    instance = nullptr;
}

void EventPanelGO::SelectEvent(const std::shared_ptr<Event>& event) {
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
        const QString wanted = !event->IsEventReady(false) ? L::Translate("txt-events need set up")
                               : HasGroup(*event)          ? L::GetLocalizedCountry(event->Group)
                                                           : L::GetLocalizedCountry("None");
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
    row.select_button.onClick = [this, event = event] {
        Sounds::PlayUISound("Click");
        SelectEvent(event);
    };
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
    RefreshEventList();
}

void EventPanelGO::RefreshSelectedEventInfos() {
    if (!_selectedEvent) return;
    QStringList types, countries;
    for (int type = 0; type <= int(CheckTypes::UNIT_DESTROYED); ++type)
        types << Event::TranslateEventCheck(CheckTypes(type));
    for (const Symbol country : _availableScenariosCountries) countries << L::GetLocalizedCountry(country);
    const QStringList players = QStringList(L::Translate("txt-no player selected")) + Nations::PlainTitles();
    checkType_dropdown.SetOptions(types);
    group_dropdown.SetOptions(countries);
    masterPlayer_dropdown.SetOptions(countries);
    player1check_dropdown.SetOptions(players);
    player2check_dropdown.SetOptions(players);
    posX_inputfield.SetRange(0, TheMap().SizeX - 1);
    posY_inputfield.SetRange(0, TheMap().SizeY - 1);
    ShowValues();
    ShowControls();
    RefreshVPsToBeLostDropdown();
}

void EventPanelGO::ShowValues() {
    const Event& event = *_selectedEvent;
    const auto show = [](TextField& field, const QString& text) { field.SetValueWithoutNotify(text); };
    const auto showNumber = [&](NumberField& field, int64_t number) {
        field.SetProblem({});
        show(field, QString::number(number));
    };
    const auto placeOfCountry = [&](const QString& country) {
        const auto& countries = _availableScenariosCountries;
        const auto found = std::find(countries.begin(), countries.end(), Symbol(country));
        return found == countries.end() ? 0 : int(found - countries.begin());
    };
    const auto placeOfPlayer = [](Symbol name) {
        const auto& players = GameData::Instance().listOfPlayers;
        const auto found =
            std::find_if(players.begin(), players.end(), [name](auto& one) { return one->Name == name; });
        return found == players.end() ? 0 : int(found - players.begin()) + 1;
    };
    show(eventName_inputfield, event.Name);
    showNumber(chance_inputfield, event.Chance);
    showNumber(executions_inputfield, event.MaxExecutions);
    showNumber(unitID_inputfield, event.CheckUnitID);
    showNumber(turn_inputfield, event.CheckTurnCount);
    showNumber(_notBeforeTurn_inputfield, event.DontCheckBeforeTurnCount);
    showNumber(year_inputfield, event.CheckDate.year());
    showNumber(month_inputfield, event.CheckDate.month());
    showNumber(day_inputfield, event.CheckDate.day());
    showNumber(posX_inputfield, event.CheckTileCoordinateX);
    showNumber(posY_inputfield, event.CheckTileCoordinateY);
    if (UsesTownList(event)) {
        const auto& towns = event.VPsToBeLost;
        show(posX_inputfield, towns.empty() ? QString() : QString::number(towns.front().posX));
        show(posY_inputfield, towns.empty() ? QString() : QString::number(towns.front().posY));
    }
    ShowPlace();
    checkType_dropdown.SetValueWithoutNotify(int(event.CheckType));
    group_dropdown.SetValueWithoutNotify(placeOfCountry(event.Group));
    masterPlayer_dropdown.SetValueWithoutNotify(placeOfCountry(event.MasterPlayer));
    player1check_dropdown.SetValueWithoutNotify(placeOfPlayer(event.Player1Check));
    player2check_dropdown.SetValueWithoutNotify(placeOfPlayer(event.Player2Check));
    historicalFocus_toggle.SetValueWithoutNotify(event.HistoricalFocusOnly);
    forceHumanApplyEvent_toggle.SetValueWithoutNotify(event.ForceHumanApplyEvent);
    AIonlyEvent_toggle.SetValueWithoutNotify(event.AIonly);
    humanOnlyEvent_toggle.SetValueWithoutNotify(event.HumansOnly);
}

// What lies where the two fields point.
void EventPanelGO::ShowPlace() {
    bool hasColumn = false, hasRow = false;
    const int column = posX_inputfield.value().toInt(&hasColumn);
    const int row = posY_inputfield.value().toInt(&hasRow);
    place = hasColumn && hasRow ? Markup::Escape(NameOfHex(column, row)) : QString();
}

void EventPanelGO::ShowControls() {
    using enum CheckTypes;
    const CheckTypes type = _selectedEvent->CheckType;
    const bool isLoss = type == VP_LOSS || UsesTownList(*_selectedEvent);
    const bool isTreaty = type == WAR_DECLARATION || type == ALLIANCE_MADE;
    turn_inputfield.SetVisible(type == TURN_COUNT);
    for (Control* control : {&year_inputfield, &month_inputfield, &day_inputfield})
        control->SetVisible(type == DATE);
    for (Control* control : std::initializer_list<Control*>{&posX_inputfield, &posY_inputfield, &place})
        control->SetVisible(isLoss);
    for (Control* control :
         std::initializer_list<Control*>{&VPsToBeLost_dropdown, &addVPLoss_button, &removeVPLoss_button})
        control->SetVisible(UsesTownList(*_selectedEvent));
    player1check_dropdown.SetVisible(isTreaty);
    player2check_dropdown.SetVisible(isTreaty);
    unitID_inputfield.SetVisible(type == UNIT_DESTROYED);
    _notBeforeTurn_inputfield.SetVisible((isLoss && type != NONE) || isTreaty || type == UNIT_DESTROYED);
}

void EventPanelGO::BindEvent() {
    Localize(eventName_inputfield, "inpt-enter even name");
    LocalizeTooltip(eventName_inputfield, "tooltip-event name");
    LocalizeTooltip(group_dropdown, "tooltip-event group");
    BindText(eventName_inputfield, [this](const QString& text) {
        _selectedEvent->Name = text;
        Changed();
    });
    group_dropdown.onValueChanged = [this](int index) {
        Sounds::PlayUISound("Click");
        _selectedEvent->Group = _availableScenariosCountries.at(size_t(index));
        Changed();
    };
}

// --- When

void EventPanelGO::SetEventCheckType(CheckTypes type) {
    _selectedEvent->SetCheckType(type);
    RefreshSelectedEventInfos();
    Changed();
}

void EventPanelGO::BindTrigger() {
    LocalizeTooltip(checkType_dropdown, "tooltip-event trigger");
    checkType_dropdown.onValueChanged = [this](int index) {
        Sounds::PlayUISound("Click");
        SetEventCheckType(CheckTypes(index));
    };
    const auto bind = [this](NumberField& field, const char* tooltip, auto member) {
        LocalizeTooltip(field, tooltip);
        return EntryOf(_selectedEvent, member, [this] { Changed(); });
    };
    bind(turn_inputfield, "tooltip-event turn trigger", &Event::CheckTurnCount)
        .Bind(turn_inputfield, 0, kLastTurn);
    NumberEntry unit = bind(unitID_inputfield, "tooltip-event unit trigger", &Event::CheckUnitID);
    unit.ifUnreadable = 0;
    unit.Bind(unitID_inputfield, std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max());
    BindDatePart(year_inputfield, "tooltip-event year trigger", DatePart::Year, 9999);
    BindDatePart(month_inputfield, "tooltip-event month trigger", DatePart::Month, 12);
    BindDatePart(day_inputfield, "tooltip-event day trigger", DatePart::Day, 31);

    for (auto& [field, tooltip, member] :
         {std::tuple(&posX_inputfield, "tooltip-event list x coord", &Event::CheckTileCoordinateX),
          std::tuple(&posY_inputfield, "tooltip-event list y coord", &Event::CheckTileCoordinateY)}) {
        NumberEntry entry = bind(*field, tooltip, member);
        entry.warn = WarnOfHex;
        entry.Bind(*field, 0, 0);  // the map's size comes with the event
        field->onValueChanged += [this](const QString&) { ShowPlace(); };
    }
    LocalizeTooltip(VPsToBeLost_dropdown, "tooltip-event list vps trigger");
    LocalizeTooltip(addVPLoss_button, "tooltip-event add vp");
    LocalizeTooltip(removeVPLoss_button, "tooltip-event remove vp");
    addVPLoss_button.onClick = [this] { AddEventVPLosses(); };
    removeVPLoss_button.onClick = [this] { RemoveEventVPLosses(); };

    // The first choice only says that nobody was chosen yet.
    const auto bindPlayer = [this](Dropdown& players, const char* tooltip, Symbol Event::*check) {
        LocalizeTooltip(players, tooltip);
        players.onValueChanged = [this, check](int index) {
            Sounds::PlayUISound("Click");
            if (index > 0)
                (*_selectedEvent).*check = GameData::Instance().listOfPlayers.at(size_t(index) - 1)->Name;
            ShowValues();
            Changed();
        };
    };
    bindPlayer(player1check_dropdown, "tooltip-event trigger declaring war", &Event::Player1Check);
    bindPlayer(player2check_dropdown, "tooltip-event trigger declared war on", &Event::Player2Check);
}

void EventPanelGO::BindDatePart(NumberField& field, const char* tooltip, DatePart part, int last) {
    LocalizeTooltip(field, tooltip);
    field.SetRange(1, last);
    field.filter = TextField::WholeNumber;
    field.onValueChanged = [this, &field, part](const QString& written) {
        bool isNumber = false;
        const int number = written.toInt(&isNumber);
        const int otherwise = part == DatePart::Year ? 1939 : 1;
        Date& date = _selectedEvent->CheckDate;
        const auto wanted = isNumber ? WithPart(date, part, number) : std::nullopt;
        date = wanted.value_or(WithPart(date, part, otherwise).value_or(date));
        field.SetProblem(isNumber && !wanted ? L::Translate("error-no such day") : QString());
        Changed();
    };
    OnWritten(field, [this] {
        Sounds::PlayUISound("Click");
        if (_selectedEvent) ShowValues();
    });
}

void EventPanelGO::RefreshVPsToBeLostDropdown() {
    QStringList towns;
    for (const Coordinates town : _selectedEvent->VPsToBeLost) {
        towns << QString("%1 : %2, ").arg(town.posX).arg(town.posY) + NameOfHex(town.posX, town.posY);
    }
    removeVPLoss_button.SetInteractable(!towns.isEmpty());
    if (towns.isEmpty()) towns << L::Translate("drpdwn-no vps added");
    VPsToBeLost_dropdown.SetOptions(towns);
    VPsToBeLost_dropdown.SetValueWithoutNotify(0);
}

void EventPanelGO::AddEventVPLosses() {
    Sounds::PlayUISound("Click");
    bool hasColumn = false, hasRow = false;
    const int column = posX_inputfield.value().toInt(&hasColumn);
    const int row = posY_inputfield.value().toInt(&hasRow);
    if (!hasColumn || !hasRow || !TheMap().FindTile(column, row)) return WarnOfHex();
    const Coordinates place{int16_t(column), int16_t(row)};
    auto& towns = _selectedEvent->VPsToBeLost;
    if (std::find(towns.begin(), towns.end(), place) != towns.end())
        return Dialogs::ShowMessage(L::Translate("error-tile already added"), 2);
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
    const auto bind = [this](NumberField& field, const char* tooltip, auto member, double from, double to) {
        LocalizeTooltip(field, tooltip);
        EntryOf(_selectedEvent, member, [this] { Changed(); }).Bind(field, from, to);
    };
    bind(_notBeforeTurn_inputfield, "tooltip-event not before", &Event::DontCheckBeforeTurnCount, 0,
         kLastTurn);
    bind(chance_inputfield, "tooltip-executions chances", &Event::Chance, 0, 100);
    bind(executions_inputfield, "tooltip-executions amount", &Event::MaxExecutions, 1,
         std::numeric_limits<int32_t>::max());
    LocalizeTooltip(masterPlayer_dropdown, "tooltip-event master player");
    masterPlayer_dropdown.onValueChanged = [this](int index) {
        Sounds::PlayUISound("Click");
        _selectedEvent->MasterPlayer = _availableScenariosCountries.at(size_t(index));
        Changed();
    };

    const auto bindFlag = [this](Toggle& toggle, const char* text, const char* tooltip, bool Event::*flag,
                                 bool Event::*opposite = nullptr) {
        toggle.SetText(L::Translate(text));
        LocalizeTooltip(toggle, tooltip);
        toggle.onValueChanged = [this, flag, opposite](bool) {
            Sounds::PlayUISound("Click");
            Event& event = *_selectedEvent;
            event.*flag = !(event.*flag);
            if (opposite && event.*flag) event.*opposite = false;
            ShowValues();
            Changed();
        };
    };
    bindFlag(AIonlyEvent_toggle, "tggl-AI only event", "tooltip-AI only event", &Event::AIonly,
             &Event::HumansOnly);
    bindFlag(humanOnlyEvent_toggle, "tggl-humans only", "tooltip-humans only event", &Event::HumansOnly,
             &Event::AIonly);
    bindFlag(historicalFocus_toggle, "tggl-historical focus only", "tooltip-historical focus only",
             &Event::HistoricalFocusOnly);
    bindFlag(forceHumanApplyEvent_toggle, "tggl-force apply to humans", "tooltip-force apply to humans",
             &Event::ForceHumanApplyEvent);
}

// --- Then

void EventPanelGO::RefreshActions() {
    actions.Clear();
    if (_selectedEvent) {
        for (const auto& action : _selectedEvent->EventActions)
            actions.Add([&](EventActionSlotGO& row) { row.Setup(_selectedEvent, action); });
    }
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
    LeadToAction(actions.size() - 1, "action");
}

// The screen gives it a place, then makes its controls.
void EventPanelGO::LeadToAction(int action, const QString& word) {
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
    if (words.size() == 2 && place < actions.size()) return LeadToAction(place, words[0]);
    Control& control = words[0] == "add" ? static_cast<Control&>(addAction_button) : checkType_dropdown;
    control.SetFocused(true);
}
