// The player's camera over the map, in the battle and in the map editor: it turns fingers, mouse, wheel and
// keys into movement. Other code may move it too.
#pragma once

#include "host/clock.h"
#include "host/curve.h"
#include "host/touch_times.h"
#include "view/camera.h"

#include <QColor>

#include <optional>

struct Unit;

class CameraGO : public Camera {
    Q_OBJECT
    Q_PROPERTY(QColor backgroundColor MEMBER backgroundColor_ CONSTANT)

  public:
    static inline Handle<CameraGO> instance;
    static inline bool isZooming = false;  // two fingers pinch
    // These times tell a tap from a drag or a pinch.
    static inline Stopwatch& oneFingerOnScreenStopwatch = TouchTimes::oneFingerOnScreen;
    static inline Stopwatch& timeElapsedAfterReleasedTwoFingersStopwatch = TouchTimes::sinceTwoFingers;

    bool IsWithinFOV(QPointF worldPoint) const;
    void MoveCameraToPosition(QPointF targetPosition, float seconds = 0.3f);  // glides there
    void ComeBack();  // to where the player looked before other nations' moves took the camera along
    void SetZoom(float size) { orthographicSize = targetZoom_ = size; }
    void GlideToZoom(float size) { targetZoom_ = size; }
    // Where the camera stops when it is sent to `place`: of each half of its picture at least the share
    // `onMap` lies on the map.
    QPointF NearestView(QPointF place, double onMap = 0.55) const;
    void LeaveTable() { position = NearestView(position, 1); }  // nothing beyond a large map's edge is seen
    void StopUnitsBlink();

    QSizeF PictureSize() const override;

    bool isWhereItWas = false;  // the same game has been opened anew

    float camSpeedMultiplier = 2;  // screens a second, by keys and at the edge
    float zoomLerpSpeed = 15;
    int maxZoom = 100;
    int minZoom = 5;

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

  private:
    void WatchTouches();
    bool StartTouch();  // false ends the frame, as for the next two
    bool Pinch();
    bool PanByTouch();
    void CheckMouseInput();
    void ProcessPCZoom();
    void CheckKeyboardInput();
    void MoveCameraWithEdge();
    void KeepOnMap();
    void UpdateUnitsBlink();
    void CountForTutorial();
    Routine CR_StartUnitsBlink();
    Routine CR_LerpFromTo(QPointF pos1, QPointF pos2, float duration);

    QColor backgroundColor_{"#12181c"};
    QPointF mouseClickPos_;  // under the mouse when it took hold of the map
    QPointF touchStart_;     // the same for fingers
    QString nation_;         // the nation that the person here led as the scene began
    // Where the player looked before other nations' moves took the camera along.
    std::optional<QPointF> placeLeft_;
    bool retablishCamPos_ = false;  // a panel held the input in the last frame
    bool panning_ = false;
    float targetZoom_ = 5;
    QPointF limitPlus_;  // its lower limits are 0
    RunningRoutine blink_;
    bool isReset_ = false;  // the screen has been free of fingers since the scene began
    bool prevTwoFingers_ = false;
    bool hasMeasuredOneFinger_ = false;
    bool hasMeasuredTwoFingers_ = false;
    float prevZoomValue_ = 0, totalZoom_ = 0;
    QPointF prevCamPos_;
    float totalDistanceMoved_ = 0;
};
