/*
 * Moves values along easing curves, one step for each call of RunTweens. Tween puts an entry into
 * the list and into an index by owner; Step turns the time since its start into 0 to 1, eases that
 * and hands it to `apply`. Cancelling only marks an entry as over, so callbacks may cancel
 * anything, themselves included; RunTweens removes the marked ones after its loop.
 */
#include "host/tween.h"

#include "base/log.h"
#include "host/clock.h"
#include "host/frame_steps.h"

#include <cmath>
#include <limits>
#include <numbers>

namespace {

struct Running {
    TweenId id;
    const Living* owner;
    double start;  // when the delay is over
    float seconds;
    std::function<void(float)> apply;
    TweenOptions options;
    bool isOver = false;  // it goes at the end of the step: what it calls may cancel it

    double Elapsed() const { return (options.isRealTime ? Clock::RealTime() : Clock::Time()) - start; }
};

std::vector<std::unique_ptr<Running>>& Tweens() {
    static auto& tweens = *new std::vector<std::unique_ptr<Running>>;
    return tweens;
}
// Finds those of an owner: thousands of hexes may fade at once.
std::unordered_multimap<const Living*, Running*>& ByOwner() {
    // The pointers stay good while the list grows, as each Running has its own place on the heap.
    static auto& tweens = *new std::unordered_multimap<const Living*, Running*>;
    return tweens;
}
TweenId lastTween = 0;

void Step(Running& tween) {
    const double elapsed = tween.Elapsed();
    if (elapsed < 0) return;
    // A tween of zero seconds is done at once, so the division below never meets a zero.
    const bool isDone = elapsed >= tween.seconds;
    tween.apply(isDone ? 1.0f : Eased(tween.options.ease, float(elapsed / tween.seconds)));
    // If `apply` has cancelled its own tween, onDone is not called.
    if (!isDone || tween.isOver) return;
    if (tween.options.isEndless) {
        // Moves on by whole rounds to keep the rhythm: with 0.5 seconds and 1.2 elapsed, the start
        // moves by 1.0 and the next round is already 0.2 old.
        tween.start += tween.seconds > 0 ? std::floor(elapsed / tween.seconds) * tween.seconds : 0;
        return;
    }
    tween.isOver = true;
    if (tween.options.onDone) tween.options.onDone();
}

float Sine(float t) {
    return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
}
// Multiplies power - 1 times, so the power must be at least 1.
float Power(float t, int power) {
    float result = t;
    while (--power) result *= t;
    return result;
}
float Exponential(float t) {
    // The formula alone would begin at 2^-10, about 0.001, and not at 0.
    return t <= 0 ? 0 : std::exp2(10 * (t - 1));
}
float Back(float t) {
    constexpr float overshoot = 1.70158f;
    // Below 0 at first, about -0.09 at t = 0.5: eased values may leave the range of 0 to 1.
    return t * t * ((overshoot + 1) * t - overshoot);
}
float Elastic(float t) {
    if (t <= 0 || t >= 1) return t;
    constexpr float turn = 2 * std::numbers::pi_v<float> / 0.3f;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - 0.075f) * turn);
}

// The curve that starts gently; its ends follow from it.
float In(int family, float t) {
    switch (family) {
        case 0:
            return Sine(t);
        case 1:
            return Power(t, 2);
        case 2:
            return Power(t, 3);
        case 3:
            return Power(t, 4);
        case 4:
            return Power(t, 5);
        case 5:
            return Exponential(t);
        case 6:
            return Back(t);
        default:
            return Elastic(t);
    }
}

}  // namespace

float Eased(Ease ease, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    if (ease == Ease::Linear || t == 0.0f || t == 1.0f) return t;
    // After Linear the curves come in threes, In, Out and InOut, in the order of the families in
    // In(). OutBack is 20, so the index is 19: family 6, Back, and remainder 1, Out. New curves
    // must keep this pattern.
    const int index = int(ease) - 1;
    const int family = index / 3;
    switch (index % 3) {
        case 0:
            return In(family, t);
        case 1:
            return 1 - In(family, 1 - t);
        default:
            // Two half-size copies of the gentle start, the second one turned round: InOutQuad
            // gives 0.125 at 0.25 and 0.875 at 0.75.
            return t < 0.5f ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
    }
}

QColor Mix(const QColor& from, const QColor& to, float t) {
    // Clamped, since Back and Elastic overshoot and a colour's parts must stay within 0 to 1.
    const auto mix = [t](float a, float b) { return std::clamp(a + (b - a) * t, 0.0f, 1.0f); };
    return QColor::fromRgbF(mix(from.redF(), to.redF()), mix(from.greenF(), to.greenF()),
                            mix(from.blueF(), to.blueF()), mix(from.alphaF(), to.alphaF()));
}

TweenId Tween(Living& owner, float seconds, std::function<void(float)> apply, TweenOptions options) {
    const double start =
        options.isRealTime ? Clock::RealTimeIn(options.delay) : Clock::GameTimeIn(options.delay);
    Tweens().push_back(std::make_unique<Running>(
        Running{++lastTween, &owner, start, seconds, std::move(apply), std::move(options)}));
    ByOwner().emplace(&owner, Tweens().back().get());
    return lastTween;
}
void CancelTween(TweenId id) {
    for (auto& tween : Tweens()) tween->isOver |= tween->id == id;
}
void CancelTweens(const Living& owner) {
    const auto [first, last] = ByOwner().equal_range(&owner);
    for (auto at = first; at != last; ++at) at->second->isOver = true;
    ByOwner().erase(first, last);
}

void FrameSteps::RunTweens() {
    // Tweens that callbacks add have their first step in the next call.
    const size_t count = Tweens().size();
    for (size_t i = 0; i < count; i++) {
        Running& tween = *Tweens()[i];
        if (!tween.isOver) tween.isOver |= !Log::Guard("A tween", [&tween] { Step(tween); });
    }
    std::erase_if(Tweens(), [](const auto& tween) {
        if (!tween->isOver) return false;
        const auto [first, last] = ByOwner().equal_range(tween->owner);
        const auto own = std::find_if(first, last, [&](auto& one) { return one.second == tween.get(); });
        // CancelTweens may have taken the entry out of the index already.
        if (own != last) ByOwner().erase(own);
        return true;
    });
}

// Seconds until the first tween ends, its delay included; endless ones don't count, and with none
// left it is infinity.
double FrameSteps::NextTween() {
    double next = std::numeric_limits<double>::infinity();
    for (const auto& tween : Tweens()) {
        if (tween->isOver || tween->options.isEndless) continue;
        const double end = tween->start + tween->seconds;
        next = std::min(next, tween->options.isRealTime ? end - Clock::RealTime() : Clock::SecondsUntil(end));
    }
    return next;
}
