// What a player sees of the controls' models, where no window draws them.
#pragma once

class QObject;

namespace InSight {

bool IsAllCovered();  // while a game is read
// In a panel that is open, and in no list or sheet that is hidden there.
bool Holds(const QObject& control);

}  // namespace InSight
