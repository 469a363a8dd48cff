// The author's mouse and fingers on the map: they paint while a tool is held, else they work on units.
#pragma once

#include "editor/map/strokes.h"
#include "host/component.h"

struct MapOverlays;
struct PointerDeeds;

class Brush : public Component {
    Q_OBJECT

  public:
    static inline Handle<Brush> instance;

    PointerDeeds Deeds();              // for the board
    void Show(MapOverlays& overlays);  // marks what a press would change, or else the chosen hex

  protected:
    void OnCreate() override { instance = this; }
    void OnFrame() override;

  private:
    void PointAt(TileGO& hex);
    void Release(TileGO& hex);
    void PaintTo(TileGO& hex);
    void EndStroke();
    void TakeKindOf(const TileGO& hex);
    Routine CR_CheckCameraMoving(Handle<TileGO> hex);

    Stroke stroke_;
    Handle<TileGO> last_;     // the last hex that the stroke has painted; none between strokes
    Handle<TileGO> pointed_;  // the hex under the pointer in this frame
    RunningRoutine resting_;  // runs while a finger is on the map
};
