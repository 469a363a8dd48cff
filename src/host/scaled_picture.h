// Pictures of players, at the size that is wanted.
#pragma once

#include <QImage>

class QImageReader;

// Premultiplied, with 32 bits; null when the reader can't read it.
QImage ReadScaled(QImageReader& reader, QSize size);

// The picture as it is, or scaled down so that no side is longer than that.
QImage ReadUpTo(QImageReader& reader, int longestSide);
