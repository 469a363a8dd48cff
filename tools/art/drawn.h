// A picture on transparent ground, with soft edges.
#pragma once

#include <QImage>
#include <QPainter>

namespace art {

template <typename Draw>
QImage Drawn(QSize size, const Draw& draw) {
    QImage picture(size, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    draw(painter);
    return picture;
}

// The same for a square picture whose sides count 100, with the middle at (0, 0).
template <typename Draw>
QImage DrawnInSquare(int size, const Draw& draw) {
    return Drawn({size, size}, [&](QPainter& painter) {
        painter.translate(size / 2.0, size / 2.0);
        painter.scale(size / 100.0, size / 100.0);
        draw(painter);
    });
}

}  // namespace art
