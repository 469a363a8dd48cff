// A view of the map from above, shown in some part of the window.
#pragma once

#include "host/component.h"

#include <QPointF>
#include <QSizeF>

class Camera : public Component {
    Q_OBJECT

  public:
    QPointF position;            // on the map, in the middle of the picture
    float orthographicSize = 5;  // half the height that it shows

    virtual QSizeF PictureSize() const = 0;  // in pixels
    // The picture's pixels count from its lower left.
    QPointF ScreenToWorldPoint(QPointF pixel) const;
    QPointF WorldToViewportPoint(QPointF place) const;  // 0 to 1 inside the picture

  Q_SIGNALS:
    void frameDone();  // all that it shows has moved for this frame

  protected:
    void OnLateFrame() override { Q_EMIT frameDone(); }
};
