/*
 * Paints an explosion as four layers of soft round puffs, from wide dark smoke to a small pale
 * core. The dice have a fixed seed, so each call gives the same picture.
 */
#include "explosion.h"

#include "drawn.h"

#include <QPainter>
#include <QRandomGenerator>

#include <cmath>

namespace art {

QImage DrawExplosion() {
    const QColor fires[] = {QColor(40, 34, 30, 130), QColor(190, 70, 20, 170), QColor(245, 150, 40, 190),
                            QColor(255, 232, 160, 230)};
    return DrawnInSquare(192, [&](QPainter& p) {
        p.setPen(Qt::NoPen);
        QRandomGenerator dice(3);
        for (int layer = 0; layer < 4; ++layer) {
            // The widest layer reaches 34 + 15 = 49, just inside the square's 50.
            const double reach = 34 - layer * 8, size = 15 - layer * 2;
            QColor edge = fires[layer];
            edge.setAlpha(0);
            for (int i = 0; i < 26; ++i) {
                // The root spreads puffs evenly over the disc; without it they would crowd in the
                // middle.
                const double angle = dice.bounded(2 * M_PI), far = std::sqrt(dice.bounded(1.0)) * reach;
                const QPointF at(std::cos(angle) * far, std::sin(angle) * far);
                QRadialGradient puff(at, size);
                puff.setColorAt(0, fires[layer]);
                puff.setColorAt(1, edge);
                p.setBrush(puff);
                p.drawEllipse(at, size, size);
            }
        }
    });
}

}  // namespace art
