#include "ui/tutorial/tutorial_topics.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "panels/reserve_panel.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/top_bar.h"
#include "ui/battle/unit_panels.h"
#include "units/unit.h"
#include "units/unit_words.h"

namespace {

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

const std::pair<const char*, Label SelectedUnitUI::*> kFigures[] = {
    {"healthPoints", &SelectedUnitUI::HP_text},       {"movementPoints", &SelectedUnitUI::MP_text},
    {"movementRange", &SelectedUnitUI::fuel_text},    {"ammo", &SelectedUnitUI::ammo_text},
    {"armour", &SelectedUnitUI::armour_text},         {"attackRange", &SelectedUnitUI::range_text},
    {"softDamage", &SelectedUnitUI::softAttack_text}, {"hardDamage", &SelectedUnitUI::hardAttack_text},
    {"airDamage", &SelectedUnitUI::airAttack_text},   {"entrenchment", &SelectedUnitUI::entrenchment_text}};

// Of a plane and what stands below it only one is seen.
bool IsCovered(const UnitGO& unitGO) {
    const Tile& tile = *unitGO.tileGO->tile;
    const bool isPlane = tile.AirUnit.get() == unitGO.unit.get();
    return tile.AirUnit && tile.GroundUnit && isPlane != Session::now().showAirUnit;
}

UnitGO* FindExample(Symbol kind) {
    UnitGO* covered = nullptr;
    for (const auto& unit : Session::now().currPlayer->ListOfUnits) {
        if (!unit->unitGO || !unit->unitGO->tileGO || unit->FilterType != kind) continue;
        if (!IsCovered(*unit->unitGO)) return unit->unitGO;
        covered = unit->unitGO;
    }
    return covered;
}

}  // namespace

Topic FindTopic(const QString& title) {
    const QString topic = title.section('.', -1);
    for (const auto& [name, kind] : kExamples) {
        if (topic == name) return {.unitGO = FindExample(*kind)};
    }
    SelectedUnitUI* const card = SelectedUnitUI::instance;
    for (const auto& [name, figure] : kFigures) {
        if (topic != name || !card) continue;
        const Symbol kind = topic == "entrenchment" ? UnitFilters::Infantry : UnitFilters::Tank;
        return {.unitGO = FindExample(kind), .controls = {&(card->*figure)}, .isOnCard = true};
    }
    if (topic == "productionTime" && PanelBar::instance)
        return {.controls = {PanelBar::instance->ButtonOf(*ReservePanelGO::instance)}};
    if (topic == "AIbehaviour") {
        if (auto* top = Scenes::Root().Find<TopBar>()) return {.controls = {&top->menu}};
    }
    return {};
}
