// Fire and smoke where a shot has struck.
#pragma once

#include <QImage>

namespace art {

QImage DrawExplosion();

}  // namespace art
