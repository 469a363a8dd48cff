/*
 * Governs two separate paces: the clock's scale from 0 to 5, and the computers' pace, which
 * FastForward changes in the player's settings for a while. The steps of the scale go through
 * SetScale, which hands every change from or to 0 to PauseUnpause, so that the veil follows the
 * pause. In a realtime game the scale and the veil stay untouched.
 */
#include "ui/battle/game/game_speed.h"

#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "host/tween.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/peers.h"

static const InScene<GameSpeed> kGameSpeedInScene({Scene::Game}, {.creation = Creation::Panels});

namespace {

// One of these settings gives the computers' pace; with none it is the usual one.
constexpr bool PlayerSettings::*kPaces[] = {&PlayerSettings::FastAI, &PlayerSettings::FastAllies,
                                            &PlayerSettings::IsAISlowMode};

std::array<bool, 3> ReadPace() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    return {settings.*kPaces[0], settings.*kPaces[1], settings.*kPaces[2]};
}

void SetPace(const std::array<bool, 3>& pace) {
    for (size_t i = 0; i < pace.size(); ++i) PlayerSettings::Instance().*kPaces[i] = pace[i];
}

}  // namespace

void GameSpeed::OnCreate() {
    instance = this;
    timeSpeed_text.SetVisible(false);
}

void GameSpeed::OnFrame() {
    // Without this, EndFastForward would later overwrite that choice with the pace from before.
    if (ReadPace() != paceSince_) paceBefore_.reset();  // the player has chosen another in the settings
    const bool isCovered = InputLock::isUIOpen();
    if (std::exchange(isCovered_, isCovered) != isCovered) Q_EMIT veilChanged();
}

void GameSpeed::OnDestroy() {
    // The settings outlive the scene, so the borrowed pace must be given back.
    EndFastForward();
}

void GameSpeed::ShowVeil(bool isShown) {
    if (Peers::IsRealtimeMultiplayer() || std::exchange(isVeiled_, isShown) == isShown) return;
    CancelTweens(*this);
    // Starts from the present value, so a fade that is reversed halfway doesn't jump.
    const auto fade = [this, from = veil_, to = isShown ? 1.0f : 0.0f](float t) {
        veil_ = Mix(from, to, t);
        Q_EMIT veilChanged();
    };
    // Runs in real time because the clock stands still during a pause.
    Tween(*this, 0.13f, fade, {.isRealTime = true});
}

void GameSpeed::PauseUnpause() {
    if (Peers::IsRealtimeMultiplayer()) return;
    const bool isPaused = Clock::TimeScale() == 0;
    ShowVeil(!isPaused);
    Clock::SetTimeScale(isPaused ? 1 : 0);
}

void GameSpeed::SpeedUp() {
    const float scale = Clock::TimeScale();
    SetScale(scale == 0 ? 1 : std::min(scale + 1, 5.0f));
}

void GameSpeed::SlowDown() {
    // From 1 this leads to 0, which is a pause.
    SetScale(std::max(Clock::TimeScale() - 1, 0.0f));
}

void GameSpeed::FastForward() {
    if (paceBefore_) return EndFastForward();
    paceBefore_ = ReadPace();
    // The first setting is turned round, the others are cleared: fast allies become FastAI alone,
    // but with FastAI already on the usual pace follows.
    paceSince_ = {!PlayerSettings::Instance().FastAI, false, false};
    SetPace(paceSince_);
}

void GameSpeed::EndFastForward() {
    if (paceBefore_) SetPace(*std::exchange(paceBefore_, {}));
}

void GameSpeed::SetScale(float scale) {
    if (Peers::IsRealtimeMultiplayer() || scale == Clock::TimeScale()) return;
    if (scale == 0 || Clock::TimeScale() == 0) {
        // The toggle resumes at 1, which is also what SpeedUp asks for from a pause.
        PauseUnpause();
    } else {
        Clock::SetTimeScale(scale);
    }
    timeSpeed_text = Captioned(Translate("txt-speed"), 'x' + QString::number(int(scale)));
    timeSpeed_text.SetVisible(true);
    // The routine of an earlier change would otherwise hide the new caption too soon.
    hiding_.Stop();
    hiding_ = StartRoutine([this]() -> Routine {
        co_await Seconds(1.5f);
        timeSpeed_text.SetVisible(false);
    });
}
