/*
 * Shows and edits the town on the hex that the hand has chosen. OnCreate connects the controls to
 * functions that write to the tile; OnFrame compares a set of watched values with those last seen
 * and calls ShowValues when one differs. Controls are filled without notifying, so that showing a
 * value doesn't write it back. The list countries_ links the two directions: ShowValues fills it
 * together with the chooser, and the chooser's callback reads it by place.
 */
#include "editor/map/units/owner_tab.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/world/database.h"
#include "core/world/map.h"
#include "core/world/tile_catalogue.h"
#include "editor/map/hand.h"
#include "editor/map/inspector.h"
#include "editor/map/units/victory_points.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ui/with_click.h"

static const InScene<OwnerTab> kOwnerTabInScene({Scene::MapEditor}, {.isHidden = true});
// The panel is looked up when the tab is asked for, since this constant is built before any scene
// exists.
static const InspectorTab kTownTab({.place = 30, .caption = "txt-town", .panel = [] {
                                        return Scenes::Root().Find<OwnerTab>();
                                    }});

namespace {

// Null while no hex is chosen. It is asked anew at each use, because the choice can change between
// two calls.
Tile* TheTile() {
    return Hand::now().selectedPlacedTile ? TheHex().tile : nullptr;
}

// A town belongs to its ownerPlayer, other land to its terrainOwner. Either can be null, which is
// shown as "no owner".
const Player* HolderOf(const Tile& tile) {
    return tile.IsVictoryPoint ? tile.ownerPlayer : tile.terrainOwner;
}

struct Rank {
    TownRank rank;
    const char* icon;
    const char* caption;
    const char* tooltip;
};
// The order here is the order of the rows: ShowValues compares ranks[place] with kRanks[place].
// The click handlers keep references to these entries, which therefore need static storage.
constexpr Rank kRanks[] = {
    {TownRank::Major, "Flags/Major VP", "txt-major vp", "tooltip-set major vp"},
    {TownRank::Secondary, "Flags/Secondary VP", "txt-secondary vp", "tooltip-set secondary vp"},
    {TownRank::Normal, "Flags/Normal VP", "txt-normal vp", "tooltip-set normal vp"}};

// Asks first when events or goals need the town.
void TakeTownAway(const Tile& town, std::function<void()> act) {
    // Without a need the act runs at once; otherwise it is handed to the dialog and may run later,
    // so it must not hold references to locals.
    if (!IsNeeded(town)) return act();
    Dialogs::AskToDestroy(Translate("confirmation.loseTown"), std::move(act));
}

// Only a press that would cost the nation its town goes through the question; others act at once.
// The hex and the nation are fixed at the press and not read again after the answer.
void PressRank(TownRank rank) {
    Player* nation = Turn::now().currPlayer;
    if (!nation) return;
    TileGO& hex = TheHex();
    const auto press = [&hex, rank, nation] { SwitchVictoryPoint(hex, rank, *nation); };
    TakesTownAway(*hex.tile, rank, *nation) ? TakeTownAway(*hex.tile, press) : press();
}

void OfferRank(RankButton& row, const Rank& rank) {
    row.icon = rank.icon;
    Localize(row.button, rank.caption);
    LocalizeTooltip(row.button, rank.tooltip);
    row.button.onClick = WithClick([&rank] { PressRank(rank.rank); });
}

// The hex's own number or, while it has none, the usual one of its terrain.
template <typename Own, typename Usual>
void OfferOwn(ValueRow& row, const char* caption, const char* meaning, Own Tile::*own, Usual Tile::*usual) {
    // Only the reading is replaced; writing still goes to the tile's own number. With an own
    // number of 0 and a usual one of 50 the row shows 50, with an own number of 30 it shows 30. So
    // 0 stands for "none of its own", and showing the usual number doesn't store it.
    WrittenValue value = NumberIn(TheTile, own);
    value.read = [own, usual] {
        const Tile* tile = TheTile();
        return QString::number(!tile ? 0 : tile->*own != 0 ? tile->*own : tile->*usual);
    };
    row.Offer(caption, meaning, std::move(value));
}

}  // namespace

void OwnerTab::OnCreate() {
    for (const Rank& rank : kRanks) ranks.Add([&](RankButton& row) { OfferRank(row, rank); });
    Localize(hint, "txt-not capturable");
    Localize(cityName_InputField, "inpt-enter city name");
    cityName_InputField.onValueChanged = [](const QString& name) {
        if (TheTile()) SetCityName(TheHex(), name);
    };
    originalOwnerCountry_inputfield.comesBefore = ComesBefore;
    // The place counts within countries_, so that list must keep the order of the options on show.
    originalOwnerCountry_inputfield.onValueChanged = WithClick([this](int place) {
        if (TheTile()) SetOriginalOwner(*TheTile(), countries_[size_t(place)]);
    });
    OfferOwn(customIncome_Inputfield, "txt-income", "tooltip-own income", &Tile::EditorOverwrite_income,
             &Tile::MoneyProductionPerTurn);
    OfferOwn(customManpower_Inputfield, "tggl-manpower", "tooltip-own manpower",
             &Tile::EditorOverwrite_manpower, &Tile::Manpower);
    setVpToBeHeldButton.SetText(Translate("btn-hold vp"));
    LocalizeTooltip(setVpToBeHeldButton, "tooltip-hold vp");
    // The toggle's new state is ignored, because the map decides what is switched. ShowValues then
    // sets the toggle to what the map holds, which also undoes the click when there was no nation
    // to hold the town.
    setVpToBeHeldButton.onValueChanged = WithClick([this](bool) {
        if (!SwitchMustBeHeld(TheHex(), Turn::now().currPlayer)) {
            Dialogs::ShowMessage(Translate("error-no player selected"), 2);
        }
        ShowValues();
    });
    Localize(reset, "btn-reset hex");
    LocalizeTooltip(reset, "tooltip-tile reset all");
    reset.onClick = WithClick([this] {
        // The hex is taken now, since the answer may come after the choice has changed. For the
        // same reason the choice is tested again before the values are shown.
        TakeTownAway(*TheTile(), [this, &hex = TheHex()] {
            ResetHex(hex);
            if (TheTile()) ShowValues();
        });
    });
}

void OwnerTab::OnShow() {
    // Forgetting the last values makes the next comparison find something new, so the controls are
    // filled even if the hex is the same as before.
    values_ = {};
    OnFrame();
}

void OwnerTab::OnFrame() {
    const Tile* tile = TheTile();
    if (!tile) return;
    const Player *nation = Turn::now().currPlayer, *holder = HolderOf(*tile);
    const auto& held = GameData::Instance().map->listOfVPThatNeedsToBeHeld;
    // Anything that other tools can change while the tab is open has to be listed here to show up.
    // The size of the held list stands in for its contents, and the nation is included because the
    // rank buttons are refused without one.
    if (values_.IsNew(tile->index, tile->Name, tile->IsVictoryPoint, RankOf(*tile),
                      holder ? holder->Country : Symbol(), tile->OriginalCountryOwner, held.size(),
                      nation ? nation->Name : Symbol())) {
        ShowValues();
    }
}

// Needs a chosen hex; a nation and a holder may be missing.
void OwnerTab::ShowValues() {
    const Tile& tile = *TheTile();
    const Player* nation = Turn::now().currPlayer;
    const Player* holds = HolderOf(tile);
    flag.SetPath(holds ? "Flags/" + holds->Country.text() : QString());
    owner = holds ? LocalizedCountry(holds->Country) : Translate("txt-no owner");
    for (int place = 0; place < ranks.size(); ++place) {
        RankButton& row = ranks[place];
        row.isOn = tile.IsVictoryPoint && RankOf(tile) == kRanks[place].rank;
        row.button.Refuse(nation ? QString() : Translate("error-no player selected"));
        Q_EMIT row.changed();
    }
    // With a notification this would call SetCityName on the tile just for showing it.
    cityName_InputField.SetValueWithoutNotify(tile.CityName);
    countries_ = Database::Countries();
    countries_[0] = {};  // "None": the town belongs to the country that holds it
    const Symbol original = tile.OriginalCountryOwner;
    // Inserting at the end returns the new entry: in a list of 40, an unknown country gets place
    // 40 and is shown as chosen. An empty original owner matches the first entry.
    auto place = std::find(countries_.begin(), countries_.end(), original);
    // A country of a mod that is off.
    if (place == countries_.end()) place = countries_.insert(place, original);
    QStringList names;
    for (const Symbol country : countries_) {
        names << (country.isEmpty() ? Translate("txt-its holder") : LocalizedCountry(country));
    }
    originalOwnerCountry_inputfield.SetOptions(names);
    originalOwnerCountry_inputfield.SetValueWithoutNotify(int(place - countries_.begin()));
    originalOwnerCountry_inputfield.SetVisible(tile.IsVictoryPoint);
    customIncome_Inputfield.Show();
    customManpower_Inputfield.Show();
    const auto& held = GameData::Instance().map->listOfVPThatNeedsToBeHeld;
    // The list is keyed by the map's shared tiles, so the entry is fetched from the table by
    // position. The result is null if nobody has to hold the town, and the toggle below takes it
    // as a bool.
    const Symbol* faction = held.find(GameData::Instance().map->TilesTable.at(tile.PosX, tile.PosY));
    setVpToBeHeldButton.SetVisible(tile.IsVictoryPoint);
    setVpToBeHeldButton.SetValueWithoutNotify(faction);
    holder = faction ? LocalizedCountry(*faction) : QString();
    // By the catalogue, since painting doesn't change the hex's own flag.
    const bool isCapturable = Utils::GetOriginalTile(tile).Capturable;
    hint.SetVisible(tile.IsVictoryPoint && !isCapturable);
}
