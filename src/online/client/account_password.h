// The password of the player's account. The platform's protected store keeps it; where there is none, it
// lives in memory and is forgotten with the program.
#pragma once

#include "ports/port.h"

namespace AccountPassword {

void Load();  // that of the account in the settings
QString Get();
void Set(const QString& password);  // for the account in the settings
void Forget();                      // before the settings forget the account

// The platform's store, by the account's name.
inline Port<void(const QString& account, std::function<void(const QString& password)> answer)> Read{
    "AccountPassword::Read"};
inline Port<void(const QString& account, const QString& password)> Keep{"AccountPassword::Keep"};
inline Port<void(const QString& account)> Remove{"AccountPassword::Remove"};

}  // namespace AccountPassword
