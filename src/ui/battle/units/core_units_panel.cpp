/*
 * Lists the core units of the player on turn that aren't in reserve, and leads to one of them at a
 * press. ManageCoreUnitsPanel fills the rows before it shows the panel, OnFrame rebuilds them when
 * a fingerprint of the units changes, and OnHide drops them. Rows remember a unit's ID and look
 * the unit up again when pressed.
 */
#include "ui/battle/units/core_units_panel.h"

#include "battle/army.h"
#include "battle/selection.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/roster.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/sounds.h"
#include "ui/battle/units/unit_cycle.h"
#include "ui/panel_button.h"

static const InScene<CoreUnitsPanel> kCoreUnitsPanelInScene({Scene::Game}, {.creation = Creation::Overlays,
                                                                            .isHidden = true});
// The functions read CoreUnitsPanel::instance only when they are called, since this object is
// built before OnCreate sets the instance.
static const PanelButton kCoreUnitsButton({.place = 70,
                                           .icon = "shield",
                                           .tooltip = "btn-core units",
                                           .panel = [] { return CoreUnitsPanel::instance; },
                                           .press = [] { CoreUnitsPanel::instance->ManageCoreUnitsPanel(); },
                                           .needsTurn = true,
                                           .isOffered = [] { return GameData::Instance().map->IsCampaign; },
                                           .givesWay = true,
                                           .closesOthers = true});

void CoreUnitsPanel::OnCreate() {
    instance = this;
    close.onClick = [this] { ManageCoreUnitsPanel(); };
}

// The test for a person's turn also guards GenerateCoreUnitsSlots, which reads the current player
// without a check.
void CoreUnitsPanel::ManageCoreUnitsPanel() {
    Sounds::PlayUISound("Click");
    const Player* player = Turn::now().currPlayer;
    if (!player || player->IsComputer) return;
    if (shown()) return Hide();
    // OnHide has emptied the rows, while list_ still holds the old fingerprint, so OnFrame alone
    // might not fill them again.
    GenerateCoreUnitsSlots();
    Show();
}

void CoreUnitsPanel::OnFrame() {
    const Player* const player = Turn::now().currPlayer;
    if (!player || player->IsComputer) return;
    // The hashes are added up, so a different order of the same units gives the same sum, while a
    // new name, an arrival or a loss changes it. Overflow only wraps around.
    size_t print = size_t(player->CountCurrCoreUnits());  // whatever their order
    for (const auto& unit : player->ListOfUnits) {
        if (unit->IsCoreUnit && !unit->IsReserve) print += qHashMulti(0, unit->ID, unit->GetUnitName());
    }
    if (list_.IsNew(print)) GenerateCoreUnitsSlots();
}

void CoreUnitsPanel::OnHide() {
    slots_.Clear();
}

void CoreUnitsPanel::GenerateCoreUnitsSlots() {
    slots_.Clear();
    const Player& player = *Turn::now().currPlayer;
    const bool areWaiting = player.CountCurrCoreUnits() > 0;
    const QString choice = " → " + Translate("btn-make core unit");
    // With a count above zero the advice is to deploy; otherwise it names the two ways to make a
    // unit a core unit.
    advice = areWaiting ? Translate("tooltip-deploy button")
                        : Translate("txt-store") + choice + '\n' + Translate("btn-upgrade unit") + choice;
    for (const auto& unit : SortedUnits(player, ArmyOrders::Cores)) {
        if (!unit->IsCoreUnit || unit->IsReserve) continue;
        slots_.Add([&](CoreUnitSlot& slot) {
            slot.portrait()->Show(*unit);
            slot.unitName = Markup::Escape(unit->GetUnitName());
            slot.button.onClick = [this, id = unit->ID] { CenterCameraOnCoreUnit(id); };
        });
    }
}

void CoreUnitsPanel::CenterCameraOnCoreUnit(int32_t unitID) {
    Sounds::PlayUISound("Click");
    const auto unit = FindUnit(*Turn::now().currPlayer, unitID);
    // The unit may have died or left the map since its row was made.
    if (!unit || !unit->unitGO) return;
    SelectUnit(*unit->unitGO, true);
    FocusOn(*unit->unitGO, 0.2f);
}
