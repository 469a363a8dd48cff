/*
 * Binds each row of the form once to the event held in event_, then refills and redraws these same
 * rows whenever another event is shown. An edit runs from a row through its write function into
 * the event and then to onChanged, which the owner must set before the author can edit, since
 * calling an empty std::function throws. ListCountries has to run before Show, because the country
 * rows take their choices from countries_ and turn a chosen index back into a country through it.
 * Setting another trigger refreshes the whole form, as the trigger decides which rows are visible.
 */
#include "editor/map/events/event_form.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/events/describe_event.h"
#include "editor/map/hand.h"
#include "editor/map/players/nation_list.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"

namespace {

// True for the events that work with VPsToBeLost, a list of hexes, instead of the single hex in
// CheckTileCoordinateX and Y. ShowValues and ShowControls both ask this, so that the coordinate
// fields and the list controls agree.
bool UsesTownList(const Event& event) {
    return event.IsWill() || event.CheckType == CheckTypes::VPS_LOSSES ||
           event.CheckType == CheckTypes::VPS_LOSSES_ONE_OF;
}

// 32767, the upper limit for both the turn that triggers an event and the turn before which it is
// not checked.
constexpr int kLastTurn = std::numeric_limits<int16_t>::max();

void WarnOfHex() {
    Dialogs::ShowMessage(Translate("error-tile does not exist"), 2);
}

}  // namespace

// The bindings capture the form and look up event_ at each call, so they can be made here while
// there is no event yet and need not be made again for the next one.
EventForm::EventForm(QObject* parent) : Control(parent) {
    SetVisible(false);
    BindEvent();
    BindTrigger();
    BindConditions();
}

// A null event only hides the form. The refresh is skipped then, because it reads through event_
// without a check.
void EventForm::Show(const std::shared_ptr<Event>& event) {
    event_ = event;
    SetVisible(event != nullptr);
    if (event) RefreshSelectedEventInfos();
}

// The countries of the players, and those that events still name.
void EventForm::ListCountries() {
    // "None" comes first, so index 0 exists even without players, and Country falls back to it.
    // Empty and repeated names are skipped: players with A and B and an event that names B and C
    // give None, A, B, C.
    countries_ = {"None"};
    const auto add = [&](Symbol country) {
        if (!country.isEmpty() &&
            std::find(countries_.begin(), countries_.end(), country) == countries_.end())
            countries_.push_back(country);
    };
    for (const auto& player : GameData::Instance().listOfPlayers) add(player->Country);
    for (const auto& event : TheMap().Events) {
        add(event->Group);
        add(event->MasterPlayer);
    }
}

void EventForm::RefreshSelectedEventInfos() {
    // The choices are filled before the values are shown, because a row's value is an index into
    // its choices and countries_ may have changed since the last event.
    for (ValueRow* value : values_) value->FillChoices();
    ShowValues();
    ShowControls();
    RefreshVPsToBeLostDropdown();
}

void EventForm::ShowValues() {
    for (ValueRow* value : values_) value->Show();
    // The rows have just shown the single hex of the event. For an event with a town list this is
    // replaced by the first town, or by blank fields if the list is empty. Setting the text
    // without notification writes nothing to the event, and is why ShowPlace is called explicitly
    // at the end.
    if (UsesTownList(*event_)) {
        const auto& towns = event_->VPsToBeLost;
        const auto show = [&](ValueRow& value, int16_t Coordinates::*part) {
            value.written().SetValueWithoutNotify(towns.empty() ? QString()
                                                                : QString::number(towns.front().*part));
        };
        show(posX_inputfield, &Coordinates::posX);
        show(posY_inputfield, &Coordinates::posY);
    }
    ShowPlace();
}

// The hex that the author has written, whether the map has it or not.
std::optional<QPoint> EventForm::WrittenHex() const {
    bool hasColumn = false, hasRow = false;
    // toInt gives 0 for blank or unreadable text, so the two flags are needed to tell that from a
    // real column or row 0. The fields are read instead of the event because with a town list they
    // hold a hex that may not be in the event yet.
    const QPoint hex(posX_inputfield.written().value().toInt(&hasColumn),
                     posY_inputfield.written().value().toInt(&hasRow));
    return hasColumn && hasRow ? std::optional(hex) : std::nullopt;
}

// Tells which town or terrain lies on the written hex.
void EventForm::ShowPlace() {
    const std::optional<QPoint> hex = WrittenHex();
    // The name is escaped so that characters in it are not taken for markup by the label. Without
    // a complete hex the label is emptied.
    place = hex ? Markup::Escape(NameOfHex(hex->x(), hex->y())) : QString();
}

void EventForm::ShowControls() {
    using enum CheckTypes;
    const CheckTypes type = event_->CheckType;
    // Covers the single hex as well as the town list, as both need the coordinate fields and the
    // place label.
    const bool isLoss = type == VP_LOSS || UsesTownList(*event_);
    const bool isTreaty = type == WAR_DECLARATION || type == ALLIANCE_MADE;
    const auto show = [](std::initializer_list<Control*> controls, bool isShown) {
        for (Control* control : controls) control->SetVisible(isShown);
    };
    show({turn_inputfield.control()}, type == TURN_COUNT);
    show({year_inputfield.control(), month_inputfield.control(), day_inputfield.control()}, type == DATE);
    show({posX_inputfield.control(), posY_inputfield.control(), &place}, isLoss);
    show({&VPsToBeLost_dropdown, &addVPLoss_button, &removeVPLoss_button}, UsesTownList(*event_));
    show({player1check_dropdown.control(), player2check_dropdown.control()}, isTreaty);
    show({unitID_inputfield.control()}, type == UNIT_DESTROYED);
    // UsesTownList can also hold for an event whose type is NONE, through IsWill. Such an event
    // gets the coordinate fields but not this row, hence the extra test.
    show({_notBeforeTurn_inputfield.control()},
         (isLoss && type != NONE) || isTreaty || type == UNIT_DESTROYED);
}

template <typename Value>
void EventForm::Offer(ValueRow& row, const char* caption, const char* meaning, Value value) {
    // Call this once for each row: it adds the row to values_, which is what makes the refreshes
    // reach it. It also assigns onWritten, so further handlers must be added afterwards with +=,
    // as BindDate does, or they are lost.
    row.Offer(caption, meaning, std::move(value));
    row.onWritten = [] { Sounds::PlayUISound("Click"); };
    if (row.kind == "number") row.written().filter = TextField::WholeNumber;
    values_.push_back(&row);
}

template <typename V>
WrittenValue EventForm::Number(V Event::*member, int64_t from, int64_t to, std::optional<int64_t> otherwise,
                               std::function<void()> warn) {
    // Blank and unreadable text are treated alike: both take the value of otherwise, if the caller
    // gives one. The unit ID, for example, becomes 0.
    const NumberRule rule{.from = from,
                          .to = to,
                          .ifBlank = otherwise,
                          .ifUnreadable = otherwise,
                          .shows = NumberRule::WhatIsStored};
    // The event is fetched through a function at each use, so the same binding serves whichever
    // event is shown, and yields null while there is none.
    return NumberIn([this] { return event_.get(); }, member, rule, [this] { onChanged(); }, std::move(warn));
}

template <typename V>
ChosenValue EventForm::Country(V Event::*member) {
    // Options, read and write all use positions in countries_, so the list must not change without
    // the choices being filled again. With None, A, B an event that names B reads as 2, and
    // choosing 1 stores A.
    return {.options =
                [this] {
                    QStringList names;
                    for (const Symbol country : countries_) names << LocalizedCountry(country);
                    return names;
                },
            .read =
                [this, member] {
                    const auto found =
                        std::find(countries_.begin(), countries_.end(), Symbol((*event_).*member));
                    // A country that is not in the list is shown as the first choice, but the
                    // event keeps its value until the author chooses another.
                    return found == countries_.end() ? 0 : int(found - countries_.begin());
                },
            .write =
                [this, member](int index) {
                    (*event_).*member = countries_.at(size_t(index));
                    onChanged();
                }};
}

void EventForm::BindEvent() {
    Offer(eventName_inputfield, "txt-name", "tooltip-event name",
          TextIn([this] { return event_ ? &event_->Name : nullptr; }, WrittenValue::Line,
                 [this] { onChanged(); }));
    Localize(eventName_inputfield.written(), "inpt-enter even name");
    Offer(group_dropdown, "txt-event listed under", "tooltip-event group", Country(&Event::Group));
}

// --- When

void EventForm::SetEventCheckType(CheckTypes type) {
    // The type is set first, since the refresh derives the visible rows and the meaning of the
    // coordinate fields from it.
    event_->SetCheckType(type);
    RefreshSelectedEventInfos();
    onChanged();
}

void EventForm::BindTrigger() {
    Offer(checkType_dropdown, "txt-event trigger", "tooltip-event trigger",
          ChosenValue{.options =
                          [] {
                              QStringList types;
                              // The index in the dropdown is the number of the enum value, so the
                              // values must run from 0 without gaps. UNIT_DESTROYED ends the list:
                              // a type placed after it would not be offered until this limit is
                              // moved.
                              for (int type = 0; type <= int(CheckTypes::UNIT_DESTROYED); ++type)
                                  types << Event::TranslateEventCheck(CheckTypes(type));
                              return types;
                          },
                      .read = [this] { return int(event_->CheckType); },
                      .write = [this](int index) { SetEventCheckType(CheckTypes(index)); }});
    Offer(turn_inputfield, "txt-turn", "tooltip-event turn trigger",
          Number(&Event::CheckTurnCount, 0, kLastTurn));
    using ID = std::numeric_limits<int32_t>;
    Offer(unitID_inputfield, "txt-unit ID", "tooltip-event unit trigger",
          Number(&Event::CheckUnitID, ID::min(), ID::max(), 0));
    BindDate();
    BindPlace();
    BindTreaty();
}

void EventForm::BindDate() {
    // The limits here are only the widest for each part. Whether a day exists in its month is
    // decided in PartOfDate, against the rest of the date.
    Offer(year_inputfield, "txt-year", "tooltip-event year trigger", PartOfDate(DatePart::Year, 9999));
    Offer(month_inputfield, "txt-month", "tooltip-event month trigger", PartOfDate(DatePart::Month, 12));
    Offer(day_inputfield, "txt-day", "tooltip-event day trigger", PartOfDate(DatePart::Day, 31));
    for (ValueRow* part : {&year_inputfield, &month_inputfield, &day_inputfield}) {
        // The write may have stored something other than what was typed, so the rows are shown
        // again from the event.
        part->onWritten += [this] {
            if (event_) ShowValues();
        };
    }
}

void EventForm::BindPlace() {
    const auto offerPlace = [this](ValueRow& row, const char* caption, const char* meaning,
                                   int16_t Event::*member, auto Map::*size) {
        // The range 0 to 0 is a placeholder: this value supplies the kind and the reading, while
        // its write is replaced below.
        WrittenValue value = Number(member, 0, 0);
        // The size of the map is only known once an event is shown.
        value.write = [this, member, size](QString& written) {
            // A fresh rule is built for each write with the map's size at that moment. On a map 40
            // wide, columns 0 to 39 are accepted.
            return Number(member, 0, TheMap().*size - 1, {}, WarnOfHex).write(written);
        };
        Offer(row, caption, meaning, std::move(value));
        // The label depends on both coordinates, so a change in either field recomputes it from
        // the two.
        row.written().onValueChanged += [this](const QString&) { ShowPlace(); };
    };
    offerPlace(posX_inputfield, "txt-column", "tooltip-event list x coord", &Event::CheckTileCoordinateX,
               &Map::SizeX);
    offerPlace(posY_inputfield, "txt-row", "tooltip-event list y coord", &Event::CheckTileCoordinateY,
               &Map::SizeY);
    // These three controls are not rows and so not in values_. RefreshVPsToBeLostDropdown keeps
    // them up to date instead.
    LocalizeTooltip(VPsToBeLost_dropdown, "tooltip-event list vps trigger");
    LocalizeTooltip(addVPLoss_button, "tooltip-event add vp");
    LocalizeTooltip(removeVPLoss_button, "tooltip-event remove vp");
    addVPLoss_button.onClick = [this] { AddEventVPLosses(); };
    removeVPLoss_button.onClick = [this] { RemoveEventVPLosses(); };
}

void EventForm::BindTreaty() {
    // The first choice stands for "none chosen yet".
    const auto offerPlayer = [this](ValueRow& row, const char* caption, const char* meaning,
                                    Symbol Event::*check) {
        Offer(
            row, caption, meaning,
            ChosenValue{
                .options =
                    [] { return QStringList(Translate("txt-no player selected")) + Nations::PlainTitles(); },
                .read = [this, check] { return Nations::PlaceInList((*event_).*check); },
                .write =
                    [this, check](int index) {
                        // Choosing the first entry leaves the stored country alone, and ShowValues
                        // then shows that one again. The index is passed on with the first entry
                        // counted, so 1 is the first nation.
                        if (index > 0) (*event_).*check = Nations::NameInList(index);
                        ShowValues();
                        onChanged();
                    }});
    };
    offerPlayer(player1check_dropdown, "txt-player", "tooltip-event trigger declaring war",
                &Event::Player1Check);
    offerPlayer(player2check_dropdown, "txt-other player", "tooltip-event trigger declared war on",
                &Event::Player2Check);
}

WrittenValue EventForm::PartOfDate(DatePart part, int last) {
    return {.kind = WrittenValue::Number,
            .read = [this,
                     part] { return event_ ? QString::number(GetPart(event_->CheckDate, part)) : QString(); },
            .write =
                [this, part](QString& written) {
                    bool isNumber = false;
                    const int number = written.toInt(&isNumber);
                    const int otherwise = part == DatePart::Year ? 1939 : 1;
                    Date& date = event_->CheckDate;
                    // WithPart gives nothing when the changed part does not fit the others, such
                    // as day 31 in February.
                    const auto wanted = isNumber ? WithPart(date, part, number) : std::nullopt;
                    // Falls back in two steps: first to 1939 for the year or 1 for the month and
                    // day, then to the unchanged date if that does not fit either. With 29
                    // February 1940, writing year 1941 fails, 1939 fails too as it is no leap
                    // year, and 1940 stays.
                    date = wanted.value_or(WithPart(date, part, otherwise).value_or(date));
                    onChanged();
                    // Only a number that did not fit is reported. Blank or unreadable text takes
                    // the fallback silently.
                    return isNumber && !wanted ? Translate("error-no such day") : QString();
                },
            .from = 1,
            .to = double(last)};
}

void EventForm::RefreshVPsToBeLostDropdown() {
    QStringList towns;
    // One entry for each town, in the order of VPsToBeLost, because RemoveEventVPLosses uses the
    // chosen index to erase from that list.
    for (const Coordinates town : event_->VPsToBeLost) {
        towns << QString("%1 : %2, ").arg(town.posX).arg(town.posY) + NameOfHex(town.posX, town.posY);
    }
    // Must come before the placeholder is added, or the list would never count as empty and the
    // button would stay enabled.
    removeVPLoss_button.SetInteractable(!towns.isEmpty());
    if (towns.isEmpty()) towns << Translate("drpdwn-no vps added");
    VPsToBeLost_dropdown.SetOptions(towns);
    VPsToBeLost_dropdown.SetValueWithoutNotify(0);
}

void EventForm::AddEventVPLosses() {
    Sounds::PlayUISound("Click");
    const std::optional<QPoint> hex = WrittenHex();
    if (!hex || !TheMap().FindTile(hex->x(), hex->y())) return WarnOfHex();
    const Coordinates place{int16_t(hex->x()), int16_t(hex->y())};
    auto& towns = event_->VPsToBeLost;
    // Keeps each hex in the list at most once.
    if (std::find(towns.begin(), towns.end(), place) != towns.end())
        return Dialogs::ShowMessage(Translate("error-tile already added"), 2);
    towns.push_back(place);
    RefreshVPsToBeLostDropdown();
    // The refresh has selected the first entry, so the town just added, which is the last, is
    // selected again.
    VPsToBeLost_dropdown.SetValueWithoutNotify(int(towns.size()) - 1);
    onChanged();
}

void EventForm::RemoveEventVPLosses() {
    Sounds::PlayUISound("Click");
    auto& towns = event_->VPsToBeLost;
    // With no towns the dropdown still holds its placeholder at index 0, and erasing at that index
    // from an empty vector would be undefined behaviour.
    if (!towns.empty()) towns.erase(towns.begin() + VPsToBeLost_dropdown.value());
    RefreshVPsToBeLostDropdown();
    onChanged();
}

// --- If

void EventForm::BindConditions() {
    Offer(_notBeforeTurn_inputfield, "txt-not before turn", "tooltip-event not before",
          Number(&Event::DontCheckBeforeTurnCount, 0, kLastTurn));
    Offer(chance_inputfield, "txt-chances amount", "tooltip-executions chances",
          Number(&Event::Chance, 0, 100));
    Offer(executions_inputfield, "txt-executions amount", "tooltip-executions amount",
          Number(&Event::MaxExecutions, 1, std::numeric_limits<int32_t>::max()));
    Offer(masterPlayer_dropdown, "txt-event master", "tooltip-event master player",
          Country(&Event::MasterPlayer));

    // A flag with an opposite excludes it: turning on AIonly turns off HumansOnly, and the other
    // way round. Turning one off leaves the other as it is, so both can be off.
    const auto offerFlag = [this](ValueRow& row, const char* caption, const char* meaning, bool Event::*flag,
                                  bool Event::*opposite = nullptr) {
        Offer(row, caption, meaning,
              SwitchedValue{.read = [this, flag] { return (*event_).*flag; },
                            .write =
                                [this, flag, opposite](bool isOn) {
                                    (*event_).*flag = isOn;
                                    if (opposite && isOn) (*event_).*opposite = false;
                                    // Needed for the opposite flag, whose row would otherwise
                                    // still show the old state.
                                    ShowValues();
                                    onChanged();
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
