#include "host/scaled_picture.h"

#include <QImageReader>

#include <algorithm>

QImage ReadScaled(QImageReader& reader, QSize size) {
    // Other formats are scaled after reading: a picture with a palette would get wrong colours of it.
    if (reader.format() == "jpeg") reader.setScaledSize(size);
    const QImage picture = reader.read().convertToFormat(QImage::Format_ARGB32_Premultiplied);
    if (picture.isNull() || picture.size() == size) return picture;
    return picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

QImage ReadUpTo(QImageReader& reader, int longestSide) {
    constexpr int kMegabytes = 512;  // while it is read
    QImageReader::setAllocationLimit(kMegabytes);
    const QSize size = reader.size();
    const bool isTooLarge = std::max(size.width(), size.height()) > longestSide;
    return ReadScaled(reader, isTooLarge ? size.scaled(longestSide, longestSide, Qt::KeepAspectRatio) : size);
}
