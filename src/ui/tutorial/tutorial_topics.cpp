/*
 * Turns the key of a tutorial page into something to point at: a unit on the board, some controls,
 * or nothing. FindTopic compares the last part of the key with a table of unit kinds, then with a
 * table of figures on the unit card, then with two single names. Units are looked up in the
 * current player's list at each call, so the same key may give another unit later.
 */
#include "ui/tutorial/tutorial_topics.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/top_bar.h"
#include "ui/battle/units/unit_panels.h"

namespace {

// Holds addresses, so a kind is read only when a topic is looked up and not while this table is
// set up.
const std::pair<const char*, const Symbol*> kExamples[] = {{"infantry", &UnitFilters::Infantry},
                                                           {"artillery", &UnitFilters::Artillery},
                                                           {"tanks", &UnitFilters::Tank},
                                                           {"antitank", &UnitFilters::Antitank},
                                                           {"antiair", &UnitFilters::AA},
                                                           {"fighters", &UnitFilters::Fighter},
                                                           {"tacBombers", &UnitFilters::CAS},
                                                           {"stratBombers", &UnitFilters::Bomber},
                                                           {"ships", &UnitFilters::Boat},
                                                           {"buildings", &UnitFilters::Building},
                                                           {"supportiveFire", &UnitFilters::Artillery}};

// Pointers to members, since the card may not exist yet; FindTopic applies them to the card of the
// moment.
const std::pair<const char*, Label SelectedUnitUI::*> kShownFigures[] = {
    {"healthPoints", &SelectedUnitUI::HP_text},       {"movementPoints", &SelectedUnitUI::MP_text},
    {"movementRange", &SelectedUnitUI::fuel_text},    {"ammo", &SelectedUnitUI::ammo_text},
    {"armour", &SelectedUnitUI::armour_text},         {"attackRange", &SelectedUnitUI::range_text},
    {"softDamage", &SelectedUnitUI::softAttack_text}, {"hardDamage", &SelectedUnitUI::hardAttack_text},
    {"airDamage", &SelectedUnitUI::airAttack_text},   {"entrenchment", &SelectedUnitUI::entrenchment_text}};

// Rather one that is awake: those are where the war is.
UnitGO* FindExample(Symbol kind) {
    UnitGO* asleep = nullptr;
    UnitGO* covered = nullptr;
    for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
        if (!unit->unitGO || !unit->unitGO->tileGO || unit->FilterType != kind) continue;
        const bool isCovered = !unit->unitGO->IsCounterShown();  // by a plane above it, or what is below
        if (!isCovered && unit->AsleepState == AsleepStates::NONE) return unit->unitGO;
        // A covered unit lands in `covered` whether it sleeps or not, and the first of each sort
        // is kept. A sleeping unit in plain view therefore wins over one that is awake but
        // covered.
        UnitGO*& other = isCovered ? covered : asleep;
        if (!other) other = unit->unitGO;
    }
    return asleep ? asleep : covered;
}

// The only tank may have been given away some lessons ago.
UnitGO* FindAnyOf(std::initializer_list<Symbol> kinds) {
    // The order of kinds outweighs the state of the units: with {Tank, Infantry}, a sleeping tank
    // is taken before infantry that is awake.
    for (const Symbol kind : kinds) {
        if (UnitGO* const unitGO = FindExample(kind)) return unitGO;
    }
    return nullptr;
}

// With no such unit on the board, one in reserve will do, and the button of the reserve panel is
// shown instead.
Topic FindExampleOf(Symbol kind) {
    if (UnitGO* const unitGO = FindExample(kind)) return {.unitGO = unitGO};
    const auto& units = Turn::now().currPlayer->ListOfUnits;
    const bool isWaiting = std::any_of(units.begin(), units.end(), [kind](const auto& unit) {
        return unit->IsReserve && unit->FilterType == kind;
    });
    if (!isWaiting || !PanelBar::instance) return {};
    return {.controls = {PanelBar::instance->ButtonOf(*ReservePanelGO::instance)}};
}

}  // namespace

Topic FindTopic(const QString& title) {
    // The part after the last dot: "a.b.ships" gives "ships", and a key without dots stays whole.
    const QString topic = title.section('.', -1);
    for (const auto& [name, kind] : kExamples) {
        if (topic == name) return FindExampleOf(*kind);
    }
    SelectedUnitUI* const card = SelectedUnitUI::instance;
    for (const auto& [name, figure] : kShownFigures) {
        // Without a card no figure can match, and the search runs on to the empty topic.
        if (topic != name || !card) continue;
        UnitGO* const shown = topic == "entrenchment"
                                  ? FindAnyOf({UnitFilters::Infantry, UnitFilters::Artillery})
                                  : FindAnyOf({UnitFilters::Tank, UnitFilters::Infantry});
        // The figure is given even when no unit was found and `shown` is null.
        return {.unitGO = shown, .controls = {&(card->*figure)}, .isOnCard = true};
    }
    if (topic == "productionTime" && PanelBar::instance)
        return {.controls = {PanelBar::instance->ButtonOf(*ReservePanelGO::instance)}};
    if (topic == "AIbehaviour") {
        if (auto* top = Scenes::Root().Find<TopBar>()) return {.controls = {&top->menu}};
    }
    return {};
}
