/*
 * Shows beside the map what an attack of the selected unit on the pointed one would cost each
 * side, or why there can be none. The hooks set in OnCreate bring in the pointed unit;
 * ShowPotentialDamage then asks for the battle's preview, fills one BattleSide for each unit and
 * works out where both stand on the screen. The pointer's rest is remembered between calls, so
 * that a reason isn't given right after the unit's own attack. OnFrame closes the panel when
 * either unit is gone.
 */
#include "ui/battle/units/battle_preview_panel.h"

#include "battle/selection.h"
#include "board/board.h"
#include "board/counter_look.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/key_label.h"
#include "i18n/translate.h"
#include "ports/readouts.h"
#include "ports/tutorial.h"
#include "view/camera_go.h"

static const InScene<BattlePreviewPanel> kBattlePreviewPanelInScene({Scene::Game},
                                                                    {.creation = Creation::Panels,
                                                                     .isHidden = true});

// The unit's hex in shares of the screen, from its upper left corner.
static QRectF PlaceOnScreen(const UnitGO& unitGO) {
    const QPointF at = unitGO.position.toPointF(), reach(HexLayout::kHalfWidth, HexLayout::kHalfHeight);
    const QPointF from = CameraGO::instance->WorldToViewportPoint(at - reach);
    const QPointF to = CameraGO::instance->WorldToViewportPoint(at + reach);
    // The viewport counts upwards from the lower edge, the rectangle downwards from the upper one,
    // so the upper corner gives the top. A hex from 0.4 to 0.5 in the viewport gets its top at 1 -
    // 0.5 = 0.5 and a height of 0.1.
    return {from.x(), 1 - to.y(), to.x() - from.x(), to.y() - from.y()};
}

void BattleSide::Show(const Unit& unit, int32_t losses, const std::vector<BreakdownRow>& reasons) {
    flag.SetPath(unit.OwnerPlayer ? "Flags/" + unit.OwnerPlayer->Country.text() : QString());
    unitName = Markup::Escape(unit.GetUnitName());
    damage = (losses > 0 ? "-" : "") + QString::number(losses);
    // Only units that have an owner not allied with the human player are kept secret, and only if
    // the setting asks for it. Their bar is drawn full before and after, so that its length
    // doesn't tell the strength.
    const bool isSecret = PlayerSettings::Instance().HideEnemyHP && unit.OwnerPlayer &&
                          !unit.OwnerPlayer->isAlliedWithHumanPlayer;
    health = isSecret ? QString("???") : QString::number(unit.CurrHP);
    deathblow.SetVisible(losses >= unit.CurrHP);
    // At least 1, so that the shares below never divide by zero.
    const float most = float(std::max(unit.MaxHP, 1));
    healthNow_ = isSecret ? 1 : float(unit.CurrHP) / most;
    // Losses can exceed the strength. A unit with 6 of 10 that would lose 8 goes from 0.6 to 0 and
    // not below.
    healthLeft_ = isSecret ? 1 : float(std::max(unit.CurrHP - losses, 0)) / most;

    ShowBreakdown(reasons);
    Q_EMIT shown();
}

// The pointer rests on a target for many frames: its rows are made anew only when they change.
void BattleSide::ShowBreakdown(const std::vector<BreakdownRow>& rows) {
    if (rows == shownRows_) return;
    shownRows_ = rows;
    breakdown.Clear();
    for (const BreakdownRow& row : rows) {
        breakdown.Add([&](BreakdownLine& line) {
            line.name = Translate(QString("damage.") + row.line);
            line.value = row.value;
        });
    }
}

void BattlePreviewPanel::OnCreate() {
    Install(Readouts::ShowBattlePreview, [this](UnitGO& pointed) { ShowPotentialDamage(pointed); });
    Install(Readouts::HideBattlePreview, [this] {
        // Once the pointer has left, a return to the same unit counts as a new rest. When
        // ShowPotentialDamage hides the panel by itself, the target is kept, since the pointer
        // still lies on it.
        restsOn_ = nullptr;
        Hide();
    });
}

// The preview closes when one of its two units is gone.
void BattlePreviewPanel::OnFrame() {
    if (!pointed_ || !pointed_->tileGO || !Selection::now().selectedUnitGO) Hide();
}

void BattlePreviewPanel::ShowPotentialDamage(UnitGO& pointed) {
    const Turn& turn = Turn::now();
    const UnitGO* const selected = Selection::now().selectedUnitGO;
    const PlayerSettings& settings = PlayerSettings::Instance();
    // The unit will be sent there, not attack, and the readout of the way needs the room.
    const bool isSentThere = Input::IsHeld(settings.Waypoints);
    const bool isWanted = selected && !selected->isMoving && !isSentThere && turn.currPlayer &&
                          !turn.currPlayer->IsComputer && !settings.HideBattlePreview;
    const auto preview = isWanted ? PreviewBattle(*selected, pointed) : std::nullopt;
    // The frame is noted only when the target changes, so this must come before restsOn_ takes the
    // new one.
    if (restsOn_ != &pointed) restsSince_ = Clock::FrameNumber();
    restsOn_ = &pointed;
    // A player whose unit has just fired at this target knows why it can't fire again.
    const bool isNews =
        selected && (selected->lastAttackFrame == UINT64_MAX || selected->lastAttackFrame < restsSince_);
    const QString reason = isWanted && !preview && isNews ? WhyNoBattle(*selected, pointed) : QString();
    if (!preview && reason.isEmpty()) {
        Hide();
        return;
    }
    isPossible_ = preview.has_value();
    pointed_ = &pointed;
    if (preview) {
        attacker_.Show(preview->attacker, preview->GetOwnLosses(), RowsOfOwnLosses(*preview));
        target_.Show(preview->target, preview->attack.FinalDamage, RowsOf(preview->attack));
    }
    // The preview may start from another tile than the unit's own; then the note says that it goes
    // there first, and in other words if that tile is the target's. Without a preview the note
    // holds the reason, which can't be empty at this point.
    const bool movesFirst = preview && preview->from != selected->tileGO;
    const bool fliesOntoIt =
        preview && preview->target.unitGO && preview->from == preview->target.unitGO->tileGO;
    const char* const first = fliesOntoIt ? "txt-battle fly there" : "txt-battle move there";
    note = movesFirst ? Translate(first) : preview ? QString() : Translate(reason);
    attackerPlace_ = PlaceOnScreen(*selected);
    targetPlace_ = PlaceOnScreen(pointed);
    // Places, counters and explanation are all settled before the signal, so whoever listens to it
    // reads the state of this call. Explain also needs isPossible_ from above.
    LookAround();
    Explain();
    Q_EMIT refreshed();
    Show();
}

void BattlePreviewPanel::LookAround() {
    counters_.clear();
    for (const auto& unitGO : Board::instance->units().objects()) {
        if (unitGO->HasEnded() || !unitGO->IsCounterShown() || unitGO->look().isHidden) continue;
        const QRectF place = PlaceOnScreen(*unitGO);
        // Places are shares of the window, so the rectangle from 0 to 1 is the whole of it, and
        // counters outside are dropped.
        if (place.intersects(QRectF(0, 0, 1, 1))) counters_.push_back(place);
    }
}

int BattlePreviewPanel::CountUnitsUnder(QRectF shareOfWindow) const {
    // The given area must be in the same shares, from the upper left corner. Counted are the
    // counters found by the last LookAround, and a hex that is covered in part counts in full.
    return int(std::ranges::count_if(counters_,
                                     [&](const QRectF& place) { return place.intersects(shareOfWindow); }));
}

// Players who hold a key, or rest a finger on the target, see where the figures come from.
void BattlePreviewPanel::Explain() {
    const auto& touches = Input::Touches();
    if (touches.empty()) resting_.Reset();
    // The clock starts with the first touch and isn't started again while the finger stays, so one
    // finger asks for the reasons after more than a second. A second finger asks at once.
    if (!touches.empty() && !resting_.isRunning()) resting_.Restart();
    const bool asksByKey = Input::IsHeld(KeyCode::LeftShift) || Input::IsHeld(KeyCode::RightShift) ||
                           Input::IsHeld(KeyCode::LeftControl);
    const bool isAsked = asksByKey || touches.size() >= 2 || resting_.ElapsedMilliseconds() > 1000;
    isExplained_ = isPossible_ && isAsked;
    // The hint names a key, so it is left out for fingers, and also once the reasons are shown or
    // when the player has turned tooltips off.
    const bool isHelpful =
        isPossible_ && !isAsked && touches.empty() && PlayerSettings::Instance().ShowTooltips;
    hint =
        isHelpful ? Translate("info-battle reasons").replace("{0}", KeyLabel(KeyCode::LeftShift)) : QString();
    if (isExplained_) Tutorial::PerformAction(TutorialActions::OPEN_DAMAGE_BREAKDOWN);
}
