// What the camera over the map shows, for rules that ask whether the player would see a change.
#pragma once

#include "ports/port.h"

#include <QPointF>

namespace MapCamera {

inline Port<bool()> IsWatched{"MapCamera::IsWatched"};  // there is a screen
inline Port<float()> OrthographicSize{
    "MapCamera::OrthographicSize"};                                 // half the view's height; 0 without one
inline Port<QPointF(QPointF pixel)> PlaceAt{"MapCamera::PlaceAt"};  // on the map, under a pixel of the screen
inline Port<bool(QPointF place)> IsWithinFOV{"MapCamera::IsWithinFOV"};
// Moves the view by a share of the way to the place; gives the distance that is left.
inline Port<float(QPointF place, float share)> MoveTowards{"MapCamera::MoveTowards"};
inline Port<void(QPointF place, float seconds)> GlideTo{"MapCamera::GlideTo"};

}  // namespace MapCamera
