// Players' pictures, for the screens.
#pragma once

#include <QByteArray>
#include <QImage>

// An address that a Picture's path may hold; empty without a picture.
QString AvatarAddress(const QImage& picture);
