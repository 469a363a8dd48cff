// The pointer over things in the scene. All that lie under it hear it, a counter as well as the hex below,
// even while a part of the interface lies between. Controls hear it by themselves.
#pragma once

#include "host/controls/listeners.h"
#include "host/living.h"
#include "ports/port.h"

#include <QPointF>

#include <vector>

class PointerTarget : public Living {
  public:
    virtual void OnPointerEnter() {}
    virtual void OnPointerOver() {}  // every frame while it is there, from the first one on
    virtual void OnPointerExit() {}
    virtual void OnPointerDown() {}  // the first mouse button, or the first finger
    virtual void OnPointerUp() {}    // the end of a press that began here, wherever the pointer is by now

  protected:
    ~PointerTarget() = default;
};

namespace Pointer {

// Each listener adds the targets that it shows at a place of the screen, topmost first.
inline Listeners<QPointF, std::vector<PointerTarget*>&> onFindTargets;
// Whether a part of the interface lies at a place of the screen.
inline Port<bool(QPointF)> IsInterfaceAt{"Pointer::IsInterfaceAt"};

// The window calls this before the interface hears of the press and may close what lies there.
void BeginPress(QPointF place);
void DropPress();        // the press ends elsewhere: no click on what lies here
bool IsOverInterface();  // or a press that began there is not yet over

}  // namespace Pointer
