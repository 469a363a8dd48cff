// A picture's next smaller copy, as graphics cards make them.
#pragma once

#include <QImage>

// Half as wide and high, but never nothing. For pictures with 32 bits; large ones are shared by all
// processors.
QImage Halved(const QImage& picture);
