/*
 * Deals out what can befall a unit on its walk: frost, a minefield, an empty tank in the air, and
 * for a convoy the payment beside an ally's victory point. The steps share one Walk and change its
 * unit directly. Three of them answer with an AfterStep: after Gone the unit has left the board,
 * after Stop it stands on the hex. DeliverConvoy answers nothing, though it too may destroy the
 * unit.
 */
#include "base/numbers.h"
#include "battle/combat/ambush.h"
#include "battle/combat/battle_motion.h"
#include "battle/combat/death.h"
#include "battle/combat/fight.h"
#include "battle/moves/arrival.h"
#include "battle/moves/mover.h"
#include "battle/moves/walk_state.h"
#include "battle/nation/holdings.h"
#include "battle/places_around.h"
#include "battle/sight/vision.h"
#include "battle/supply/supply_routes.h"
#include "board/floating_texts.h"
#include "board/tile_go.h"
#include "calls/tell.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/notification.h"
#include "i18n/translate.h"
#include "ports/sounds.h"

namespace {

const QColor kGoodNews = QColor::fromRgbF(0.2f, 0.6f, 0.2f);

AfterStep DieOnTheWay(Walk& walk) {
    walk.unit.CurrHP = 0;
    walk.unitGO.isMoving = walk.unitGO.canUndo = false;
    walk.unit.HasMoved = true;
    walk.SendRPC();
    DestroyUnit(walk.unitGO, true);
    return AfterStep::Gone;
}

// Only sound and words: the mine itself goes when EnterMinefield destroys it.
void ClearMine(const TileGO& hex) {
    if (!hex.isInFogOfWar()) Sounds::PlayUISound("Unfield unit");
    ShowFloatingText(FloatingText::Looks::Word, Translate("action-disarmed mine"), hex.position(), kGoodNews);
}

void SetOffMine(Walk& walk, UnitGO& mineGO, const TileGO& hex) {
    Unit& mine = *mineGO.unit;
    if (!hex.isInFogOfWar()) Sounds::PlayAttackSound(mine.AttackSound);
    // Peers are told even when the fog hides the hex here and no sound was played.
    Peers::Tell(Calls::PlaySound{hex.tile->PosX, hex.tile->PosY, mine.AttackSound, "Attack"});
    HitByMine(walk.unitGO, mine, hex);
    DisplayDamage(mineGO, walk.unitGO);
}

}  // namespace

AfterStep SufferFromWinter(Walk& walk, const TileGO& hex) {
    const int32_t loss = GetWinterLoss(walk.unit, *hex.tile);
    if (loss == 0) return AfterStep::GoOn;
    walk.unit.CurrHP -= loss;
    if (!walk.unitGO.tileGO->isInFogOfWar()) {
        ShowFloatingText(FloatingText::Looks::Damage, "-" + QString::number(loss), hex.position());
    }
    if (walk.unit.CurrHP > 0) return AfterStep::GoOn;
    // A loss can exceed what was left: 3 points less 5 would leave -2.
    walk.unit.CurrHP = 0;
    walk.unitGO.isMoving = false;
    DestroyUnit(walk.unitGO, false);
    return AfterStep::Gone;
}

// An enemy mine ends the walk on its hex whether it was cleared or went off. Planes pass over it,
// and allied mines let the unit through.
AfterStep EnterMinefield(Walk& walk, TileGO& hex) {
    UnitGO* const mineGO = hex.groundUnitGO;
    if (walk.isPlane() || !mineGO || !mineGO->unit->IsMine || AreOwnersAllied(walk.unit, *mineGO->unit)) {
        return AfterStep::GoOn;
    }
    const bool canClear = walk.unit.IsMineFlail || walk.unit.IsEngineers || walk.unit.IsDestroyer;
    // On a boat even engineers can't clear, so the mine goes off under them.
    if (canClear && !walk.unit.IsOnBoat) {
        ClearMine(hex);
    } else {
        SetOffMine(walk, *mineGO, hex);
    }
    walk.unitGO.UpdateCounter();
    RemoveFogOfWarAroundUnit(walk.unitGO);
    // The mine is the hex's ground unit, so it has to go before the walker is assigned there.
    DestroyUnit(*mineGO, true);
    if (walk.isOver()) return AfterStep::Gone;
    AssignUnitToTile(walk.unitGO, hex);
    // A unit killed by the mine is put on the hex first and dies there, so its death is dealt with
    // at the right place.
    if (walk.unit.CurrHP <= 0) return DieOnTheWay(walk);
    walk.isStoppedByMine = true;
    walk.unitGO.canUndo = false;
    return AfterStep::Stop;
}

AfterStep CheckFuelInTheAir(Walk& walk, TileGO& hex) {
    // Both must be used up: a plane with movement left this turn flies on, even with no autonomy.
    const bool isDry = walk.isPlane() && walk.unit.CurrMP == 0 && walk.unit.CurrAutonomy <= 0;
    if (!isDry || !Rules::now().realisticPlanes || IsThereACertainTileAround(*hex.tile, Places::Airport) ||
        HasSupplyShip(walk.unitGO)) {
        return AfterStep::GoOn;
    }
    return DieOnTheWay(walk);
}

void DeliverConvoy(Walk& walk) {
    Unit& convoy = walk.unit;
    if (!convoy.IsConvoy || !convoy.OwnerPlayer) return;
    const TileGO& hex = *walk.unitGO.tileGO;
    const auto& around = hex.tile->neighbours;
    const auto port = std::find_if(around.begin(), around.end(), [&](const Tile* tile) {
        return tile->IsVictoryPoint && tile->OwnerName != convoy.OwnerName && tile->ownerPlayer &&
               tile->ownerPlayer->IsAlliedWith(convoy.OwnerPlayer);
    });
    if (port == around.end()) return;
    // Damage lowers the payment in proportion: a convoy at half health with a price of 200 brings
    // 100. The cap keeps one above full health from bringing more than its price.
    const float share = std::min(convoy.GetHPPercent(false), 1.0f);
    convoy.CalculateAndSetUnitPrice();  // a save doesn't keep the price
    const auto amount = RoundHalfAway<int32_t>(share * float(convoy.baseUnitCost));
    Player& receiver = *(*port)->ownerPlayer;
    AddMoney(receiver, amount);
    Notification::Add({.Type = NotificationTypes::MONEY_TRANSFER,
                       .OwnerName = receiver.Name,
                       .SenderName = convoy.OwnerPlayer->Name,
                       .Amount = float(amount),
                       .IsImportant = true},
                      (*port)->tileGO->position());
    ShowFloatingText(FloatingText::Looks::Word, "+" + QString::number(amount), hex.position(), kGoodNews);
    TellOwner(walk.unitGO, NotificationTypes::UNIT_REACHED_DESTINATION, convoy.WriteName(), true);
    // Set before the unit is destroyed, so that this end can be told from a loss.
    walk.unitGO.convoyArrived = true;
    convoy.CurrHP = 0;
    DestroyUnit(walk.unitGO, false);
}
