// Values that glide from one to another while frames go by.
//
//     Tween(*this, position, target, 0.3f, {.ease = Ease::OutBack, .onDone = [this] { Land(); }});
//
// A tween belongs to the object it is given first and is gone when that is deleted.
#pragma once

#include "host/living.h"

#include <QColor>
#include <QVector2D>
#include <QVector3D>

// The usual curves of these names; Back overshoots by 1.70158.
enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic
};
float Eased(Ease ease, float t);  // t from 0 to 1

struct TweenOptions {
    Ease ease = Ease::Linear;
    float delay = 0;
    bool isEndless = false;             // begins again whenever it is done
    bool isRealTime = false;            // runs while the game stands still
    std::function<void()> onDone = {};  // not called for a cancelled one
};
using TweenId = int;  // never 0

// `apply` gets 0 to 1, eased.
TweenId Tween(Living& owner, float seconds, std::function<void(float)> apply, TweenOptions options = {});
void CancelTween(TweenId id);
void CancelTweens(const Living& owner);

template <typename T>
T Mix(const T& from, const T& to, float t) {
    return from + (to - from) * t;
}
QColor Mix(const QColor& from, const QColor& to, float t);

// A member of the owner: position, scale, angle, colour or a plain number. It starts from what the member
// holds when the delay is over, and ends exactly at `to`.
template <typename T>
TweenId Tween(Living& owner, T& member, std::type_identity_t<T> to, float seconds,
              TweenOptions options = {}) {
    auto apply = [&member, to, from = std::optional<T>()](float t) mutable {
        if (!from) from = member;
        member = t == 1.0f ? to : Mix(*from, to, t);
    };
    return Tween(owner, seconds, std::move(apply), std::move(options));
}
