// The map on the screen: the land with what lies on it, and what stands above it. Both are kept as pictures;
// the weather's screens lie between them.
#pragma once

#include "app/map/kept_picture.h"
#include "app/map/land_item.h"
#include "app/map/scene_item.h"
#include "view/camera.h"
#include "view/weather_beat.h"

#include <QPointer>
#include <QVariantList>

class MapItem : public QQuickItem {
    Q_OBJECT
    // The item follows the camera from frame to frame and shows the running battle.
    Q_PROPERTY(Camera* camera MEMBER camera_ WRITE SetCamera)
    // The minimap has no names, and looks for changes less often.
    Q_PROPERTY(bool isMinimap MEMBER isMinimap_)
    Q_PROPERTY(QVariantList panels MEMBER panels_)  // rectangles of the item that panels cover
    Q_PROPERTY(QQuickItem* ground READ ground CONSTANT)
    Q_PROPERTY(QQuickItem* standing READ standing CONSTANT)
    // Whether the ground's picture has few pixels now: what lies over all of it costs the least then.
    Q_PROPERTY(bool isCoarse READ isCoarse NOTIFY isCoarseChanged)

  public:
    explicit MapItem(QQuickItem* parent = nullptr);

    void SetCamera(Camera* camera);
    QQuickItem* ground() { return &ground_; }
    QQuickItem* standing() { return &above_; }
    bool isCoarse() const { return isCoarse_; }

  Q_SIGNALS:
    void isCoarseChanged();

  protected:
    void geometryChange(const QRectF& now, const QRectF& before) override;

  private:
    void Follow();
    bool IsPaintedBroadly();
    bool IsLookDue();
    void Look(const MapView& view);

    QPointer<Camera> camera_;
    bool isMinimap_ = false;
    QVariantList panels_;
    Handle<Board> board_;
    MapView view_;
    MapScene scene_;
    KeptPicture ground_{this}, above_{this};
    LandItem land_{&ground_};
    SceneItem political_{&ground_, scene_}, lying_{&ground_, scene_}, haze_{&ground_, scene_},
        standing_{&above_, scene_};
    int politicalRevision_ = 0;  // 0 while the political map is hidden
    double movedAt_ = -1;
    bool isMoving_ = false, isCoarse_ = false;
    double paintedUntil_ = 0;
    WeatherBeat beat_;
    bool isLively_ = false;   // looks in each frame for what has changed
    double livelyUntil_ = 0;  // when the item stops to do so
    int glances_ = 0;         // and how many frames it still does so after that
    double lookDue_ = 0;      // when the minimap looks for changes next
};
