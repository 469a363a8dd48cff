/*
 * Sets how units begin the scenario, in two groups. The first writes one unit's fields from
 * numbers the author enters; the second acts on a whole hex, mostly through ForUnitsOf, which
 * calls a function for the aircraft and the ground unit, gathers their texts and redraws their
 * counters. Moving paratroopers and submerging a submarine work on the hex's places directly.
 */
#include "editor/map/units/start_options.h"

#include "board/counters.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"

#include <QStringList>

void StartOptions::Tell(const QString& answer) {
    if (!answer.isEmpty()) Dialogs::ShowMessage(answer, 1);
}

void StartOptions::Rename(Unit& unit, const QString& name) {
    unit.ForcedCustomName = name == unit.Name.text() ? QString() : name;
}

int StartOptions::GetHealth(Unit& unit) {
    std::optional<uint8_t>& percent = unit.HPmodifierOnScenarioStart;
    // A stored 0 or 150 is overwritten with 100, which is why the unit isn't const. A missing
    // value is read as 100 but stays missing.
    if (percent && (*percent == 0 || *percent > 100)) percent = 100;
    return percent.value_or(100);
}

void StartOptions::SetHealth(Unit& unit, int64_t percent) {
    // The bounds of kHealth are those of uint8_t, so the cast loses nothing from a number that
    // keeps them.
    unit.HPmodifierOnScenarioStart = uint8_t(percent);
}

// The level isn't written directly but follows from experience, which is added or taken one point
// at a time until Lvl matches. The loops end only if AddXP can reach the level, so it has to be
// one that a unit can have. Level 0 is handled apart: experience is cleared, and AddXP(0) runs the
// usual update without adding any.
void StartOptions::SetLevel(Unit& unit, int64_t level) {
    if (level == 0) {
        unit.XP = 0;
        unit.AddXP(0);
        return;
    }
    while (unit.Lvl < level) unit.AddXP(1);
    while (unit.Lvl > level) unit.AddXP(-1);
}

void StartOptions::SetEntrenchment(Unit& unit, int64_t level) {
    // kNone clears the value, while 0 is stored as a level of its own.
    unit.EntrenchmentLevelOnStart = level == kNone ? std::nullopt : std::optional(uint8_t(level));
}

namespace {

template <typename Do>
QString ForUnitsOf(TileGO& hex, const Do& act) {
    QStringList told;
    // The list holds copies of both pointers, so `act` may change the hex's places without losing
    // a unit or meeting one twice.
    for (const std::shared_ptr<Unit>& unit : {hex.tile->AirUnit, hex.tile->GroundUnit}) {
        if (!unit) continue;
        if (const QString text = act(unit); !text.isEmpty()) told << text;
        if (unit->unitGO) unit->unitGO->UpdateCounter();
    }
    return told.join('\n');
}

// Flips first, so the text tells the new state.
QString Switch(bool& option, const char* text) {
    option = !option;
    return Translate(text) + Translate(option ? "txt-yes" : "txt-no");
}

// A unit that changes between ground and air takes the other place on its hex.
void ChangeSlot(TileGO& hex, Unit& unit, bool isAirborne) {
    UnitGO& counter = *unit.unitGO;
    // The order matters: the unit leaves its old place while Type still matches it, and takes the
    // new one after Type has changed. The unit needs a counter, and the caller makes sure that the
    // other place is free.
    LeaveHex(counter);
    unit.IsDropable = isAirborne;
    unit.Type = isAirborne ? UnitTypes::Plane : UnitTypes::Infantry;
    TakeSlot(counter, hex);
    counter.SetSprite();
}

}  // namespace

QString StartOptions::StepLevel(TileGO& hex, int by) {
    return ForUnitsOf(hex, [by](const std::shared_ptr<Unit>& unit) -> QString {
        const int level = unit->Lvl + by;
        // Each unit is judged by itself: on a hex with levels 1 and 3, a step down leaves the
        // first alone, without a text, and brings the second to 2. The level 0 of SetLevel can't
        // be reached from here.
        if (level < 1 || level > Unit::MAX_LEVEL) return {};
        SetLevel(*unit, level);
        // Comes after SetLevel, so that the unit is filled up to the MaxHP it has at its new
        // level.
        unit->CurrHP = unit->MaxHP;
        return Translate("info-unit's level") + QString::number(unit->Lvl);
    });
}

QString StartOptions::SwitchSupplies(TileGO& hex) {
    return ForUnitsOf(hex,
                      [](const auto& unit) { return Switch(unit->NoAmmoTurn1, "info-no supplies start"); });
}

QString StartOptions::SwitchEntrenchment(TileGO& hex) {
    return ForUnitsOf(hex, [](const auto& unit) {
        return Switch(unit->NoEntrenchmentTurn1, "info-no entrenchment start");
    });
}

void StartOptions::SwitchDefence(TileGO& hex) {
    ForUnitsOf(hex, [](const auto& unit) {
        unit->IsDefensive = !unit->IsDefensive;
        return QString();
    });
}

void StartOptions::SwitchKillGoal(TileGO& hex) {
    auto& goals = GameData::Instance().map->listOfUnitsThatNeedToBeKilled;
    ForUnitsOf(hex, [&](const std::shared_ptr<Unit>& unit) {
        unit->IsKillGoal = !unit->IsKillGoal;
        // The unit's flag and the map's list have to change together, since the flag is what
        // ListKillGoals rebuilds the list from.
        unit->IsKillGoal ? goals[unit] = false : goals.remove(unit);
        return QString();
    });
}

QString StartOptions::SwitchParatroopers(TileGO& hex) {
    // Copies, so that the unit stays alive while ChangeSlot takes it out of its place. If both
    // places are taken, neither branch applies.
    const std::shared_ptr<Unit> ground = hex.tile->GroundUnit, air = hex.tile->AirUnit;
    if (ground && !air && ground->IsParatrooper) {
        ChangeSlot(hex, *ground, true);
        return Translate("info-paratroopers airborne");
    }
    if (air && !ground && air->IsParatrooper) {
        ChangeSlot(hex, *air, false);
        return Translate("info-paratroopers grounded");
    }
    return {};
}

QString StartOptions::SwitchSubmarine(TileGO& hex) {
    const std::shared_ptr<Unit> unit = hex.tile->GroundUnit;
    if (!unit || !unit->IsSubmarine) return {};
    // The count starts from 0 in both directions, whether the submarine dives or surfaces.
    unit->NumberOfTurnsUnderWater = 0;
    unit->IsSubmerged = !unit->IsSubmerged;
    unit->unitGO->UpdateCounter();
    return Translate(unit->IsSubmerged ? "info-submarine submerged" : "info-submarine surfaced");
}
