// The small map in a corner of the battle: a view of its own that the player zooms and drags. A tap on it
// takes the main camera to that place.
#pragma once

#include "view/camera.h"

#include <QRectF>

class NewMinimap : public Camera {
    Q_OBJECT
    // What the main camera shows, in shares of the picture from its upper left.
    Q_PROPERTY(QRectF rectangle READ rectangle NOTIFY frameDone)
    Q_PROPERTY(double shape READ shape CONSTANT)  // the map's width by its height

  public:
    QSizeF PictureSize() const override { return pictureSize_; }
    QRectF rectangle() const;
    double shape() const { return shape_; }

    // The screen tells where the minimap's picture lies and what the pointer does over it.
    Q_INVOKABLE void SetPictureSize(double width, double height) { pictureSize_ = {width, height}; }
    Q_INVOKABLE void PointerEnters() { isMouseOverMiniMap_ = true; }
    Q_INVOKABLE void PointerLeaves() { isMouseOverMiniMap_ = false; }
    Q_INVOKABLE void PointerPresses();
    Q_INVOKABLE void PointerReleases(double x, double y);  // in shares of the picture, from its lower left

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void Pinch();
    void DragByFinger();
    void ZoomAndDragByMouse();

    QSizeF pictureSize_{64, 64};
    double shape_ = 1;
    float wholeMap_ = 0;  // the size that shows the whole map: the player can always zoom back to it
    bool isMouseOverMiniMap_ = false;
    bool dragging_ = false;
    double clickDownTime_ = 0;
};
