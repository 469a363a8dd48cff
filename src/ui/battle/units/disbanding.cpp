/*
 * Disbands a unit after a question, whether it stands on the map or waits in reserve. AskToDisband
 * checks that the player may do it and that no rule refuses, then asks; the answer runs both
 * checks again, since the game may have moved on meanwhile.
 */
#include "ui/battle/units/disbanding.h"

#include "battle/army.h"
#include "battle/unit_orders.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "host/controls/markup.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"

namespace {

// A unit that passes is either in reserve or has a unitGO, which Ask and Disband rely on when they
// dereference it.
bool MayDisband(const Unit& unit) {
    const Player* player = Turn::now().currPlayer;
    return player && !player->IsComputer && unit.OwnerPlayer && player->CanControlUnitsOf(unit.OwnerPlayer) &&
           !unit.IsDead && (unit.IsReserve || unit.unitGO);
}

Refusal Ask(const Unit& unit) {
    return unit.IsReserve ? AskDisbandReserve(unit) : AskDisband(*unit.unitGO);
}

void Disband(const std::shared_ptr<Unit>& unit) {
    // The refusal may differ from the one before the question, so it is asked for anew.
    if (const Refusal refusal = Ask(*unit); refusal.isGiven()) return Dialogs::ShowMessage(refusal.text(), 2);
    if (!unit->IsReserve) return DisbandUnit(*unit->unitGO);
    Sounds::PlayUISound("Unfield unit");
    DisbandReserve(unit);
}

}  // namespace

QString TellRefund(const Unit& unit) {
    const Refund refund = GetRefund(unit);
    const char* const key = Rules::now().manpower ? "txt-refund" : "txt-refund money";
    return Translate(key)
        .replace("{0}", QString::number(refund.money))
        .replace("{1}", QString::number(refund.men));
}

void AskToDisband(const std::shared_ptr<Unit>& unit) {
    // In the map editor a reserve unit is struck off at once, without a question or a test of the
    // turn.
    if (unit && unit->IsReserve && Scenes::Active() == Scene::MapEditor) return StrikeFromReserve(unit);
    if (!unit || !MayDisband(*unit)) return;
    if (const Refusal refusal = Ask(*unit); refusal.isGiven()) return Dialogs::ShowMessage(refusal.text(), 2);
    const QString question = Translate("info-confirm disband unit") + '\n' +
                             Markup::Escape(unit->GetUnitName()) + "\n" + TellRefund(*unit);
    // A weak pointer, so that an open question doesn't keep the unit alive.
    Dialogs::AskToDestroy(question, [asked = std::weak_ptr<Unit>(unit)] {
        const auto still = asked.lock();  // the turn may have ended since the question, and the unit with it
        if (still && MayDisband(*still)) Disband(still);
    });
    if (unit->unitGO) Dialogs::LeaveInSight(unit->unitGO->position.toPointF());
}
