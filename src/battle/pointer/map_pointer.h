// Finds what lies under the pointer on the battle's map, and tells a click from a drag of the map.
#pragma once

#include "host/component.h"
#include "host/controls/listeners.h"

class MapPointer : public Component {
    Q_OBJECT

  public:
    static inline float LeftClickTime = 0;  // how long the left button is being held, in seconds
    static bool IsClickAccepted();          // the left button may drag the map, too

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    Listeners<QPointF, std::vector<PointerTarget*>&>::Id listener_ = 0;
};
