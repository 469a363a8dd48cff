// The platform's service for achievements. Without one nobody is signed in, and nothing is asked of it.
#pragma once

#include "ports/port.h"

namespace AchievementService {

using Answer = std::function<void(bool hasWorked)>;

inline Port<bool()> IsThere{"AchievementService::IsThere"};
inline Port<bool()> IsSignedIn{"AchievementService::IsSignedIn"};
inline Port<void(Answer answer)> SignIn{"AchievementService::SignIn"};
inline Port<void()> ShowScreen{"AchievementService::ShowScreen"};
inline Port<void(const QString& id, double percent, Answer answer)> Report{"AchievementService::Report"};

}  // namespace AchievementService
