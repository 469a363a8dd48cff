/*
 * Turns a picture into a PNG data address, made smaller where it is large.
 */
#include "menus/online/avatar.h"

#include <QBuffer>

static constexpr int kSide = 256;  // no screen shows a picture larger

QString AvatarAddress(const QImage& picture) {
    if (picture.isNull()) return {};
    QByteArray png;
    QBuffer buffer(&png);
    // The shorter side shrinks to 256: 1000 x 500 becomes 512 x 256. A picture of 100 x 50 keeps
    // its size.
    const QSize size =
        picture.size().boundedTo(picture.size().scaled(kSide, kSide, Qt::KeepAspectRatioByExpanding));
    picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation).save(&buffer, "PNG");
    return "data:image/png;base64," + QString::fromLatin1(png.toBase64());
}
