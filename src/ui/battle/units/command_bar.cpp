/*
 * Drives the order buttons and the turn display of a battle. OnCreate binds the buttons once,
 * those for orders to handlers that look up the selected unit at the moment of the press. OnFrame
 * then keeps the bar current: RefreshTurn settles whose turn it is and whom the game waits for,
 * ShowOrders turns the answers of the Ask functions into refusals and tooltips, and FindUnit
 * reports where a new selection stands on the screen. The last shown values are kept between
 * frames, so that refreshed is emitted only when one of them changes.
 */
#include "ui/battle/units/command_bar.h"

#include "ai/ai.h"
#include "battle/army.h"
#include "battle/moves/dive.h"
#include "battle/moves/transport.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "battle/supply/service.h"
#include "battle/turn/told_turn.h"
#include "battle/turn/turn_manager.h"
#include "battle/unit_orders.h"
#include "battle/unit_upgrade.h"
#include "board/board.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/key_hint.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_layout.h"
#include "host/clock.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"
#include "realtime/lost_line.h"
#include "realtime/room_game.h"
#include "ui/battle/game/game_speed.h"
#include "ui/battle/units/disbanding.h"
#include "ui/battle/units/order_of_battle.h"
#include "ui/battle/units/resupply_cost.h"
#include "ui/battle/units/unit_cycle.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/battle/units/upgrade_panel.h"
#include "view/camera_go.h"

#include <QTime>

static const InScene<CommandBar> kCommandBarInScene({Scene::Game}, {.creation = Creation::Panels});

namespace {

// The tooltip tells what the order does, and why it can't be given now. ResupplyCostGO tells the price.
void Offer(Button& button, const char* tooltip, const Refusal& refusal,
           KeyCode PlayerSettings::*key = nullptr) {
    // An order without a key of its own passes a null member pointer.
    button.SetTooltip(WithKey(tooltip, key));
    button.Refuse(refusal.text());
}

// The order can be given, but its tooltip tells what can't be done afterwards.
void Warn(Button& button, const Refusal& refusal) {
    // Offer must come first in the same frame. It sets the tooltip anew, so this line isn't
    // appended again and again, and it sets the refusal tested here: a button that is already
    // refused keeps that reason alone.
    if (refusal.isGiven() && button.refusal().isEmpty())
        button.SetTooltip(button.tooltip() + '\n' + refusal.text());
}

// Gives the selected unit this order.
std::function<void()> ForUnit(void (*order)(UnitGO&)) {
    // The unit is looked up at the press and not when the handler is made, so one handler serves
    // whatever is selected later. The click sounds even if there is no unit to command.
    return [order] {
        Sounds::PlayUISound("Click");
        if (UnitGO* selected = FindUnitToCommand()) order(*selected);
    };
}

// Asks again at the press, since the button shows the answer of an earlier frame. The plane's move
// is marked as used and its undo withdrawn before DropParatrooper runs.
void Drop(UnitGO& unitGO) {
    if (AskDrop(unitGO).isGiven()) return;
    unitGO.unit->HasMoved = true;
    unitGO.canUndo = false;
    DropParatrooper(unitGO);
    Tutorial::PerformAction(TutorialActions::DROP_PARATROOPERS);
}

// The other unit on the same hex.
UnitGO* FindOther(const UnitGO& unitGO) {
    // Needs a unit that stands on a hex. A plane looks for the ground unit and any other type for
    // the air unit; the result is null when that place is free.
    const TileGO& hex = *unitGO.tileGO;
    return unitGO.unit->Type == UnitTypes::Plane ? hex.groundUnitGO : hex.airUnitGO;
}

void SelectOther(UnitGO& unitGO) {
    UnitGO* const other = FindOther(unitGO);
    if (other && !unitGO.isMoving) SelectUnit(*other, true);
}

// A unit on board a ship is offered to go ashore, also where the next train would wait.
Transport VehicleShown(const UnitGO& unitGO) {
    return unitGO.unit->IsOnBoat ? Transport::Ship : TransportFor(unitGO);
}

// Pays for supplies, with a sound, and shows the unit anew.
void Supply(Refusal (*ask)(const UnitGO&), void (*service)(Unit&), bool bringsFuel, bool bringsAmmo) {
    // The one path for all four supply buttons. `ask` decides whether the service may run, and the
    // two flags only choose the sounds.
    Sounds::PlayUISound("Click");
    UnitGO* const selected = FindUnitToCommand();
    if (!selected || ask(*selected).isGiven()) return;
    Unit& unit = *selected->unit;
    // The sounds of supplies depend on money really spent: if the service takes nothing, only the
    // click is heard, but the unit is still shown anew and the tutorial is told.
    const int32_t before = unit.OwnerPlayer->MoneyAmount;
    service(unit);
    if (unit.OwnerPlayer->MoneyAmount < before) {
        // Antitank units count as being on foot only when ammo comes along. Infantry that is
        // neither mechanized nor motorized therefore gets the ammo sound alone when both kinds are
        // bought.
        const bool isOnFoot = unit.FilterType == UnitFilters::Infantry ||
                              unit.FilterType == UnitFilters::Artillery ||
                              (bringsAmmo && unit.FilterType == UnitFilters::Antitank);
        const bool burnsFuel = unit.MaxMP > 0 && (unit.IsMechanized || unit.IsMotorized || !isOnFoot);
        if (bringsFuel && burnsFuel) Sounds::PlayUISound("Supply fuel");
        if (bringsAmmo) Sounds::PlayUISound("Supply ammo");
    }
    SelectUnit(*selected, false);
    Scenes::Root().Find<ResupplyCostGO>()->Hide();
    Tutorial::PerformAction(TutorialActions::RESUPPLY_UNIT);
}

}  // namespace

void CommandBar::ResupplyHP() {
    Supply(AskHeal, Heal, false, false);
}
void CommandBar::ResupplyAmmo() {
    Supply(AskResupplyAmmo, ::ResupplyAmmo, false, true);
}
void CommandBar::ResupplyFuel() {
    Supply(AskResupplyFuel, ::ResupplyFuel, true, false);
}
// The key for both kinds of supplies also brings the one kind that is missing.
void CommandBar::ResupplyAmmoAndFuel() {
    const UnitGO* const selected = FindUnitToCommand();
    // If both kinds are refused, this still goes to ResupplyFuel, where Supply clicks, asks again
    // and stops. Without a selected unit both tests are skipped and Supply ends the same way.
    if (selected && AskResupplyAmmo(*selected).isGiven()) return ResupplyFuel();
    if (selected && AskResupplyFuel(*selected).isGiven()) return ResupplyAmmo();
    Supply(AskResupplyAmmoAndFuel, ::ResupplyAmmoAndFuel, true, true);
}

void CommandBar::OnCreate() {
    instance = this;
    undo_Button.onClick = ForUnit(UndoMove);
    sleeping_Button.onClick = ForUnit(CycleSleep);
    resupplyHP_Button.onClick = [this] { ResupplyHP(); };
    resupplyAmmo_Button.onClick = [this] { ResupplyAmmo(); };
    resupplyFuel_Button.onClick = [this] { ResupplyFuel(); };
    resupplyBoth_Button.onClick = [this] { ResupplyAmmoAndFuel(); };
    embarkDisembark_Button.onClick = ForUnit(EmbarkDisembark);
    blowRepairBridge_Button.onClick = ForUnit(BlowUpRepairBridge);
    diveSurface_Button.onClick = ForUnit([](UnitGO& unitGO) {
        if (!AskDive(unitGO).isGiven()) DiveUndiveSubmarine(unitGO);
    });
    showDropZone_Button.onClick = ForUnit(Drop);
    upgrade_button.onClick =
        ForUnit([](UnitGO& unitGO) { UpgradePanel::instance->OpenPanelInUpgradeMode(unitGO.unit); });
    // Not wrapped in ForUnit, because RedeployUnit plays the click itself and the sound would come
    // twice.
    redeploy_Button.onClick = [] {
        if (UnitGO* selected = FindUnitToCommand()) OrderOfBattleGO::instance->RedeployUnit(selected->unit);
    };
    disband.onClick = ForUnit([](UnitGO& unitGO) { AskToDisband(unitGO.unit); });
    ExplainWithKey(sleeping_Button, "tooltip-sleep button", &PlayerSettings::PutUnitToSleep);
    ExplainWithKey(unselect, "kbd-unselect unit", &PlayerSettings::UnselectUnit);
    unselect.onClick = [] {
        if (FindUnitToCommand()) UnselectUnit();
    };
    LocalizeTooltip(otherUnit, "tooltip-other unit button");
    otherUnit.onClick = ForUnit(SelectOther);

    ExplainWithKey(previousUnit, "tooltip-prev unit button", &PlayerSettings::PreviousUnit);
    previousUnit.onClick = PrevUnit;
    ExplainWithKey(nextUnit, "tooltip-next unit button", &PlayerSettings::NextUnit);
    nextUnit.onClick = NextUnit;
    LocalizeTooltip(idleUnits, "tooltip-idle units");
    Localize(endTurn, "kbd-end turn");
    ExplainWithKey(endTurn, "tooltip-end turn button", &PlayerSettings::EndTurn);
    endTurn.onClick = [] { TurnManager::instance->ButtonNextTurn(); };
    LocalizeTooltip(aiSpeed, "tooltip-AI speed button");
    aiSpeed.onClick = [] { GameSpeed::instance->FastForward(); };
}

// Runs RefreshTurn before the unit is looked up. Orders are shown only for a unit that stands on a
// hex while the session isn't over, which ShowOrders relies on when it reads tileGO.
void CommandBar::OnFrame() {
    RefreshTurn();
    UnitGO* const selected = FindUnitToCommand();
    if (SelectedUnitUI::instance) SelectedUnitUI::instance->Follow(selected);
    const bool hasUnit = selected && selected->tileGO && !Session::now().isOver;
    if (hasUnit) ShowOrders(*selected);
    // Passing null when there is nothing to show makes FindUnit forget the unit, so selecting the
    // same one again reports its place again.
    FindUnit(hasUnit ? selected : nullptr);
    const int sleep = hasUnit ? int(selected->unit->AsleepState) : 0;
    const int transport = hasUnit ? int(VehicleShown(*selected)) : 0;
    const bool isFast = PlayerSettings::Instance().FastAI;
    // Only a difference from the last frame's values gets past here, which spares the bindings a
    // signal in every frame. isAllDone_ isn't compared, since RefreshTurn emits for it.
    if (hasUnit == hasUnit_ && sleep == sleep_ && transport == transport_ && isFast == isFast_) return;
    hasUnit_ = hasUnit;
    sleep_ = sleep;
    transport_ = transport;
    isFast_ = isFast;
    Q_EMIT refreshed();
}

// Tells the screen where a newly selected unit stands, so that its card and orders don't cover it. While the
// camera glides to the unit its place isn't known yet.
void CommandBar::FindUnit(const UnitGO* selected) {
    const CameraGO* const camera = CameraGO::instance;
    // A changed selection starts a search, and a selection of null ends one. After this line
    // isLookedFor_ implies that `selected` isn't null, which the rest of the method needs.
    if (std::exchange(followed_, selected) != selected) isLookedFor_ = selected;
    // The camera counts as at rest when its position equals the one stored at the previous look.
    // The conditions before the exchange cut it short, so view_ is updated only while a unit is
    // looked for.
    if (!isLookedFor_ || !camera || std::exchange(view_, camera->position) != camera->position) return;
    isLookedFor_ = false;
    // A rectangle centred on `place`, as wide and high as that many hexes: with 3 it reaches one
    // and a half hexes to either side.
    const auto around = [](QPointF place, double hexes) {
        const QSizeF size = QSizeF(HexLayout::kHalfWidth * 2, HexLayout::kRowStep) * hexes;
        return QRectF(place - QPointF(size.width(), size.height()) / 2, size);
    };
    // World and viewport count y upwards, the screen's shares downwards, so both edges are turned
    // over and change places. An area from 0.2 to 0.5 in the viewport becomes 0.5 to 0.8 on the
    // screen.
    const auto onScreen = [&](const QRectF& area) {
        const QPointF from = camera->WorldToViewportPoint(area.topLeft());  // the south-west
        const QPointF to = camera->WorldToViewportPoint(area.bottomRight());
        return QRectF(QPointF(from.x(), 1 - to.y()), QPointF(to.x(), 1 - from.y()));
    };
    const QPointF centre = selected->position.toPointF();
    // Starts with the neighbouring hexes and grows by each marked target in view. Targets out of
    // view are left out, or the area would stretch beyond the screen.
    QRectF reach = around(centre, 3);
    for (const TileGO* target : Board::instance->targetMarks.hexes) {
        if (camera->IsWithinFOV(target->position())) reach |= around(target->position(), 1);
    }
    Q_EMIT unitFound(onScreen(around(centre, 1)), onScreen(reach));
}

void CommandBar::LiftView(double share) {
    // The factor 2 takes orthographicSize as half the height of the view. With a share of 0.25 and
    // a size of 6 the camera goes 3 units south, and the map rises on the screen by a quarter.
    CameraGO& camera = *CameraGO::instance;
    camera.MoveCameraToPosition(camera.position - QPointF(0, 2 * share * double(camera.orthographicSize)),
                                0.15f);
}

// With the time that the room still waits for this member.
static QString DescribeAwaited(const RoomClient::Member& member) {
    // Whole seconds, cut off: 75.8 seconds left read as 1:15. Once less than a second is left, the
    // time is dropped and only the name remains.
    const int left = int(member.waitsUntil - Clock::RealTime());
    const QString time = left > 0 ? QTime(0, 0).addSecs(left).toString(" m:ss") : QString();
    return Translate("txt-waiting for").replace("{0}", Markup::Escape(member.name)) + time;
}

static QString DescribePlaying(const Player& player, const RoomClient::Member* member) {
    // A silent device outranks a running wait, and both outrank the plain line that somebody is
    // playing.
    if (member && member->isSilent)
        return Translate("info-device silent").replace("{0}", Markup::Escape(member->name));
    if (member && member->waitsUntil > Clock::RealTime()) return DescribeAwaited(*member);
    const QString name = member && !player.IsComputer ? " (" + member->name + ')' : QString();
    // Country and member name are escaped together, because a name typed by a person could
    // otherwise be read as markup by the label.
    return Markup::Escape(LocalizedCountry(player.Country) + name) + Translate("txt-AI playing");
}

static QString DescribeWait(const Player& onTurn, const RoomGame::Awaited& awaited) {
    // A lost connection comes first: without the server, what is known about the members may be
    // out of date.
    if (LostLine::IsLost()) return Translate("error-cannot reach server");
    if (awaited.isPlaying) return DescribePlaying(onTurn, awaited.member);
    return awaited.member ? DescribeAwaited(*awaited.member) : Translate("txt-waiting for human player");
}

void CommandBar::RefreshTurn() {
    const Player* player = Turn::now().currPlayer;
    const bool isOwn = player && player->IsLocalClientPlayer();
    // While it is the player's own turn and no peers are awaited, the limit is pushed half a
    // second ahead in every frame. When a wait begins it stands still, so waits shorter than that
    // never show. In anyone else's turn it is 0 and a wait shows at once.
    if (!isOwn || !MustAwaitPeers()) ownUntil_ = isOwn ? Clock::RealTimeIn(0.5f) : 0;
    const bool mustWait = MustAwaitPeers() && Clock::RealTime() >= ownUntil_;
    const bool isPersons = player && !player->IsComputer && !mustWait;
    endTurn.SetVisible(isPersons);
    endTurn.SetInteractable(!InputLock::isUIOpen());
    const OrdersLeft left = isPersons ? CountOrdersLeft(*player) : OrdersLeft();
    idleUnits.SetVisible(isPersons);
    idleUnits = QString::number(left.idle);
    // Outside a person's turn this is false, whatever the default counts say. The exchange keeps
    // the old value for the comparison below.
    const bool wasAllDone = std::exchange(isAllDone_, isPersons && !left.canAnyoneAct);
    if (isAllDone_ != wasAllDone) Q_EMIT refreshed();
    previousUnit.SetVisible(isPersons);
    nextUnit.SetVisible(isPersons);
    playing.SetVisible(player && !isPersons);
    // `playing` is visible only if there is a player, so the dereference depends on the line that
    // sets its visibility.
    const auto awaited = playing.visible() ? RoomGame::FindWhomToAwait(*player) : RoomGame::Awaited();
    loadingBar.SetVisible(awaited.isPlaying && player->IsComputer);
    // Follows the loading bar, so it needs the line above to have run. In a realtime game with
    // others the moves can't be sped up here.
    aiSpeed.SetVisible(loadingBar.visible() && !Peers::IsRealtimeMultiplayer());
    if (!playing.visible()) return;
    loadingBar.SetValue(AI::instance->loadingBar());
    playing = DescribeWait(*player, awaited);
}

void CommandBar::ShowOrders(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const UnitGO* const other = FindOther(unitGO);
    // A foreign unit on the same hex isn't offered, as it couldn't be given orders from here.
    otherUnit.SetVisible(other && other->unit->OwnerPlayer == unit.OwnerPlayer);
    Offer(undo_Button, "tooltip-undo button", AskUndo(unitGO), &PlayerSettings::Undo);
    Offer(resupplyHP_Button, "tooltip-heal button", AskHeal(unitGO), &PlayerSettings::ResupplyManpower);
    Offer(resupplyAmmo_Button, "tooltip-resupply ammo button", AskResupplyAmmo(unitGO),
          &PlayerSettings::ResupplyAmmo);
    Offer(resupplyFuel_Button, "tooltip-resupply fuel button", AskResupplyFuel(unitGO),
          &PlayerSettings::ResupplyFuel);
    Offer(resupplyBoth_Button, "tooltip-resupply ammo and fuel button", AskResupplyAmmoAndFuel(unitGO),
          &PlayerSettings::ResupplyAmmoAndFuel);
    Offer(upgrade_button, "tooltip-upgrade unit button", AskForUpgrades(unit));
    // The upgrade can be opened even if there is a problem with the place; the button then only
    // tells of it.
    Warn(upgrade_button, AskPlaceForUpgrades(unit));
    Offer(redeploy_Button, "tooltip-redeploy unit", AskRedeploy(unit));
    Offer(disband, "tooltip-disband unit", AskDisband(unitGO), &PlayerSettings::Disband);

    // The orders from here on concern certain units only. Their buttons are hidden for the others,
    // and the rules are asked only for a button that shows.
    embarkDisembark_Button.SetVisible(HasTransportAround(unitGO));
    if (embarkDisembark_Button.visible()) {
        Offer(embarkDisembark_Button, "tooltip-transport mode button", AskEmbarkDisembark(unitGO));
    }
    blowRepairBridge_Button.SetVisible(KnowsBridges(unitGO));
    if (blowRepairBridge_Button.visible()) {
        Offer(blowRepairBridge_Button, "tooltip-bridge button", AskBridge(unitGO));
    }
    diveSurface_Button.SetVisible(unit.IsSubmarine);
    if (unit.IsSubmarine) {
        Offer(diveSurface_Button, "tooltip-submarine button", AskDive(unitGO));
        Warn(diveSurface_Button, AskToGoBelow(unit));
    }
    showDropZone_Button.SetVisible(unit.IsDropable);
    if (unit.IsDropable) Offer(showDropZone_Button, "tooltip-paradrop button", AskDrop(unitGO));
}
