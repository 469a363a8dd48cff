/*
 * Edits one action of an event in the event panel. The first Setup offers a row for each value,
 * with callbacks that read and write the action at hand; later calls only exchange the event and
 * the action and show them again. The type decides which controls are visible, and lists get their
 * choices when they are first seen. A change goes into the record at once, then EventPanelGO is
 * told; adding or removing an action makes the panel refresh its actions.
 */
#include "editor/map/events/event_action_slot.h"

#include "board/sprites.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/database.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "editor/content/by_name.h"
#include "editor/map/events/action_forms.h"
#include "editor/map/events/describe_event.h"
#include "editor/map/events/event_panel.h"
#include "editor/map/players/nation_list.h"
#include "host/assets.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/battle/store/store.h"

#include <QPointer>

namespace {

template <typename List>
QStringList Names(const List& list) {
    QStringList names;
    for (const Symbol name : list) names << LocalizedCountry(name);
    return names;
}

// A list always has to show some entry. An action of type ADD_PLAYER, which isn't offered,
// therefore appears as the first type, but nothing is written to the record by this.
template <typename T>
int PlaceIn(const std::vector<T>& list, const T& wanted) {  // the first place when `wanted` isn't in the list
    const auto found = std::find(list.begin(), list.end(), wanted);
    return found == list.end() ? 0 : int(found - list.begin());
}

// Finds the name that the game uses for what an author has written in his language. The game's own names come
// first: a mod may bring another France.
QString KeyOf(const QString& written, const std::vector<Symbol>& known) {
    // Looks through the game's own names first and only then through the translated ones, both
    // without regard to case. With "Germany" known, " germany " gives "Germany" in the first pass,
    // and the author's own word for it does so in the second. A name that matches nothing is kept
    // as written, only trimmed, so new names are possible.
    const QString name = written.trimmed();
    const auto find = [&](auto read) {
        return std::ranges::find_if(
            known, [&](Symbol one) { return name.compare(read(one), Qt::CaseInsensitive) == 0; });
    };
    auto found = find([](Symbol one) { return one.text(); });
    if (found == known.end()) found = find([](Symbol one) { return LocalizedCountry(one); });
    return found == known.end() ? name : found->text();
}

std::vector<Symbol> Factions() {
    // A copy, so the factions of the players don't end up in the database. A faction may occur
    // several times, as KeyOf takes the first match.
    std::vector<Symbol> factions = Database::factions;
    for (const auto& nation : GameData::Instance().listOfPlayers) factions.push_back(nation->Faction);
    return factions;
}
std::vector<Symbol> Ideologies() {
    return Database::ideologies;
}

// Whether the action founds a town on land where no town can be taken. An earlier action of the event may
// have changed that land.
bool IsFoundedInVain(const Event& event, const EventAction& founding) {
    const Tile* const tile = GameData::Instance().map->FindTile(founding.PosX, founding.PosY);
    // Other actions found nothing, and a place off the map has no land to judge.
    if (founding.Type != ActionTypes::ADD_VP || !tile) return false;
    const Tile* land = tile;
    // Declared outside the loop because `land` may point to it afterwards. Each SET_TILE on the
    // same hex overwrites it, so the last one in the list decides; without any, the tile of the
    // map counts.
    Tile painted;
    for (const auto& action : event.EventActions) {
        const bool isThere = action->PosX == founding.PosX && action->PosY == founding.PosY;
        if (action->Type != ActionTypes::SET_TILE || !isThere) continue;
        painted.Name = action->TileName;
        painted.Season = action->TileSeason;
        land = &painted;
    }
    return !Utils::GetOriginalTile(*land).Capturable;
}

QString UnitNameOf(const EventAction& action) {
    return action.Unit ? action.Unit->GetUnitName() : Unit::TryTranslateUnitName(action.UnitName);
}

}  // namespace

// May be called again with another action. The rows are offered only while values_ is empty, and
// their callbacks go through _event and _eventAction at the time of the call, so they follow the
// exchange. Visibility is set before the choices, because RefreshDropdownsOptions fills only what
// is visible.
void EventActionSlotGO::Setup(const std::shared_ptr<Event>& event,
                              const std::shared_ptr<EventAction>& action) {
    _event = event;
    _eventAction = action;
    if (values_.empty()) {
        types_ = OfferedActions();
        Localize(hint, "txt-not capturable");
        OfferLists();
        OfferTexts();
        OfferNumbers();
        BindButtons();
        // Taken once all rows are offered, so that none of them misses its choices.
        unfilled_ = values_;
    }
    RefreshPossibilities();
    RefreshDropdownsOptions();
}

// --- What is shown

void EventActionSlotGO::RefreshDropdownsOptions() {
    // The condition does the work as well: a visible row is filled and leaves the list, a hidden
    // one stays until a change of type shows it. Long lists such as the countries are thus not
    // built for actions that don't use them.
    std::erase_if(unfilled_, [](ValueRow* value) {
        if (value->control()->visible()) value->FillChoices();
        return value->control()->visible();
    });
    if (tiles_dropdown.control()->visible()) tiles_dropdown.FillChoices();  // the choices follow the season
    // Last, since the terrain row finds its value in tiles_, which filling its choices brings up
    // to date.
    RefreshAllValues();
}

void EventActionSlotGO::RefreshPossibilities() {
    const ActionForm& form = FormOf(_eventAction->Type);
    using enum ActionPart;
    // Each control stands under one part only. Listed under two, it would get the visibility of
    // the later one, even if the earlier one needs it.
    const std::initializer_list<std::pair<ActionPart, std::vector<Control*>>> controls{
        {Player, {playerTarget1_dropdown.control()}},
        {OtherPlayer, {playerTarget2_dropdown.control()}},
        {Amount, {moneyAmount_inputfield.control()}},
        {HQPoints, {HQpoints_inputfield.control()}},
        {Faction, {targetFaction_inputfield.control()}},
        {Ideology, {targetIdeology_inputfield.control()}},
        {NewCountry, {targetCountryChange_inputfield.control()}},
        {CountryList, {allCountries_dropdown.control()}},
        {Message, {textMessage_inputfield.control()}},
        {CityName, {cityName_inputfield.control()}},
        {Place, {posX_inputfield.control(), posY_inputfield.control(), &place}},
        {OriginalOwner, {checkOriginalOwner_toggle.control()}},
        {Terrain, {season_dropdown.control(), tiles_dropdown.control(), &tile_image}},
        {Unit, {&unit_button, unitLevel_inputfield.control()}},
        {PlayerIndex, {playerIndex_inputfield.control()}},
    };
    for (const auto& [control, shown] : controls) {
        for (Control* one : shown) one->SetVisible(form.has(control));
    }
    // An older map may hold a longer number.
    const int length = int(QString::number(_eventAction->MoneyAmount).size());
    // An amount of -120000 has seven characters, so the limit becomes 7 although the form of
    // ADD_MONEY asks for 5. Otherwise the stored number wouldn't fit its own field.
    moneyAmount_inputfield.written().SetLimit(std::max(form.amountLength, length));
}

void EventActionSlotGO::RefreshAllValues() {
    const EventAction& action = *_eventAction;
    for (ValueRow* value : values_) value->Show();
    ShowPlace();
    const QString unit = UnitNameOf(action);
    unit_button.SetText(unit.isEmpty() ? Translate("btn-choose unit") : Markup::Escape(unit));
    // SetUnit opens the store for the target player, so without one the button gives the reason
    // instead.
    unit_button.Refuse(GameData::Instance().TryFindPlayerByName(action.TargetPlayerName1)
                           ? QString()
                           : Translate("info-choose player first"));
    // An action may carry a unit or only its name and country. If neither leads to a known unit,
    // the portrait is hidden rather than left showing the one before.
    const ::Unit* const known =
        action.Unit ? action.Unit.get() : Utils::FindUnitClass(action.UnitName, action.UnitCountry);
    if (known) portrait_.Show(*known);
    portrait_.background.SetVisible(known);
    portrait_.picture.SetVisible(known);
    // A tile made up only to look for the picture; it is not on the map.
    Tile kind;
    kind.Name = action.TileName;
    kind.Season = action.TileSeason;
    tile_image.SetPath(kind.Name.isEmpty() ? QString() : Assets::PathOf(Utils::GetTileSprite(kind, 1)));
}

// --- What the author changes

void EventActionSlotGO::Changed() {
    RefreshAllValues();
    EventPanelGO::instance->Changed();
}

void EventActionSlotGO::ShowPlace() {
    // Escaped here because NameOfHex gives plain text. Off the map the label is empty.
    place = Markup::Escape(NameOfHex(_eventAction->PosX, _eventAction->PosY));
    // The place decides whether a town would be founded in vain, so the hint has to follow it.
    ShowHint();
}

void EventActionSlotGO::ShowHint() {
    hint.SetVisible(IsFoundedInVain(*_event, *_eventAction));
}

// Also enters the row in values_, from which RefreshAllValues and the first filling of the choices
// work. A row that is set up without this would never be shown with its value.
template <typename Value>
void EventActionSlotGO::Offer(ValueRow& row, const char* caption, const char* meaning, Value value) {
    row.Offer(caption, meaning, std::move(value));
    row.onWritten = [] { Sounds::PlayUISound("Click"); };
    values_.push_back(&row);
}

// Serves both players of an action; the pointer to the member says which one. "None" is put before
// the nations, so index 0 stands for no player and the first nation has index 1. The action is
// looked up anew in each callback, since Setup may have exchanged it.
ChosenValue EventActionSlotGO::Nation(Symbol EventAction::*member) {
    return {.options = [] { return QStringList(LocalizedCountry("None")) + Nations::PlainTitles(); },
            .read = [this, member] { return Nations::PlaceInList((*_eventAction).*member); },
            .write =
                [this, member](int index) {
                    (*_eventAction).*member = Nations::NameInList(index);
                    Changed();
                }};
}

void EventActionSlotGO::OfferLists() {
    Offer(actionType_dropdown, "txt-event action", "tooltip-action type",
          ChosenValue{.options =
                          [this] {
                              QStringList types;
                              for (const ActionTypes type : types_)
                                  types << EventAction::TranslateEventAction(type);
                              return types;
                          },
                      .read = [this] { return PlaceIn(types_, _eventAction->Type); },
                      .write =
                          [this](int index) {
                              // Resets values that depend on the type, so it has to come before
                              // the slot is shown again and the panel is told.
                              SetActionType(types_.at(size_t(index)));
                              Changed();
                          }});
    Offer(playerTarget1_dropdown, "txt-player", "tooltip-event action player target",
          Nation(&EventAction::TargetPlayerName1));
    Offer(playerTarget2_dropdown, "txt-other player", "tooltip-event action other player",
          Nation(&EventAction::TargetPlayerName2));
    Offer(season_dropdown, "txt-season", "tooltip-event action season",
          ChosenValue{.options = [] { return Names(Database::seasons); },
                      .read = [this] { return PlaceIn(Database::seasons, _eventAction->TileSeason); },
                      .write =
                          [this](int index) {
                              _eventAction->TileSeason = Database::seasons.at(size_t(index));
                              // The terrains on offer belong to one season. They are collected
                              // again after the new season is stored, as the list reads it from
                              // the action.
                              RefreshDropdownsOptions();
                              Changed();
                          }});
    Offer(tiles_dropdown, "txt-terrain", "tooltip-event action terrain",
          ChosenValue{.options =
                          [this] {
                              // Keeps the names in the very order of the choices, so that an index
                              // picked from the list leads back to the right terrain. Only the
                              // terrains of the action's season are in it, which is why it is
                              // rebuilt instead of kept.
                              tiles_.clear();
                              for (const auto& tile : ByName(Utils::GetAllTiles())) {
                                  if (tile->Season == _eventAction->TileSeason) tiles_.push_back(tile->Name);
                              }
                              return QStringList(tiles_.begin(), tiles_.end());
                          },
                      .read = [this] { return PlaceIn(tiles_, _eventAction->TileName); },
                      .write =
                          [this](int index) {
                              _eventAction->TileName = tiles_.at(size_t(index));
                              Changed();
                          }});
    Offer(allCountries_dropdown, "txt-country", "tooltip-event action new player",
          ChosenValue{
              .options = [] { return Names(Database::Countries()); },
              .read = [this] { return PlaceIn(Database::Countries(), _eventAction->TargetCountryName); },
              .write =
                  [this](int index) {
                      _eventAction->TargetCountryName = Database::Countries().at(size_t(index));
                      Changed();
                  }});
    allCountries_dropdown.list().comesBefore = ComesBefore;
    Offer(checkOriginalOwner_toggle, "tggl-if original owner only",
          "tooltip-event action original owner only",
          SwitchIn([this] { return &_eventAction->OriginalOwnerOnly; }, [this] { Changed(); }));
}

void EventActionSlotGO::BindButtons() {
    LocalizeTooltip(unit_button, "tooltip-event action unit choice");
    LocalizeTooltip(clone_button, "tooltip-duplicate action");
    LocalizeTooltip(delete_button, "tooltip-delete action");
    unit_button.onClick = [this] { SetUnit(); };
    clone_button.onClick = [this] { CloneAction_Button(); };
    delete_button.onClick = [this] { DeleteAction_Button(); };
}

void EventActionSlotGO::OfferTexts() {
    // For texts that are stored exactly as written. The callbacks take the member by value, since
    // they live on after this function.
    const auto offer = [this](ValueRow& row, const char* caption, const char* hint, const char* meaning,
                              QString EventAction::*member, WrittenValue::Kind kind = WrittenValue::Line) {
        Offer(row, caption, meaning,
              WrittenValue{.kind = kind,
                           .read = [this, member] { return (*_eventAction).*member; },
                           .write = [this, member](QString& written) -> QString {
                               (*_eventAction).*member = written;
                               // Only the panel is told. Changed() would also show all rows again,
                               // among them the one the author is still writing in.
                               EventPanelGO::instance->Changed();
                               return {};
                           }});
        Localize(row.written(), hint);
    };
    // For names the game knows by a key: shown translated, and turned back into the key by KeyOf
    // when written. `known` is a function so that the list is fresh at each change, with the
    // factions of players added in the meantime.
    const auto offerName = [this](ValueRow& row, const char* caption, const char* hint, const char* meaning,
                                  Symbol EventAction::*member, std::vector<Symbol> (*known)()) {
        Offer(row, caption, meaning,
              WrittenValue{.read = [this, member] { return Translate((*_eventAction).*member); },
                           .write = [this, member, known](QString& written) -> QString {
                               (*_eventAction).*member = KeyOf(written, known());
                               EventPanelGO::instance->Changed();
                               return {};
                           }});
        Localize(row.written(), hint);
    };
    offer(textMessage_inputfield, "txt-message", "inpt-event action text", "tooltip-event action message",
          &EventAction::MessageText, WrittenValue::Page);
    offer(cityName_inputfield, "txt-name", "inpt-event action city name",
          "tooltip-event action set city name", &EventAction::CityName);
    offerName(targetFaction_inputfield, "txt-faction", "inpt-event action target faction",
              "tooltip-event action faction", &EventAction::TargetFactionName, Factions);
    offerName(targetIdeology_inputfield, "txt-ideology", "inpt-event action ideology",
              "tooltip-event action ideology", &EventAction::TargetIdeology, Ideologies);
    offerName(targetCountryChange_inputfield, "txt-country", "inpt-event action target country",
              "tooltip-event action country", &EventAction::TargetCountryName, Database::Countries);
}

// Runs within the first Setup and takes the ranges from the map and the players, so both must be
// loaded by then.
void EventActionSlotGO::OfferNumbers() {
    const auto offer = [this](ValueRow& row, const char* caption, const char* meaning,
                              auto EventAction::*member, int64_t from, int64_t to,
                              std::optional<int64_t> otherwise = {}, std::function<void()> warn = {}) {
        const NumberRule rule{.from = from,
                              .to = to,
                              .ifBlank = otherwise,
                              .ifUnreadable = otherwise,
                              .shows = NumberRule::WhatIsStored};
        // Shared by all numbers, though only a column or row alters the name of the place and the
        // hint.
        const auto changed = [this] {
            ShowPlace();
            EventPanelGO::instance->Changed();
        };
        Offer(row, caption, meaning,
              NumberIn([this] { return _eventAction.get(); }, member, rule, changed, std::move(warn)));
        row.written().filter = TextField::WholeNumber;
    };
    using Money = std::numeric_limits<int32_t>;
    using Points = std::numeric_limits<int16_t>;
    const GameData& game = GameData::Instance();
    const auto warn = [] { Dialogs::ShowMessage(Translate("error-tile does not exist"), 2); };
    offer(moneyAmount_inputfield, "txt-amount", "tooltip-event action money amount",
          &EventAction::MoneyAmount, Money::min(), Money::max());
    // The limits are those of the 16-bit type, so a larger number is never cut down to a wrong one
    // when stored; the money above does the same with 32 bits.
    offer(HQpoints_inputfield, "txt-amount", "tooltip-event action hq points amount",
          &EventAction::HQPointsAmount, Points::min(), Points::max());
    // Columns count from 0, so a map 40 wide takes 0 to 39. The warning is for a hex that isn't
    // there.
    offer(posX_inputfield, "txt-column", "tooltip-event list x coord", &EventAction::PosX, 0,
          game.map->SizeX - 1, {}, warn);
    offer(posY_inputfield, "txt-row", "tooltip-event list y coord", &EventAction::PosY, 0,
          game.map->SizeY - 1, {}, warn);
    offer(unitLevel_inputfield, "txt-level", "tooltip-event action unit level", &EventAction::UnitLevel, 1,
          5);
    // The count itself is allowed, one place behind the last: with six players the range is 0 to
    // 6. It never goes beyond 255, even with 300 players. The last argument makes a blank or
    // unreadable text 0, while the other numbers have no such value.
    offer(playerIndex_inputfield, "txt-place in order", "tooltip-event action player index",
          &EventAction::PlayerIndex, 0, std::min<int64_t>(255, int64_t(game.listOfPlayers.size())), 0);
}

// Gives the new type usable starting values. Terrain and season are filled for SET_TILE and
// emptied for all others, so no leftover terrain stays in the record. Amounts, places and texts
// are kept, and return when the author goes back to a type that shows them.
void EventActionSlotGO::SetActionType(ActionTypes type) {
    EventAction& action = *_eventAction;
    action.Type = type;
    const bool setsTile = type == ActionTypes::SET_TILE;
    action.TileName = setsTile ? Symbol("Airport") : Symbol();
    action.TileSeason = setsTile ? Symbol("Summer") : Symbol();
    if (type == ActionTypes::SPAWN_UNIT) {
        // A new unit most likely belongs to the country the event is grouped under. If no player
        // holds that country, the player chosen before stays.
        if (const Player* player = GameData::Instance().TryFindPlayerByCountry(_event->Group))
            action.TargetPlayerName1 = player->Name;
    }
    action.UnitCountry = action.UnitName = Symbol();
    // Shows the controls of the new type first; the next call then fills those lists that have
    // become visible for the first time.
    RefreshPossibilities();
    RefreshDropdownsOptions();
}

void EventActionSlotGO::SetUnit() {
    Sounds::PlayUISound("Click");
    Player* const player = GameData::Instance().TryFindPlayerByName(_eventAction->TargetPlayerName1);
    if (!player) return;
    // The choice comes back later, when the slot may be gone or hold another action; then it is
    // dropped. QPointer turns null with the slot. Holding the action as a shared pointer keeps it
    // alive, so no new action can have the same address and pass the comparison.
    const auto take = [slot = QPointer(this), action = _eventAction](const std::shared_ptr<::Unit>& unit) {
        if (!slot || slot->_eventAction != action) return;
        slot->_eventAction->Unit = unit;
        slot->OnBoughtUnit();
    };
    StoreGO::instance->OpenPanelInEventMode(*player, take);
}

// Expects a unit in the action. The level comes from the unit chosen in the store and replaces
// what stood in the field, which Changed() then shows.
void EventActionSlotGO::OnBoughtUnit() {
    _eventAction->UnitLevel = uint8_t(_eventAction->Unit->Lvl);
    Changed();
}

void EventActionSlotGO::CloneAction_Button() {
    Sounds::PlayUISound("Click");
    // The copy goes to the end of the list, not behind the original, so the places of the other
    // actions and the links that name them stay the same.
    _event->EventActions.push_back(_eventAction->Clone());
    EventPanelGO::instance->RefreshActions();
}

void EventActionSlotGO::DeleteAction_Button() {
    Sounds::PlayUISound("Click");
    // Compares pointers, not contents, so a clone with equal values stays. The slot's own pointer
    // keeps the erased action alive for now.
    std::erase(_event->EventActions, _eventAction);
    EventPanelGO::instance->RefreshActions();
}

// Leads from a gap in the description to the control that fills it. The words are those that
// ActionWord puts before the place in a link's address. One that isn't listed, such as "action",
// leads to the type.
Control* EventActionSlotGO::Find(const QString& word) {
    const QHash<QString, Control*> controls{
        {"player", playerTarget1_dropdown.control()},
        {"other", playerTarget2_dropdown.control()},
        {"amount", moneyAmount_inputfield.control()},
        {"place", posX_inputfield.control()},
        {"unit", &unit_button},
        {"faction", targetFaction_inputfield.control()},
        {"country", targetCountryChange_inputfield.control()},
        {"terrain", tiles_dropdown.control()},
        {"name", cityName_inputfield.control()},
        {"text", textMessage_inputfield.control()},
    };
    Control* const found = controls.value(word, actionType_dropdown.control());
    // A hidden control can't be pointed out to the author, so the type, which is offered for every
    // action, takes its place.
    return found->visible() ? found : actionType_dropdown.control();
}
