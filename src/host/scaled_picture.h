// Pictures of players, at the size that is wanted.
#pragma once

#include <QImage>

class QImageReader;

// Premultiplied, with 32 bits; null when the reader can't read it.
QImage ReadScaled(QImageReader& reader, QSize size);

// As it is, or smaller where a side is longer.
QImage ReadUpTo(QImageReader& reader, int longestSide);
