// Reads objects that other people have sent, and that are kept as they came.
#pragma once

#include "core/persistence/boxed.h"

#include <QByteArray>

namespace Utils {

// As ConvertByteArrayToObject, but refuses what readers else pass over: bytes behind the object.
Boxed ReadSentObject(const QByteArray& bytes);

}  // namespace Utils
