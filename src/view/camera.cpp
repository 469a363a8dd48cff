/*
 * Converts between places on the map and in the picture, whose height spans twice
 * orthographicSize.
 */
#include "view/camera.h"

QPointF Camera::ScreenToWorldPoint(QPointF pixel) const {
    const QSizeF size = PictureSize();
    // At orthographicSize 5 and 1000 pixels of height, one pixel covers 0.01.
    const double scale = 2 * double(orthographicSize) / size.height();
    return position + QPointF(pixel.x() - size.width() / 2, pixel.y() - size.height() / 2) * scale;
}

QPointF Camera::WorldToViewportPoint(QPointF place) const {
    const QSizeF size = PictureSize();
    const double height = 2 * double(orthographicSize), width = height * size.width() / size.height();
    return {(place.x() - position.x()) / width + 0.5, (place.y() - position.y()) / height + 0.5};
}
