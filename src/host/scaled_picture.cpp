#include "host/scaled_picture.h"

#include <QImageReader>

QImage ReadScaled(QImageReader& reader, QSize size) {
    // Others are scaled after they have been read: one of few colours would get wrong ones of its palette.
    if (reader.format() == "jpeg") reader.setScaledSize(size);
    const QImage picture = reader.read().convertToFormat(QImage::Format_ARGB32_Premultiplied);
    if (picture.isNull() || picture.size() == size) return picture;
    return picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}
