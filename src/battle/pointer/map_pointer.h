// What the pointer does on the battle's map. It tells a click from a drag of the map.
#pragma once

#include "host/component.h"

class TileGO;
class UnitGO;

void EnterHex(TileGO& hex);
void PointAtHex(TileGO& hex);
void ReleaseOnHex(TileGO& hex);
void PointAtUnit(UnitGO& unitGO);
void LeaveUnit(UnitGO& unitGO);

class MapPointer : public Component {
    Q_OBJECT

  public:
    static inline float LeftClickTime = 0;      // how long the left button is being held, in seconds
    static inline bool hasSetWaypoint = false;  // the press that goes on has set one
    static bool IsClickAccepted();              // false once a held left button drags the map

  protected:
    void OnCreate() override;
    void OnFrame() override;
};
