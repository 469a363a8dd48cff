#include "editor/map/events/event_action_slot.h"

#include "board/sprites.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/world/database.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "editor/content/by_name.h"
#include "editor/map/events/action_forms.h"
#include "editor/map/events/describe_event.h"
#include "editor/map/events/entry.h"
#include "editor/map/events/event_panel.h"
#include "editor/map/players/nations.h"
#include "host/assets.h"
#include "i18n/scene_translator.h"
#include "panels/store.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"

#include <QPointer>

using L = LocalizationManager;

namespace {

template <typename List>
QStringList Names(const List& list) {
    QStringList names;
    for (const Symbol name : list) names << L::GetLocalizedCountry(name);
    return names;
}

template <typename T>
int PlaceIn(const std::vector<T>& list, const T& wanted) {  // the first one when it isn't there
    const auto found = std::find(list.begin(), list.end(), wanted);
    return found == list.end() ? 0 : int(found - list.begin());
}

QString UnitNameOf(const EventAction& action) {
    return action.Unit ? action.Unit->GetUnitName() : Unit::TryTranslateUnitName(action.UnitName);
}

}  // namespace

void EventActionSlotGO::Setup(const std::shared_ptr<Event>& event,
                              const std::shared_ptr<EventAction>& action) {
    _event = event;
    _eventAction = action;
    types_ = OfferedActions();
    RefreshPossibilities();
    RefreshDropdownsOptions();
    BindLists();
    BindFields();
}

// --- What is shown

// Of those that are shown: an event may have a hundred actions.
void EventActionSlotGO::RefreshDropdownsOptions() {
    QStringList types;
    for (const ActionTypes type : types_) types << EventAction::TranslateEventAction(type);
    const QStringList players = QStringList(L::GetLocalizedCountry("None")) + Nations::PlainTitles();
    actionType_dropdown.SetOptions(types);
    playerTarget1_dropdown.SetOptions(players);
    playerTarget2_dropdown.SetOptions(players);
    if (allCountries_dropdown.visible()) allCountries_dropdown.SetOptions(Names(Database::Countries()));
    tiles_.clear();
    if (tiles_dropdown.visible()) {
        season_dropdown.SetOptions(Names(Database::seasons));
        for (const auto& tile : ByName(Utils::GetAllTiles())) {
            if (tile->Season == _eventAction->TileSeason) tiles_.push_back(tile->Name);
        }
        tiles_dropdown.SetOptions(QStringList(tiles_.begin(), tiles_.end()));
    }
    RefreshAllValues();
}

void EventActionSlotGO::RefreshPossibilities() {
    const ActionForm& form = FormOf(_eventAction->Type);
    using enum ActionControl;
    const std::initializer_list<std::pair<ActionControl, std::vector<Control*>>> controls{
        {Player, {&playerTarget1_dropdown}},
        {OtherPlayer, {&playerTarget2_dropdown}},
        {Amount, {&moneyAmount_inputfield}},
        {HQPoints, {&HQpoints_inputfield}},
        {Faction, {&targetFaction_inputfield}},
        {Ideology, {&targetIdeology_inputfield}},
        {NewCountry, {&targetCountryChange_inputfield}},
        {CountryList, {&allCountries_dropdown}},
        {Message, {&textMessage_inputfield}},
        {CityName, {&cityName_inputfield}},
        {Place, {&posX_inputfield, &posY_inputfield, &place}},
        {OriginalOwner, {&checkOriginalOwner_toggle}},
        {Terrain, {&season_dropdown, &tiles_dropdown, &tile_image}},
        {Unit, {&unit_button, &unitLevel_inputfield}},
        {PlayerIndex, {&playerIndex_inputfield}},
    };
    for (const auto& [control, shown] : controls) {
        for (Control* one : shown) one->SetVisible(form.controls.testFlag(control));
    }
    // An older map may hold a longer one.
    const int length = int(QString::number(_eventAction->MoneyAmount).size());
    moneyAmount_inputfield.SetLimit(std::max(form.amountLength, length));
}

void EventActionSlotGO::RefreshAllValues() {
    const EventAction& action = *_eventAction;
    const GameData& game = GameData::Instance();
    const auto placeOfPlayer = [&](Symbol name) {
        const auto& players = game.listOfPlayers;
        const auto found =
            std::find_if(players.begin(), players.end(), [name](auto& one) { return one->Name == name; });
        return found == players.end() ? 0 : int(found - players.begin()) + 1;
    };
    actionType_dropdown.SetValueWithoutNotify(PlaceIn(types_, action.Type));
    playerTarget1_dropdown.SetValueWithoutNotify(placeOfPlayer(action.TargetPlayerName1));
    playerTarget2_dropdown.SetValueWithoutNotify(placeOfPlayer(action.TargetPlayerName2));
    season_dropdown.SetValueWithoutNotify(PlaceIn(Database::seasons, action.TileSeason));
    tiles_dropdown.SetValueWithoutNotify(PlaceIn(tiles_, action.TileName));
    allCountries_dropdown.SetValueWithoutNotify(PlaceIn(Database::Countries(), action.TargetCountryName));
    textMessage_inputfield.SetValueWithoutNotify(action.MessageText);
    cityName_inputfield.SetValueWithoutNotify(action.CityName);
    targetFaction_inputfield.SetValueWithoutNotify(action.TargetFactionName);
    targetIdeology_inputfield.SetValueWithoutNotify(action.TargetIdeology);
    targetCountryChange_inputfield.SetValueWithoutNotify(action.TargetCountryName);
    const auto show = [](TextField& field, int64_t number) {
        field.SetValueWithoutNotify(QString::number(number));
    };
    show(moneyAmount_inputfield, action.MoneyAmount);
    show(HQpoints_inputfield, action.HQPointsAmount);
    show(posX_inputfield, action.PosX);
    show(posY_inputfield, action.PosY);
    show(unitLevel_inputfield, action.UnitLevel);
    show(playerIndex_inputfield, action.PlayerIndex);
    checkOriginalOwner_toggle.SetValueWithoutNotify(action.OriginalOwnerOnly);
    place = Markup::Escape(NameOfHex(action.PosX, action.PosY));

    const QString unit = UnitNameOf(action);
    unit_button.SetText(unit.isEmpty() ? L::Translate("btn-choose unit") : Markup::Escape(unit));
    unit_button.Refuse(game.TryFindPlayerByName(action.TargetPlayerName1)
                           ? QString()
                           : L::Translate("info-choose player first"));
    const ::Unit* const known =
        action.Unit ? action.Unit.get() : Utils::FindUnitClass(action.UnitName, action.UnitCountry);
    if (known) portrait_.Show(*known);
    portrait_.background.SetVisible(known);
    portrait_.picture.SetVisible(known);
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

void EventActionSlotGO::BindLists() {
    const auto bind = [this](Dropdown& list, const char* tooltip, std::function<void(int index)> choose) {
        LocalizeTooltip(list, tooltip);
        list.onValueChanged = [this, choose = std::move(choose)](int index) {
            Sounds::PlayUISound("Click");
            choose(index);
            Changed();
        };
    };
    const auto playerAt = [](int index) {
        return index < 1 ? Symbol() : GameData::Instance().listOfPlayers.at(size_t(index) - 1)->Name;
    };
    bind(actionType_dropdown, "tooltip-action type",
         [this](int index) { SetActionType(types_.at(size_t(index))); });
    bind(playerTarget1_dropdown, "tooltip-event action player target",
         [this, playerAt](int index) { _eventAction->TargetPlayerName1 = playerAt(index); });
    bind(playerTarget2_dropdown, "tooltip-event action other player",
         [this, playerAt](int index) { _eventAction->TargetPlayerName2 = playerAt(index); });
    bind(season_dropdown, "tooltip-event action season", [this](int index) {
        _eventAction->TileSeason = Database::seasons.at(size_t(index));
        RefreshDropdownsOptions();
    });
    bind(tiles_dropdown, "tooltip-event action terrain",
         [this](int index) { _eventAction->TileName = tiles_.at(size_t(index)); });
    bind(allCountries_dropdown, "tooltip-event action new player",
         [this](int index) { _eventAction->TargetCountryName = Database::Countries().at(size_t(index)); });
    LocalizeTooltip(checkOriginalOwner_toggle, "tooltip-event action original owner only");
    checkOriginalOwner_toggle.SetText(L::Translate("tggl-if original owner only"));
    checkOriginalOwner_toggle.onValueChanged = [this](bool) {
        Sounds::PlayUISound("Click");
        _eventAction->OriginalOwnerOnly = !_eventAction->OriginalOwnerOnly;
        Changed();
    };
    LocalizeTooltip(unit_button, "tooltip-event action unit choice");
    LocalizeTooltip(clone_button, "tooltip-duplicate action");
    LocalizeTooltip(delete_button, "tooltip-delete action");
    unit_button.onClick = [this] { SetUnit(); };
    clone_button.onClick = [this] { CloneAction_Button(); };
    delete_button.onClick = [this] { DeleteAction_Button(); };
}

void EventActionSlotGO::BindFields() {
    EventPanelGO* const panel = EventPanelGO::instance;
    const auto bindText = [&](TextField& field, const char* hint, const char* tooltip, auto member) {
        Localize(field, hint);
        LocalizeTooltip(field, tooltip);
        BindText(field, [this, panel, member](const QString& text) {
            (*_eventAction).*member = text;
            panel->Changed();
        });
    };
    bindText(textMessage_inputfield, "inpt-event action text", "tooltip-event action message",
             &EventAction::MessageText);
    bindText(cityName_inputfield, "inpt-event action city name", "tooltip-event action set city name",
             &EventAction::CityName);
    bindText(targetFaction_inputfield, "inpt-event action target faction", "tooltip-event action faction",
             &EventAction::TargetFactionName);
    bindText(targetIdeology_inputfield, "inpt-event action ideology", "tooltip-event action ideology",
             &EventAction::TargetIdeology);
    bindText(targetCountryChange_inputfield, "inpt-event action target country",
             "tooltip-event action country", &EventAction::TargetCountryName);

    using Money = std::numeric_limits<int32_t>;
    using Points = std::numeric_limits<int16_t>;
    const auto bind = [&](NumberField& field, const char* tooltip, auto member, int64_t from, int64_t to,
                          bool isPlace = false) {
        LocalizeTooltip(field, tooltip);
        NumberEntry entry = EntryOf(_eventAction, member, [this, panel] {
            place = Markup::Escape(NameOfHex(_eventAction->PosX, _eventAction->PosY));
            panel->Changed();
        });
        if (isPlace) entry.warn = [] { Dialogs::ShowMessage(L::Translate("error-tile does not exist"), 2); };
        if (&field == &playerIndex_inputfield) entry.ifUnreadable = 0;
        entry.Bind(field, double(from), double(to));
    };
    const GameData& game = GameData::Instance();
    bind(moneyAmount_inputfield, "tooltip-event action money amount", &EventAction::MoneyAmount, Money::min(),
         Money::max());
    bind(HQpoints_inputfield, "tooltip-event action hq points amount", &EventAction::HQPointsAmount,
         Points::min(), Points::max());
    bind(posX_inputfield, "tooltip-event list x coord", &EventAction::PosX, 0, game.map->SizeX - 1, true);
    bind(posY_inputfield, "tooltip-event list y coord", &EventAction::PosY, 0, game.map->SizeY - 1, true);
    bind(unitLevel_inputfield, "tooltip-event action unit level", &EventAction::UnitLevel, 1, 5);
    bind(playerIndex_inputfield, "tooltip-event action player index", &EventAction::PlayerIndex, 0,
         std::min<int64_t>(255, int64_t(game.listOfPlayers.size())));
}

void EventActionSlotGO::SetActionType(ActionTypes type) {
    EventAction& action = *_eventAction;
    action.Type = type;
    const bool setsTile = type == ActionTypes::SET_TILE;
    action.TileName = setsTile ? Symbol("Airport") : Symbol();
    action.TileSeason = setsTile ? Symbol("Summer") : Symbol();
    if (type == ActionTypes::SPAWN_UNIT) {
        if (const Player* player = GameData::Instance().TryFindPlayerByCountry(_event->Group))
            action.TargetPlayerName1 = player->Name;
    }
    action.UnitCountry = action.UnitName = Symbol();
    RefreshPossibilities();
    RefreshDropdownsOptions();
}

void EventActionSlotGO::SetUnit() {
    Sounds::PlayUISound("Click");
    Player* const player = GameData::Instance().TryFindPlayerByName(_eventAction->TargetPlayerName1);
    if (!player) return;
    const auto take = [slot = QPointer(this)](const std::shared_ptr<::Unit>& unit) {
        if (!slot) return;
        slot->_eventAction->Unit = unit;
        slot->OnBoughtUnit();
    };
    StoreGO::instance->OpenPanelInEventMode(*player, take);
}

void EventActionSlotGO::OnBoughtUnit() {
    _eventAction->UnitLevel = uint8_t(_eventAction->Unit->Lvl);
    Changed();
}

void EventActionSlotGO::CloneAction_Button() {
    Sounds::PlayUISound("Click");
    _event->EventActions.push_back(_eventAction->Clone());
    EventPanelGO::instance->RefreshActions();
}

void EventActionSlotGO::DeleteAction_Button() {
    Sounds::PlayUISound("Click");
    std::erase(_event->EventActions, _eventAction);
    EventPanelGO::instance->RefreshActions();
}

Control* EventActionSlotGO::Find(const QString& word) {
    const QHash<QString, Control*> controls{
        {"player", &playerTarget1_dropdown},
        {"other", &playerTarget2_dropdown},
        {"amount", &moneyAmount_inputfield},
        {"place", &posX_inputfield},
        {"unit", &unit_button},
        {"faction", &targetFaction_inputfield},
        {"country", &targetCountryChange_inputfield},
        {"terrain", &tiles_dropdown},
        {"name", &cityName_inputfield},
        {"text", &textMessage_inputfield},
    };
    Control* const found = controls.value(word, &actionType_dropdown);
    return found->visible() ? found : &actionType_dropdown;
}
