#include "ui/battle/store/reserve_panel.h"

#include "base/numbers.h"
#include "battle/army.h"
#include "battle/deployment_zone.h"
#include "battle/purchase/loadouts.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "battle/unit_upgrade.h"
#include "board/board.h"
#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/readouts.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"
#include "ui/battle/turn_owner.h"
#include "ui/battle/units/transfer_panel.h"
#include "ui/battle/units/upgrade_panel.h"
#include "ui/panel_button.h"
#include "view/camera_go.h"

#include <QLineF>

static const InScene<ReservePanelGO> kReservePanelGOInScene({Scene::Game, Scene::MapEditor},
                                                            {.creation = Creation::Panels, .isHidden = true});
static const PanelButton kReserveButton({.place = 20,
                                         .icon = "reserve",
                                         .tooltip = "tooltip-deploy button",
                                         .panel = [] { return ReservePanelGO::instance; },
                                         .press = [] { ReservePanelGO::instance->ManageReserveMenu(); },
                                         .needsTurn = true,
                                         .badge = [] { return ReservePanelGO::instance->GetBadge(); },
                                         .isMaking = [] { return ReservePanelGO::instance->IsMaking(); },
                                         .givesWay = true,
                                         .closesOthers = true});

// In the map editor units can be put anywhere, and there is no turn to wait for.
static bool IsEditor() {
    return Scenes::Active() == Scene::MapEditor;
}

static QString TellWhyNot(const Unit& unit, const Refusal& refusal) {
    return refusal.text() + '\n' + unit.GetDeploymentRule();
}

void UnitReserveSlotGO::SetUpSlot(const std::shared_ptr<Unit>& shown) {
    const Refusal refusal = IsEditor() ? Refusal() : AskDeploy(*shown);
    const bool waits = refusal.isGiven() && IsInProduction(*shown);
    hasNoPlace = refusal.isGiven() && !waits;
    Show(shown);
    HP_text = Percent(QString::number(Truncate<int>(shown->GetHPPercent(false) * 100)));
    HP_text.SetVisible(shown->MaxHP >= 1);
    productionTime_text = QString::number(shown->TurnToProduce);
    productionTime_text.SetVisible(waits);
    slot_button.SetTooltip(hasNoPlace ? TellWhyNot(*shown, refusal) : Translate("tooltip-deploy button"));
    slot_button.Refuse(waits ? refusal.text() : QString());
    transfer_button.SetVisible(!IsEditor() && !shown->TileBuilding);
    upgrade_button.SetVisible(!IsEditor());
    upgrade_button.SetTooltip(Translate("tooltip-upgrade unit button"));
    upgrade_button.Refuse(AskForUpgrades(*shown).text());
}

void ReservePanelGO::OnCreate() {
    instance = this;
    Localize(empty, "txt-empty reserve");
    close.onClick = [this] { ManageReserveMenu(); };
    _deploySlotGOs.fill = [this](UnitReserveSlotGO& slot, int place) { BindSlot(slot, place); };
    Install(Readouts::CloseReservePanel, [this] { CloseReservePanel(); });
    Install(Readouts::SelectNextUnitToDeploy, [this] { SelectNextUnitToDeploy(); });
}

namespace {

// A hash that changes with all that the list shows.
size_t FingerprintOfReserve(const Player& player) {
    size_t print = 0;
    for (const auto& unit : player.ListOfUnits) {
        if (!unit->IsReserve) continue;
        print = qHashMulti(print, unit->ID, unit->Name, unit->CustomName, unit->Lvl, unit->CurrHP,
                           unit->TurnToProduce, GetLoadouts(*unit));
    }
    return print;
}

}  // namespace

// Counting the units that can enter the map takes a look at all towns, so it waits a moment after other
// changes on the map.
void ReservePanelGO::CountReserve() {
    const Player* const player = Turn::now().currPlayer;
    const bool isPersons = player && !player->IsComputer && !IsEditor();
    if (!reserve_.IsNew(isPersons ? FingerprintOfReserve(*player) : 0, player, int(Clock::RealTime())))
        return;
    ready_ = inProduction_ = 0;
    places_ = 0;
    if (!isPersons) return;
    for (const auto& unit : player->ListOfUnits) {
        if (!unit->IsReserve) continue;
        if (IsInProduction(*unit)) {
            ++inProduction_;
        } else if (!AskDeploy(*unit).isGiven()) {
            ++ready_;
            places_ = qHashMulti(places_, unit->ID);
        }
    }
}

QString ReservePanelGO::GetBadge() {
    CountReserve();
    return ready_ > 0 ? QString::number(ready_) : QString();
}
bool ReservePanelGO::IsMaking() {
    CountReserve();
    return inProduction_ > 0;
}

int ReservePanelGO::selectedID() const {
    const auto unit = Selection::now().unitToDeploy.lock();
    return unit ? unit->ID : 0;
}

void ReservePanelGO::ManageReserveMenu() {
    if (shown()) {
        Sounds::PlayUISound("Click");
        CloseReservePanel();
    } else if (!Panels::MustWaitForTurn()) {
        Sounds::PlayUISound("Click");
        OpenReservePanel();
    }
}

void ReservePanelGO::OpenReservePanel() {
    GenerateButtonsList();
    if (Selection::now().selectedUnitGO) UnselectUnit();
    Show();
    Tutorial::PerformAction(TutorialActions::OPEN_RESERVE_MENU);
}

void ReservePanelGO::CloseReservePanel() {
    Hide();
}

// However the panel was closed, the map no longer waits for a unit. A scene that ends may have lost its map
// already.
void ReservePanelGO::OnHide() {
    Selection::now().unitToDeploy.reset();
    if (TransferPanel::instance) TransferPanel::instance->Hide();
    if (!Board::instance) return;
    Board::instance->overlays.townNotes.clear();
    DestroyPotentialTilesAboveMap();
    if (Selection::now().selectedUnitGO) UnselectUnit();
}

void ReservePanelGO::OnFrame() {
    const Player* player = Turn::now().currPlayer;
    if (!player || (player->Name != owner_ && !IsEditor())) return CloseReservePanel();
    // The editor's author turned to another nation.
    if (player->Name != owner_) Selection::now().unitToDeploy.reset();
    CountReserve();
    if (list_.IsNew(FingerprintOfReserve(*player), places_, player->Name)) GenerateButtonsList();
    if (Input::WasPressed(KeyCode::Mouse1)) Board::instance->overlays.townNotes.clear();
    if (std::exchange(shownID_, selectedID()) != selectedID()) Q_EMIT refreshed();
}

void ReservePanelGO::GenerateButtonsList() {
    units_.clear();
    if (const Player* player = Turn::now().currPlayer) {
        owner_ = player->Name;
        for (const auto& unit : SortedUnits(*player, ArmyOrders::Production)) {
            if (unit->IsReserve) units_.push_back(unit);
        }
    }
    _deploySlotGOs.SetLength(int(units_.size()));
    empty.SetVisible(units_.empty());
}

void ReservePanelGO::BindSlot(UnitReserveSlotGO& slot, int place) {
    const auto unit = units_[size_t(place)].lock();
    if (!unit) return;
    slot.SetUpSlot(unit);
    slot.slot_button.onClick = [this, &slot] { GetUnit(slot.unit.lock()); };
    slot.BindPartings([this] { GenerateButtonsList(); });
    slot.upgrade_button.onClick = [this, &slot] { UpgradeUnit(slot.unit.lock()); };
}

// The part of the map that is seen with the camera at `from`: the panel covers the left share `covered` of
// it.
static QRectF FreeSight(QPointF from, double covered) {
    const CameraGO& camera = *CameraGO::instance;
    const QSizeF picture = camera.PictureSize();
    const double height = 2.0 * double(camera.orthographicSize);
    const double width = height * picture.width() / std::max(1.0, picture.height());
    return {from.x() + (covered - 0.5) * width, from.y() - height / 2, (1 - covered) * width, height};
}

static qsizetype CountIn(const QRectF& sight, const std::vector<TileGO*>& hexes) {
    return std::ranges::count_if(hexes, [&](const TileGO* hex) { return sight.contains(hex->position()); });
}

// Moves the camera to the nearest of these hexes, but rather to one that the panel leaves free: at the map's
// edge the camera may stop too early for that.
static void LeadToNearest(const std::vector<TileGO*>& hexes, double covered) {
    if (hexes.empty()) return;
    CameraGO& camera = *CameraGO::instance;
    const QPointF now = FreeSight(camera.position, covered).center();
    const auto viewOf = [&](const TileGO* hex) {
        return camera.NearestView(camera.position + hex->position() - now);
    };
    const auto way = [&](const TileGO* hex) {
        const QPointF view = viewOf(hex), westCorner = hex->position() - QPointF(HexLayout::kHalfWidth, 0);
        const bool isFree = FreeSight(view, covered).contains(westCorner);
        return std::pair(!isFree, QLineF(camera.position, view).length());
    };
    camera.MoveCameraToPosition(viewOf(*std::ranges::min_element(hexes, {}, way)));
}

void ReservePanelGO::Pick(const std::shared_ptr<Unit>& unit) {
    Sounds::PlayUISound("Click");
    if (Selection::now().selectedUnitGO) UnselectUnit();
    Selection::now().unitToDeploy = unit;
    if (!IsEditor()) PrepareSpawningZone(*unit);
}

void ReservePanelGO::GetUnit(const std::shared_ptr<Unit>& unit) {
    // It may have changed since the row was written.
    if (!unit || !unit->IsReserve || !IsInItsArmy(*unit)) return;
    Pick(unit);
    if (IsEditor()) return;
    const auto& hexes = Selection::now().listOfPotentialTilesAboveTheMap;
    if (CountIn(FreeSight(CameraGO::instance->position, covered), hexes) == 0) LeadToNearest(hexes, covered);
    if (const Refusal refusal = AskDeploy(*unit); refusal.isGiven())
        Dialogs::ShowMessage(TellWhyNot(*unit, refusal), 4);
}

// Picks the next unit of the list after one was deployed: rather one that can enter in sight, and first those
// behind the gap in the list. The camera stays. If the last deployment has closed the list, as by ending the
// battle, no other follows.
void ReservePanelGO::SelectNextUnitToDeploy() {
    if (!shown()) return;
    const auto hasLeft = [](const std::weak_ptr<Unit>& one) {
        const auto unit = one.lock();
        return !unit || !unit->IsReserve;
    };
    const auto left = std::ranges::find_if(units_, hasLeft);
    const int gap = left == units_.end() ? 0 : int(left - units_.begin());
    GenerateButtonsList();
    const auto count = int(units_.size());
    const QRectF sight = FreeSight(CameraGO::instance->position, covered);
    int next = -1;
    for (int tried = 0; tried < count; ++tried) {
        const int i = gap + tried < count ? gap + tried : count - 1 - tried;
        const auto unit = units_[size_t(i)].lock();
        const DeploymentZone zone = unit ? FindDeploymentZone(*unit) : DeploymentZone();
        if (zone.hexes.empty()) continue;
        const bool isInSight = CountIn(sight, {zone.hexes.begin(), zone.hexes.end()}) > 0;
        if (isInSight || next < 0) next = i;
        if (isInSight) break;
    }
    if (next < 0) return;  // no other unit can enter: the map is free for other orders
    Pick(units_[size_t(next)].lock());
    _deploySlotGOs.ScrollTo(next);
}

void ReservePanelGO::UpgradeUnit(const std::shared_ptr<Unit>& unit) {
    if (!unit) return;
    Sounds::PlayUISound("Click");
    UpgradePanel::instance->OpenPanelInUpgradeMode(unit);
}
