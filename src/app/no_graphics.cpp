/*
 * Logs the translated error with its reason and paints both into a small raster window, which
 * QPainter fills without a graphics API; at 640 by 320 the margins leave 580 by 260 for the
 * wrapped text.
 */
#include "app/no_graphics.h"

#include "base/log.h"
#include "i18n/translate.h"

#include <QPainter>

NoGraphics::NoGraphics(const QString& reason) : text_(Translate("error-no graphics") + "\n\n" + reason) {
    Log::Error(text_);
    setTitle("Vardenhold");
    resize(640, 320);
}

void NoGraphics::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    painter.fillRect(QRect(QPoint(), size()), QColor("#12181c"));
    painter.setPen(QColor("#e8e0cc"));
    QFont font = painter.font();
    font.setPixelSize(18);
    painter.setFont(font);
    painter.drawText(QRect(QPoint(), size()).adjusted(30, 30, -30, -30), Qt::AlignVCenter | Qt::TextWordWrap,
                     text_);
}
