// Sounds that rules ask for, by name.
#pragma once

#include "ports/port.h"

namespace Sounds {

inline Port<void(const QString& name)> PlayUISound{"Sounds::PlayUISound"};
inline Port<void(const QString& name)> PlayAttackSound{"Sounds::PlayAttackSound"};
inline Port<void(float delay, const QString& name)> PlayDelayedUnitSound{"Sounds::PlayDelayedUnitSound"};
inline Port<void(float ui, float music)> SetVolumes{"Sounds::SetVolumes"};

}  // namespace Sounds
