// What a player sees of the controls' models, where no window draws them.
#pragma once

class QObject;

namespace InSight {

bool IsAllCovered();  // whether the loading screen hides everything
// Whether the control lies in an open panel, and in no list or sheet that is hidden there.
bool Holds(const QObject& control);

}  // namespace InSight
