// Sounds that rules ask for, by name.
#pragma once

#include "ports/port.h"

namespace Sounds {

inline Port<void(const QString& name)> PlayUISound{"Sounds::PlayUISound"};
inline Port<void(const QString& name)> PlayMovementSound{"Sounds::PlayMovementSound"};
inline Port<void(const QString& name)> PlayAttackSound{"Sounds::PlayAttackSound"};
inline Port<void(float delay, const QString& name)> PlayDelayedUnitSound{"Sounds::PlayDelayedUnitSound"};
inline Port<void(const QString& name)> PlayWeather{"Sounds::PlayWeather"};  // "Rain" or "Snow", until stopped
inline Port<void()> StopWeather{"Sounds::StopWeather"};
inline Port<void(float ui, float music)> SetVolumes{"Sounds::SetVolumes"};

}  // namespace Sounds
